/*
 * Shows one shipment's steps as a status panel and, below it, a table of the gaps between them
 * with their norms. Overdue gaps drive both parts: they colour the duration in the table and mark
 * the steps at either end in the panel.
 */
import { formatTimelineDate } from '@/lib/dates/format';
import { formatDaysAndHours } from '@/lib/transit/transitStats';
import { ShipmentStatusPanel } from '@/ui/cargo/timeline/ShipmentStatusPanel';
import type { CargoTimelineRow } from '../analyticsApi';
import styles from './CargoTimelineDetails.module.css';

/** "1.3 д (30 ч)", in red when that is over the norm. */
export function GapHours({ hours, overdue }: { hours: number | null; overdue: boolean }) {
  // Only an unknown duration gives a dash; zero hours is a real value and is formatted.
  if (hours === null) return '—';
  const days = Math.round((hours / 24) * 10) / 10;
  return <span className={overdue ? styles.late : undefined}>{formatDaysAndHours(days, hours)}</span>;
}

/**
 * Looked up by a gap's overdueKind; a kind without a norm here shows a dash.
 */
const NORMS: Record<string, string> = { loading: 'Отгрузка ≤ 24 ч', delivery: 'Доставка ≤ 24 ч' };

/** Every step of one shipment, and how long it took from one to the next. */
export function CargoTimelineDetails({ row }: { row: CargoTimelineRow }) {
  const { steps, gaps } = row;
  // Splits on the en dash, not on a hyphen: "MSK – KGD" gives both cities, while a text without
  // that dash leaves the second one empty and shown as a dash.
  const [from, to] = row.route.split('–').map((city) => city.trim());
  // Steps are matched by label, so both ends of a late gap are marked, as is any other step with
  // the same label.
  const late = new Set(gaps.filter(({ overdue }) => overdue).flatMap(({ fromLabel, toLabel }) => [fromLabel, toLabel]));
  // An empty date is passed on unformatted. Gap rows are keyed by their two labels, so a pair
  // should occur once per shipment.
  return (
    <div className={styles.details}>
      <ShipmentStatusPanel
        steps={steps.map(({ label, date }) => ({ label, date: date && formatTimelineDate(date) }))}
        fromCity={from || '—'}
        toCity={to || '—'}
        stepOutOfSla={(position) => late.has(steps[position]?.label ?? '')}
      />
      {gaps.length > 0 && (
        <table className={styles.gaps}>
          <thead>
            <tr>
              <th scope="col">Этап от</th>
              <th scope="col">Этап до</th>
              <th scope="col">Время</th>
              <th scope="col">Норма</th>
            </tr>
          </thead>
          <tbody>
            {gaps.map((gap) => (
              <tr key={`${gap.fromLabel} ${gap.toLabel}`}>
                <td>{gap.fromLabel}</td>
                <td>{gap.toLabel}</td>
                <td>
                  <GapHours hours={gap.hours} overdue={gap.overdue} />
                </td>
                <td>{NORMS[gap.overdueKind] ?? '—'}</td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
    </div>
  );
}
