/*
 * Checks that volume alone can move a pickup into a dearer tier, with a tariff saved for the
 * purpose over a fresh sample.
 */
import { expect, test } from 'vitest';
import { normalizePickupJobData } from '@/lib/pickup/jobData';
import { createSample } from '../sample';
import { pickupPrice } from './price';
import { NOT_BILLED } from './records';

test('a pickup is priced by its volume, too, as the calculator does it', () => {
  const sample = createSample(new Date(), 0);
  const [job] = sample.pickup.jobs.newestFirst();
  if (!job) throw new Error('The sample has no pickups');
  // Half a cubic metre fits the first tier; three exceed its limit and fall to the open one.
  const tiers = [{ volume_max_m3: 1, city_fee: 500 }, { city_fee: 800 }];
  const payload = { cities: { moscow: { tiers } } };
  // It takes effect on the job's own date, because pickupPrice looks up the tariff of that day.
  sample.tariffs.save({ id: sample.tariffs.nextId(), code: 'pickup_matrix', effective_from: job.date, payload });
  const priceOf = (volumeM3: number) => {
    const data = normalizePickupJobData({ address: 'Москва, Садовая улица, 5', weightKg: 1, volumeM3 });
    // With no linked transport the price rests on the weight and volume in data.
    const cargo = { city: 'moscow', linked_transport_number: '', billing: NOT_BILLED, data } as const;
    return pickupPrice(sample, { ...job, ...cargo }).amount;
  };
  expect([priceOf(0.5), priceOf(3)]).toEqual([500, 800]);
});
