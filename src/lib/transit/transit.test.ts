/*
 * Checks transit times from the written date up to the finished statistics. The first groups cover
 * parsing, the choice of a sending's start among competing fields, hours on the way and the kind
 * of transport. The last one feeds plain numbers through a stub measure, so the sums can be
 * followed without any rows. Expected moments are built in local time, as the parser does, so the
 * results don't depend on the machine's zone.
 */
import { describe, expect, test } from 'vitest';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import {
  buildCumulativeTransitBuckets,
  buildTransitTypeStats,
  formatTransitDays,
  formatTransitDelta,
  isLongTransit,
} from './transitStats';
import {
  earliestSendDateByCargo,
  hasTimeOfDay,
  hoursBetween,
  inTransitHours,
  parseTransitDateTime,
  sendStartDate,
  transportKindByVehicle,
} from './transitTime';

describe('moments', () => {
  // An hour without minutes is parsed but does not count as a time of day. Only one separator is
  // accepted, so after a comma and a blank the time is dropped and midnight remains.
  test.each([
    ['2024-05-01T10:30:00Z', '2024-05-01 10:30', true],
    ['2024-05-01 10:30', '2024-05-01 10:30', true],
    ['01.05.2024 9:30', '2024-05-01 09:30', true],
    ['01.05.2024T08', '2024-05-01 08:00', false],
    ['01.05.2024, 10:30', '2024-05-01 00:00', false],
    ['2024-05-01', '2024-05-01 00:00', false],
  ])('%s is a local time', (text, moment, timed) => {
    expect(parseTransitDateTime(text)).toEqual(new Date(`${moment.replace(' ', 'T')}:00`));
    expect(hasTimeOfDay(text)).toBe(timed);
  });

  // 31 February would roll over into March; the parser notices that the month has changed.
  test.each(['', null, 'по факту', '2024-02-31', '0001-01-01T00:00:00'])('%j is none', (value) => {
    expect(parseTransitDateTime(value)).toBeNull();
  });

  test('hours have one decimal and do not run backwards', () => {
    const at = (time: string) => new Date(`2024-05-01T${time}:00`);
    expect(hoursBetween(at('10:00'), at('11:20'))).toBe(1.3);
    expect(hoursBetween(at('11:00'), at('10:00'))).toBeNull();
  });
});

describe('the start of a sending', () => {
  // The cargo's own date, 7 May, is stored under "123" and plays a part only when a case passes
  // cargo numbers.
  const start = (row: object, numbers: string[] = []) =>
    sendStartDate({ ...row }, numbers, new Map([['123', new Date(2024, 4, 7)]]), cargoNumberKey);

  // Expected are the day and the hour. In the last case the cargo's 7 May is accepted because it
  // is not before the sending's own 2 May.
  test.each([
    ['an exact time wins over an earlier day', { DateOtpr: '2024-05-02', ДатаОтгрузки: '2024-05-03 09:00' }, '03 09'],
    ['on its way it started with its first status', { Статус: 'В пути', StatusDate: '2024-05-04 12:00' }, '04 12'],
    ['once delivered, the cargo tells', { Статус: 'Доставлена', StatusDate: '2024-05-04 12:00' }, '07 00'],
    ['a day without a time comes last', { DateOtpr: '2024-05-02' }, '07 00'],
  ])('%s', (_, row, expected) => {
    const moment = start(row, ['0000-0123']);
    expect(`0${moment?.getDate()} ${String(moment?.getHours()).padStart(2, '0')}`).toBe(expected);
  });

  test('without anything exact the earliest day counts', () => {
    expect(start({ DateDoc: '2024-05-01', DateOtpr: '2024-05-02' })).toEqual(new Date(2024, 4, 1));
    expect(start({})).toBeNull();
  });

  test('one cargo in two spellings keeps its earliest date', () => {
    const rows = [
      { Number: '0000-000123', DateOtpr: '2024-05-05' },
      { Number: '123', DateOtpr: '2024-05-03' },
    ];
    const dates = earliestSendDateByCargo(rows, cargoNumberKey);
    // Both rows share the key "123", where 3 May wins. The number as written in the first row is a
    // second key, which keeps 5 May.
    expect([dates.get('123')?.getDate(), dates.get('000123')?.getDate()]).toEqual([3, 5]);
  });
});

// "Now" is 3 May at 10:00, hence 48 hours. A blank has to be caught before the conversion, since
// Number(' ') is 0.
test.each([
  ['until it is ready', { send_start_at_metric: '2024-05-01 10:00', first_ready_at_metric: '2024-05-02 10:00' }, 24],
  ['until now', { send_start_at_metric: '2024-05-01 10:00' }, 48],
  ['as reported', { in_transit_hours: 12.46 }, 12.5],
  ['a blank report', { in_transit_hours: ' ' }, null],
  ['a comma', { in_transit_hours: '12,5' }, null],
])('hours in transit: %s', (_, row, hours) => {
  expect(inTransitHours(row, new Date(2024, 4, 3, 10))).toBe(hours);
});

// A plate counts as written in one piece anywhere in the name, or after the name has been
// normalized. A ferry flag in the row wins over any plate.
test.each([
  ['А123ВС 39', {}, 'auto'],
  ['Volvo а 123 вс / 39', {}, 'auto'],
  ['Маршал Рокоссовский', {}, 'ferry'],
  ['АВ12345', {}, 'ferry'],
  ['А123ВС39', { AK: '1' }, 'ferry'],
  ['АМБЕР 120 от 12.05', {}, 'ferry'],
  ['прицеп к А123ВС39, загрузка сбоку', {}, 'auto'],
  ['Фура А 123 ВС 39', {}, 'auto'],
  ['', {}, ''],
])('%s travels as %j → %s', (vehicle, row, kind) => {
  expect(transportKindByVehicle(row, vehicle)).toBe(kind);
});

describe('statistics', () => {
  const measure = { daysOf: (days: number | null) => days, typeOf: () => 'auto' as const };

  test('shortest, longest, mean and median; what is incomplete is left out', () => {
    // Sorted, the days are 2, 3, 3 and 10, so the mean is 18 / 4 = 4.5. The scale of 20 exceeds
    // the longest duration and so comes from a plan.
    const { byType, ...summary } = buildTransitTypeStats([3, 10, null, 2, 3], measure);
    expect(summary).toEqual({ completedCount: 4, skippedIncomplete: 1, scaleMaxDays: 20 });
    expect(byType[0]).toMatchObject({ count: 4, minDays: 2, maxDays: 10, avgDays: 4.5, medianDays: 3, planDays: 7 });
    expect(byType[1]).toMatchObject({ count: 0, minDays: null, avgDays: null, medianDays: null });
    // Of an even count the middle two are averaged: (3 + 4) / 2.
    expect(buildTransitTypeStats([10, 2, 3, 4], measure).byType[0]?.medianDays).toBe(3.5);
  });

  // In the first case 1 of 4 is done by day 1 and 3 of 4 by day 2; days 3 and 4 add nothing and
  // are left out. 3.4 days count as done on day 4. Durations of 0 give no bucket, as the days
  // start at 1.
  test.each([
    [[1, 2, 2, 5], '1:25 2:75 5:100'],
    [[0.5, 1.5, 3.4], '1:33 2:67 4:100'],
    [[0, 0], ''],
    [[], ''],
  ])('of %j so much was done within so many days', (days, shown) => {
    const [row] = buildCumulativeTransitBuckets(days, measure);
    expect(row?.buckets.map(({ day, percent }) => `${day}:${percent}`).join(' ')).toBe(shown);
  });

  test('texts', () => {
    const withoutTies = (text: string) => text.replaceAll('\u00a0', ' ');
    expect([3, 3.5, null].map(formatTransitDays).map(withoutTies)).toEqual(['3 д (72 ч)', '3.5 д (84 ч)', '—']);
    // Hours follow from the rounded days: 1.25 becomes 1.3, and 1.3 × 24 = 31.2 gives 31, not 30.
    expect([1.25, -1, -0.04].map(formatTransitDelta).map(withoutTies)).toEqual([
      '+1.3 д (+31 ч)',
      '-1 д (-24 ч)',
      '0 д (0 ч)',
    ]);
    // The limit itself is not yet long.
    expect([isLongTransit(60, 'ferry'), isLongTransit(61, 'ferry')]).toEqual([false, true]);
  });
});
