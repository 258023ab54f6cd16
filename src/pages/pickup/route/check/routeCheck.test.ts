/*
 * Checks the pure functions behind the route check: how times are rounded and written, which
 * warnings are picked out, and when a forecast is out of date.
 */
import { expect, test } from 'vitest';
import type { PickupRoute } from '@/lib/pickup/records';
import { pickupJob } from '@/testing/pickupJob';
import { PICKUP_SNAPSHOT_EMPTY } from '../../daySnapshot';
import {
  formatClockMinutes,
  formatDurationMinutes,
  isOutOfDate,
  type RouteCheckResult,
  routeCheckSignature,
  routingServiceWarnings,
} from './routeCheck';

test('times are rounded up and count the days', () => {
  // 59.01 is rounded up to 60 before it is split, which gives 1 hour 0 minutes and not 0 hours 60.
  expect([59.01, 125.2].map(formatDurationMinutes)).toEqual(['1 ч 0 мин', '2 ч 6 мин']);
  // 1505 is 1440 + 65, hence 01:05 a day later. 1440 itself already belongs to the next day.
  expect([545, 1440, 1505, Number.NaN].map(formatClockMinutes)).toEqual([
    '09:05',
    '00:00 (+1 д.)',
    '01:05 (+1 д.)',
    '—',
  ]);
});

test('only warnings about the routing service are shown', () => {
  const warnings = ['Ответ 2ГИС неполный', 'Адрес не найден однозначно: Тверь', 'Окно забора узкое'];
  expect(routingServiceWarnings(warnings)).toEqual(warnings.slice(0, 2));
});

test('a forecast holds for ten minutes, and while nothing changes that it was made of', () => {
  const route = { id: 'r', status: 'started', driver_id: 'd' } as PickupRoute;
  const location = { route_id: 'r', latitude: 55, longitude: 37, accuracy: 10, measured_at: '', warning: '' };
  const sign = (status: PickupRoute['status'], latitude: number) =>
    routeCheckSignature({ ...route, status }, [pickupJob()], {
      ...PICKUP_SNAPSHOT_EMPTY,
      locations: [{ ...location, latitude }],
    });
  expect(sign('started', 55)).not.toBe(sign('started', 56));
  // The driver's position is part of the signature only for a started route, so in a draft a new
  // latitude changes nothing.
  expect(sign('draft', 55)).toBe(sign('draft', 56));

  const result = { checkedAt: '2026-03-18T09:00:00Z' } as RouteCheckResult;
  const after = (minutes: number, signature = 'same') =>
    isOutOfDate(result, 'same', signature, Date.parse(result.checkedAt) + minutes * 60_000);
  // Exactly ten minutes still counts as fresh, since the limit has to be exceeded. Another
  // signature makes even a forecast one minute old out of date.
  expect([after(10), after(10.1), after(1, 'other')]).toEqual([false, true, true]);
});
