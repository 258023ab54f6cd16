/*
 * Loads the contracts, narrows them by customer and by EDO status, and ties each to a request for
 * its file. The EDO statuses are split off from the other inputs, so `usePaperList` doesn't get
 * them: both filters run here, over the rows already loaded. The result names everything after the
 * contracts, and `DogovorsCatalog` takes its type from what the hook returns.
 */
import { useMemo } from 'react';
import { toDocumentDateParam } from '@/lib/documents/documentDate';
import { matchesEdoStatusFilter } from '@/lib/documents/edoStatus';
import type { Dogovor } from '@/lib/documents/papers';
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';
import { distinctSorted } from '@/lib/lists/sorting';
import { fetchDogovors } from '../papers/papersClient';
import { usePaperFiles } from '../papers/usePaperFiles';
import { type PaperListInputs, useCustomerChoice, usePaperList } from '../papers/usePaperList';

export type DogovorsCatalog = ReturnType<typeof useDogovorsCatalog>;

interface DogovorsInputs extends PaperListInputs {
  edoStatusFilterSet: ReadonlySet<string>;
}

/** The tab "Договоры". Contracts belong to no period. */
export function useDogovorsCatalog({ edoStatusFilterSet: edoStatuses, ...inputs }: DogovorsInputs) {
  const { auth } = inputs;
  const { rows: dogovorsList, loading, error, reload } = usePaperList(inputs, fetchDogovors);
  const [customer, setCustomer] = useCustomerChoice(inputs.effectiveServiceMode);
  // The account's own company would take the place of the contract's.
  const credentials = useMemo(() => auth && { ...auth, inn: undefined }, [auth]);
  // `credentials` is memoized and `dogovorFile` stands outside the hook, so both arguments stay
  // the same between renders until `auth` changes.
  const dogovorsFiles = usePaperFiles(credentials, dogovorFile);

  const filteredDogovors = useMemo(() => {
    // An empty choice lets every contract through; otherwise the name must match exactly.
    const isChosen = ({ customerName }: Dogovor) => !customer || customerName === customer;
    return dogovorsList.filter((contract) => isChosen(contract) && matchesEdoStatusFilter(contract, edoStatuses));
  }, [dogovorsList, customer, edoStatuses]);
  // Taken from all loaded contracts, not the filtered ones: choosing one customer must not remove
  // the others from the choice.
  const uniqueDogovorsCustomers = useMemo(
    () => distinctSorted(dogovorsList.map((contract) => contract.customerName)),
    [dogovorsList],
  );

  return {
    /** All loaded contracts; the toolbar offers their states. */
    dogovorsList,
    dogovorsLoading: loading,
    dogovorsError: error,
    reloadDogovors: reload,
    filteredDogovors,
    uniqueDogovorsCustomers,
    dogovorsCustomerFilter: customer,
    setDogovorsCustomerFilter: setCustomer,
    dogovorsFiles,
  };
}

/** What to ask for the contract's file; null when the contract doesn't name all of it. */
function dogovorFile({ docNumber: number, docDate, customerInn: inn }: Dogovor): DocumentDownloadRequest | null {
  const dateDog = toDocumentDateParam(docDate);
  // An empty string counts as missing, just like an absent value.
  return number && dateDog && inn ? { metod: 'Договор', number, dateDog, inn } : null;
}
