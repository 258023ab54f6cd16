/*
 * Pins down the rules for pickup data with worked examples: the clock of each city, checks on
 * typed input, the days of a series, the checklist carried inside the instructions, and the
 * filling of missing job fields. Moments and dates are fixed, so the results do not depend on the
 * day of the run. The cases sit mostly on the edges, such as midnight, a leap day, or the 60 dates
 * that one save may create.
 */
import { describe, expect, test } from 'vitest';
import { formatCityDateTime, pickupCityClock, pickupCityToday } from './cityTime';
import { assertIsoDate, clipText, isValidTimeHHMM } from './inputRules';
import { EMPTY_PICKUP_JOB_DATA, normalizePickupJobData, withEveryField } from './jobData';
import { expandScheduleDates, type PickupSchedulePayload } from './schedule';
import {
  DEFAULT_SITE_INSTRUCTIONS,
  encodeSiteInstructions,
  parseSiteInstructions,
  siteInstructionsDisplayText,
} from './siteInstructions';

test('a day begins in each city for itself, and midnight is 00', () => {
  // Moscow is three hours ahead of UTC and Kaliningrad two, so this moment falls on different
  // days: 00:30 on the 10th and 23:30 on the 9th.
  const moment = new Date('2026-03-09T21:30:00Z');
  expect([pickupCityToday('moscow', moment), pickupCityClock('moscow', moment)]).toEqual(['2026-03-10', '00:30']);
  expect([pickupCityToday('kaliningrad', moment), pickupCityClock('kaliningrad', moment)]).toEqual([
    '2026-03-09',
    '23:30',
  ]);
  expect(formatCityDateTime('2026-03-09T21:30:00Z', 'Europe/Moscow')).toBe('10.03.2026, 00:30');
  expect(formatCityDateTime('')).toBe('—');
});

test('input is checked', () => {
  expect(() => assertIsoDate('2028-02-29')).not.toThrow();
  // assertIsoDate writes the parsed day out again and compares it with the text, so a day that
  // rolled over into March could not pass either.
  expect(() => assertIsoDate('2026-02-30')).toThrow('Укажите корректную дату');
  expect(() => assertIsoDate('01.03.2026')).toThrow('Укажите корректную дату');
  expect(['00:00', '23:59', '24:00', '9:30'].map(isValidTimeHHMM)).toEqual([true, true, false, false]);
  // Blanks go before the cut; the other way round " абв " would leave only "а".
  expect([clipText(' абв ', 2), clipText(5)]).toEqual(['аб', '']);
});

describe('a series', () => {
  const weekdays = (until: string, days: number[]): PickupSchedulePayload => ({
    mode: 'periodic',
    pattern: 'weekdays',
    until,
    weekdays: days,
  });
  const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
  // Date.UTC carries days beyond the 31st into the next month, so 60 dates run from 1 March to 29
  // April.
  const dates = (count: number): PickupSchedulePayload => ({
    mode: 'periodic',
    pattern: 'dates',
    dates: Array.from({ length: count }, (_, day) => new Date(Date.UTC(2026, 2, 1 + day)).toISOString().slice(0, 10)),
  });

  test('leaves out a first day whose weekday is not chosen, and survives a change of the clocks', () => {
    // 28 March 2026 is a Saturday and drops out. The clocks change in much of Europe on the 29th,
    // inside the period; steps counted from noon UTC neither skip nor repeat a day.
    const week = expandScheduleDates(weekdays('2026-04-03', [1, 2, 3, 4, 5]), '2026-03-28');
    expect(week).toEqual(['2026-03-30', '2026-03-31', '2026-04-01', '2026-04-02', '2026-04-03']);
    expect(expandScheduleDates(dates(60), '2026-03-01')).toHaveLength(60);
    expect(expandScheduleDates({ mode: 'once' }, '2026-03-01')).toEqual(['2026-03-01']);
    // Eight whole weeks give 56 days and the remaining four make 60, exactly the limit.
    expect(expandScheduleDates(weekdays('2026-04-29', EVERY_DAY), '2026-03-01')).toHaveLength(60);
  });

  // The start is always 1 March 2026, a Sunday. Every day until 31 May makes 13 weeks and one day,
  // 92 dates. The year 9999 must be counted by whole weeks, without building millions of days.
  // From Sunday to Friday the 6th there is no Saturday, so [6] finds nothing.
  test.each([
    [
      weekdays('2026-05-31', EVERY_DAY),
      'Слишком много дат (92). Сократите период или выберите меньше дней (макс. 60).',
    ],
    [weekdays('9999-12-31', [1, 2]), 'Слишком много дат (832110)'],
    [weekdays('', EVERY_DAY), 'Укажите дату окончания периода'],
    [weekdays('2026-02-01', EVERY_DAY), 'Дата начала позже даты окончания'],
    [weekdays('2026-03-06', []), 'Выберите дни недели'],
    [weekdays('2026-03-06', [6]), 'В выбранном периоде нет дат по этим дням недели'],
    [dates(61), 'Не более 60 дат за один раз'],
    [dates(0), 'Добавьте хотя бы одну дату в график'],
  ])('%j is none', (schedule, message) => {
    // A string given to toThrow need only be part of the message, which is why the second case can
    // stop after the number.
    expect(() => expandScheduleDates(schedule, '2026-03-01')).toThrow(message);
  });
});

describe('site instructions', () => {
  const state = {
    order: ['call', 'pass', 'entry', 'poa'] as const,
    on: { entry: false, pass: true, poa: false, call: true },
    note: ' КПП 2 ',
  };

  test('are read by people, and read back by the form', () => {
    const text = encodeSiteInstructions(state);
    // Lines follow order, not on, and only switched-on items get one: call, then pass. The split
    // cuts off the checklist that the form reads back.
    expect(text.split('\n#')[0]).toBe('• Предварительный звонок\n• Пропуск\n\nКПП 2');
    expect(parseSiteInstructions(text)).toEqual({ ...state, note: 'КПП 2' });
    // The lines were changed by hand: the checklist still decides.
    expect(siteInstructionsDisplayText(text.replace('• Пропуск', '• Шлагбаум'))).toContain('• Пропуск');
    // The default state leaves no text behind, so an untouched checklist does not look like
    // instructions.
    expect(encodeSiteInstructions(DEFAULT_SITE_INSTRUCTIONS)).toBe('');
  });

  test.each(['Звонить заранее', 'Текст\n#pk-inst:{"v":1', 'Текст\n#pk-inst:{"v":2,"order":[]}'])(
    'a text without a readable checklist is a note: %j',
    (text) => {
      // The whole text becomes the note, broken checklist included, so nothing that was stored
      // gets lost.
      expect(parseSiteInstructions(text)).toEqual({ ...DEFAULT_SITE_INSTRUCTIONS, note: text });
      expect(siteInstructionsDisplayText(text)).toBe(text);
    },
  );

  test('a copy shortens the note, never the checklist', () => {
    const instructions = encodeSiteInstructions({ ...state, note: 'я'.repeat(2500) });
    const copy = normalizePickupJobData({ instructions }).instructions;
    expect(copy.length).toBeLessThanOrEqual(3000);
    // The note may lose letters but must keep at least 1000 of its 2500. As the pattern allows
    // nothing except "я", no scrap of the checklist can have ended up in it.
    expect(parseSiteInstructions(copy)).toMatchObject({ on: state.on, note: expect.stringMatching(/^я{1000,}$/) });
  });
});

test('a copied job has every field in its bounds', () => {
  const copy = normalizePickupJobData({
    contacts: [{ name: 'Анна', purpose: '' }],
    places: [{ count: 0 }],
    serviceMinutes: -5,
    customerBillMode: 'later',
    weightKg: 0,
  });
  // A count of 0 is replaced, a weight of 0 is kept: zero is only refused where a positive number
  // is needed.
  expect(copy).toMatchObject({
    contacts: [{ name: 'Анна', phone: '', purpose: 'Звонки' }],
    places: [{ count: 1, lengthCm: null }],
    serviceMinutes: 20,
    customerBillMode: '',
    weightKg: 0,
  });
  expect(EMPTY_PICKUP_JOB_DATA).toMatchObject({ windowFrom: '10:00', windowTo: '17:00', payment: 'Не указано' });
});

test('what a stored job does not say is not made up', () => {
  // Naming serviceMinutes as undefined matters: it fails if the blank job's 20 minutes shine
  // through.
  expect(withEveryField({ address: 'Лесная, 5' })).toMatchObject({
    address: 'Лесная, 5',
    windowFrom: '',
    windowTo: '',
    places: [],
    contacts: [],
    payment: '',
    serviceMinutes: undefined,
  });
});
