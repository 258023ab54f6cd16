import type { StatusStep } from '@/lib/cargo/statusChain';

export interface TimelineRow {
  /** Place in the list, from 1. */
  id: number;
  title: string;
  /** "" when the step is yet to come. */
  date: string;
  status: 'completed' | 'current' | 'upcoming';
  /** Reached later than planned. */
  outOfSla: boolean;
}

/** A step without a date is yet to come, wherever it stands. The last dated one is where the shipment is, unless it has arrived. */
export function buildTimelineRows(
  steps: readonly Pick<StatusStep, 'label' | 'date'>[],
  stepOutOfSla?: (position: number) => boolean,
): TimelineRow[] {
  const isDelivered = steps.some(({ label, date }) => label === 'Доставлена' && date);
  const lastDated = steps.findLastIndex(({ date }) => date);
  return steps.map(({ label, date }, position) => ({
    id: position + 1,
    title: label,
    date,
    status: !date ? 'upcoming' : position === lastDated && !isDelivered ? 'current' : 'completed',
    outOfSla: stepOutOfSla?.(position) ?? false,
  }));
}
