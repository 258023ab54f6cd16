import { isoDate, parseDateOnly } from '@/lib/dates/calendar';
import { asText } from '@/lib/wire/record';

/** The calendar day at the start of a text as "YYYY-MM-DD"; "" when there is none. */
export function toIsoDate(value: unknown): string {
  const text = asText(value);
  const yearFirst = /^\d{4}-\d{2}-\d{2}/.exec(text);
  if (yearFirst) return yearFirst[0];
  const [, day, month, year] = /^(\d{2})\.(\d{2})\.(\d{4})/.exec(text) ?? [];
  if (year) return `${year}-${month}-${day}`;
  const other = parseDateOnly(text);
  return other ? isoDate(other) : '';
}

/** A document's date as the download request takes it; null when it cannot be read. */
export function toDocumentDateParam(value: unknown): string | null {
  const day = toIsoDate(value);
  return day ? `${day}T00:00:00` : null;
}

/** For sorting texts by date: the day first, whatever its form, then the text with its time. */
export function dateSortKey(value: unknown): string {
  return toIsoDate(value) + asText(value);
}

/** Compares two of these keys, the earlier date first. */
export function compareDateKeys(one: string, other: string): number {
  if (one === other) return 0;
  return one < other ? -1 : 1;
}
