/*
 * Lists the pickup jobs of one city and period that are up for billing, one wire row for each job.
 * The command's fields give the city and the days; the job store supplies the jobs newest first,
 * and the filter keeps those that pass every test. Each job is then joined with its transports
 * from the sample, which decide both the error text of the row and the figures under source. The
 * code shown here changes no job.
 */
import { isPickupJobForBilling } from '@/lib/pickup/statuses';
import type { WireRecord } from '@/lib/wire/record';
import { inPeriod } from '../../access';
import { orderNumber } from '../../sample/cargoRow';
import { pickupPrice, transportNumbers, transportsOf } from '../../sample/pickup/price';
import type { StoredJob } from '../../sample/pickup/records';
import type { Sample } from '../../sample/sample';
import type { Shipment } from '../../sample/shipments';
import type { PickupCommand } from './command';
import { readCity, readDate } from './reads';

/**
 * Rounds after adding, to two decimals, so that 0.1 + 0.2 gives 0.3 and not 0.30000000000000004.
 */
const total = (transports: readonly Shipment[], field: 'places' | 'weightKg' | 'volumeM3' | 'chargedKg'): number => {
  const sum = transports.reduce((all, transport) => all + transport[field], 0);
  return Math.round(sum * 100) / 100;
};

/** What the price is made from: the measured cargo, or what was agreed as long as nobody has measured it. */
function sourceOf(job: StoredJob, transports: readonly Shipment[]): WireRecord {
  const { data, actual_places } = job;
  const numbers = transportNumbers(job);
  // One transport is enough to switch places, weight, volume and order numbers to the measured
  // side together, so the two sources don't mix within a row. Without a transport chargeableWeight
  // is null and not 0, and places may be null too, as a new job has no actual_places.
  const isMeasured = transports.length > 0;
  return {
    mode: data.customerBillMode === 'auto' ? 'auto' : 'manual',
    places: isMeasured ? total(transports, 'places') : actual_places,
    weight: isMeasured ? total(transports, 'weightKg') : data.weightKg,
    volume: isMeasured ? total(transports, 'volumeM3') : data.volumeM3,
    chargeableWeight: isMeasured ? total(transports, 'chargedKg') : null,
    transportNumber: numbers[0] ?? '',
    transportNumbers: numbers,
    orderNumber: data.zayavkaNumber,
    orderNumbers: isMeasured ? transports.map(orderNumber) : [data.zayavkaNumber],
  };
}

function journalRow(sample: Sample, job: StoredJob): WireRecord {
  const { billing, data, number_sync_info } = job;
  const transports = transportsOf(sample, job);
  // The last attempt supplies method and last_error. With no attempts this is undefined and both
  // become empty text. The row's error is a different thing: it tells that no transport was found
  // for the job.
  const last = billing.attempts.at(-1);
  return {
    jobId: job.id,
    version: job.version,
    jobNumber: job.job_number,
    date: job.date,
    customer: data.customerName,
    sender: data.senderName,
    amount: billing.amount,
    status: billing.status,
    invoiceNumber: billing.invoice?.number ?? '',
    invoiceCustomer: billing.invoice?.customer ?? '',
    invoiceReferenceDate: billing.invoice?.date ?? '',
    invoiceRequestMethod: last?.method ?? '',
    last_error: last?.error ?? '',
    error: transports.length > 0 ? '' : `Перевозка не найдена: ${transportNumbers(job)[0] ?? 'номера ещё нет'}`,
    orderNumber: data.zayavkaNumber,
    matchedTransportNumbers: billing.matchedTransports,
    breakdown: pickupPrice(sample, job).breakdown ?? [],
    numberSync: { state: number_sync_info?.state ?? '', last_error: number_sync_info?.error ?? '' },
    source: sourceOf(job, transports),
  };
}

/** What was handed in and is to be paid for by the customer. */
export function billingJournal({ sample, pickup, fields }: PickupCommand): WireRecord {
  const city = readCity(fields.city);
  const from = readDate(fields.date);
  // Without dateTo the period is the single day in date.
  const period = { from, to: fields.dateTo ? readDate(fields.dateTo) : from };
  const jobs = pickup.jobs
    .newestFirst()
    .filter((job) => job.city === city && inPeriod(job.date, period) && isPickupJobForBilling(job));
  return { rows: jobs.map((job) => journalRow(sample, job)) };
}
