/*
 * Answers the reading requests of pickup: one day of one city as a whole, the history of a single
 * job, and its photos. The snapshot narrows the stores itself to what the account may see, while
 * history and photos first go through visibleJob, which throws before anything of a foreign job is
 * answered. Stored jobs leave the snapshot through jobRow, which replaces their billing record and
 * photos with short summaries. The city and date readers at the top throw on bad input, so the
 * filters below them work with checked values.
 */
import { loginKey } from '@/lib/accounts/loginKey';
import type { CityKey } from '@/lib/calculator/transportModes';
import { assertIsoDate } from '@/lib/pickup/inputRules';
import type { DriverProfile, PickupJob, PickupSnapshot } from '@/lib/pickup/records';
import { asText } from '@/lib/wire/record';
import { ApiError } from '../../request';
import { toBase64 } from '../../sample/base64';
import { pickupPhoto } from '../../sample/photo';
import type { StoredJob } from '../../sample/pickup/records';
import { isOwnRoute, jobOf, type PickupAction, type PickupCommand, seesEverything } from './command';

/**
 * There is no default city: a missing value or another spelling such as 'Moscow' ends in a 400.
 */
export function readCity(value: unknown): CityKey {
  if (value !== 'moscow' && value !== 'kaliningrad') throw new ApiError(400, 'Укажите город');
  return value;
}

export function readDate(value: unknown): string {
  const date = asText(value);
  assertIsoDate(date);
  return date;
}

/** A job as it is answered. */
function jobRow({ billing, photos, ...job }: StoredJob): PickupJob {
  // The parameter takes `billing` and `photos` out of `job`, so the spread below cannot carry them
  // into the answer; a field of billing goes out only if it is picked here.
  const { amount, updatedAt, status, matchedTransports } = billing;
  // The first matched transport wins over the linked one: matched ['12'] with linked '34' gives
  // '12', an empty list gives '34', and with neither the number is ''.
  const transportNumber = matchedTransports[0] ?? job.linked_transport_number ?? '';
  return {
    ...job,
    photo_count: typeof photos === 'number' ? photos : photos.length,
    billing_status: status,
    billing_info: { amount, updatedAt, transportNumber, error: billing.attempts.at(-1)?.error ?? '' },
  };
}

/**
 * Compares logins by their key, oldest entry first, and stops at the first driver that fits. An
 * account without a driver entry, such as a pure dispatcher, gets undefined.
 */
function driverProfile({ pickup, account }: PickupCommand): DriverProfile | undefined {
  for (const resource of pickup.resources.oldestFirst()) {
    if (resource.kind !== 'driver' || loginKey(resource.data.login) !== loginKey(account.login)) continue;
    const { phone, phoneExtra, carrier } = resource.data;
    return { name: resource.name, phone, phoneExtra, carrier, city: resource.city };
  }
  return undefined;
}

/** Drivers get their own routes only, once they are published, and no directory. */
function snapshot(command: PickupCommand): PickupSnapshot {
  const { sample, pickup, account, fields } = command;
  const city = readCity(fields.city);
  const date = readDate(fields.date);
  const isOfDay = (record: { city: CityKey; date: string }) => record.city === city && record.date === date;
  const dispatcher = account.permissions?.dispatcher === true;
  // Seeing everything is not enough by itself: without `serviceBrowse` such an account gets the
  // day as a driver would, with its own published routes only.
  const seesAll = dispatcher || (fields.serviceBrowse === true && seesEverything(account));

  const routes = pickup.routes
    .newestFirst()
    .reverse()
    .filter(isOfDay)
    .filter((route) => seesAll || (route.status !== 'draft' && isOwnRoute(route, account)));
  // Built from the routes left after filtering, so jobs and events follow the visibility of their
  // route. A job with a null `route_id` is never in the set and shows only to those who see all.
  // Locations use the set for dispatchers too, which keeps them to this city and day.
  const routeIds = new Set<unknown>(routes.map(({ id }) => id));
  const isSeen = ({ route_id }: { route_id: string | null }) => seesAll || routeIds.has(route_id);
  return {
    resources: dispatcher
      ? pickup.resources
          .newestFirst()
          .reverse()
          .filter((entry) => entry.city === city)
      : [],
    jobs: pickup.jobs.oldestFirst().filter(isOfDay).filter(isSeen).map(jobRow),
    routes,
    events: pickup.events.newestFirst().filter(isOfDay).filter(isSeen),
    dispatcher,
    driverProfile: driverProfile(command),
    locations: pickup.locations.newestFirst().filter(({ id }) => routeIds.has(id)),
    locationAvailable: true,
    syncedAt: sample.clock().toISOString(),
  };
}

/** Drivers look into the jobs of their own routes only. */
function visibleJob(command: PickupCommand): StoredJob {
  const job = jobOf(command);
  const { account, pickup } = command;
  if (!seesEverything(account) && !isOwnRoute(pickup.routes.find(job.route_id), account)) {
    throw new ApiError(403, 'Это забор другого водителя');
  }
  return job;
}

/**
 * Photos are stored either as a list of data addresses or as a mere count.
 * 'data:image/png;base64,AAAA' is split into 'image/png' and 'AAAA'; for a count the pictures are
 * made on demand.
 */
async function photosOf({ id, photos }: StoredJob): Promise<{ content_type: string; base64: string }[]> {
  if (typeof photos !== 'number') {
    return photos.map((address) => {
      const [head = '', base64 = ''] = address.split(';base64,');
      return { content_type: head.replace('data:', ''), base64 };
    });
  }
  // Job 12 with 3 photos asks for pictures 120, 121 and 122, so the numbers stay the same from one
  // request to the next.
  const pictures = Array.from({ length: photos }, (_, index) => pickupPhoto(Number(id) * 10 + index));
  return (await Promise.all(pictures)).map((bytes) => ({ content_type: 'image/png', base64: toBase64(bytes) }));
}

export const READS: Record<string, PickupAction> = {
  snapshot: (command) => ({ ...snapshot(command) }),
  job_history(command) {
    const { id } = visibleJob(command);
    // The filter makes a new array, so the sorting in place below, oldest event first, does not
    // disturb the store's own order.
    const events = command.pickup.events.newestFirst().filter((event) => event.job_id === id);
    return { events: events.sort((one, other) => one.created_at.localeCompare(other.created_at)) };
  },
  photos: async (command) => ({ photos: await photosOf(visibleJob(command)) }),
};
