import type { PickupJob, PickupRoute } from '@/lib/pickup/records';

type Stop = Pick<PickupJob, 'id' | 'status'>;

/** The ids in their new order, the moved stop at the place of the target; null when that is not allowed. */
export function moveStopBefore(stops: readonly Stop[], movedId: string, targetId: string): string[] | null {
  const from = stops.findIndex(({ id }) => id === movedId);
  const to = stops.findIndex(({ id }) => id === targetId);
  if (from === to || stops[from]?.status !== 'pending' || stops[to]?.status !== 'pending') return null;
  const ids = stops.map(({ id }) => id);
  ids.splice(to, 0, ...ids.splice(from, 1));
  // Where the driver has been, or is, stays where it was.
  return stops.every(({ id, status }, place) => status === 'pending' || ids[place] === id) ? ids : null;
}

/** Changes with the route and with every stop, their order included. */
export function pickupRouteSignature(route: PickupRoute, jobs: readonly PickupJob[]): string {
  return `${route.version}:${jobs.map(({ id, version, status }) => [id, version, status].join(':')).join(',')}`;
}
