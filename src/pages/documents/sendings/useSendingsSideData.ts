import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAsyncEffect } from '@/lib/async/latest';
import type { WireRecord } from '@/lib/wire/record';
import {
  type EorStatusMap,
  type Ferry,
  fetchSendingFerryMap,
  fetchSendingsEor,
  loadFerriesForSendings,
  type SendingFerryMap,
} from './sendingsClient';

interface SideDataInputs {
  active: boolean;
  /** Only some of the staff see customs marks. */
  showEorColumn: boolean;
  auth: AuthRecord | null;
  sendingsItems: readonly WireRecord[];
}

/** What the back end keeps beside the sendings: customs marks and ferries, by row key. */
export function useSendingsSideData({ active, showEorColumn, auth, sendingsItems }: SideDataInputs) {
  const [eorStatusMap, setEorStatusMap] = useState<EorStatusMap>({});
  const [saves, setSaves] = useState(0);
  const [ferriesList, setFerriesList] = useState<readonly Ferry[]>([]);
  const [sendingsFerryMap, setSendingsFerryMap] = useState<SendingFerryMap>({});
  const { login = '', password = '' } = auth ?? {};

  useAsyncEffect(
    async (isCurrent) => {
      if (!active || !showEorColumn || !login || !password) return;
      const marks = await fetchSendingsEor({ login, password });
      if (marks && isCurrent()) setEorStatusMap(marks);
    },
    // Colleagues mark sendings, too: the marks are as new as the list.
    [active, showEorColumn, login, password, sendingsItems, saves],
  );
  const mergeEorStatuses = (saved: EorStatusMap) => {
    setEorStatusMap((old) => ({ ...old, ...saved }));
    // An answer that is on its way may not know of them yet.
    setSaves((count) => count + 1);
  };
  useAsyncEffect(
    async (isCurrent) => {
      if (!active || !login || !password) return;
      const [ferries, chosen] = await Promise.all([loadFerriesForSendings(), fetchSendingFerryMap(login, password)]);
      if (!isCurrent()) return;
      setFerriesList(ferries);
      setSendingsFerryMap(chosen);
    },
    [active, login, password],
  );
  return { eorStatusMap, mergeEorStatuses, ferriesList, sendingsFerryMap, setSendingsFerryMap };
}
