/*
 * Changes pickup routes: creating, editing, deleting and publishing them, and putting their stops
 * in a new order. An action on an existing route fetches it through seenRoute, checks its status
 * where that matters, and hands the change to the shared helpers together with a note; only a new
 * route is saved and noted directly. Input checks throw, and they stand before the first save, so
 * a refused request leaves no half-made route or order. Driver and vehicle are checked both when
 * the route is planned and when it is published.
 */
import { assertPickupInput, clipText, isValidTimeHHMM } from '@/lib/pickup/inputRules';
import type { PickupRoute } from '@/lib/pickup/records';
import { isPickupJobPending } from '@/lib/pickup/statuses';
import { asText, textsOf } from '@/lib/wire/record';
import { ApiError } from '../../request';
import { changeRoute, deleteRoute, noteEvent, stopsOf } from '../../sample/pickup/changes';
import { depotOf, type StoredJob, type StoredResource } from '../../sample/pickup/records';
import { DONE, isOwnRoute, noteOf, type PickupAction, type PickupCommand, seenRoute } from './command';
import { readCity, readDate } from './reads';
import { requireFreshCheck } from './routeCheck';

function activeResource<Kind extends StoredResource['kind']>(
  { pickup }: PickupCommand,
  kind: Kind,
  id: unknown,
): Extract<StoredResource, { kind: Kind }> {
  // The id alone does not decide: a vehicle's id given as the driver, an inactive entry and an
  // unknown id are all refused with the same message.
  const found = pickup.resources.find(id);
  assertPickupInput(
    found?.kind === kind && found.active,
    kind === 'driver'
      ? 'Выберите водителя, доступного для назначения'
      : 'Выберите автомобиль, доступный для назначения',
  );
  // The assertion above has compared the kind, which is what makes this cast hold; the compiler
  // does not draw that conclusion for a generic `Kind`.
  return found as Extract<StoredResource, { kind: Kind }>;
}

/** What the form decides, with copies of driver, vehicle, depot and start as they are now. */
function routePlan(command: PickupCommand, city: PickupRoute['city']): Partial<PickupRoute> {
  const { fields, pickup } = command;
  const name = clipText(fields.name, 200);
  const start_time = asText(fields.start_time);
  // Anything other than 'address' counts as a start from the depot. The address text is kept in
  // the snapshot in both modes but required only for 'address'.
  const mode = fields.start_mode === 'address' ? 'address' : 'depot';
  const address = clipText(fields.start_address);
  assertPickupInput(name, 'Укажите название маршрута');
  assertPickupInput(isValidTimeHHMM(start_time), 'Укажите время старта');
  assertPickupInput(mode === 'depot' || address, 'Укажите адрес старта');
  const driver = activeResource(command, 'driver', fields.driver_id);
  const vehicle = activeResource(command, 'vehicle', fields.vehicle_id);
  // Unlike driver and vehicle, the depot may be absent; the route then gets an empty `depot_id`
  // and is still accepted.
  const depot = depotOf(pickup.resources.newestFirst(), city);
  return {
    name,
    start_time,
    driver_id: driver.id,
    vehicle_id: vehicle.id,
    depot_id: depot?.id ?? '',
    snapshot: { driver, vehicle, depot, start: { mode, address } },
  };
}

/** Stops that somebody has begun keep their places. */
function reorderStops({ pickup }: PickupCommand, route: PickupRoute, ids: readonly string[]): StoredJob[] {
  const stops = stopsOf(pickup, route.id).filter(({ status }) => status !== 'cancelled');
  // Unknown ids drop out here and are caught by the counts below. For stops 1, 2, 3 the list 1, 2,
  // 9 finds too few jobs, 1, 1, 2 finds three jobs but has two distinct ids, and 1, 2, 3, 9 has
  // four.
  const ordered = ids.flatMap((id) => stops.find((job) => job.id === id) ?? []);
  assertPickupInput(
    ordered.length === stops.length && new Set(ids).size === stops.length,
    'Порядок должен содержать все точки маршрута',
  );
  // With A begun and B and C pending, the order A, C, B passes and B, A, C is refused, because A
  // would leave the first place.
  assertPickupInput(
    stops.every((job, place) => isPickupJobPending(job.status) || ordered[place] === job),
    'Начатые и завершённые точки остаются на своих местах',
  );
  return ordered;
}

export const ROUTE_ACTIONS: Record<string, PickupAction> = {
  save_route(command) {
    const { pickup, fields } = command;
    // An id in the form means editing. City and date then stay those of the stored route, whatever
    // the form sends; only the fields of routePlan change.
    if (fields.id) {
      const route = seenRoute(command);
      assertPickupInput(route.status !== 'completed', 'Маршрут уже завершён');
      changeRoute(pickup, route, routePlan(command, route.city), noteOf(command));
      return DONE;
    }
    const city = readCity(fields.city);
    // The blanks satisfy the type and are overwritten by the plan, which is spread last. If the
    // plan throws, the route has not been saved yet.
    const route: PickupRoute = {
      id: String(pickup.routes.nextId()),
      name: '',
      city,
      date: readDate(fields.date),
      status: 'draft',
      version: 1,
      acknowledged_version: 0,
      driver_id: '',
      vehicle_id: '',
      depot_id: '',
      start_time: '',
      snapshot: {},
      ...routePlan(command, city),
    };
    pickup.routes.save(route);
    noteEvent(pickup, { ...route, id: '', route_id: route.id }, noteOf(command));
    return { id: route.id };
  },

  delete_route(command) {
    deleteRoute(command.pickup, seenRoute(command), noteOf(command));
    return DONE;
  },

  publish(command) {
    const route = seenRoute(command);
    assertPickupInput(route.status === 'draft', 'Маршрут уже опубликован');
    const stops = stopsOf(command.pickup, route.id).filter(({ status }) => status !== 'cancelled');
    assertPickupInput(stops.length > 0, 'Добавьте хотя бы один забор.');
    // Called only for its checks: driver or vehicle may have become inactive since the draft was
    // saved. The copies in the snapshot are not renewed here.
    activeResource(command, 'driver', route.driver_id);
    activeResource(command, 'vehicle', route.vehicle_id);
    changeRoute(command.pickup, route, { status: 'published' }, noteOf(command));
    return DONE;
  },
};

/** Of dispatchers, and of the driver whose route it is. */
export function reorder(command: PickupCommand): typeof DONE {
  const { pickup, account, fields } = command;
  const asDriver = fields.asDriver === true;
  const route = seenRoute(command);
  // The flag chooses the rule: a dispatcher who sends `asDriver` must own the route like any
  // driver, and without the flag owning it is not enough.
  const isAllowed = asDriver ? isOwnRoute(route, account) : account.permissions?.dispatcher === true;
  if (!isAllowed) throw new ApiError(403, 'Это маршрут другого водителя');
  assertPickupInput(route.status !== 'completed', 'Маршрут уже завершён');
  // Only an order that comes with a signature from the route check has to be fresh; one arranged
  // by hand has none and skips this.
  if (fields.analysisSignature !== undefined) requireFreshCheck(command, route);
  // reorderStops checks the whole list before the first job is saved, so positions are never
  // rewritten in part. They count from 0 in the new order.
  reorderStops(command, route, textsOf(fields.ids)).forEach((job, position) => {
    // The order is the route's: a mark of a stop that has only moved still holds.
    pickup.jobs.save({ ...job, position });
  });
  changeRoute(pickup, route, {}, noteOf(command, { confirmed: asDriver }));
  return DONE;
}
