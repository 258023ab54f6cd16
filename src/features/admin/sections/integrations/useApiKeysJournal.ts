import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { type AdminApiKeyEntry, type ApiKeyJournalSummary, fetchUserApiKeys } from './userApiKeys';

const NONE: readonly AdminApiKeyEntry[] = [];

export function useApiKeysJournal(adminToken: string) {
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState('all');
  const [summary, setSummary] = useState<ApiKeyJournalSummary | null>(null);
  // A failure is an answer here: it takes the keys off the screen, and they must not come back with the next try.
  const journal = useLatestLoad(
    () =>
      fetchUserApiKeys(adminToken, { q: search, status }).then(
        (found) => ({ ...found, error: null }),
        (failure: unknown) => ({ keys: NONE, summary: null, error: failureText(failure, 'Ошибка загрузки') }),
      ),
    // A renewed session is no reason to load anew.
    [search, status],
    [],
  );
  const { data, loading, reload } = journal;
  // The counts are of all keys: the last known ones outlive a failure.
  if (data?.summary && data.summary !== summary) setSummary(data.summary);
  return {
    search,
    setSearch,
    status,
    setStatus,
    keys: data?.keys ?? NONE,
    summary,
    loading,
    error: loading ? null : (data?.error ?? null),
    reload,
  };
}
