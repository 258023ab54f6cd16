import { DAY_MS } from '@/lib/dates/calendar';
import { assertIsoDate, assertPickupInput, PickupValidationError } from './inputRules';

/** As many jobs as one save may create. */
export const MAX_SCHEDULE_DATES = 60;

/** The schedule as its form holds it. */
export interface ScheduleUiState {
  mode: 'once' | 'periodic';
  pattern: 'weekdays' | 'dates';
  /** 1 is Monday, 7 is Sunday. */
  weekdays: readonly number[];
  until: string;
  /** Besides the day of the pickup itself. */
  extraDates: readonly string[];
  /** Typed and not added yet: it counts all the same. */
  dateDraft: string;
}

export function defaultScheduleUi(): ScheduleUiState {
  return { mode: 'once', pattern: 'weekdays', weekdays: [1, 2, 3, 4, 5], until: '', extraDates: [], dateDraft: '' };
}

/** The schedule as it is sent with a new job. */
export type PickupSchedulePayload =
  | { mode: 'once' }
  | { mode: 'periodic'; pattern: 'dates'; dates: string[] }
  | { mode: 'periodic'; pattern: 'weekdays'; until: string; weekdays: readonly number[] };

export function schedulePayloadFromUi(state: ScheduleUiState, startDate: string): PickupSchedulePayload {
  const { mode, pattern, until, weekdays, extraDates, dateDraft } = state;
  if (mode === 'once') return { mode };
  if (pattern === 'weekdays') return { mode, pattern, until, weekdays };
  return { mode, pattern, dates: [...new Set([startDate, ...extraDates, dateDraft])].filter(Boolean) };
}

/** The days of the series, the first one first. What cannot be a series says why. */
export function expandScheduleDates(schedule: PickupSchedulePayload, startDate: string): string[] {
  assertIsoDate(startDate);
  if (schedule.mode === 'once') return [startDate];
  switch (schedule.pattern) {
    case 'dates':
      return listedDates(schedule.dates);
    case 'weekdays':
      return weekdayDates(startDate, schedule.until.trim(), schedule.weekdays);
    default:
      throw new PickupValidationError('Укажите тип периодического графика');
  }
}

function listedDates(dates: readonly string[]): string[] {
  const distinct = [...new Set(dates.map((date) => date.trim()).filter(Boolean))];
  assertPickupInput(distinct.length > 0, 'Добавьте хотя бы одну дату в график');
  distinct.forEach(assertIsoDate);
  assertPickupInput(distinct.length <= MAX_SCHEDULE_DATES, `Не более ${MAX_SCHEDULE_DATES} дат за один раз`);
  return distinct.sort();
}

function weekdayDates(startDate: string, until: string, weekdays: readonly number[]): string[] {
  assertPickupInput(until, 'Укажите дату окончания периода');
  assertIsoDate(until);
  const chosen = new Set(weekdays.filter((day) => day >= 1 && day <= 7));
  assertPickupInput(chosen.size > 0, 'Выберите дни недели');
  // At noon in UTC every step of 24 hours is the next day, whatever the clocks do.
  const noon = (date: string) => Date.parse(`${date}T12:00:00Z`);
  const end = noon(until);
  const start = noon(startDate);
  assertPickupInput(start <= end, 'Дата начала позже даты окончания');
  const chosenOfFirst = (days: number): Date[] =>
    Array.from({ length: days }, (_, place) => new Date(start + place * DAY_MS)).filter((date) =>
      chosen.has(date.getUTCDay() || 7),
    );
  const days = (end - start) / DAY_MS + 1;
  // While a year is being typed the period may be thousands of years long: whole weeks are not walked through.
  const count = Math.floor(days / 7) * chosen.size + chosenOfFirst(days % 7).length;
  assertPickupInput(count > 0, 'В выбранном периоде нет дат по этим дням недели');
  assertPickupInput(
    count <= MAX_SCHEDULE_DATES,
    `Слишком много дат (${count}). Сократите период или выберите меньше дней (макс. ${MAX_SCHEDULE_DATES}).`,
  );
  return chosenOfFirst(days).map((date) => date.toISOString().slice(0, 10));
}
