/*
 * Shows a month of the last-mile report: tiles with totals, and below them the vehicle days
 * grouped by date, by vehicle or by driver. The groups are derived from the report and its index
 * and kept until one of these changes. The list by vehicle and the one by driver share a
 * component, keyed by the view, so switching between them mounts it anew and does not carry its
 * open lines over.
 */
import { useMemo } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { CardList } from '@/ui/lists/CardList';
import { StatTile } from '@/ui/StatTile';
import { LastMileGroupCard, LastMileVehicleDayRow } from './LastMileRows';
import styles from './lastMile.module.css';
import {
  groupLastMileRowsByDate,
  groupVehicleDaysByDriver,
  groupVehicleDaysByVehicle,
  type LastMileDate,
  lastMileTimesheetTotal,
} from './lastMileGroups';
import { type LastMileMonth, type LastMileReport, vehicleDayKey } from './lastMileReport';
import { useOpenLines } from './useOpenLines';
import { formatRubPerKgRatio } from './vehicleDayTexts';

export type LastMileView = 'days' | 'vehicles' | 'drivers';

interface LastMileMonthViewProps extends LastMileMonth {
  view: LastMileView;
}

export function LastMileMonthView({ report, index, view }: LastMileMonthViewProps) {
  // Grouped by date in every view and not only for the list of days, because the timesheet total
  // is computed from these groups.
  const dates = useMemo(() => groupLastMileRowsByDate(report, index), [report, index]);
  // Follows the dates and not the view, so the tiles keep their figures when the grouping is
  // switched.
  const total = useMemo(() => lastMileTimesheetTotal(dates), [dates]);
  return (
    <>
      <LastMileSummaryTiles report={report} timesheetTotal={total} />
      {view === 'days' ? <DateList dates={dates} /> : <GroupList key={view} report={report} index={index} by={view} />}
    </>
  );
}

function DateList({ dates }: { dates: readonly LastMileDate[] }) {
  // Called once for the list and handed to every row, so the rows of all dates share one record of
  // open lines. It goes when this list is unmounted.
  const lines = useOpenLines();
  return (
    <CardList items={dates} keyOf={({ date }) => date} usualHeight={320}>
      {({ date, rows }) => (
        <section className={`q-card ${styles.card}`}>
          <h3 className={styles.date}>
            <DateWithWeekday value={date} />
          </h3>
          {rows.map((day) => (
            <LastMileVehicleDayRow key={vehicleDayKey(day)} day={day} lines={lines} />
          ))}
        </section>
      )}
    </CardList>
  );
}

/**
 * Leaves out the days, which have a list of their own with whole dates as cards.
 */
interface GroupListProps extends LastMileMonth {
  by: 'vehicles' | 'drivers';
}

/**
 * One list for both groupings. Each card is told to show the opposite side: under a vehicle its
 * drivers, under a driver the vehicles, as the group's own side would only repeat itself.
 */
function GroupList({ report, index, by }: GroupListProps) {
  const lines = useOpenLines();
  const groups = useMemo(
    () => (by === 'vehicles' ? groupVehicleDaysByVehicle : groupVehicleDaysByDriver)(report, index),
    [report, index, by],
  );
  // Keyed by the group's own key and not by its place, so a card keeps its identity when the
  // groups are recomputed in another order.
  return (
    <CardList items={groups} keyOf={({ key }) => key} usualHeight={62}>
      {(group) => <LastMileGroupCard group={group} shown={by === 'vehicles' ? 'driver' : 'vehicle'} lines={lines} />}
    </CardList>
  );
}

interface LastMileSummaryTilesProps {
  report: LastMileReport;
  /** Roubles earned by the report's drivers. */
  timesheetTotal: number;
}

/**
 * Takes the total from outside, since the summary is the only part of the report read here. The
 * average divides that total by the weight: 5000 roubles over 1000 kg is 5 per kilogram. Volume
 * keeps one decimal, so 12.34 shows as 12.3, with a point and not a comma.
 */
export function LastMileSummaryTiles({ report: { summary }, timesheetTotal }: LastMileSummaryTilesProps) {
  return (
    <div className={styles.tiles}>
      <StatTile label="ТС·дней" value={formatWhole(summary.vehicleDays)} />
      <StatTile label="Ходок" value={formatWhole(summary.tripCount)} />
      <StatTile label="PW, кг" value={formatWhole(summary.pw)} />
      <StatTile label="Объём, м³" value={summary.volume.toFixed(1)} />
      <StatTile label="Начисления табеля" value={formatWhole(timesheetTotal, '₽')} />
      <StatTile
        label={'Средняя стоимость на 1\u00a0кг'}
        value={formatRubPerKgRatio(timesheetTotal, summary.pw)}
        accent="info"
      />
    </div>
  );
}
