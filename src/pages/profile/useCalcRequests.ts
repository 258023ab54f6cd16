import { useState } from 'react';
import type { Account } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import {
  deleteCalcDraft,
  deleteCalcDraftAsManager,
  fetchCalcDrafts,
  fetchManagerCalcDrafts,
  submitCalcDraftTo1c,
  updateCalcDraftStatus,
} from '@/lib/calculator/client';
import type { CalcRequestStatus } from '@/lib/calculator/records';
import { worded } from '@/lib/calculator/worded';

/** The saved calculations and requests of the login; for managers those of everybody. */
export function useCalcRequests({ login, password }: Account, asManager: boolean) {
  const auth = { login, password };
  const list = useLatestLoad(
    () => worded(asManager ? fetchManagerCalcDrafts(auth) : fetchCalcDrafts(auth)),
    [login, password, asManager],
  );
  const { busyKey, error, run } = useAction();
  const [last, setLast] = useState({ id: '', message: '' });

  const change = (id: string, failureText: string, job: () => Promise<unknown>) =>
    run(
      id,
      async () => {
        setLast({ id, message: '' });
        await worded(job());
        list.reload();
      },
      failureText,
    );

  return {
    ...list,
    /** Also until the list knows of the last change: what is shown would be sent a second time. */
    busy: busyKey !== null || list.loading,
    /** What came of the last change, for the request that it was about. */
    outcomeOf: (id: string) => (id === last.id ? { message: last.message, error } : { message: '', error: null }),
    remove: (id: string) =>
      change(id, 'Не удалось удалить', () =>
        asManager ? deleteCalcDraftAsManager(auth, id) : deleteCalcDraft(auth, id),
      ),
    setStatus: (id: string, status: CalcRequestStatus) =>
      change(id, 'Не удалось изменить статус', () => updateCalcDraftStatus(auth, id, status)),
    submitTo1c: (id: string) =>
      change(id, 'Не удалось отправить в 1С', async () => {
        const result = await submitCalcDraftTo1c(auth, id);
        if (!result.ok) throw new Error(result.error);
        const { nomerZayavki, message } = result;
        setLast({ id, message: nomerZayavki ? `Отправлена в 1С, заявка № ${nomerZayavki}` : message });
      }),
  };
}
