import { isoDate } from '@/lib/dates/calendar';

interface JournalQuery {
  limit?: string;
  q?: string;
  /** "YYYY-MM-DD", as is `to`; both days count. */
  from?: string;
  to?: string;
}

/** The entries of some days whose texts hold what was typed; of many the first ones. */
export function searchJournal<Entry extends { created_at: string }>(
  entries: readonly Entry[],
  { limit, q = '', from = '', to = '9999' }: JournalQuery,
  textsOf: (entry: Entry) => readonly unknown[],
): Entry[] {
  const typed = q.trim().toLowerCase();
  return entries
    .filter((entry) => {
      const day = isoDate(new Date(entry.created_at));
      return from <= day && day <= to;
    })
    .filter((entry) => textsOf(entry).join(' ').toLowerCase().includes(typed))
    .slice(0, Number(limit) || 200);
}
