/*
 * Takes the driver's marks for a route and its stops. A route goes from published through started
 * to completed; on the way each stop is marked as arrived and then as collected or as a problem,
 * and deposit hands in what was collected and closes the route. Marks on a route or stop pass
 * ownRoute or ownStop, which check the version before the ownership. Reports of the position stand
 * apart: they need the driver's own route but no version, and they go to the store of locations.
 */
import { assertPickupInput, clipText } from '@/lib/pickup/inputRules';
import { pickupJobNeedsOrderNumber, pickupJobPlaceCount } from '@/lib/pickup/jobRules';
import type { PickupRoute } from '@/lib/pickup/records';
import { isPickupJobCollected } from '@/lib/pickup/statuses';
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf } from '@/lib/wire/record';
import { ApiError } from '../../request';
import { distanceKm } from '../../sample/addresses';
import { changeJob, changeRoute, noteEvent, stopsOf } from '../../sample/pickup/changes';
import type { StoredJob, StoredLocation } from '../../sample/pickup/records';
import {
  DONE,
  isOwnRoute,
  noteOf,
  type PickupAction,
  type PickupCommand,
  requireVersion,
  routeOf,
  seenJob,
  seenRoute,
} from './command';
import { handedIn, requireKnownOrder } from './orders';

const MOST_PHOTOS = 3;

/**
 * An undefined route is refused like somebody else's. After this call TypeScript treats the route
 * as present, which ownStop relies on when it reads the status.
 */
function requireOwn({ account }: PickupCommand, route: PickupRoute | undefined): asserts route is PickupRoute {
  if (!isOwnRoute(route, account)) throw new ApiError(403, 'Отмечать можно только точки своего маршрута');
}

// The version comes first: a mark that was kept on the device may be about a stop that is no longer the driver's, and a
// refusal for want of rights would hold up all marks behind it.

function ownRoute(command: PickupCommand): PickupRoute {
  const route = seenRoute(command);
  requireOwn(command, route);
  return route;
}

/** A stop of the driver's own route that is on the road. */
function ownStop(command: PickupCommand): StoredJob {
  const job = seenJob(command);
  // Tested before the ownership, so that a stop taken off the route gets its own message and not
  // the refusal for want of rights.
  assertPickupInput(job.route_id, 'Диспетчер снял этот забор с маршрута');
  const route = command.pickup.routes.find(job.route_id);
  requireOwn(command, route);
  assertPickupInput(route.status === 'started', 'Сначала начните маршрут');
  return job;
}

function readPhotos(value: unknown): string[] {
  // Entries that are not text are dropped, while a text that is no JPEG data URL refuses the whole
  // mark. Since every() is true for an empty list, the length needs its own test below.
  const photos = Array.isArray(value) ? value.filter((photo) => typeof photo === 'string') : [];
  const areReadable = photos.every((photo) => /^data:image\/jpeg;base64,[\w+/]+=*$/.test(photo));
  assertPickupInput(photos.length > 0 && areReadable, 'Приложите фото груза');
  assertPickupInput(photos.length <= MOST_PHOTOS, `Можно приложить до ${MOST_PHOTOS} фото`);
  return photos;
}

/** The order numbers that come with the hand-over, by job. */
function readOrderNumbers({ pickup, fields, sample }: PickupCommand): Map<string, string> {
  // Each row is checked for its job, its version and its order before deposit changes anything. If
  // a job comes twice, the Map keeps the later number.
  const numbers = rowsOf(fields.zayavka_numbers).map(({ id, version, number }): [string, string] => {
    const job = pickup.jobs.find(id);
    if (!job) throw new ApiError(404, 'Забор не найден: возможно, его удалили');
    requireVersion(job, version);
    requireKnownOrder(sample, job, clipText(number, 100));
    return [job.id, clipText(number, 100)];
  });
  return new Map(numbers);
}

/** What makes a position hard to believe. */
function doubtsAbout(last: StoredLocation | undefined, next: Omit<StoredLocation, 'warning'>): string {
  if (!last) return '';
  const point = ({ latitude, longitude }: typeof next) => ({ lat: latitude, lon: longitude });
  // The absolute value also covers a position that arrives after a later one.
  const hours = Math.abs(Date.parse(next.measured_at) - Date.parse(last.measured_at)) / 3_600_000;
  const km = distanceKm(point(last), point(next));
  // Jumps up to 5 km are never doubted. Beyond that the speed counts, with at least one minute as
  // the time, which also avoids a division by zero: 6 km at the same moment gives 6 / (1/60) = 360
  // km/h and a warning, 10 km in six minutes gives 100 km/h and none.
  return km > 5 && km / Math.max(hours, 1 / 60) > 200 ? 'позиция сместилась быстрее, чем едет машина' : '';
}

/**
 * The limit itself is allowed, and so is 0; a value that is no number is refused.
 */
function readCoordinate(value: unknown, limit: number): number {
  const coordinate = readNumber(value);
  assertPickupInput(coordinate !== null && Math.abs(coordinate) <= limit, 'Некорректные координаты');
  return coordinate;
}

export const DRIVER_ACTIONS: Record<string, PickupAction> = {
  start(command) {
    const route = ownRoute(command);
    assertPickupInput(route.status === 'published', 'Этот маршрут начать нельзя');
    // Starting also counts as having seen the route: version 4 becomes 5, and acknowledged_version
    // becomes 5 with it.
    const version = route.version + 1;
    const change = { status: 'started', version, acknowledged_version: version } as const;
    changeRoute(command.pickup, route, change, noteOf(command));
    return DONE;
  },

  acknowledge(command) {
    const route = ownRoute(command);
    // The version is passed on unchanged, so acknowledging makes the two numbers equal without
    // outdating what others have seen.
    const { version } = route;
    changeRoute(command.pickup, route, { version, acknowledged_version: version }, noteOf(command));
    return DONE;
  },

  arrive(command) {
    const job = ownStop(command);
    // Only a pending stop can be arrived at, so a second mark doesn't set a finished stop back.
    assertPickupInput(job.status === 'pending', 'Прибытие на эту точку уже отмечено');
    changeJob(command.pickup, job, { status: 'arrived' }, noteOf(command, { confirmed: true }));
    return DONE;
  },

  complete(command) {
    const { fields, pickup } = command;
    const job = ownStop(command);
    assertPickupInput(job.status === 'arrived', 'Сначала отметьте прибытие на точку');
    const places = readNumber(fields.actual_places);
    assertPickupInput(places !== null && Number.isInteger(places) && places > 0, 'Укажите, сколько мест забрали');
    const note = asText(fields.note);
    // With 5 places planned, 5 need no note. 4 need one and make the job partial; 6 need one too,
    // but the job counts as picked_up.
    const isPlanned = places === pickupJobPlaceCount(job.data);
    assertPickupInput(isPlanned || note, 'Напишите, почему мест не столько, сколько в плане');
    // More than planned is no loss for anybody.
    const status = places < pickupJobPlaceCount(job.data) ? 'partial' : 'picked_up';
    // The photos are read before changeJob is called, so a mark without a usable photo leaves the
    // stop as arrived.
    const change = { status, actual_places: places, note, photos: readPhotos(fields.photos) } as const;
    changeJob(pickup, job, change, noteOf(command, { confirmed: true }));
    return DONE;
  },

  problem(command) {
    const job = ownStop(command);
    const note = asText(command.fields.note);
    assertPickupInput(job.status === 'arrived', 'Сначала отметьте прибытие на точку');
    assertPickupInput(note, 'Опишите, что помешало забрать груз');
    changeJob(command.pickup, job, { status: 'problem', note }, noteOf(command, { confirmed: true }));
    return DONE;
  },

  deposit(command) {
    const { pickup } = command;
    const route = ownRoute(command);
    assertPickupInput(route.status === 'started', 'Этот маршрут не выполняется');
    const stops = stopsOf(pickup, route.id);
    // A stop with a problem doesn't hold up the hand-over, as it has been marked; one that is
    // pending or arrived does.
    const isOpen = stops.some(({ status }) => status === 'pending' || status === 'arrived');
    assertPickupInput(!isOpen, 'Сначала отметьте все точки маршрута');
    const numbers = readOrderNumbers(command);
    // A dispatcher may have handed some of them in by hand.
    const collected = stops.filter(({ status }) => isPickupJobCollected(status) && status !== 'deposited');
    // A number is demanded only where pickupJobNeedsOrderNumber asks for it and none was sent.
    // This comes before the loop, so that no stop is handed in while another still lacks its
    // number.
    const isMissing = collected.some((job) => pickupJobNeedsOrderNumber(job) && !numbers.has(job.id));
    assertPickupInput(!isMissing, 'Укажите номера заявок для всех забранных грузов');
    for (const job of collected) {
      // A number sent with the hand-over takes precedence over the one stored with the job.
      const change = handedIn(command.sample, job, numbers.get(job.id) ?? job.data.zayavkaNumber);
      changeJob(pickup, job, change, noteOf(command, { confirmed: true }));
    }
    // The stops are noted under the command's own action, the end of the route under finish.
    const note = noteOf(command, { action: 'finish', confirmed: true });
    // The route is fetched again, so that closing it starts from what the store holds after the
    // stops were changed.
    changeRoute(pickup, routeOf(command), { status: 'completed' }, note);
    return DONE;
  },

  location(command) {
    const { pickup, fields, sample } = command;
    const route = routeOf(command);
    requireOwn(command, route);
    assertPickupInput(route.status === 'started', 'Позиция передаётся только во время рейса');
    const measuredAt = new Date(asText(fields.measured_at));
    // An unreadable time gives NaN, and a comparison with NaN is false, so it is treated like a
    // clock that is a day or more off: the sample's time is used instead. A report from 23 hours
    // ago keeps its own time, one from 25 hours ago doesn't.
    const isPlausible = Math.abs(measuredAt.getTime() - sample.clock().getTime()) < 24 * 3_600_000;
    const next = {
      id: route.id,
      route_id: route.id,
      latitude: readCoordinate(fields.latitude, 90),
      longitude: readCoordinate(fields.longitude, 180),
      accuracy: readNumber(fields.accuracy) ?? 0,
      measured_at: (isPlausible ? measuredAt : sample.clock()).toISOString(),
    };
    // The earlier position has to be read before the new one is saved under the same id, or the
    // new one would be compared with itself. A doubtful position is still accepted; the warning is
    // stored with it and returned.
    const warning = doubtsAbout(pickup.locations.find(route.id), next);
    pickup.locations.save({ ...next, warning });
    return { accepted: true, warning, measured_at: next.measured_at };
  },

  location_unreliable(command) {
    const { pickup } = command;
    const route = routeOf(command);
    requireOwn(command, route);
    const last = pickup.locations.find(route.id);
    // The coordinates stay and only the warning is replaced. If no position is known yet, the
    // driver's report is still noted as an event of the route.
    if (last) pickup.locations.save({ ...last, warning: 'Водитель сообщил, что позиция неверна' });
    noteEvent(pickup, { ...route, id: '', route_id: route.id }, noteOf(command));
    return DONE;
  },
};
