/*
 * Pins down how date texts are read and shown, from plain days to exact moments. The same inputs
 * appear with and without a time or a zone, because a text with a zone may fall on another local
 * day. The expected values hold for Moscow time, three hours ahead of UTC.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { readInstantMs } from '@/lib/wire/instants';
import { isoDate, parseDateOnly } from './calendar';
import {
  dateOrNone,
  formatDate,
  formatDateTime,
  formatDisplayDate,
  formatShortDateTime,
  formatTimelineTime,
  getDateInfo,
  isDateInRange,
  localDay,
} from './format';

// The tables below are built while tests are collected, before this hook runs, so their entries
// must not depend on the zone; Date.UTC does not.
beforeAll(() => {
  vi.stubEnv('TZ', 'Europe/Moscow');
});
afterAll(() => {
  vi.unstubAllEnvs();
});

// 31 February would roll over into March, and the changed month gives it away. Year 1 must survive
// as "0001", neither moved to 1901 nor shown without its zeros.
test.each([
  ['2026-12-21', '2026-12-21'],
  ['2026-12-21T23:30:00', '2026-12-21'],
  ['05.03.2026', '2026-03-05'],
  ['05/03/2026 14:07:00', '2026-03-05'],
  ['5.3.2026', '2026-03-05'],
  ['пн, 21.12.2026', '2026-12-21'],
  ['пн, 21.12.2026, 14:07', '2026-12-21'],
  ['0001-01-01T00:00:00', '0001-01-01'],
  ['31.02.2026', null],
  ['по факту 5', null],
  ['  ', null],
  [null, null],
])('the day of %j is %j', (text, day) => {
  const parsed = parseDateOnly(text);
  expect(parsed && isoDate(parsed)).toBe(day);
});

test('shows dates with their weekday, and what is no date as it came', () => {
  expect(formatDisplayDate('2026-12-21')).toBe('пн, 21.12.2026');
  expect(formatDisplayDate(' уточняется ')).toBe('уточняется');
  expect([formatDisplayDate(''), formatDate('')]).toEqual(['—', '-']);
  // 9 May 2026 is a Saturday and a fixed holiday, so both flags are set at once.
  expect(getDateInfo('2026-05-09')).toEqual({ text: '09.05.2026', dayShort: 'сб', isWeekend: true, isHoliday: true });
  expect(getDateInfo('уточняется')).toMatchObject({ text: 'уточняется', dayShort: '', isWeekend: false });
});

// Text that is no date passes through; the placeholder dates become empty in either notation.
test('the empty dates of the accounting system are none', () => {
  const dates = ['01.01.1900', '1.1.0001', '0001-01-01T00:00:00', '26.12.2026', 'уточняется', null];
  expect(dates.map(dateOrNone)).toEqual(['', '', '', '26.12.2026', 'уточняется', '']);
});

test.each([
  ['2026-12-21T14:07:00', 'пн, 21.12.2026, 14:07', '+14:07'],
  ['21.12.2026 00:07', 'пн, 21.12.2026, 00:07', '+00:07'],
  // The day is that of the moment, not of the text.
  ['2026-12-21T22:30:00Z', 'вт, 22.12.2026, 01:30', '+01:30'],
  ['2026-12-21', 'пн, 21.12.2026', '—'],
  ['скоро', 'скоро', '—'],
  ['', '-', '—'],
])('date and time of %j', (text, dateTime, time) => {
  expect(formatDateTime(text)).toBe(dateTime);
  expect(formatTimelineTime(text, true)).toBe(time);
});

// Months count from zero in Date.UTC, so 2 is March, and midnight in UTC is 03:00 here.
test.each([
  ['2026-03-18T09:05:07', '18.03.2026, 09:05:07'],
  ['2026-03-18T22:30:00Z', '19.03.2026, 01:30:00'],
  ['18.03.2026 09:05', '18.03.2026, 09:05:00'],
  [Date.UTC(2026, 2, 18), '18.03.2026, 03:00:00'],
  // No time of day is invented.
  ['2026-03-18', '18.03.2026'],
  ['0001-01-01T00:00:00', '—'],
  ['скоро', '—'],
  [null, '—'],
])('the short date and time of %j', (value, text) => {
  expect(formatShortDateTime(value, { seconds: true })).toBe(text);
  // Cuts the seconds off the expected text: "09:05:07" becomes "09:05". A bare day or a dash does
  // not match and must be the same in both forms.
  expect(formatShortDateTime(value)).toBe(text.replace(/(:\d\d):\d\d$/, '$1'));
});

test('a moment shortly before midnight in UTC belongs to the next day here', () => {
  expect(['2026-03-18T22:30:00Z', '2026-03-18', ''].map(localDay)).toEqual(['2026-03-19', '2026-03-18', '']);
});

// An ISO day alone means midnight in UTC, while "05.03.2026" means local midnight, which is 21:00
// UTC on the day before.
test.each([
  ['2026-03-05', '2026-03-05T00:00:00Z'],
  ['2026-03-05T10:00:00', '2026-03-05T07:00:00Z'],
  ['2026-03-05 10:00', '2026-03-05T07:00:00Z'],
  ['05.03.2026', '2026-03-04T21:00:00Z'],
  ['05.03.2026 10:00:30', '2026-03-05T07:00:30Z'],
])('the moment of %j is %s', (text, moment) => {
  expect(readInstantMs(text)).toBe(Date.parse(moment));
});

test('what is no moment reads as none', () => {
  expect(['', 'скоро', null, Number.NaN, '2026-02-31T10:00:00'].map(readInstantMs)).toEqual(Array(5).fill(null));
});

// The last day counts up to its end: 23:59 on the 21st is still inside.
test('a range holds both its ends', () => {
  const inRange = (date: string) => isDateInRange(date, '2026-12-01', '2026-12-21');
  expect(['2026-12-01', '2026-12-21T23:59:00', '2026-12-22', ''].map(inRange)).toEqual([true, true, false, false]);
});
