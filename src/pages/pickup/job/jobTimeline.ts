/*
 * Turns a job's raw event history into labelled entries, sorted by time and cut to begin at the
 * arrival. Events that change nothing worth showing are dropped on the way.
 */
import { PICKUP_JOB_STATUS_LABELS } from '@/lib/pickup/statuses';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { PICKUP_TIMELINE_LABELS } from '../vocabulary';

export interface JobTimelineEntry {
  id: string;
  label: string;
  date: string;
}

/**
 * Looks at own keys only, so an action named like an inherited property, such as constructor,
 * gives no label.
 */
const labelOf = (labels: Record<string, string>, key: string): string | undefined =>
  Object.hasOwn(labels, key) ? labels[key] : undefined;

/** The changes of status that matter, from the driver's arrival on. */
export function buildJobTimeline(history: WireRecord): JobTimelineEntry[] {
  const entries = rowsOf(history, ['events'])
    .flatMap((event): JobTimelineEntry | [] => {
      const action = asText(event.action);
      const change = isRecord(event.data) ? event.data : {};
      const [from, to] = [asText(change.from), asText(change.to)];
      // Events without a status change have both texts empty; the check of from keeps them.
      if (from && from === to) return [];
      // A decision that does not close the stop shows as what it led to.
      if ((action === 'resolve' || action === 'Решение диспетчера') && to && to !== 'resolved') return [];
      // The new status names the entry if it has a label; otherwise the action does.
      const label = labelOf(PICKUP_JOB_STATUS_LABELS, to) ?? labelOf(PICKUP_TIMELINE_LABELS, action);
      if (!label || to === 'pending') return [];
      const byHand = action === 'set_job_status' || action === 'Статус забора изменён диспетчером';
      const id = asText(event.id);
      return { id, label: byHand ? `${label} · изменено диспетчером` : label, date: asText(event.created_at) };
    })
    .sort((one, other) => Date.parse(one.date) - Date.parse(other.date));
  // Without an arrival the index is -1, and Math.max turns it into 0 to keep all entries.
  const arrival = entries.findIndex(({ label }) => label.startsWith('На точке'));
  return entries.slice(Math.max(0, arrival));
}
