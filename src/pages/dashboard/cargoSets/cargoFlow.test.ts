/*
 * Checks how shipments are counted and listed by planned arrival, around a fixed moment on 10
 * March 2026. Shared rows cover the borders of each group: yesterday, today, tomorrow, the seventh
 * and eighth day, and no plan. A second set holds shipments that have already arrived. The last
 * two tests cover the estimate from past deliveries and the date of the latest status.
 */
import { expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { estimatePlannedArrival, learnRouteTransitDays } from '@/lib/cargo/plannedArrival';
import {
  buildCargoFlow,
  type CargoFlowSelection,
  cargoFlowDetail,
  deliveriesByPlan,
  getLastStatusDateKey,
  isAwaited,
} from './cargoFlow';

/**
 * Months count from 0, so 2 is March. The hour is in the afternoon on purpose of the comparison: a
 * plan for the 10th must count as today, although its midnight has passed.
 */
const NOW = new Date(2026, 2, 10, 15);
/**
 * With an empty map there are no learned route days to fall back on, so the plan rests on
 * DateArrival.
 */
const planned = (row: Perevozka) => estimatePlannedArrival(row, new Map(), ['DateArrival']);
/**
 * The extra fields are spread last so that a row can replace the default state. A weight of 10
 * each makes sums easy to check.
 */
const cargo = (number: string, DateArrival: string | undefined, row: Perevozka = {}): Perevozka => ({
  Number: number,
  DateArrival,
  State: 'В пути',
  PW: 10,
  ...row,
});

/**
 * Apart from their numbers, 2 and 10 differ only in AK, which puts one under ferry and the other
 * under auto.
 */
const ROWS = [
  cargo('1', '2026-03-09'),
  cargo('2', '2026-03-10'),
  cargo('3', '2026-03-11'),
  cargo('4', '2026-03-17'),
  cargo('5', '2026-03-18'),
  cargo('6', undefined),
  cargo('10', '2026-03-10', { AK: true }),
];
const ARRIVED = [
  cargo('11', '2026-03-09', { State: 'Готов к выдаче' }),
  cargo('7', '2026-03-10', { State: 'Доставлена', DateVr: '2026-03-10', AK: true }),
  cargo('8', '2026-03-09', { State: 'Доставлена', DateVr: '2026-03-10' }),
  // Handed over by a field that tells less: neither in time nor late.
  cargo('9', '2026-03-09', { State: 'Доставлена', DeliveryDate: '2026-03-08' }),
];

test('counts arrivals around today and the seventh day', () => {
  const flow = buildCargoFlow(ROWS, planned, NOW);
  // The four due groups add up to 5 of the 6 planned: number 5 is due on the 18th, eight days
  // ahead, and counts only as planned.
  expect(flow).toMatchObject({
    total: 7,
    withPlan: 6,
    withoutPlan: 1,
    overdue: 1,
    dueToday: 2,
    dueTomorrow: 1,
    dueNext7: 1,
  });
  // Cutting eight characters off the key leaves the day of the month. The 17th is absent, though
  // dueNext7 includes it.
  expect(flow.upcomingSeries.map(({ key }) => key.slice(8))).toEqual(['10', '11', '12', '13', '14', '15', '16']);
  expect(flow.upcomingSeries[0]).toMatchObject({ count: 2, pw: 20, ferry: { count: 1 }, auto: { count: 1 } });
});

test('what has arrived is neither awaited nor late', () => {
  expect([...ROWS, ...ARRIVED].filter(isAwaited)).toEqual(ROWS);
  // Number 11 is left out because it is ready but not handed over. Number 7 came on its planned
  // day and counts as on time; 8 came a day after and is late.
  expect(deliveriesByPlan(ARRIVED.slice(1), planned)).toEqual({ onTime: 1, late: 1 });
});

test.each<[CargoFlowSelection, string]>([
  [{ kind: 'tile', dateKey: '2026-03-10' }, '10 2'],
  [{ kind: 'badge', badge: 'overdue' }, '1'],
  [{ kind: 'badge', badge: 'dueNext7' }, '4'],
  [{ kind: 'badge', badge: 'withoutPlan' }, '6'],
  [{ kind: 'badge', badge: 'withPlan' }, '1 10 2 3 4 5'],
])('lists the shipments behind %j', (selection, numbers) => {
  const detail = cargoFlowDetail(ROWS, selection, planned, NOW);
  // Rows go by planned day first, then by number as text, which is why 10 stands before 2 on the
  // same day.
  expect(detail.map((row) => row.Number).join(' ')).toBe(numbers);
});

test('without a plan the usual days of the route count', () => {
  const road = { CitySender: 'Москва', CityReceiver: 'Калининград' };
  const delivered = ['04', '05', '31', '06', '05'].map((day, index) => ({
    ...road,
    Number: String(index),
    DateOtpr: '2026-03-01',
    DateVr: `2026-03-${day}`,
  }));
  // 3, 4, 30, 5 and 4 days, without the quickest and the slowest.
  const learned = learnRouteTransitDays(delivered);
  // Dropping 3 and 30 leaves 4, 4 and 5 days; the expected arrival is four days after departure on
  // the 10th.
  expect(estimatePlannedArrival({ ...road, DateOtpr: '2026-03-10' }, learned)).toEqual(new Date(2026, 2, 14));
});

test('the latest status has its day under many names', () => {
  // The date in year 1 counts as no date, so the search goes on to UpdatedAt, whose time of day is
  // dropped.
  expect(getLastStatusDateKey({ StatusDate: '01.01.0001', UpdatedAt: '2026-03-05T10:00:00' })).toBe('2026-03-05');
  expect(getLastStatusDateKey({})).toBe('');
});
