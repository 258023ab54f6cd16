/*
 * Keeps the letters of each mailing in a map by log id and loads them on demand. A ref notes which
 * logs need no further request, and it is read and written at once, without waiting for a render.
 */
import { useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { failureText } from '@/lib/http/errorTexts';
import { fetchDispatchRecipients } from './summaryMailingApi';
import type { SummaryDispatchLog, SummaryDispatchRecipient } from './summaryModel';

export interface DispatchRecipients {
  rows: readonly SummaryDispatchRecipient[];
  loading: boolean;
  error: string | null;
}

/** The letters of the mailings whose addresses were looked at. Those of a finished one are loaded once. */
export function useDispatchRecipients(auth: AuthRecord) {
  const [byLog, setByLog] = useState<ReadonlyMap<string, DispatchRecipients>>(new Map());
  const settled = useRef(new Set<string>());

  const loadDispatchRecipients = async ({ id, isRunning }: SummaryDispatchLog) => {
    if (settled.current.has(id)) return;
    // Marked before the request, so that a second call meanwhile doesn't send another.
    settled.current.add(id);
    const rows = byLog.get(id)?.rows ?? [];
    const tell = (outcome: DispatchRecipients) => setByLog((old) => new Map(old).set(id, outcome));
    tell({ rows, loading: true, error: null });
    try {
      tell({ rows: await fetchDispatchRecipients(auth, id), loading: false, error: null });
      // A running mailing may still gain letters, so its next call loads again.
      if (isRunning) settled.current.delete(id);
    } catch (failure) {
      tell({ rows, loading: false, error: failureText(failure) });
      // After a failure the rows known before stay, and another try is possible.
      settled.current.delete(id);
    }
  };

  return { recipientsByLog: byLog, loadDispatchRecipients };
}
