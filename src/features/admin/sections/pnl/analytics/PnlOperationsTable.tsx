/*
 * Lists the operations of a period in a table. usePnlView runs the request and hands back data,
 * error and loading state; on the way each row of the answer is brought into one fixed shape, and
 * the columns then swap its codes for labels. Until there is data a state view stands in, while a
 * loaded but empty list still gets the table, with words of its own.
 */
import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf } from '@/lib/wire/record';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { acceptedAnswer, pnlGet } from '../../../pnl/pnlClient';
import { DEPARTMENT_LABELS, DIRECTION_LABELS, LOGISTICS_STAGE_LABELS, PNL_TYPE_LABELS } from '../../../pnl/pnlModel';
import { FewLines } from '../FewLines';
import { PnlViewFrame } from '../PnlViewFrame';
import { formatRubPnl } from '../pnlFormat';
import { usePnlView } from '../usePnlView';
import { useTightBox } from '../useTightBox';

/**
 * Type, department, stage and direction stay codes here; the columns look up their labels.
 */
interface PnlOperation {
  id: string;
  date: string;
  counterparty: string;
  purpose: string;
  amount: number;
  operationType: string;
  department: string;
  /** "" when it has none, like `direction`. */
  logisticsStage: string;
  direction: string;
}

/**
 * One shared list, so that rows keeps its identity between renders while there is no data. A fresh
 * [] each time would make the keyOf memo run again.
 */
const NONE: readonly PnlOperation[] = [];

// Beside the workspace's own menu a small desktop has just room for them.
const COLUMNS: readonly Column<PnlOperation>[] = [
  { key: 'date', title: 'Дата', width: 7.5, grow: 0, cell: ({ date }) => <DateWithWeekday value={date} /> },
  { key: 'counterparty', title: 'Контрагент', width: 9.25, cell: ({ counterparty }) => counterparty },
  {
    key: 'purpose',
    title: 'Назначение',
    width: 11,
    grow: 15,
    cell: ({ purpose }) => <FewLines>{purpose}</FewLines>,
  },
  { key: 'amount', title: 'Сумма', width: 7.75, grow: 0, figures: true, cell: ({ amount }) => formatRubPnl(amount) },
  {
    key: 'operationType',
    title: 'Тип',
    width: 6.25,
    // A code without a label shows as it came, not as an empty cell.
    cell: ({ operationType }) => PNL_TYPE_LABELS[operationType] ?? operationType,
  },
  {
    key: 'department',
    title: 'Подразделение',
    width: 8.75,
    cell: ({ department }) => DEPARTMENT_LABELS[department] ?? department,
  },
  {
    key: 'logisticsStage',
    title: 'Этап',
    width: 7.25,
    // An operation may have no stage, so an empty code gives a dash before any lookup.
    cell: ({ logisticsStage }) => (logisticsStage ? LOGISTICS_STAGE_LABELS[logisticsStage] : '—'),
  },
  {
    key: 'direction',
    title: 'Направление',
    width: 7,
    cell: ({ direction }) => (direction ? DIRECTION_LABELS[direction] : '—'),
  },
];

interface PnlOperationsTableProps {
  adminToken: string;
}

/** Every movement of money in a period, and as what it counts. */
export function PnlOperationsTable({ adminToken }: PnlOperationsTableProps) {
  const view = usePnlView(async (query) => {
    const answer = acceptedAnswer(await pnlGet(adminToken, '/api/operations', query));
    // An amount for which readNumber gives null or undefined becomes 0, so the column has a number
    // to format.
    return rowsOf(answer, []).map((row) => ({
      id: asText(row.id),
      date: asText(row.date),
      counterparty: asText(row.counterparty),
      purpose: asText(row.purpose),
      amount: readNumber(row.amount) ?? 0,
      operationType: asText(row.operationType),
      department: asText(row.department),
      logisticsStage: asText(row.logisticsStage),
      direction: asText(row.direction),
    }));
  });
  const { data, error, loading, reload } = view;
  const rows = data ?? NONE;
  const box = useTightBox();
  // The ids come from the answer and nothing here checks them for repeats, so uniqueKeys works out
  // the row keys. It needs the whole list, hence a new function only when rows changes.
  const keyOf = useMemo(() => uniqueKeys(rows, ({ id }) => id), [rows]);
  return (
    <PnlViewFrame title="Детализация операций" note="Таблица всех операций с фильтрами" view={view}>
      {!data && <ListStateView loading={loading} error={error} emptyText="" onRetry={reload} />}
      {data && (
        <DataTable
          label="Операции"
          columns={COLUMNS}
          rows={rows}
          keyOf={keyOf}
          box={box}
          emptyText="Нет операций за выбранный период"
        />
      )}
    </PnlViewFrame>
  );
}
