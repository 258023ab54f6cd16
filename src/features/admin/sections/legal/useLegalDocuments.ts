/*
 * Loads versions and acceptances in one request and keeps the search text beside them, so that the
 * views share one state.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import { fetchLegalDocuments, LEGAL_DATA, type LegalDocuments } from './legalVersionsApi';

const NOTHING: LegalDocuments = { versions: [], journal: [], summary: [], current: { offer: '', consent: '' } };

/** Versions and acceptances. The latter follow the search when the typing pauses, or at once with `reload`. */
export function useLegalDocuments(adminToken: string) {
  const [search, setSearch] = useState('');
  // Trimmed before the wait, so a space added at the end starts no new load.
  const settled = useDebouncedValue(search.trim(), 300);
  const { data, loading, error, reload } = useLatestLoad(
    () => fetchLegalDocuments(adminToken, search),
    [adminToken, settled],
    [],
    LEGAL_DATA,
  );
  // Until there is data, NOTHING supplies empty lists; hasLoaded tells that apart from an empty
  // answer.
  return { ...(data ?? NOTHING), hasLoaded: data !== null, loading, error, reload, search, setSearch };
}

export type LegalDocumentsState = ReturnType<typeof useLegalDocuments>;
