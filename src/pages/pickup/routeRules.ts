import { loginKey } from '@/lib/accounts/loginKey';
import { pickupJobNeedsDecision, pickupJobPlaceCount } from '@/lib/pickup/jobRules';
import type { DepotResource, PickupJob, PickupRoute } from '@/lib/pickup/records';
import { isPickupJobClosed, isPickupJobCollected } from '@/lib/pickup/statuses';

// The jobs of a route are its stops: in their order, without the cancelled ones.

export function routeStops({ jobs }: { jobs: readonly PickupJob[] }, route: PickupRoute | null): PickupJob[] {
  if (!route) return [];
  return jobs
    .filter((job) => job.route_id === route.id && job.status !== 'cancelled')
    .sort((one, other) => one.position - other.position);
}

export function isDriverOf(route: PickupRoute, login: string): boolean {
  return loginKey(route.snapshot.driver?.data.login ?? '') === loginKey(login);
}

/** Where the driver is, else where they go next; null when every stop is handled. */
export function currentPickupStop(stops: readonly PickupJob[]): PickupJob | null {
  const first = (status: string) => stops.find((job) => job.status === status);
  return first('arrived') ?? first('pending') ?? null;
}

export function allPickupStopsHandled(stops: readonly PickupJob[]): boolean {
  return stops.length > 0 && currentPickupStop(stops) === null;
}

export interface JobCounts {
  closed: number;
  total: number;
}

/** How many stops need nobody any more, those closed by the dispatcher included. */
export function countClosedPickupJobs(stops: readonly PickupJob[]): JobCounts {
  return { closed: stops.filter(({ status }) => isPickupJobClosed(status)).length, total: stops.length };
}

/** How many stops have given their cargo, and what is wrong with the others. */
export function routeJobCounts(stops: readonly PickupJob[]) {
  const count = (matches: (job: PickupJob) => boolean) => stops.filter(matches).length;
  const isCollected = ({ status }: PickupJob) => isPickupJobCollected(status);
  const isShort = ({ status, actual_places, data }: PickupJob) =>
    status === 'partial' || (actual_places !== null && actual_places !== pickupJobPlaceCount(data));
  return {
    total: stops.length,
    collected: count(isCollected),
    partial: count((job) => isCollected(job) && isShort(job)),
    resolved: count(({ status }) => status === 'resolved'),
    problems: count(pickupJobNeedsDecision),
  };
}

/** "" for the carrier's own warehouse without an address. */
export function pickupRouteStartAddress(route: PickupRoute, depot?: DepotResource): string {
  const { start, depot: savedDepot } = route.snapshot;
  return start?.mode === 'address' ? start.address : ((depot ?? savedDepot)?.data.address ?? '');
}

/** What the driver's screen is about; `keptMarks` wait on the device for this route. */
export type DriverRouteStage = 'sync' | 'completed' | 'published' | 'ack' | 'on_stop' | 'deposit';

export function driverRouteStage(route: PickupRoute, stops: readonly PickupJob[], keptMarks: number): DriverRouteStage {
  if (keptMarks > 0) return 'sync';
  if (route.status === 'published') return 'published';
  if (route.status !== 'started') return 'completed';
  if (route.acknowledged_version !== route.version) return 'ack';
  return currentPickupStop(stops) ? 'on_stop' : 'deposit';
}
