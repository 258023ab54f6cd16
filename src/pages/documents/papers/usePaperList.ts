import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useFilterResetListener } from '@/lib/filters/events';
import type { DocumentsScope } from '../companyOnScreen';

export interface PaperListInputs {
  /** The tab is chosen: each opening loads its list anew. */
  active: boolean;
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
}

/** The rows of a tab that the request cache doesn't keep. They never outlive their login, company or service mode. */
export function usePaperList<Paper>(
  { active, auth, effectiveActiveInn: inn, effectiveServiceMode: serviceMode }: PaperListInputs,
  fetchList: (auth: AuthRecord, scope: DocumentsScope) => Promise<Paper[]>,
) {
  const load = active && auth?.login && auth.password ? () => fetchList(auth, { inn, serviceMode }) : null;
  const { data, ...state } = useLatestLoad(load, [auth?.login, auth?.password, inn, serviceMode]);
  return { rows: data ?? NO_ROWS, ...state };
}

const NO_ROWS: never[] = [];

/** The customer that staff narrow a list to; "" for all. Outside the service mode there is nothing to choose. */
export function useCustomerChoice(serviceMode: boolean) {
  const [customer, setCustomer] = useState('');
  if (customer && !serviceMode) setCustomer('');
  useFilterResetListener(() => setCustomer(''));
  return [customer, setCustomer] as const;
}
