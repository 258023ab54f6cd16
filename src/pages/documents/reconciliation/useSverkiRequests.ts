/*
 * Loads the orders of one company and puts those just placed in front of them. New orders are
 * remembered with their login and inn, and a render shows those that fit the current pair and are
 * not among the loaded ones. Orders of another company are hidden, not dropped, so they can show
 * again after switching back.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import type { SverkaRequest } from '@/lib/documents/papers';
import { fetchSverkiRequests } from '../papers/papersClient';
import type { PaperListInputs } from '../papers/usePaperList';

/** What the company has ordered, also when staff look at all customers. A new order stands on top without a reload. */
export function useSverkiRequests({ active, auth, effectiveActiveInn: inn }: PaperListInputs) {
  const login = auth?.login ?? '';
  const load = active && inn && login && auth?.password ? () => fetchSverkiRequests(auth, inn) : null;
  const { data, loading, error, reload } = useLatestLoad(load, [login, auth?.password, inn]);
  const [ordered, setOrdered] = useState<{ login: string; inn: string; request: SverkaRequest }[]>([]);

  const loaded = data ?? [];
  // Ids are compared as text, so 12 and "12" are one order, and it does not appear twice after a
  // reload.
  const isLoaded = ({ id }: SverkaRequest) => loaded.some((request) => String(request.id) === String(id));
  const fresh = ordered
    .filter((order) => active && order.login === login && order.inn === inn && !isLoaded(order.request))
    .map((order) => order.request);
  return {
    sverkiRequests: [...fresh, ...loaded],
    sverkiRequestsLoading: loading,
    sverkiRequestsError: error,
    reloadSverkiRequests: reload,
    addSverkaRequest: (request: SverkaRequest) => setOrdered((old) => [{ login, inn, request }, ...old]),
  };
}
