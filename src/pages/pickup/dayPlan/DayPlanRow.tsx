/*
 * Draws one pickup as a list item with two controls side by side: a check box for bulk assignment
 * and a button that opens the card. It keeps no state: the parent says what is ticked and open and
 * hears of changes through callbacks. The drawer is mounted just while `open` is true, and its
 * content comes ready from the parent.
 */
import type { ReactNode } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { jobWindowText, pickupJobPlaceCount } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { PickupJobStatusBadge } from '../badges';
import { volumeText, weightText } from '../job/PickupJobSummary';
import styles from './DayPlan.module.css';
import { isAssignable } from './dayPlanFilters';
import { JobDrawer } from './JobDrawer';

interface DayPlanRowProps {
  job: PickupJob;
  route: PickupRoute | undefined;
  open: boolean;
  /**
   * True comes from the row's button, false from the drawer, which calls it once it has found that
   * it may close.
   */
  onOpenChange: (open: boolean) => void;
  /** Turning true, it asks the open drawer to go. */
  closeWhen: boolean;
  selected: boolean;
  onSelect: (selected: boolean) => void;
  /** What the drawer shows. */
  content: ReactNode;
}

/** One pickup of the day: a check box for putting it on a route, and its card behind the row. */
export function DayPlanRow({ job, route, open, onOpenChange, selected, onSelect, ...drawer }: DayPlanRowProps) {
  const { data } = job;
  // A number of spaces alone counts as none: it becomes an empty string, shown as a dash and read
  // out as not assigned.
  const number = job.job_number.trim();
  // Decides both whether the box can be used and whether it looks ticked. A ticked job that got a
  // route meanwhile shows as unticked and disabled, though the parent may still hold its id.
  const canAssign = isAssignable(job);
  // The button's aria-label replaces the text of its cells for a screen reader, which is why the
  // pickup number is repeated in the description.
  return (
    <li className={styles.row}>
      <input
        type="checkbox"
        aria-label={`Выбрать забор: ${data.address}`}
        title={job.route_id ? 'Уже назначен' : 'Выбрать для назначения'}
        disabled={!canAssign}
        checked={selected && canAssign}
        onChange={(event) => onSelect(event.currentTarget.checked)}
      />
      <button
        type="button"
        className={styles.cells}
        aria-label={`Открыть забор: ${data.senderName}, ${data.address}`}
        aria-description={`Номер забора: ${number || 'не присвоен'}`}
        onClick={() => onOpenChange(true)}
      >
        <span className={styles.number}>{number || '—'}</span>
        <span>{jobWindowText(job)}</span>
        <span className={styles.sender}>
          <b>{data.senderName}</b>
          <small>{data.address}</small>
          {data.zayavkaNumber && <small>Заявка {data.zayavkaNumber}</small>}
        </span>
        <span>
          <small>Заказчик</small>
          {data.customerName || '—'}
        </span>
        <span>
          {formatWhole(pickupJobPlaceCount(data), 'мест')}
          <small>{`${weightText(data.weightKg)}\u00a0· ${volumeText(data.volumeM3)}`}</small>
        </span>
        <span>
          {route?.snapshot.driver?.name ?? 'Не назначен'}
          <small>{route?.name ?? 'Без маршрута'}</small>
        </span>
        <span>
          <PickupJobStatusBadge status={job.status} />
        </span>
        <span aria-hidden="true">→</span>
      </button>
      {open && (
        <JobDrawer job={job} closeWhen={drawer.closeWhen} onClose={() => onOpenChange(false)}>
          {drawer.content}
        </JobDrawer>
      )}
    </li>
  );
}
