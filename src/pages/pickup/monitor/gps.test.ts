/*
 * Checks the limits in `gps`: how the age of a fix is worded, when planning falls back from the
 * position to a marked stop, and how the area's box is cut off near the pole.
 */
import { expect, test } from 'vitest';
import type { DriverLocation, PickupEvent } from '@/lib/pickup/records';
import { pickupJob } from '@/testing/pickupJob';
import { PICKUP_SNAPSHOT_EMPTY } from '../daySnapshot';
import { accuracyAreaEmbedUrl, describeGpsFixAge, routeReferencePoint } from './gps';

const now = new Date('2026-03-18T12:00:00Z');
/**
 * A negative number of seconds gives a fix from the future, as from a device whose clock is ahead.
 */
const fix = (secondsAgo: number, fields: Partial<DriverLocation> = {}): DriverLocation => ({
  route_id: 'r',
  latitude: 55.7,
  longitude: 37.6,
  accuracy: 50,
  measured_at: new Date(now.getTime() - secondsAgo * 1000).toISOString(),
  warning: '',
  ...fields,
});

// 420 seconds is the last fresh age. 421 is rounded down to the same 7 minutes but no longer
// counts as fresh, and 7300 seconds is 2 whole hours.
test('the age of a position is told in the largest whole unit', () => {
  const ages = [fix(45), fix(420), fix(421), fix(7300), fix(0, { measured_at: '?' }), undefined];
  expect(ages.map((location) => describeGpsFixAge(location, now))).toEqual([
    { fresh: true, text: '45 с назад' },
    { fresh: true, text: '7 мин назад' },
    { fresh: false, text: '7 мин назад' },
    { fresh: false, text: '2 ч назад' },
    { fresh: false, text: 'Время неизвестно' },
    { fresh: false, text: 'Нет GPS-позиции' },
  ]);
});

// The limits behind the cases: at most 30 seconds ahead, at most 420 seconds old, at most 200 m
// off and no warning.
test.each([
  ['a fresh position', fix(45), 'gps'],
  ['a clock that is a little ahead', fix(-20), 'gps'],
  ['a clock that is far ahead', fix(-40), 'stop'],
  ['an old position', fix(480), 'stop'],
  ['an area', fix(45, { accuracy: 350 }), 'stop'],
  ['a doubtful position', fix(45, { warning: 'Скачок' }), 'stop'],
])('the way goes on from the position or from the last marked stop: %s', (_case, location, kind) => {
  const event = (action: string, created_at: string, job_id: string) =>
    ({ id: created_at, action, created_at, job_id, route_id: 'r', actor: '', data: {} }) satisfies PickupEvent;
  // Both spellings of an arrival count as marks, and the one from 11:00 is the latest, so job 1
  // with its address supplies the stop.
  const snapshot = {
    ...PICKUP_SNAPSHOT_EMPTY,
    locations: [location],
    jobs: [pickupJob({ id: '1', route_id: 'r' }, { address: 'Тверская, 1' }), pickupJob({ id: '2', route_id: 'r' })],
    events: [event('Прибыл на точку', '2026-03-18T11:00:00Z', '1'), event('arrive', '2026-03-18T09:00:00Z', '2')],
  };
  expect(routeReferencePoint(snapshot, 'r', now)?.kind).toBe(kind);
});

// 90 km is about 0.81 degrees, so the upper edge would lie at 85.8 and is cut to 85. It is the
// fourth number of the box; a fix with 50 m has no area at all.
test('an area near the pole stays on the map', () => {
  expect(accuracyAreaEmbedUrl(fix(0))).toBeNull();
  const url = new URL(accuracyAreaEmbedUrl(fix(0, { latitude: 84.99, accuracy: 90_000 })) ?? '');
  expect(url.searchParams.get('bbox')?.split(',')[3]).toBe('85');
});
