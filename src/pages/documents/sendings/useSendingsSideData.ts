import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAsyncEffect } from '@/lib/async/latest';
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
}

/** What the back end keeps beside the sendings: customs marks and ferries, by row key. */
export function useSendingsSideData({ active, showEorColumn, auth }: SideDataInputs) {
  const [eorStatusMap, setEorStatusMap] = useState<EorStatusMap>({});
  const [ferriesList, setFerriesList] = useState<readonly Ferry[]>([]);
  const [sendingsFerryMap, setSendingsFerryMap] = useState<SendingFerryMap>({});
  const { login = '', password = '' } = auth ?? {};

  useAsyncEffect(
    async (isCurrent) => {
      if (!active || !showEorColumn || !login || !password) return;
      const marks = await fetchSendingsEor({ login, password });
      if (marks && isCurrent()) setEorStatusMap(marks);
    },
    [active, showEorColumn, login, password],
  );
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
  return { eorStatusMap, setEorStatusMap, ferriesList, sendingsFerryMap, setSendingsFerryMap };
}
