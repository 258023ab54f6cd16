import { ruNumber } from '@/lib/format/numbers';
import {
  DEPARTMENT_LABELS,
  LOGISTICS_STAGE_LABELS,
  LOGISTICS_STAGE_ORDER,
  type UnitEconomics,
} from '../../../pnl/pnlModel';
import { formatRubPerKg } from '../pnlFormat';

interface CostPerKg {
  name: string;
  value: number;
}

/** What each stage costs, along the way; 0 for those that cost nothing. */
export function stageCosts({ cogsByStagePerKg }: UnitEconomics): CostPerKg[] {
  return LOGISTICS_STAGE_ORDER.map((stage) => ({
    name: LOGISTICS_STAGE_LABELS[stage] ?? stage,
    value: cogsByStagePerKg[stage] ?? 0,
  }));
}

/** In the back end's order. */
export function departmentCosts({ cogsByDeptPerKg }: UnitEconomics): CostPerKg[] {
  return Object.entries(cogsByDeptPerKg).map(([code, value]) => ({ name: departmentName(code), value }));
}

export const departmentName = (code: string): string => DEPARTMENT_LABELS[code] ?? code;

/** What a chart shows: bars without a length say nothing. */
export const costly = (costs: readonly CostPerKg[]): CostPerKg[] => costs.filter(({ value }) => value > 0);

/** How a chart words roubles per kilogram. */
export const PER_KG = {
  tick: (value: number) => `${ruNumber(value, 2)}\u00a0₽`,
  format: formatRubPerKg,
};
