/*
 * Gathers everything the reconciliation tab needs into one object: the acts with their filters and
 * files, the orders, and the state of the order dialog. The acts are loaded whole by usePaperList
 * and narrowed here on the client, so a change of customer, state or period filters the loaded
 * rows again. The dialog reports back through onSverkaOrdered, which passes the outcome on to the
 * list of orders.
 */
import { useMemo, useState } from 'react';
import { useAuthOnScreen } from '@/lib/accounts/useAuthOnScreen';
import type { DateRange } from '@/lib/dates/periods';
import type { SverkaRequest } from '@/lib/documents/papers';
import { distinctSorted } from '@/lib/lists/sorting';
import { fetchSverki } from '../papers/papersClient';
import { usePaperFiles } from '../papers/usePaperFiles';
import { type PaperListInputs, useCustomerChoice, usePaperList } from '../papers/usePaperList';
import { selectSverki, sverkaFile } from './sverkaRows';
import { useSverkiRequests } from './useSverkiRequests';

/**
 * Derived from the hook's result, so the components that pick from it follow any change of the
 * object returned below.
 */
export type SverkiCatalog = ReturnType<typeof useSverkiCatalog>;

interface SverkiInputs extends PaperListInputs {
  activeCustomerName: string;
  apiDateRange: DateRange;
  edoStatusFilterSet: ReadonlySet<string>;
}

/** The tab "Акты сверок": the acts of the period, the company's orders of new ones, and their dialog. */
export function useSverkiCatalog({ apiDateRange: period, edoStatusFilterSet: edoStatuses, ...inputs }: SverkiInputs) {
  const { auth, effectiveActiveInn: inn, activeCustomerName } = inputs;
  const { rows: sverkiList, loading, error, reload } = usePaperList(inputs, fetchSverki);
  // The adding function is kept out of the returned object; onSverkaOrdered is the way to it.
  const { addSverkaRequest, ...requests } = useSverkiRequests(inputs);
  const [customer, setCustomer] = useCustomerChoice(inputs.effectiveServiceMode);
  const [sverkiOrderModalOpen, setSverkiOrderModalOpen] = useState(false);
  const sverkiFiles = usePaperFiles(useAuthOnScreen(inputs), sverkaFile);

  const filteredSverki = useMemo(
    () => selectSverki(sverkiList, { customer, edoStatuses, period }),
    [sverkiList, customer, edoStatuses, period],
  );
  // The names come from all loaded acts and not from the filtered ones, or choosing one customer
  // would remove the others from the choice.
  const uniqueSverkiCustomers = useMemo(() => distinctSorted(sverkiList.map((act) => act.customerName)), [sverkiList]);

  return {
    ...requests,
    /** All loaded acts; the toolbar offers their states. */
    sverkiList,
    sverkiLoading: loading,
    sverkiError: error,
    reloadSverki: reload,
    filteredSverki,
    uniqueSverkiCustomers,
    sverkiCustomerFilter: customer,
    setSverkiCustomerFilter: setCustomer,
    sverkiFiles,
    /** An act is ordered for one company, also in service mode: for the one last chosen in the header. */
    sverkiOrderer: { auth, inn, customerName: activeCustomerName },
    sverkiOrderModalOpen,
    openSverkiOrderModal: () => setSverkiOrderModalOpen(true),
    closeSverkiOrderModal: () => setSverkiOrderModalOpen(false),
    // A known request is put on top at once. When the answer holds none, there is nothing to add,
    // so the list is loaded again to show it.
    onSverkaOrdered: (request: SverkaRequest | null) => {
      if (request) addSverkaRequest(request);
      else requests.reloadSverkiRequests();
    },
  };
}
