/*
 * Lays out one city's sample day around the given moment as rows of jobs, routes, events and
 * positions. For each planned route it makes the route, then its jobs, then the position, which is
 * read back from the jobs just added, and last the route's events. Jobs without a route and those
 * of later days follow. One counter numbers the jobs and the length of the job list gives their
 * place, so reordering the plans changes ids, senders and customers.
 */
import type { CityKey } from '@/lib/calculator/transportModes';
import { DAY_MS } from '@/lib/dates/calendar';
import { pickupCityClock, pickupCityToday } from '@/lib/pickup/cityTime';
import type { PickupRoute } from '@/lib/pickup/records';
import type { Shipment } from '../shipments';
import { historyOf } from './history';
import type { PickupRows, StoredEvent, StoredJob, StoredLocation, StoredResource } from './records';
import { plannedRoute } from './routes';
import { LATER_JOBS, LOOSE_JOBS, type PlannedJob, type PlannedRoute, ROUTES } from './sampleDayPlan';
import { sampleJob } from './sampleJob';

/**
 * Jobs and routes both count up from here, each on their own, so a job and a route may bear the
 * same id. The cities lie 10,000 apart to keep their ids from meeting.
 */
const FIRST_ID: Record<CityKey, number> = { moscow: 950_101, kaliningrad: 960_101 };

/** Today in a city and what is known of the next days, in the middle of the work whatever the time. */
export function buildSampleDay(
  city: CityKey,
  now: Date,
  shipments: readonly Shipment[],
  resources: readonly StoredResource[],
): PickupRows {
  const rows = { jobs: [] as StoredJob[], routes: [] as PickupRoute[], locations: [] as StoredLocation[] };
  const events: Omit<StoredEvent, 'id'>[] = [];
  const time = clockAround(city, now);
  let nextId = FIRST_ID[city];

  const addJob = (planned: PlannedJob, days: number, route: PickupRoute | null, minutesAgo: number) => {
    const date = pickupCityToday(city, new Date(now.getTime() + days * DAY_MS));
    // Read before the push, so the first job gets 0. It runs on through all routes and the jobs
    // after them and does not start again with each route.
    const place = rows.jobs.length;
    const job = sampleJob({ id: nextId++, city, date, place, route, planned, time, shipments });
    const history = historyOf(job, route, new Date(now.getTime() - minutesAgo * 60_000));
    events.push(...history);
    // The version is the number of history entries, replacing the 1 that sampleJob has set.
    rows.jobs.push({ ...job, version: history.length });
  };

  ROUTES.forEach((planned, index) => {
    const route = dayRoute(planned, index, city, now, resources, time(planned.startsIn));
    rows.routes.push(route);
    // The last handled stop was half an hour ago, each one before it a good half hour earlier.
    const handled = planned.jobs.filter(({ status }) => status !== 'pending').length;
    planned.jobs.forEach((job, place) => {
      // With two handled stops the first gets 50 minutes and the second 12; pending ones stay at
      // 12 because of the lower bound. This needs the handled stops to stand first in the plan.
      addJob(job, 0, route, 12 + Math.max(0, handled - place - 1) * 38);
    });
    if (planned.position) rows.locations.push(locationOf(planned, route, rows.jobs, now));
    events.push(...routeEvents(route, planned, now));
  });
  for (const job of LOOSE_JOBS) addJob(job, 0, null, 60);
  for (const { days, ...job } of LATER_JOBS) addJob(job, days, null, 60);
  return { ...rows, events };
}

/** "HH:MM" so many minutes from now, but still on this day. */
function clockAround(city: CityKey, now: Date): (minutes: number) => string {
  const [hours = 0, minutes = 0] = pickupCityClock(city, now).split(':').map(Number);
  return (offset) => {
    // Held between 00:00 and 23:59: at 23:00 an offset of 240 gives 23:59, at 01:00 one of -150
    // gives 00:00.
    const minute = Math.min(24 * 60 - 1, Math.max(0, hours * 60 + minutes + offset));
    return [Math.floor(minute / 60), minute % 60].map((part) => String(part).padStart(2, '0')).join(':');
  };
}

function dayRoute(
  { name, driver, vehicle, status, changedByDispatcher }: PlannedRoute,
  index: number,
  city: CityKey,
  now: Date,
  resources: readonly StoredResource[],
  startTime: string,
): PickupRoute {
  const id = FIRST_ID[city] + index;
  const date = pickupCityToday(city, now);
  const version = 6;
  return {
    ...plannedRoute({ id, city, date, name, driver, vehicle, startTime }, resources),
    status,
    version,
    acknowledged_version: changedByDispatcher || status === 'published' ? version - 1 : version,
  };
}

function locationOf(
  { position }: PlannedRoute,
  { id }: PickupRoute,
  jobs: readonly StoredJob[],
  now: Date,
): StoredLocation {
  const { minutesAgo = 0, accuracy = 0, warning = '' } = position ?? {};
  // Searched from the end for the latest handled stop with coordinates; the position is then set a
  // little beside it.
  const last = jobs.findLast((job) => job.route_id === id && job.status !== 'pending' && job.data.latitude !== null);
  return {
    id,
    route_id: id,
    latitude: (last?.data.latitude ?? 0) + 0.004,
    longitude: (last?.data.longitude ?? 0) + 0.006,
    accuracy,
    warning,
    measured_at: new Date(now.getTime() - minutesAgo * 60_000).toISOString(),
  };
}

function routeEvents(route: PickupRoute, { jobs }: PlannedRoute, now: Date): Omit<StoredEvent, 'id'>[] {
  const driver = route.snapshot.driver?.data.login ?? '';
  // A route of four jobs began 212 minutes ago, was published 272 and saved 452 minutes ago.
  const begun = 60 + jobs.length * 38;
  const steps = [
    { action: 'save_route', actor: 'dispatcher@quarn.example', minutesAgo: begun + 240 },
    { action: 'publish', actor: 'dispatcher@quarn.example', minutesAgo: begun + 60 },
    { action: 'start', actor: driver, minutesAgo: begun },
    { action: 'finish', actor: driver, minutesAgo: 5 },
  ];
  // The steps stand in the order of these statuses, so the index tells how many have happened:
  // "started" is 2 and keeps the first three.
  const reached = ['draft', 'published', 'started', 'completed'].indexOf(route.status);
  return steps.slice(0, reached + 1).map(({ action, actor, minutesAgo }) => ({
    action,
    actor,
    job_id: null,
    route_id: route.id,
    city: route.city,
    date: route.date,
    created_at: new Date(now.getTime() - minutesAgo * 60_000).toISOString(),
    data: {},
  }));
}
