/*
 * Pins down which list filters a pickup falls under and how the search treats words. Each row of
 * the table gives the job fields that matter and the full set of filters expected, so a filter
 * that matches too much fails as surely as one that misses.
 */
import { expect, test } from 'vitest';
import type { PickupRoute } from '@/lib/pickup/records';
import { pickupJob } from '@/testing/pickupJob';
import { JOB_LIST_FILTERS, matchesJobListFilter, matchesJobSearch } from './dayPlanFilters';

test.each([
  [{}, 'all unassigned'],
  [{ route_id: 'r', status: 'deposited' }, 'all collected'],
  // The route was deleted.
  [{ status: 'picked_up' }, 'all unassigned collected'],
  [{ status: 'deposited' }, 'all collected'],
  [{ status: 'resolved' }, 'all'],
  [{ route_id: 'r', status: 'partial' }, 'all collected attention'],
  [{ route_id: 'r', status: 'problem', resolution: 'Перенос' }, 'all'],
  [{ status: 'cancelled' }, 'cancelled'],
] as const)('%o is found under "%s"', (fields, filters) => {
  const job = pickupJob(fields);
  // Keeps the order of JOB_LIST_FILTERS, so the expected strings must list their ids in that
  // order.
  const found = JOB_LIST_FILTERS.map(({ id }) => id).filter((filter) => matchesJobListFilter(job, filter));
  expect(found.join(' ')).toBe(filters);
});

test('a search finds every word in any field, the driver of the route included', () => {
  const routes = [{ id: 'r', name: 'Север', snapshot: { driver: { name: 'Ершов Павел' } } }] as PickupRoute[];
  const matches = (query: string, route_id: string | null = 'r') =>
    matchesJobSearch(pickupJob({ route_id }, { senderName: 'ООО «Ёлка»', address: 'Тверская, 1' }), query, routes);
  // Blank text finds everything; case, double spaces and ё for е make no difference, and part of a
  // word is enough.
  expect([matches('  '), matches('ЕРШОВ  тверск'), matches('елка север')]).toEqual([true, true, true]);
  // Without its route a job is not found by the driver, and one word that is nowhere rejects the
  // whole query.
  expect([matches('ершов', null), matches('тверская иванов')]).toEqual([false, false]);
});
