import { useState } from 'react';
import type { Account } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import {
  deleteCalcDraft,
  deleteCalcDraftAsManager,
  fetchCalcDrafts,
  fetchManagerCalcDrafts,
  formatCalcFetchError,
  submitCalcDraftTo1c,
  updateCalcDraftStatus,
} from '@/lib/calculator/client';
import type { CalcRequestStatus } from '@/lib/calculator/records';

/** What came of the last action, shown at the request that it was about. */
interface Outcome {
  id: string;
  message: string;
  error: string;
}

/** The saved calculations and requests of the login; for managers those of everybody. */
export function useCalcRequests({ login, password }: Account, asManager: boolean) {
  const auth = { login, password };
  const list = useLatestLoad(
    () => (asManager ? fetchManagerCalcDrafts(auth) : fetchCalcDrafts(auth)),
    [login, password, asManager],
  );
  const [busyId, setBusyId] = useState('');
  const [outcome, setOutcome] = useState<Outcome | null>(null);

  /** Runs the action, which gives the text to show, and then asks for the list anew. */
  const run = async (id: string, fallback: string, action: () => Promise<string>) => {
    setBusyId(id);
    setOutcome(null);
    try {
      setOutcome({ id, message: await action(), error: '' });
      list.reload();
    } catch (failure) {
      setOutcome({ id, message: '', error: formatCalcFetchError(failure, fallback) });
    }
    setBusyId('');
  };

  return {
    requests: list.data,
    loading: list.loading,
    error: list.error,
    reload: list.reload,
    busyId,
    outcome,
    remove: (id: string) =>
      run(id, 'Не удалось удалить', async () => {
        await (asManager ? deleteCalcDraftAsManager(auth, id) : deleteCalcDraft(auth, id));
        return '';
      }),
    setStatus: (id: string, status: CalcRequestStatus) =>
      run(id, 'Не удалось изменить статус', async () => {
        await updateCalcDraftStatus(auth, id, status);
        return '';
      }),
    submitTo1c: (id: string) =>
      run(id, 'Не удалось отправить в 1С', async () => {
        const result = await submitCalcDraftTo1c(auth, id);
        if (!result.ok) throw new Error(result.error);
        return result.nomerZayavki ? `Отправлена в 1С, заявка № ${result.nomerZayavki}` : result.message;
      }),
  };
}
