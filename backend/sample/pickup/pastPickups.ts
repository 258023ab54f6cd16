/*
 * Turns shipments that were collected and received before today into finished pickups, with their
 * routes, events and billing. For each city the shipments are sorted from the newest and thinned
 * out; each remaining one joins the route of its day, becomes a deposited job, and gets billing by
 * its place. Routes are shared through one map over both cities, while jobs and events are
 * gathered in lists as the loop goes.
 */
import type { CityKey } from '@/lib/calculator/transportModes';
import { pickupCityClock, pickupCityToday } from '@/lib/pickup/cityTime';
import { normalizePickupJobData } from '@/lib/pickup/jobData';
import type { PickupRoute } from '@/lib/pickup/records';
import { hasPickupPhotos, orderNumber, serialOf } from '../cargoRow';
import type { InvoiceRow } from '../documents';
import { type Shipment, stageTime } from '../shipments';
import { pastBilling } from './pastBilling';
import { type PickupRows, pickupNumber, type StoredEvent, type StoredJob, type StoredResource } from './records';
import { plannedRoute } from './routes';
import { siteOf } from './sites';

/** Of the newest shipments each one that was fetched has its pickup here, of the older ones every fourth. */
const ALL_OF_NEWEST = 14;

/** What was fetched in the past weeks and handed in, with the price on its way to an invoice. */
export function buildPastPickups(
  now: Date,
  shipments: readonly Shipment[],
  invoices: readonly InvoiceRow[],
  resources: readonly StoredResource[],
): PickupRows {
  const invoicesByNumber = new Map(invoices.map((invoice) => [invoice.number, invoice]));
  const jobs: StoredJob[] = [];
  // The ids are left for the caller to give.
  const events: Omit<StoredEvent, 'id'>[] = [];
  const routes = new Map<string, PickupRoute>();

  for (const city of ['moscow', 'kaliningrad'] as const) {
    const today = pickupCityToday(city, now);
    // Today's receipts are dropped first. Then places 0 to 13 stay, followed by 16, 20, 24 and so
    // on. forEach counts anew, so the shipment at 16 arrives as place 14 and pastBilling sees
    // places without gaps.
    collectedFrom(shipments, city)
      .filter(({ receivedAt }) => pickupCityToday(city, receivedAt) < today)
      .filter((_, place) => place < ALL_OF_NEWEST || place % 4 === 0)
      .forEach(({ shipment, receivedAt }, place) => {
        const date = pickupCityToday(city, receivedAt);
        // One route for each city and day, however many pickups fell on it.
        const key = `${city} ${date}`;
        // The right side runs only for a new key, when size + 1 is the next free number. The ids
        // go on counting from the first city to the second, so they stay unique.
        const route = routes.get(key) ?? {
          ...plannedRoute({ id: routes.size + 1, city, date, name: 'Сборный рейс', driver: 0, vehicle: 0 }, resources),
          status: 'completed' as const,
        };
        routes.set(key, route);
        const job = pastJob(shipment, date, route.id, receivedAt);
        const billing = pastBilling(shipment, place, shipments, invoicesByNumber);
        // billing brings a data of its own with a few fields. Spread alone it would wipe out the
        // job's data, so both are merged again at the end, with the billing's fields winning.
        jobs.push({ ...job, ...billing, data: { ...job.data, ...billing.data } });
        // Without a driver on the route the actor stays empty.
        events.push(...pastEvents(job, receivedAt, route.snapshot.driver?.data.login ?? ''));
      });
  }
  return { jobs, events, routes: [...routes.values()], locations: [] };
}

/** The newest first. */
function collectedFrom(shipments: readonly Shipment[], city: CityKey) {
  return shipments
    .flatMap((shipment) => {
      // A shipment without a moment of receipt is left out here, so the code after this can count
      // on a date.
      const receivedAt = stageTime(shipment, 'received');
      return shipment.collected && shipment.from === city && receivedAt ? [{ shipment, receivedAt }] : [];
    })
    .sort((one, other) => other.receivedAt.getTime() - one.receivedAt.getTime());
}

/**
 * Everything but the billing, which the caller adds. What varies comes from the serial, so a
 * shipment gives the same job each time: serial 1207 takes position 7, the main site and, if it
 * has photos, two of them.
 */
function pastJob(shipment: Shipment, date: string, routeId: string, receivedAt: Date) {
  const serial = serialOf(shipment);
  const { customer, sender, places, weightKg, volumeM3, from: city } = shipment;
  // Compared as text below, which needs hours of two digits. Cargo received at 09:40 gets the
  // window from 08:00 to 10:00, at 10:00 or later the one until 17:00.
  const clock = pickupCityClock(city, receivedAt);
  return {
    id: String(serial),
    job_number: pickupNumber(serial),
    city,
    date,
    status: 'deposited' as const,
    version: 5,
    route_id: routeId,
    position: serial % 100,
    actual_places: places,
    note: '',
    resolution: '',
    photos: hasPickupPhotos(shipment) ? 1 + (serial % 3) : 0,
    linked_transport_number: shipment.number,
    number_sync_info: { state: 'synced' },
    data: normalizePickupJobData({
      customerInn: customer.inn,
      customerName: customer.name,
      senderInn: sender.inn,
      senderName: sender.name,
      ...siteOf(sender, serial % 3 === 0 ? 'other' : 'main'),
      addressKind: 'custom',
      places: [{ kind: places > 8 ? 'Паллета' : 'Коробка', count: places }],
      weightKg,
      volumeM3,
      // It was fetched on the way to the warehouse.
      windowFrom: clock < '10:00' ? '08:00' : '10:00',
      windowTo: clock < '10:00' ? '10:00' : '17:00',
      zayavkaNumber: orderNumber(shipment),
      cargoNumber: shipment.number,
      payment: 'Безналичный расчёт',
      issueCustomerBill: true,
      customerBillMode: 'auto',
    }),
  };
}

function pastEvents(
  job: Pick<StoredJob, 'id' | 'city' | 'date' | 'route_id'>,
  receivedAt: Date,
  actor: string,
): Omit<StoredEvent, 'id'>[] {
  const { id, city, date, route_id } = job;
  // Counted back from the receipt at the warehouse, which is the deposit itself: for 14:00 the
  // arrival is at 12:25 and the loading done at 12:50. Each from must equal the to before it.
  const steps = [
    { action: 'arrive', from: 'pending', to: 'arrived', minutesBefore: 95 },
    { action: 'complete', from: 'arrived', to: 'picked_up', minutesBefore: 70 },
    { action: 'deposit', from: 'picked_up', to: 'deposited', minutesBefore: 0 },
  ];
  return steps.map(({ action, from, to, minutesBefore }) => ({
    action,
    job_id: id,
    route_id,
    city,
    date,
    actor,
    created_at: new Date(receivedAt.getTime() - minutesBefore * 60_000).toISOString(),
    data: { from, to },
  }));
}
