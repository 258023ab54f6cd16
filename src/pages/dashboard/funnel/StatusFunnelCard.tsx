/*
 * Shows the stages as buttons with bars, and below them the customers of the selected stage in a
 * table whose rows open to shipments. Selection and the open customer belong to the parent: a
 * press only calls `onSelect` or `onOpenCustomer`, and the new values come back as props.
 * `customers` must therefore match `selected`, since the card does no filtering by stage.
 */
import { type CSSProperties, memo, useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { parseDateOnly } from '@/lib/dates/calendar';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';
import { sortBy } from '@/lib/lists/sorting';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { firstText } from '@/lib/wire/record';
import { Card } from '@/ui/Card';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { GroupedTable } from '@/ui/tables/GroupedTable';
import { AnimatedBarFill } from '../AnimatedFills';
import type { FunnelCustomer, FunnelStep } from '../analytics/customerAnalytics';
import {
  cargoNumber,
  numberColumn,
  plannedDayCell,
  receivedColumn,
  routeColumn,
  sumColumn,
  typeColumn,
} from '../cargoColumns';
import type { PlannedDay } from '../cargoSets/cargoFlow';
import text from '../dashboardText.module.css';
import styles from './StatusFunnelCard.module.css';

/**
 * Passed untouched through the card down to the shipments table, which is why the card's own props
 * extend it.
 */
interface ShipmentsProps {
  showSums: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  getEffectivePlannedDate: PlannedDay;
}

interface StatusFunnelCardProps extends ShipmentsProps {
  steps: readonly FunnelStep[];
  /**
   * Null means no stage is open; pressing the selected stage again sends null.
   */
  selected: string | null;
  onSelect: (key: string | null) => void;
  /** Of the selected step. */
  customers: readonly FunnelCustomer[];
  openCustomer: string | null;
  onOpenCustomer: (customer: string | null) => void;
}

/**
 * The customer's name is the row key and also what `openCustomer` is compared with, so names must
 * be unique within a stage.
 */
const customerKey = ({ customer }: FunnelCustomer) => customer;

/**
 * The place is the row's index plus one, so it follows the order in which the parent gives the
 * customers.
 */
const CUSTOMER_COLUMNS: Column<FunnelCustomer>[] = [
  { key: 'place', title: '#', width: 2.5, grow: 0, cell: (_, index) => index + 1 },
  { key: 'customer', title: 'Заказчик', opens: true, width: 14, cell: ({ customer }) => customer },
  { key: 'count', title: 'Кол-во', width: 4.5, figures: true, cell: ({ count }) => formatWhole(count) },
  { key: 'sum', title: 'Сумма', width: 8, figures: true, cell: ({ sum }) => <strong>{formatRub(sum)}</strong> },
];

/** How many shipments stand at each stage; a stage opens to its customers, and those to their shipments. */
export const StatusFunnelCard = memo(function StatusFunnelCard(props: StatusFunnelCardProps) {
  const { steps, selected, onSelect, customers, openCustomer, onOpenCustomer, ...shipments } = props;
  const { showSums } = shipments;
  // Bars are measured against the fullest stage, not the total. Counts of 30, 10 and 0 give bars
  // of 100%, 33% and 0%. The 1 keeps the division valid when there are no steps or all are empty.
  const largest = Math.max(1, ...steps.map(({ count }) => count));
  // The printed percentages are shares of the total instead: the same 30, 10 and 0 read 75%, 25%
  // and 0%. An empty funnel would divide by zero without the fallback to 1. Each share is rounded
  // by itself, so they need not add up to 100.
  const all = steps.reduce((sum, { count }) => sum + count, 0) || 1;
  // Without the right to sums the column is left out whole, not blanked.
  const columns = useMemo(() => CUSTOMER_COLUMNS.filter(({ key }) => showSums || key !== 'sum'), [showSums]);
  return (
    <Card title="Воронка статусов">
      <p className={text.desc}>Распределение грузов по этапам обработки: от приёмки до доставки получателю.</p>
      <div className={styles.steps}>
        {steps.map(({ key, label, color, count }, index) => (
          <button
            key={key}
            type="button"
            className={styles.step}
            style={{ '--mark': color } as CSSProperties}
            title="Показать список заказчиков по статусу"
            aria-expanded={key === selected}
            onClick={() => onSelect(key === selected ? null : key)}
          >
            <span>{label}</span>
            <span className={text.track}>
              <AnimatedBarFill widthPercent={Math.round((count / largest) * 100)} delay={index * 0.04} />
            </span>
            <b>{formatWhole(count)}</b>
            <span className={text.meta}>{Math.round((count / all) * 100)}%</span>
          </button>
        ))}
      </div>
      {selected && (
        <div>
          <p className={styles.hint}>
            Заказчики по статусу: {steps.find(({ key }) => key === selected)?.label ?? selected}. Нажмите на заказчика —
            перевозки и даты.
          </p>
          <GroupedTable
            label="Заказчики по статусу"
            columns={columns}
            rows={customers}
            keyOf={customerKey}
            box="25rem"
            openKey={openCustomer}
            onToggle={(customer) => onOpenCustomer(customer === openCustomer ? null : customer)}
            openHint="Нажмите, чтобы показать перевозки"
            content={({ items }) => <Shipments rows={items} {...shipments} />}
          />
        </div>
      )}
    </Card>
  );
});

/**
 * Looks for a date in `DatePrih` first, then in `DateOtpr`. A row with no readable date gets the
 * lowest possible number, which a descending sort puts at the end.
 */
const receivedAt = (row: Perevozka): number =>
  parseDateOnly(firstText(row, ['DatePrih', 'DateOtpr']))?.getTime() ?? Number.NEGATIVE_INFINITY;

/** The latest first, those without a date last. */
function Shipments({
  rows,
  showSums,
  onOpenCargo,
  getEffectivePlannedDate,
}: ShipmentsProps & { rows: readonly Perevozka[] }) {
  const latestFirst = useMemo(() => sortBy(rows, receivedAt, 'desc'), [rows]);
  const columns = useMemo((): Column<Perevozka>[] => {
    // Built inside the memo because the cell depends on the `getEffectivePlannedDate` it is given;
    // the ready-made columns need no such input.
    const planned: Column<Perevozka> = {
      key: 'planned',
      title: 'Плановая дата прибытия на терминал',
      width: 9,
      cell: plannedDayCell(getEffectivePlannedDate),
    };
    const common = [numberColumn(onOpenCargo), typeColumn, routeColumn, receivedColumn, planned];
    return showSums ? [...common, sumColumn] : common;
  }, [onOpenCargo, getEffectivePlannedDate, showSums]);
  return <DataTable label="Перевозки и даты" columns={columns} rows={latestFirst} keyOf={cargoNumber} />;
}
