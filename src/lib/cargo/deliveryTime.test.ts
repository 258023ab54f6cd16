/*
 * Pins the delivery figures to dates counted by hand: plan, receipt, deadline, verdict and planned
 * arrival. The rows are mainly variants of one delivered shipment from Moscow to Kaliningrad, with
 * one office week as the customer's schedule. Learning the usual transit days and using them are
 * tested apart, the latter with a ready-made map.
 */
import { describe, expect, test } from 'vitest';
import {
  cargoDeadlineMs,
  cargoReceiptDate,
  computeCargoSla,
  planDaysForCargo,
  workingDaysBetween,
} from './deliveryTime';
import type { Perevozka } from './perevozka';
import { estimatePlannedArrival, learnRouteTransitDays } from './plannedArrival';

/**
 * The blanks in the tax number matter: schedules are kept under "39" and are found only if the
 * row's number is cleaned first.
 */
const SOUTH: Perevozka = { CitySender: 'Москва', CityReceiver: 'Калининград', INN: ' 39 ', State: 'Доставлена' };
const OFFICE = { inn: '39', customer_name: '', days_of_week: [1, 2, 3, 4, 5], work_start: '09:00', work_end: '18:00' };

test('the plan follows the route, then the transport', () => {
  const back = { CitySender: 'Калининград', CityReceiver: 'Москва', AK: true };
  // The direction is checked before the ferry mark, so the way back gets 60 days in spite of `AK`.
  expect([SOUTH, { ...SOUTH, AK: '1' }, back].map(planDaysForCargo)).toEqual([7, 20, 60]);
});

test('receipt by the row’s own history wins over its receipt date; empty dates are none', () => {
  const history = { ...SOUTH, DatePrih: '2026-03-01', Statuses: [{ Stage: 'Получена на складе', Date: '2026-03-02' }] };
  const emptyStep = { ...history, Statuses: [{ Stage: 'Получена на складе', Date: '0001-01-01T00:00:00' }] };
  expect([history, emptyStep].map(cargoReceiptDate)).toEqual(['2026-03-02', '2026-03-01']);
  expect(cargoDeadlineMs({ ...SOUTH, DatePrih: '2026-03-01' })).toBe(Date.UTC(2026, 2, 8));
  expect(cargoDeadlineMs({ ...SOUTH, DatePrih: '01.01.1900' })).toBe(0);
});

describe('the verdict', () => {
  // Counting starts on 2 March, the day after receipt. The 9th gives 7 days, equal to the plan and
  // still on time; the 10th gives 8, one too many. Delivery on the day of receipt gives -1.
  test.each([
    ['2026-03-09', 7, true, 0],
    ['2026-03-10', 8, false, 1],
    ['09.03.2026', 7, true, 0],
    ['2026-03-01', -1, true, 0],
  ])('received on 1 March, delivered on %s: %d days', (DateVr, actualDays, onTime, delayDays) => {
    const cargo = { ...SOUTH, DatePrih: '2026-03-01', DateVr };
    // A delivered shipment is judged by the calendar even when its customer's hours are known.
    expect(computeCargoSla(cargo, new Map([['39', OFFICE]]))).toEqual({ planDays: 7, actualDays, onTime, delayDays });
  });

  test('counts the customer’s working hours while the shipment waits for hand-over', () => {
    // From Tuesday noon to Friday noon: three office days; the plan week has five.
    const cargo = { ...SOUTH, State: 'Готов к выдаче', DatePrih: '2026-03-02T12:00', DateVr: '2026-03-06T12:00' };
    const late = { ...cargo, DateVr: '2026-03-13T12:00' };
    const schedules = new Map([['39', OFFICE]]);
    // Worked hours are 6 + 9 + 9 + 3 = 27, or 1.125 days, shown as 1.1. The plan runs to Tuesday
    // noon a week later: 45 hours, or 1.875 days, shown as 1.9.
    expect(computeCargoSla(cargo, schedules)).toEqual({ planDays: 1.9, actualDays: 1.1, onTime: true, delayDays: 0 });
    // A week later 72 hours are worked, 3 days; the delay is the difference of the rounded
    // figures, 3 - 1.9.
    expect(computeCargoSla(late, schedules)).toEqual({ planDays: 1.9, actualDays: 3, onTime: false, delayDays: 1.1 });
    expect(computeCargoSla(cargo)).toMatchObject({ planDays: 7, actualDays: 3 });
  });

  test('needs both dates', () => {
    expect(computeCargoSla({ ...SOUTH, DatePrih: '2026-03-01' })).toBeNull();
    expect(computeCargoSla({ ...SOUTH, DatePrih: '2026-03-01', DateVr: '0001-01-01T00:00:00' })).toBeNull();
  });
});

// 7 March 2026 is a Saturday. Sunday is 7 in a schedule but 0 in `getDay()`, which the worked
// Sunday covers.
test.each([
  ['a full day', '2026-03-02T00:00', '2026-03-03T00:00', {}, 0.375],
  ['part of a day', '2026-03-02T17:00', '2026-03-03T10:00', {}, 2 / 24],
  ['a weekend', '2026-03-07T00:00', '2026-03-09T00:00', {}, 0],
  ['a worked Sunday', '2026-03-07T00:00', '2026-03-09T00:00', { days_of_week: [7] }, 0.375],
  ['an office that closes before it opens', '2026-03-02T00:00', '2026-03-03T00:00', { work_end: '08:00' }, 0],
  ['an end before the start', '2026-03-03T12:00', '2026-03-02T12:00', {}, 0],
])('%s is worked time', (_what, start, end, schedule, days) => {
  expect(workingDaysBetween(Date.parse(start), Date.parse(end), { ...OFFICE, ...schedule })).toBeCloseTo(days, 6);
});

describe('planned arrival', () => {
  const delivered = (day: number, days: number): Perevozka => ({
    ...SOUTH,
    DateOtpr: `2026-03-${String(day - days).padStart(2, '0')}`,
    DateVr: `${day}.03.2026`,
  });
  const usual = (...rows: Perevozka[]) => learnRouteTransitDays(rows).get('MSK-KGD|auto');

  test('is learned from the five latest deliveries without the extremes', () => {
    // The delivery of the 10th is the sixth latest and drops out. Without the extremes 5 and 20,
    // the days 6, 7 and 8 remain.
    expect(
      usual(
        delivered(24, 5),
        delivered(25, 6),
        delivered(26, 7),
        delivered(27, 20),
        delivered(28, 8),
        delivered(10, 9),
      ),
    ).toBe(7);
    expect(usual(delivered(24, 4), delivered(25, 5))).toBe(5);
    // None of these rows may teach anything: no days on the way, more than a year on the way, and
    // no dates at all.
    expect(usual(delivered(24, 0), { ...SOUTH, DateOtpr: '2025-01-01', DateVr: '2026-03-01' }, SOUTH)).toBeUndefined();
  });

  test.each<[string, Perevozka, string | undefined]>([
    ['the row’s date', { DateArrivalPlan: '01.01.1900', DateArrival: '2026-04-02T10:00:00' }, '2026-04-02'],
    ['dispatch plus the usual days', { DateOtpr: '30.03.2026', DateArrival: '1.1.0001' }, '2026-04-04'],
    ['nothing without a dispatch', {}, undefined],
    ['nothing on an unknown route', { DateOtpr: '30.03.2026', CityReceiver: 'Тверь' }, undefined],
  ])('is %s', (_what, row, day) => {
    const learned = new Map([['MSK-KGD|auto', 5]]);
    // The Swedish locale writes the local day as YYYY-MM-DD, whereas `toISOString` could shift it
    // to a neighbouring day.
    expect(estimatePlannedArrival({ ...SOUTH, ...row }, learned)?.toLocaleDateString('sv')).toBe(day);
  });
});
