import { isoDate } from '@/lib/dates/calendar';

// The customs papers have their dates as "dd.mm.yyyy", date fields as "yyyy-mm-dd".

/** "" for anything but exactly a date. */
export const ruDateToIso = (text: string): string => turned(text, /^(\d{2})\.(\d{2})\.(\d{4})$/, '-');

/** "" for anything but exactly a date. */
export const isoDateToRu = (text: string): string => turned(text, /^(\d{4})-(\d{2})-(\d{2})$/, '.');

function turned(text: string, pattern: RegExp, separator: string): string {
  return pattern.exec(text.trim())?.slice(1).reverse().join(separator) ?? '';
}

/** The local day. */
export const ruDay = (time: Date): string => isoDateToRu(isoDate(time));

export const todayRu = (): string => ruDay(new Date());
