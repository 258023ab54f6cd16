/*
 * Turns one planned stop into a full stored job by adding what the plan leaves open: sender,
 * customer, site, unloading place and shipment. All of these follow from the job's place in the
 * day, so the same place with the same companies and shipments gives the same choices. The job
 * starts unbilled with version 1, and its data passes through the normalizer last.
 */
import type { CityKey } from '@/lib/calculator/transportModes';
import { warehousePickedAddress } from '@/lib/calculator/warehouses';
import { normalizePickupJobData } from '@/lib/pickup/jobData';
import type { PickupJobData, PickupRoute } from '@/lib/pickup/records';
import { orderNumber } from '../cargoRow';
import { ALL_COMPANIES, COMPANIES, type Company } from '../companies';
import type { Shipment } from '../shipments';
import { NOT_BILLED, pickupNumber, type StoredJob } from './records';
import type { PlannedJob } from './sampleDayPlan';
import { siteOf } from './sites';

interface SampleJob {
  id: number;
  city: CityKey;
  date: string;
  /** Among all jobs of the sample day. */
  place: number;
  /**
   * Null for a job on no route; its route_id is then null too.
   */
  route: PickupRoute | null;
  planned: PlannedJob;
  /** "HH:MM" so many minutes from now. */
  time: (minutes: number) => string;
  shipments: readonly Shipment[];
}

export function sampleJob({ id, city, date, place, route, planned, time, shipments }: SampleJob): StoredJob {
  // A missing actual count becomes null, not 0, so "not counted" stays apart from "nothing taken".
  const { status, window, places, weightKg, volumeM3, actual = null, note = '', resolution = '', photos = 0 } = planned;
  const senders = ALL_COMPANIES.filter((company) => company.city === city);
  // Goes round the city's companies. With four of them, jobs 0 to 3 use their main sites, and job
  // 4 comes back to the first company at its other site.
  const sender = senders[place % senders.length] ?? COMPANIES.yantar;
  // Now and then somebody else pays.
  const customer = place % 4 === 1 ? COMPANIES.yantar : sender;
  const shipment = planned.hasOrder ? shipmentOf(customer, shipments, place) : undefined;
  const [kind, count] = places;
  return {
    id: String(id),
    job_number: pickupNumber(id),
    city,
    date,
    status,
    version: 1,
    route_id: route?.id ?? null,
    position: place,
    actual_places: actual,
    note,
    resolution,
    photos,
    linked_transport_number: status === 'deposited' ? shipment?.number : undefined,
    number_sync_info: { state: shipment ? 'synced' : 'waiting' },
    billing: { ...NOT_BILLED, amount: planned.amount ?? null },
    data: normalizePickupJobData({
      customerInn: customer.inn,
      customerName: customer.name,
      senderInn: sender.inn,
      senderName: sender.name,
      ...siteOf(sender, place < senders.length ? 'main' : 'other'),
      addressKind: 'custom',
      ...unloadPlace(city),
      places: [{ kind, count }],
      weightKg,
      volumeM3,
      windowFrom: time(window[0]),
      windowTo: time(window[1]),
      payment: 'Безналичный расчёт',
      zayavkaNumber: shipment ? orderNumber(shipment) : '',
      cargoNumber: shipment?.number,
      ...planned.data,
    }),
  };
}

function unloadPlace(city: CityKey): Partial<PickupJobData> {
  const { fullAddress, point } = warehousePickedAddress(city);
  return {
    defaultPlaceAddress: fullAddress,
    defaultPlaceLatitude: point.lat,
    defaultPlaceLongitude: point.lon,
    defaultPlaceMode: 'point',
  };
}

/** One of the company's newest; several jobs of one customer have different ones. */
function shipmentOf(customer: Company, shipments: readonly Shipment[], place: number): Shipment | undefined {
  // Compared as objects, not by name or tax number, so the shipments must hold the very same
  // company objects.
  const own = shipments.filter((shipment) => shipment.customer === customer);
  // Counts back from the end: with three shipments, places 0, 1 and 2 take the last, the second
  // last and the third last, and place 3 the last again. With none the result is undefined.
  return own.at(-1 - (place % Math.max(1, own.length)));
}
