/*
 * Checks which pickups and routes end up on the dispatcher's list, in which tone and in which
 * order. The current moment is passed in as a fixed value, so the results depend neither on the
 * clock nor on the time zone of the machine.
 */
import { expect, test } from 'vitest';
import { BLANK_PICKUP_PLACE } from '@/lib/pickup/jobData';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { pickupJob } from '@/testing/pickupJob';
import { DispatcherAttentionItems } from './attention';

// 12:00 in Moscow, 11:00 in Kaliningrad.
const now = new Date('2026-03-20T09:00:00Z');

/**
 * Reduces the items of a single pickup to tone and title; no routes are given, so only the rules
 * for pickups speak.
 */
const told = (job: PickupJob, city: 'moscow' | 'kaliningrad' = 'moscow') =>
  DispatcherAttentionItems([job], [], city, now).map(({ tone, title }) => `${tone}: ${title}`);

// Each row gives the pickup's data, then its own fields, then the expected items. The warning
// limit is inclusive: an end at 12:30 is minute 750, 30 after the clock's 720, and warns, while
// 12:31 does not.
test.each([
  ['31 minutes left', { windowTo: '12:31' }, {}, []],
  ['30 minutes left', { windowTo: '12:30' }, {}, ['amber: До конца окна: 30 мин.']],
  ['a minute ago', { windowTo: '11:59' }, { status: 'arrived' }, ['red: Окно забора закончилось']],
  ['yesterday', { windowTo: '23:00' }, { date: '2026-03-19' }, ['red: Окно забора закончилось']],
  ['tomorrow', { windowTo: '09:00' }, { date: '2026-03-21' }, []],
  ['an end that cannot be read', { windowTo: '' }, {}, []],
  ['cargo taken', { windowTo: '09:00' }, { status: 'picked_up' }, []],
  ['places missing', { windowTo: '09:00' }, { status: 'partial' }, ['red: Расхождение количества мест']],
  [
    'fewer places handed in than planned',
    {},
    { status: 'deposited', actual_places: 3 },
    ['red: Расхождение количества мест'],
  ],
  ['all places handed in', {}, { status: 'deposited', actual_places: 5 }, []],
  ['a decision about the rest', {}, { status: 'deposited', actual_places: 3, resolution: 'Завтра' }, []],
  ['a problem with its decision', {}, { status: 'problem', resolution: 'Перенос' }, []],
] as const)('a pickup asks for attention: %s', (_case, data, fields, items) => {
  // Five places are planned unless a row says otherwise, so an actual count of 3 is a discrepancy
  // and 5 is not.
  expect(told(pickupJob(fields, { places: [{ ...BLANK_PICKUP_PLACE, count: 5 }], ...data }))).toEqual(items);
});

// The same window end, minute 705, lies 15 minutes back in Moscow at 720 but 45 minutes ahead in
// Kaliningrad at 660, beyond the warning limit.
test('the clock is the city’s', () => {
  expect(told(pickupJob({}, { windowTo: '11:45' }))).toEqual(['red: Окно забора закончилось']);
  expect(told(pickupJob({}, { windowTo: '11:45' }), 'kaliningrad')).toEqual([]);
});

test('red comes first, and a route waits for its driver only once it is out', () => {
  // All routes are at version 2. The cast allows leaving out the fields that the rules under test
  // do not read.
  const route = (id: string, status: string, acknowledged_version: number) =>
    ({ id, name: id, status, version: 2, acknowledged_version, snapshot: {} }) as PickupRoute;
  // The pickup with 10 minutes left is passed before the one that is 120 minutes late, so the
  // expected order proves the sorting by tone. Of the routes only the started one confirmed at
  // version 1 remains.
  const items = DispatcherAttentionItems(
    [pickupJob({ id: 'soon' }, { windowTo: '12:10' }), pickupJob({ id: 'late' }, { windowTo: '10:00' })],
    [route('draft', 'draft', 0), route('changed', 'started', 1), route('confirmed', 'started', 2)],
    'moscow',
    now,
  );
  expect(items.map(({ id }) => id)).toEqual(['window:late', 'window:soon', 'ack:changed']);
});
