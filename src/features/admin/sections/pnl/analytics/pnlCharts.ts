import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { directionName, readOpexByDept, readRevenueByDir, STAGE_SHORT_LABELS } from '../../../pnl/pnlModel';

interface ChartBar {
  name: string;
  value: number;
}

export interface PnlCharts {
  months: { month: string; revenue: number; cogs: number; ebitda: number; netAfterCapex: number }[];
  cogsByStage: ChartBar[];
  /** What each direction left over, whatever the field is called. */
  byDirection: ChartBar[];
  opexByDept: ChartBar[];
}

/** Null when the answer is none; lists that it lacks are empty. */
export function readPnlCharts(answer: unknown): PnlCharts | null {
  if (!isRecord(answer)) return null;
  const [cogs, ebitda, netAfterCapex] = ['cogsLine', 'ebitdaLine', 'netAfterCapexLine'].map((key) =>
    rowsOf(answer, [key]),
  );
  return {
    // The lines have the same months in the same order, but some may be shorter.
    months: rowsOf(answer, ['revenueLine']).map((row, place) => ({
      month: asText(row.month),
      revenue: amountOf(row, 'value'),
      cogs: amountOf(cogs?.[place], 'value'),
      ebitda: amountOf(ebitda?.[place], 'value'),
      netAfterCapex: amountOf(netAfterCapex?.[place], 'value'),
    })),
    cogsByStage: rowsOf(answer, ['cogsByStage']).map((row) => {
      const stage = asText(row.stage);
      return { name: STAGE_SHORT_LABELS[stage] ?? stage, value: amountOf(row, 'amount') };
    }),
    byDirection: readRevenueByDir(answer).map((row) => ({ name: directionName(row), value: row.amount })),
    opexByDept: readOpexByDept(answer).map(({ dept, amount }) => ({ name: dept, value: amount })),
  };
}

function amountOf(row: WireRecord | undefined, key: string): number {
  return readNumber(row?.[key]) ?? 0;
}
