import { useLayoutEffect, useMemo, useRef } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useWindowEvent } from '@/lib/browser/events';
import type { DateRange } from '@/lib/dates/periods';
import { findActInvoice } from '@/lib/documents/actInvoice';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { SERVICE_REFRESH_EVENT, usePullRefreshListener } from '@/lib/filters/events';
import { useCargoList } from '@/lib/lists/cargoLists';
import { useActsList, useInvoicesList, useOrdersList, useSendingsList } from '@/lib/lists/documentLists';
import { refreshKindsForDocSection, serviceRefreshFrom1c } from '@/lib/lists/serviceRefresh';
import type { RowList } from '@/lib/lists/useCachedList';
import type { WireRecord } from '@/lib/wire/record';
import type { ListedDocuments } from './useNamedCargo';

interface DocumentsDataInputs {
  auth: AuthRecord | null;
  activeInn: string;
  activeCustomerName: string;
  useServiceRequest: boolean;
  apiDateRange: DateRange;
  perevozkiDateRange: DateRange;
  docSection: DocumentSectionKey;
  /** "" for none. */
  transportFilter: string;
  /** Somebody looks for a vehicle: only the sendings tell which ones there were. */
  vehiclesWanted: boolean;
}

const INVOICE_SECTIONS: readonly DocumentSectionKey[] = ['Счета', 'ЭДО', 'УПД'];

export type DocumentsData = ReturnType<typeof useDocumentsData>;

/** The lists that the chosen tab needs; the others ask for nothing. */
export function useDocumentsData(inputs: DocumentsDataInputs) {
  const { auth, docSection, useServiceRequest, apiDateRange, perevozkiDateRange } = inputs;
  const activeInn = inputs.activeInn || undefined;
  const showsInvoices = INVOICE_SECTIONS.includes(docSection);
  const showsSendings = docSection === 'Отправки';
  const showsActs = docSection === 'УПД';
  const usesCargo = showsInvoices || showsSendings;
  const request = { auth, activeInn, useServiceRequest, ...apiDateRange, keepRows: true };
  // An invoice is older than its UPD, and than the trip of the vehicle by which it is looked for.
  const invoicePeriod = showsActs || inputs.transportFilter ? perevozkiDateRange : apiDateRange;
  const invoices = useInvoicesList({ ...request, ...invoicePeriod, enabled: showsInvoices });
  const acts = useActsList({ ...request, enabled: showsActs });
  const orders = useOrdersList({
    ...request,
    activeCustomerName: inputs.activeCustomerName || undefined,
    enabled: docSection === 'Заявки',
  });
  const wantsSendings = showsSendings || (showsInvoices && useServiceRequest && inputs.vehiclesWanted);
  const sendings = useSendingsList({ ...request, enabled: wantsSendings });
  // Two answers of many megabytes at a time hold each other up, and of all customers the papers come first.
  const cargoWaits = usesCargo && useServiceRequest && (invoices.loading || acts.loading);
  const cargo = useCargoList({
    auth,
    inn: activeInn,
    useServiceRequest,
    ...perevozkiDateRange,
    keepRows: true,
    enabled: usesCargo && !cargoWaits,
  });

  const invoiceRows = rowsOf(invoices, showsInvoices);
  const actRows = rowsOf(acts, showsActs);
  const sendingRows = rowsOf(sendings, showsSendings);
  const listed = useMemo<ListedDocuments>(() => {
    // Beside the UPD only their own invoices are on the screen.
    const ofActs = actRows.map((act) => findActInvoice(act, invoiceRows)).filter((invoice) => invoice !== null);
    return { papers: showsActs ? [...actRows, ...ofActs] : invoiceRows, sendings: sendingRows };
  }, [showsActs, invoiceRows, actRows, sendingRows]);

  const refresh = async () => {
    const kinds = refreshKindsForDocSection(docSection);
    if (useServiceRequest && auth && kinds.length > 0) {
      // The lists are loaded anew whether or not the accounting system answers.
      await serviceRefreshFrom1c({ auth, ...apiDateRange, kinds }).catch(() => {});
    }
    // A list that is switched off ignores this.
    await Promise.all([invoices, cargo, acts, orders, sendings].map((list) => list.mutate()));
  };
  usePullRefreshListener(refresh);
  useWindowEvent(SERVICE_REFRESH_EVENT, () => {
    if (useServiceRequest) void refresh();
  });

  const owner = JSON.stringify([auth?.login, activeInn, useServiceRequest]);
  return {
    invoices: useHeldRows(invoices, showsInvoices, owner),
    acts: useHeldRows(acts, showsActs, owner),
    orders,
    sendings: { ...sendings, loading: sendings.loading || !wantsSendings },
    cargo: useHeldRows({ ...cargo, loading: cargo.loading || cargoWaits }, usesCargo && !cargoWaits, owner),
    usesCargo,
    listed,
  };
}

const NO_ROWS: WireRecord[] = [];

const rowsOf = ({ items, stale }: RowList<WireRecord>, isShown: boolean) => (isShown && !stale ? items : NO_ROWS);

/**
 * While its tab is not shown, a list keeps the rows that it had: a claim offers their cargo numbers. They go with the
 * login, the company and the service mode.
 */
function useHeldRows<Row>(list: RowList<Row>, isShown: boolean, owner: string): RowList<Row> {
  const { items } = list;
  const last = useRef({ items, owner });
  useLayoutEffect(() => {
    if (isShown) last.current = { items, owner };
  }, [isShown, items, owner]);
  return isShown || last.current.owner !== owner ? list : { ...list, items: last.current.items };
}
