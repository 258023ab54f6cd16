/*
 * Turns a day as it was received or stored into a snapshot without gaps, and makes the reduced
 * copy for a device. Reading goes from the outside in: the lists first, then each resource, job
 * and route, then the entries inside a job's data. The defaults are spread before the values, and
 * nulls are taken out of the values, so that a null cannot overwrite a default.
 */
import { loginKey } from '@/lib/accounts/loginKey';
import { withEveryField } from '@/lib/pickup/jobData';
import type {
  PickupContact,
  PickupJob,
  PickupJobData,
  PickupPlace,
  PickupRoute,
  PickupSnapshot,
} from '@/lib/pickup/records';
import { isRecord, type WireRecord } from '@/lib/wire/record';
import { withoutNulls } from './pickupClient';

export const PICKUP_SNAPSHOT_EMPTY: PickupSnapshot = {
  resources: [],
  jobs: [],
  routes: [],
  events: [],
  dispatcher: false,
  locations: [],
  syncedAt: '',
};

/** A city's day as the back end or the device tells it, without gaps. */
export function readSnapshot(answer: WireRecord): PickupSnapshot {
  // The present time is just a default: a stored copy that carries its own `syncedAt` keeps it.
  const day: PickupSnapshot = { ...PICKUP_SNAPSHOT_EMPTY, syncedAt: new Date().toISOString(), ...withoutNulls(answer) };
  return {
    ...day,
    resources: day.resources.map(readResource),
    jobs: day.jobs.map(readJob),
    routes: day.routes.map(readRoute),
    events: day.events.map((event) => ({ ...event, data: event.data ?? {} })),
  };
}

const NOTHING_YET = { job_number: '', note: '', resolution: '', photo_count: 0, route_id: null, actual_places: null };

function readJob(job: PickupJob): PickupJob {
  // The order of the spreads counts. `job` brings its keys, nulls included, the defaults cover the
  // gaps, and the values that are not null come back last: a null `note` with `photo_count` 3 ends
  // as '' and 3.
  return { ...job, ...NOTHING_YET, ...withoutNulls(job), data: readJobData(withoutNulls(job.data)) };
}

const NO_CONTACT: PickupContact = { name: '', phone: '', extension: '', purpose: '' };
const NO_DOCUMENT: PickupJobData['documents'][number] = { number: '', date: '' };
const NO_PLACE: PickupPlace = { kind: '', count: 0, lengthCm: null, widthCm: null, heightCm: null };

function readJobData(fields: Partial<PickupJobData>): PickupJobData {
  const data = withEveryField(fields);
  // A document with neither number nor date is dropped, while a blank contact or place stays.
  return {
    ...data,
    contacts: readEntries(data.contacts, NO_CONTACT),
    documents: readEntries(data.documents, NO_DOCUMENT).filter(({ number, date }) => number || date),
    places: readEntries(data.places, NO_PLACE),
  };
}

function readEntries<Entry extends object>(entries: readonly Entry[], gaps: Entry): Entry[] {
  // Anything that is not a record is dropped, not filled in. Each entry is a new object, so the
  // shared defaults are not changed through it.
  return entries.filter(isRecord).map((entry) => ({ ...gaps, ...withoutNulls(entry) }));
}

/** Of the directory, or as it was when a route was saved. */
function readResource<Resource extends { data: object }>(resource: Resource): Resource {
  return { ...resource, data: withoutNulls(resource.data ?? {}) };
}

function readRoute(route: PickupRoute): PickupRoute {
  // These three are taken out and put back only if present, so a route without a vehicle gets no
  // `vehicle` key and `readResource` is not called on undefined.
  const { driver, vehicle, depot, ...rest } = withoutNulls(route.snapshot ?? {}) as PickupRoute['snapshot'];
  const snapshot = {
    ...rest,
    ...(driver && { driver: readResource(driver) }),
    ...(vehicle && { vehicle: readResource(vehicle) }),
    ...(depot && { depot: readResource(depot) }),
  };
  return { ...route, snapshot };
}

/** Where the device keeps the copy of a driver's day. */
export function dayCopyKey(login: string, { city, date }: { city: string; date: string }): string {
  return `snapshot:${loginKey(login)}:driver:${city}:${date}`;
}

/** What a lost phone may hold: no directory and no money. */
export function deviceCopy(snapshot: PickupSnapshot): PickupSnapshot {
  // Makes new job objects, so the snapshot passed in keeps its prices.
  const jobs = snapshot.jobs.map((job) => ({
    ...job,
    billing_info: undefined,
    data: { ...job.data, priceRub: null, payment: '', mkadKm: null },
  }));
  return { ...snapshot, dispatcher: false, resources: [], jobs };
}
