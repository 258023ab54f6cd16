import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { isPickupJobForBilling } from '@/lib/pickup/statuses';
import { geocodeText, roadKmFromWarehouse } from '../addresses';
import type { Sample } from '../sample';
import type { Shipment } from '../shipments';
import { chargedWeight, courierPrice, tariffAt } from '../tariff';
import type { StoredJob } from './records';

/** The transports that the pickup's cargo went on with, the one that carries its invoice first. */
export function transportNumbers({ billing, linked_transport_number, data }: StoredJob): readonly string[] {
  if (billing.matchedTransports.length > 0) return billing.matchedTransports;
  const number = linked_transport_number || data.cargoNumber;
  return number ? [number] : [];
}

/** The journal asks for thousands at once. */
const indexes = new WeakMap<readonly Shipment[], ReadonlyMap<string, Shipment>>();

function indexOf(shipments: readonly Shipment[]): ReadonlyMap<string, Shipment> {
  const index = indexes.get(shipments) ?? new Map(shipments.map((entry) => [cargoNumberKey(entry.number), entry]));
  indexes.set(shipments, index);
  return index;
}

/** Those that the accounting system knows as this customer's. */
export function transportsOf({ shipments }: Pick<Sample, 'shipments'>, job: StoredJob): Shipment[] {
  return transportNumbers(job)
    .flatMap((number) => indexOf(shipments).get(cargoNumberKey(number)) ?? [])
    .filter(({ customer }) => customer.inn === job.data.customerInn);
}

export interface PickupPrice {
  amount: number;
  /** For several transports the price of each. */
  breakdown?: { transportNumber: string; amount: number; asOfDate: string; tariffEffectiveFrom: string }[];
}

/** By the tariff of the day on which the cargo was fetched. */
export function pickupPrice(sample: Sample, job: StoredJob): PickupPrice {
  const { address, latitude, longitude, weightKg, volumeM3 } = job.data;
  const transports = transportsOf(sample, job);
  const tariff = tariffAt(sample.tariffs, new Date(`${job.date}T12:00:00Z`));
  const isPlaced = latitude !== null && longitude !== null;
  const point = isPlaced ? { lat: latitude, lon: longitude } : geocodeText(address, job.city)?.point;
  const km = point ? roadKmFromWarehouse(job.city, point) : 0;
  const priceOf = (cargo: Pick<Shipment, 'chargedKg' | 'volumeM3'>) =>
    courierPrice(tariff.pickup_matrix, job.city, km, cargo.chargedKg, cargo.volumeM3);
  if (transports.length < 2) {
    const agreed = { chargedKg: chargedWeight(tariff, weightKg ?? 0, volumeM3 ?? 0), volumeM3: volumeM3 ?? 0 };
    return { amount: priceOf(transports[0] ?? agreed) };
  }
  const starts = sample.tariffs
    .newestFirst()
    .flatMap(({ code, effective_from }) =>
      code === 'pickup_matrix' && effective_from <= job.date ? effective_from : [],
    );
  const tariffEffectiveFrom = starts.sort().at(-1) ?? '';
  const breakdown = transports.map((transport) => {
    const { number: transportNumber } = transport;
    return { transportNumber, amount: priceOf(transport), asOfDate: job.date, tariffEffectiveFrom };
  });
  return { amount: breakdown.reduce((sum, { amount }) => sum + amount, 0), breakdown };
}

/**
 * The job with the sum of its bill, as long as that can change: by the calculator for the transport that it has now, or as
 * agreed. It is due anew.
 */
export function withBillSum(sample: Sample, job: StoredJob): StoredJob {
  const { billing, data } = job;
  if (!isPickupJobForBilling(job) || billing.status !== 'not_issued') return job;
  const amount = data.customerBillMode === 'auto' ? pickupPrice(sample, job).amount : data.priceRub;
  return { ...job, billing: { ...billing, amount, updatedAt: sample.clock().toISOString() } };
}
