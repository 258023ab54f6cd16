/*
 * Loads the ordered reconciliation acts for the admin section and lets an administrator mark one
 * as sent or delete it. The shown list is worked out on each render: the loaded rows with the
 * statuses from a local map laid over them, minus those whose status is "deleted". Both actions go
 * through one helper, which writes to that map once the server has accepted, so that a refused
 * request leaves the list as it was.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { askUser } from '@/lib/browser/ask';
import { readSverkaRequest, type SverkaRequest } from '@/lib/documents/papers';
import { failureText } from '@/lib/http/errorTexts';
import { asText, rowsOf } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';
import type { ReportError } from '../../sectionTypes';

/** A customer's order of a reconciliation act, and whose it is. */
export interface AdminSverkaRequest extends SverkaRequest {
  login: string;
  customerInn: string;
}

/**
 * Both actions go here: marking sends the id with a new status, deleting uses the DELETE method
 * with just the id.
 */
const CHANGES = '/api/admin-sverki-requests-update';

async function fetchReconciliationRequests(token: string): Promise<AdminSverkaRequest[]> {
  const answer = await adminRequest(token, '/api/admin-sverki-requests', {
    failure: 'Ошибка загрузки заявок актов сверки',
  });
  return rowsOf(answer, ['requests']).map((row) => ({
    ...readSverkaRequest(row),
    login: asText(row.login),
    customerInn: asText(row.customerInn),
  }));
}

/** The ordered acts. What is done here shows at once, without another load. */
export function useReconciliationRequests(token: string, onError: ReportError) {
  const { data, ...load } = useLatestLoad(() => fetchReconciliationRequests(token), [token], []);
  /** The statuses that acts got here; "deleted" for those that have gone. */
  const [changes, setChanges] = useState<ReadonlyMap<SverkaRequest['id'], string>>(new Map());
  const { busyKeys, run } = useBusyKeys<SverkaRequest['id']>();

  // The order matters: the map changes after the awaited send, so a throw skips it and ends in the
  // error report instead. The run is keyed by the request id, which puts that id among the busy
  // ones.
  const change = (id: SverkaRequest['id'], status: string, send: () => Promise<unknown>, failureWords: string) =>
    run(id, async () => {
      onError(null);
      try {
        await send();
        // A new Map, as React would not render again for the same one changed in place.
        setChanges((old) => new Map(old).set(id, status));
      } catch (failure) {
        onError(failureText(failure, failureWords));
      }
    });

  return {
    ...load,
    requests: (data ?? [])
      .map((request) => ({ ...request, status: changes.get(request.id) ?? request.status }))
      .filter(({ status }) => status !== 'deleted'),
    busyRequests: busyKeys,
    markAsSent: ({ id }: AdminSverkaRequest) => {
      const failure = 'Ошибка обновления статуса заявки';
      const json = { id, status: 'edo_sent' };
      return change(id, json.status, () => adminRequest(token, CHANGES, { json, failure }), failure);
    },
    deleteRequest: async ({ id }: AdminSverkaRequest) => {
      // A "no" ends here, before the row turns busy or anything is sent.
      if (!askUser('Удалить заявку акта сверки? Действие нельзя отменить.')) return;
      const failure = 'Ошибка удаления заявки';
      await change(
        id,
        'deleted',
        () => adminRequest(token, CHANGES, { method: 'DELETE', json: { id }, failure }),
        failure,
      );
    },
  };
}
