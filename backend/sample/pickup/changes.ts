import type { CityKey } from '@/lib/calculator/transportModes';
import type { PickupRoute } from '@/lib/pickup/records';
import type { PickupStore, StoredJob } from './records';

/** What the journal says about a change. */
export interface ChangeNote {
  action: string;
  actor: string;
  at: Date;
  note?: string;
  /** The driver made it or need not hear of it. Otherwise the driver of a running route has to confirm it. */
  confirmed?: boolean;
}

interface Subject {
  id?: string;
  route_id: string | null;
  city: CityKey;
  date: string;
}

export function noteEvent(
  pickup: PickupStore,
  { id = '', route_id, city, date }: Subject,
  { action, actor, at, note }: ChangeNote,
  statuses: { from?: string; to?: string } = {},
): void {
  pickup.events.save({
    id: String(pickup.events.nextId()),
    action,
    actor,
    job_id: id || null,
    route_id,
    city,
    date,
    created_at: at.toISOString(),
    data: { ...statuses, ...(note && { note }) },
  });
}

/** Every change raises the version by one, that of the route too. */
export function changeJob(
  pickup: PickupStore,
  job: StoredJob,
  change: Partial<StoredJob>,
  note: ChangeNote,
): StoredJob {
  const changed = pickup.jobs.save({ ...job, ...change, version: job.version + 1 });
  const moved = changed.status !== job.status ? { from: job.status, to: changed.status } : {};
  noteEvent(pickup, changed, note, moved);
  for (const id of new Set([job.route_id, changed.route_id])) touchRoute(pickup, id, note);
  return changed;
}

/** A stop of the route is another than before. */
export function touchRoute(pickup: PickupStore, id: string | null, { confirmed }: ChangeNote): void {
  const route = pickup.routes.find(id);
  if (route) pickup.routes.save(nextVersion(route, confirmed));
}

/** What the driver has not confirmed yet stays so, whoever makes the next change. */
function nextVersion(route: PickupRoute, confirmed = false): PickupRoute {
  const { version, acknowledged_version } = route;
  const acknowledged = confirmed && acknowledged_version === version ? version + 1 : acknowledged_version;
  return { ...route, version: version + 1, acknowledged_version: acknowledged };
}

export function changeRoute(
  pickup: PickupStore,
  route: PickupRoute,
  change: Partial<PickupRoute>,
  note: ChangeNote,
): PickupRoute {
  noteEvent(pickup, { ...route, id: '', route_id: route.id }, note);
  return pickup.routes.save({ ...nextVersion(route, note.confirmed), ...change });
}

/** Its jobs stay in the day's plan with their status, history and photos. */
export function deleteRoute(pickup: PickupStore, route: PickupRoute, note: ChangeNote): void {
  for (const job of stopsOf(pickup, route.id)) {
    pickup.jobs.save({ ...job, route_id: null, version: job.version + 1 });
  }
  pickup.routes.remove(route.id);
  pickup.locations.remove(route.id);
  noteEvent(pickup, { ...route, id: '', route_id: route.id }, note);
}

/** In their order, the cancelled ones among them. */
export function stopsOf(pickup: PickupStore, routeId: string): StoredJob[] {
  return pickup.jobs
    .newestFirst()
    .filter((job) => job.route_id === routeId)
    .sort((one, other) => one.position - other.position);
}
