import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';

/** What every journal can be narrowed by, with a value for each further choice; empty ones narrow nothing. */
export interface JournalFilters {
  q: string;
  /** "YYYY-MM-DD", as is `to`. */
  from: string;
  to: string;
}

const NONE: readonly never[] = [];

/** A journal that is read with its filters as they stand when somebody asks for it, not while they are being set. */
export function useJournal<Entry, Filters extends JournalFilters>(
  adminToken: string,
  fetchEntries: (token: string, filters: Filters) => Promise<Entry[]>,
  noFilters: Filters,
) {
  const [filters, setFilters] = useState(noFilters);
  const [asked, setAsked] = useState(noFilters);
  const { data, loading, error, reload } = useLatestLoad(() => fetchEntries(adminToken, asked), [adminToken, asked]);
  return {
    filters,
    setFilter: (name: keyof Filters, value: string) => setFilters((now) => ({ ...now, [name]: value })),
    entries: data ?? NONE,
    loading,
    error,
    refresh: () => (asked === filters ? reload() : setAsked(filters)),
  };
}

export type Journal<Entry, Filters extends JournalFilters> = ReturnType<typeof useJournal<Entry, Filters>>;
