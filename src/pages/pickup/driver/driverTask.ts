import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { findQueuedArriveMark, type PickupOutboxItem, showQueuedArrival } from '../outbox/outbox';
import { currentPickupStop, type DriverRouteStage, driverRouteStage } from '../routeRules';

export interface DriverTask {
  stage: DriverRouteStage;
  /** Where the driver is or goes next, as the server has it. */
  stop: PickupJob | null;
  /** The arrival there is only on the device so far. */
  isArrivalKept: boolean;
  /** Marks of the route and its stops that wait on the device. */
  keptMarks: number;
  /** One of them concerns the route itself: nothing else can follow before it is sent. */
  isRouteMarkKept: boolean;
}

/**
 * The one thing that the driver does next. A stop whose marks wait on the device is out of sight, so that work goes on at
 * the next one; only a stop that was merely arrived at can still be finished.
 */
export function driverTask(
  route: PickupRoute,
  stops: readonly PickupJob[],
  items: readonly PickupOutboxItem[],
): DriverTask {
  const marksOf = (id: string) => items.filter(({ body }) => body.id === id).length;
  const open = stops.filter((stop) => marksOf(stop.id) === 0 || findQueuedArriveMark(stop, items));
  const shown = open.map((stop) => showQueuedArrival(stop, items));
  const currentId = currentPickupStop(shown)?.id;
  const stop = stops.find(({ id }) => id === currentId) ?? null;

  const isRouteMarkKept = marksOf(route.id) > 0;
  const keptMarks = [route, ...stops].reduce((sum, { id }) => sum + marksOf(id), 0);
  return {
    stage: driverRouteStage(route, shown, isRouteMarkKept || !stop ? keptMarks : 0),
    stop,
    isArrivalKept: stop !== null && findQueuedArriveMark(stop, items) !== null,
    keptMarks,
    isRouteMarkKept,
  };
}
