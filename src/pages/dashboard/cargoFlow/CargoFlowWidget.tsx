/*
 * Shows planned arrivals as a row of badges and a row of day tiles, and opens a table of the
 * shipments behind whichever is chosen. Counts, rows and the selection all come from the caller; a
 * click goes up through onCargoFlowPick and returns as new props. Badges and tiles share one
 * selection, so at most one table is open. The table's columns are built here from the shared ones
 * and a few local cells.
 */
import { Button } from '@mantine/core';
import { type CSSProperties, memo, useMemo } from 'react';
import { CARGO_STATUS_FILTER_LABELS } from '@/lib/cargo/cargoStatus';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { asText } from '@/lib/wire/record';
import { Card } from '@/ui/Card';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { cargoNumber, numberColumn, plannedDayCell, routeColumn, sumColumn, typeColumn } from '../cargoColumns';
import {
  type CargoFlowBadge,
  type CargoFlowByPlan,
  type CargoFlowSelection,
  getLastStatusDateKey,
  type PlannedDay,
  sameCargoFlowSelection,
} from '../cargoSets/cargoFlow';
import text from '../dashboardText.module.css';
import { StatusPill } from '../StatusPill';
import { CargoFlowDayTile } from './CargoFlowDayTile';
import styles from './CargoFlowWidget.module.css';

export const CARGO_FLOW_TITLE = 'Грузовой поток (по плановой дате прибытия на терминал)';

interface CargoFlowWidgetProps {
  cargoFlowByPlan: CargoFlowByPlan;
  /** Of the deliveries of the period. */
  cargoFlowDelivered: { onTime: number; late: number };
  /** Whose table is open. */
  cargoFlowTableSelection: CargoFlowSelection | null;
  /**
   * Rows for the open table, already filtered and in order; they are shown as they come.
   */
  cargoFlowDetailSorted: readonly Perevozka[];
  onCargoFlowPick: (selection: CargoFlowSelection) => void;
  onCollapseCargoFlow: () => void;
  /**
   * Adds the column with sums to the open table; badges and tiles carry no money.
   */
  showSums: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  /**
   * Should be the same function that the flow was counted with, otherwise the planned day in a row
   * could differ from the tile or badge it was opened from.
   */
  getEffectivePlannedDate: PlannedDay;
}

/**
 * The badge name is also the key of its count in the flow, the label goes on the button, and the
 * heading stands over the open table. The counts overlap: a shipment due today is part of withPlan
 * too, and one due in more than seven days is in withPlan alone, so the four due badges may add up
 * to less.
 */
const BADGES: { badge: CargoFlowBadge; label: string; heading: string; color: string }[] = [
  {
    badge: 'withPlan',
    label: 'С планом',
    heading: 'Все с плановой датой прибытия на терминал',
    color: 'var(--q-party-7)',
  },
  { badge: 'overdue', label: 'Просрочено', heading: 'Просрочено', color: 'var(--q-late)' },
  { badge: 'dueToday', label: 'Сегодня', heading: 'Срок сегодня', color: 'var(--q-party-2)' },
  { badge: 'dueTomorrow', label: 'Завтра', heading: 'Срок завтра', color: 'var(--q-party-4)' },
  { badge: 'dueNext7', label: '2-7 дней', heading: 'Через 2–7 дней', color: 'var(--q-party-3)' },
  {
    badge: 'withoutPlan',
    label: 'Без плановой',
    heading: 'Без плановой даты прибытия на терминал',
    color: 'var(--q-state-other)',
  },
];

/** What arrives in the coming days and what is late already; a badge or a day opens to its shipments. */
export const CargoFlowWidget = memo(function CargoFlowWidget(props: CargoFlowWidgetProps) {
  const { cargoFlowByPlan: flow, cargoFlowDelivered: delivered } = props;
  // The selection is compared by content through sameCargoFlowSelection, because the objects it is
  // checked against are created anew on each render and would never be identical.
  const { cargoFlowTableSelection: selection, onCargoFlowPick: pick } = props;
  // An overdue badge at zero takes the neutral colour, so red appears only when something is late.
  // The tiles run from today to the sixth day after it, while the 2–7 badge also includes the
  // seventh: on 10 March a shipment planned for the 17th is counted in the badge but has no tile.
  // The line about deliveries is left out when there are none to report.
  return (
    <Card title={CARGO_FLOW_TITLE}>
      <p className={text.desc}>
        Поток перевозок по плановой дате прибытия на терминал: нагрузка на ближайшие дни и риск просрочки. Нажмите на
        бейдж или день — ниже откроется таблица; повторный клик по тому же элементу сворачивает её.
      </p>
      <div className={styles.badges}>
        {BADGES.map(({ badge, label, color }) => (
          <button
            key={badge}
            type="button"
            className={styles.badge}
            style={
              { '--mark': badge === 'overdue' && flow.overdue === 0 ? 'var(--q-state-other)' : color } as CSSProperties
            }
            aria-expanded={sameCargoFlowSelection(selection, { kind: 'badge', badge })}
            onClick={() => pick({ kind: 'badge', badge })}
          >
            {label}: {flow[badge]}
            {badge === 'withPlan' && ` из ${flow.total}`}
          </button>
        ))}
      </div>
      <h3 className={text.subhead}>Ближайшие 7 дней (плановое прибытие на терминал)</h3>
      <div className={styles.days}>
        {flow.upcomingSeries.map((day) => (
          <CargoFlowDayTile
            key={day.key}
            day={day}
            chosen={sameCargoFlowSelection(selection, { kind: 'tile', dateKey: day.key })}
            onPick={pick}
          />
        ))}
      </div>
      {selection && <FlowDetail {...props} selection={selection} />}
      {delivered.onTime + delivered.late > 0 && (
        <p className={text.meta}>
          Доставлено: в срок {delivered.onTime}, с опозданием {delivered.late}.
        </p>
      )}
    </Card>
  );
});

/**
 * Rendered only while something is selected, which is why its selection can't be null. Going from
 * one badge or tile to another keeps this component mounted, so the memoized columns survive the
 * change.
 */
function FlowDetail(props: CargoFlowWidgetProps & { selection: CargoFlowSelection }) {
  const { selection, cargoFlowDetailSorted: rows, showSums, onOpenCargo, getEffectivePlannedDate } = props;
  // The columns are rebuilt when the handler, the planning function or showSums changes. Callers
  // should keep the two functions stable, or the memo gains nothing.
  const columns = useMemo((): Column<Perevozka>[] => {
    const common: Column<Perevozka>[] = [
      numberColumn(onOpenCargo),
      { key: 'planned', title: 'План', width: 7.5, cell: plannedDayCell(getEffectivePlannedDate) },
      { key: 'statusDate', title: 'Дата статуса', width: 7.5, cell: lastStatusDate },
      { key: 'status', title: 'Статус', width: 8, cell: (row) => <CargoStatusPill row={row} /> },
      routeColumn,
      typeColumn,
    ];
    return showSums ? [...common, sumColumn] : common;
  }, [getEffectivePlannedDate, onOpenCargo, showSums]);
  // A tile puts its date in the heading, a badge its text from BADGES, which has an entry for
  // every badge. An empty selection still shows the heading with a count of 0 and a message in
  // place of the table.
  return (
    <div>
      <div className={styles.detailHead}>
        <h3 className={text.subhead}>
          {selection.kind === 'tile' ? (
            <>
              Плановое прибытие на терминал, <DateWithWeekday value={selection.dateKey} />
            </>
          ) : (
            BADGES.find(({ badge }) => badge === selection.badge)?.heading
          )}{' '}
          ({rows.length})
        </h3>
        <Button variant="default" size="xs" flex="none" onClick={props.onCollapseCargoFlow}>
          Свернуть
        </Button>
      </div>
      {rows.length === 0 ? (
        <p className={text.desc}>Нет перевозок по этому фильтру.</p>
      ) : (
        <DataTable label="Перевозки по плану" columns={columns} rows={rows} keyOf={cargoNumber} box="22.5rem" />
      )}
    </div>
  );
}

function lastStatusDate(row: Perevozka) {
  // The key is an empty string when no date is known, and this becomes a dash.
  const day = getLastStatusDateKey(row);
  return day ? <DateWithWeekday value={day} /> : '—';
}

function CargoStatusPill({ row }: { row: Perevozka }) {
  const { status } = cargoFacts(row);
  // The status 'all' names no particular state, so the shipment's own State text is shown instead,
  // or a dash when that is empty. Other statuses use the common filter labels.
  const label = status === 'all' ? asText(row.State) || '—' : CARGO_STATUS_FILTER_LABELS[status];
  return <StatusPill status={status}>{label}</StatusPill>;
}
