import { pickupJobNeedsDecision } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { isPickupJobCollected, isPickupJobPending } from '@/lib/pickup/statuses';
import { comparableText } from '@/lib/wire/searchText';

/** What the list shows, and what the tile above it is called; cancelled jobs have no tile. */
export const JOB_LIST_FILTERS = [
  { id: 'all', name: 'Все активные', tile: 'Заборов за день' },
  { id: 'unassigned', name: 'Не распределено', tile: 'Не распределено' },
  { id: 'collected', name: 'Груз забран', tile: 'Груз забран' },
  { id: 'attention', name: 'Требуют решения', tile: 'Требуют решения' },
  { id: 'cancelled', name: 'Отменённые' },
] as const;

export type JobListFilter = (typeof JOB_LIST_FILTERS)[number]['id'];

export function matchesJobListFilter(job: PickupJob, filter: JobListFilter): boolean {
  if (job.status === 'cancelled' || filter === 'cancelled') return job.status === filter;
  // Without a route that was deleted, cargo in the warehouse needs no other one.
  if (filter === 'unassigned') return !job.route_id && job.status !== 'deposited' && job.status !== 'resolved';
  if (filter === 'collected') return isPickupJobCollected(job.status);
  return filter === 'all' || pickupJobNeedsDecision(job);
}

/** Every word has to be somewhere in what the row shows, or in the name of its route or driver. */
export function matchesJobSearch(job: PickupJob, query: string, routes: readonly PickupRoute[]): boolean {
  const words = comparableText(query).split(' ').filter(Boolean);
  if (words.length === 0) return true;
  const route = routes.find(({ id }) => id === job.route_id);
  const { senderName, customerName, address, zayavkaNumber, cargoNumber } = job.data;
  const fields = [job.job_number, senderName, customerName, address, zayavkaNumber, cargoNumber];
  const text = comparableText([...fields, route?.name, route?.snapshot.driver?.name].join(' '));
  return words.every((word) => text.includes(word));
}

/** Can still be put on a route by its check box. */
export function isAssignable(job: PickupJob): boolean {
  return !job.route_id && isPickupJobPending(job.status);
}
