export const MONTH_NAMES = [
  'Январь',
  'Февраль',
  'Март',
  'Апрель',
  'Май',
  'Июнь',
  'Июль',
  'Август',
  'Сентябрь',
  'Октябрь',
  'Ноябрь',
  'Декабрь',
];
/** As they stand after a day: "9 мая". */
export const MONTH_SHORT = ['янв', 'фев', 'мар', 'апр', 'мая', 'июн', 'июл', 'авг', 'сен', 'окт', 'ноя', 'дек'];

/** Public holidays as "MM-DD", the same every year; moved days off are not known here. */
export const FIXED_HOLIDAYS: ReadonlySet<string> = new Set(
  '01-01 01-02 01-03 01-04 01-05 01-06 01-07 01-08 02-23 03-08 05-01 05-09 06-12 11-04'.split(' '),
);

export const DAY_MS = 86_400_000;

export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** The local calendar day as "YYYY-MM-DD". */
export function isoDate(day: Date): string {
  return `${String(day.getFullYear()).padStart(4, '0')}-${twoDigits(day.getMonth() + 1)}-${twoDigits(day.getDate())}`;
}

const YEAR_FIRST = /^(\d{4})-(\d{1,2})-(\d{1,2})$/;
const DAY_FIRST = /^(\d{1,2})([./-])(\d{1,2})\2(\d{4})$/;
const TIME_AT_END = /,?\s+\d{1,2}:\d{2}.*$/s;
/** The end of "пн, 21.12.2026", so that a shown date reads back. */
const AFTER_WEEKDAY = /,\s*(\d{2}\.\d{2}\.\d{4})$/;

/**
 * Reads "YYYY-MM-DD", "dd.mm.yyyy", "dd/mm/yyyy" and a shown date, each with or without a time, as a local day.
 * The platform's own parser is no help here: to it "05.03.2026" is 3 May and "по факту 5" a day in 2001.
 */
export function parseDateOnly(text: string | null | undefined): Date | null {
  let day = (text?.split('T', 1)[0] ?? '').trim().replace(TIME_AT_END, '').trim();
  day = AFTER_WEEKDAY.exec(day)?.[1] ?? day;
  const yearFirst = YEAR_FIRST.exec(day);
  if (yearFirst) return calendarDay(yearFirst[1], yearFirst[2], yearFirst[3]);
  const dayFirst = DAY_FIRST.exec(day);
  return dayFirst && calendarDay(dayFirst[4], dayFirst[3], dayFirst[1]);
}

/** Null for a day that the calendar lacks, such as 31 February. */
function calendarDay(year?: string, month?: string, dayOfMonth?: string): Date | null {
  const day = new Date(2000, 0, 1);
  // The constructor would turn year 1, the accounting system's empty date, into 1901.
  day.setFullYear(Number(year), Number(month) - 1, Number(dayOfMonth));
  return day.getMonth() === Number(month) - 1 ? day : null;
}
