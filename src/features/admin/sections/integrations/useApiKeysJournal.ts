import { useState } from 'react';
import { useSearchLoad } from '@/lib/async/useSearchLoad';
import { type AdminApiKeyEntry, type ApiKeyJournalSummary, fetchUserApiKeys } from './userApiKeys';

const NONE: readonly AdminApiKeyEntry[] = [];

export function useApiKeysJournal(adminToken: string) {
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState('all');
  const [summary, setSummary] = useState<ApiKeyJournalSummary | null>(null);
  const { data, error, loading, reload } = useSearchLoad(
    () => fetchUserApiKeys(adminToken, { q: search, status }),
    // A renewed session is no reason to load anew.
    [search, status],
    search,
    status,
  );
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
    error,
    reload,
  };
}
