import { useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import type { Account } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { CALC_REQUESTS, forgetLostCalcOrder } from '@/lib/calculator/calcOrderRun';
import {
  deleteCalcDraft,
  deleteCalcDraftAsManager,
  fetchCalcDrafts,
  fetchManagerCalcDrafts,
  submitCalcDraftTo1c,
  updateCalcDraftStatus,
} from '@/lib/calculator/client';
import type { CalcDraft, CalcRequestStatus } from '@/lib/calculator/records';
import { worded } from '@/lib/calculator/worded';
import { LOST_ANSWER_TEXT } from '@/lib/http/lostAnswer';
import { ApiError } from '@/lib/http/request';
import { reloadLists } from '@/lib/lists/useCachedList';

/** The saved calculations and requests of the login; for managers the requests of everybody. */
export function useCalcRequests({ login, password }: Account, asManager: boolean) {
  const auth = { login, password };
  const load = async () => {
    const requests = await worded(asManager ? fetchManagerCalcDrafts(auth) : fetchCalcDrafts(auth));
    forgetLostCalcOrder(login);
    // What others have only saved for themselves is none of a manager's business.
    const isShown = ({ status, loginKey: owner }: CalcDraft) => status !== 'draft' || owner === loginKey(login);
    return asManager ? requests.filter(isShown) : requests;
  };
  const asked = [login, password, asManager];
  const list = useLatestLoad(load, asked, asked, CALC_REQUESTS);
  const { busyKey, error, run } = useAction();
  const [last, setLast] = useState({ id: '', message: '' });

  /** Ends when the list knows what has become of it: what is shown before would be sent a second time. */
  const change = (id: string, failureText: string, job: () => Promise<unknown>) =>
    run(
      id,
      async () => {
        setLast({ id, message: '' });
        await worded(job(), '', LOST_ANSWER_TEXT).finally(() => void reloadLists('orders'));
      },
      failureText,
      CALC_REQUESTS,
      'shown',
    );

  return {
    ...list,
    busy: busyKey !== null,
    /** What came of the last change, for the request that it was about. */
    outcomeOf: (id: string) => (id === last.id ? { message: last.message, error } : { message: '', error: null }),
    /** Of the last change, when its request is gone from the list meanwhile. */
    errorOfGone: list.data?.some(({ id }) => id === last.id) ? null : error,
    remove: (id: string) =>
      change(id, 'Не удалось удалить', () =>
        asManager ? deleteCalcDraftAsManager(auth, id) : deleteCalcDraft(auth, id),
      ),
    setStatus: (id: string, status: CalcRequestStatus) =>
      change(id, 'Не удалось изменить статус', () => updateCalcDraftStatus(auth, id, status)),
    submitTo1c: (id: string) =>
      change(id, 'Не удалось отправить в 1С', async () => {
        const result = await submitCalcDraftTo1c(auth, id);
        // With a good status only a web page is refused: it has come in place of an answer.
        if (!result.ok) throw new ApiError(result.httpStatus, result.error, result.httpStatus < 400, result.reason);
        const { nomerZayavki, message } = result;
        setLast({ id, message: nomerZayavki ? `Отправлена в 1С, заявка № ${nomerZayavki}` : message });
      }),
  };
}
