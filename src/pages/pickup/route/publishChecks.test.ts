/*
 * Runs routePublishErrors on one fixed route against small hand-made directories and compares the
 * whole list of messages, so their order is checked too. The table covers shifts, stop windows and
 * the depot's closing time; the last test covers resources that are absent or inactive.
 */
import { expect, test } from 'vitest';
import type { PickupResource, PickupRoute } from '@/lib/pickup/records';
import { pickupJob } from '@/testing/pickupJob';
import { routePublishErrors } from './publishChecks';

/**
 * The shifts and windows below are measured against this 08:00 start, and the ids match those in
 * `resources`, so the lookups succeed there.
 */
const route = { driver_id: 'd', vehicle_id: 'v', depot_id: 's', start_time: '08:00' } as PickupRoute;
const resource = (kind: string, id: string, data = {}, active = true) => ({ kind, id, data, active }) as PickupResource;
const resources = (driver = {}, depot = {}) => [
  resource('driver', 'd', driver),
  resource('vehicle', 'v'),
  resource('depot', 's', depot),
];
const stop = (windowFrom: string, windowTo: string) => pickupJob({}, { windowFrom, windowTo });
const day = [stop('10:00', '17:00')];

const INVALID = 'Некорректная смена водителя: начало должно быть раньше окончания.';
const OUT_OF_SHIFT = 'Старт вне смены водителя.';
const OUT_OF_TIME = 'Есть точки вне времени маршрута или работы склада.';

// Ends are exclusive: with a shift of 06:00 to 08:00 the 08:00 start is already outside it, and
// the 10:00 window opens after the shift, hence two messages.
test.each([
  ['nothing in its way', day, resources({ from: '08:00', to: '20:00' }, { to: '21:00' }), []],
  ['a driver without a shift', day, resources({ from: '', to: ' ' }), []],
  ['a stop without a window', [stop('', '')], resources(), []],
  ['no stops', [], resources(), ['Добавьте хотя бы один забор.']],
  ['half a shift', day, resources({ from: '08:00', to: '' }), [INVALID]],
  ['a start at the end of the shift', day, resources({ from: '06:00', to: '08:00' }), [OUT_OF_SHIFT, OUT_OF_TIME]],
  ['a window that ends with the start', [stop('07:00', '08:00')], resources(), [OUT_OF_TIME]],
  ['a window after the warehouse closes', [stop('18:00', '19:00')], resources({}, { to: '18:00' }), [OUT_OF_TIME]],
] as const)('a route is checked before it goes out: %s', (_case, stops, directory, errors) => {
  expect(routePublishErrors(route, stops, directory)).toEqual(errors);
});

test('whoever is missing from the directory or switched off cannot be sent', () => {
  // An absent driver or depot and a vehicle with `active` false fail the same check, so the
  // messages don't differ by cause.
  expect(routePublishErrors(route, day, [resource('vehicle', 'v', {}, false)])).toEqual([
    'Водитель недоступен для назначения.',
    'Автомобиль недоступен для назначения.',
    'Склад недоступен.',
  ]);
});
