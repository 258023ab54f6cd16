/*
 * Calls the hook of each tab on every render and hands it the part of the page's inputs that it
 * needs. The comparisons with `docSection` make at most one of them active. Inputs common to
 * several tabs are gathered once in `company`, `papers` and `invoices`, and spread into the calls.
 * The hooks are called without conditions, so what a tab keeps in state is still there when the
 * user comes back to it.
 */
import { useEffect, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import type { DateFilterState } from '@/lib/dates/dateFilterState';
import type { DateRange } from '@/lib/dates/periods';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import type { WireRecord } from '@/lib/wire/record';
import { useClaimsCatalog } from '../claims/useClaimsCatalog';
import { useDogovorsCatalog } from '../contracts/useDogovorsCatalog';
import type { DocumentCargo } from '../documentTabs';
import { useEdoCatalog } from '../edo/useEdoCatalog';
import { useInvoicesCatalog } from '../invoices/useInvoicesCatalog';
import { useOrdersCatalog } from '../orders/useOrdersCatalog';
import { useSverkiCatalog } from '../reconciliation/useSverkiCatalog';
import { useTariffsCatalog } from '../tariffs/useTariffsCatalog';
import { useActsCatalog } from '../upd/useActsCatalog';
import type { DocumentsFilters } from './useDocumentsFilters';

interface DocumentCatalogsInputs {
  docSection: DocumentSectionKey;
  setDocSection: (section: DocumentSectionKey) => void;
  allowedDocSections: readonly DocumentSectionKey[];
  documentsOrderFormOpen: boolean;
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  activeCustomerName: string;
  effectiveServiceMode: boolean;
  effectiveSearchText: string;
  items: readonly WireRecord[];
  actsItems: readonly WireRecord[];
  ordersItems: readonly WireRecord[];
  onOrdersMutate: () => Promise<void>;
  cargo: DocumentCargo;
  filters: DocumentsFilters;
  period: DateFilterState;
  apiDateRange: DateRange;
  tableModeEffective: boolean;
  tableModeGroupedByCustomer: boolean;
}

/** The state of every tab but "Отправки". All of them live as long as the page; only the shown one loads and reckons. */
export function useDocumentCatalogs(inputs: DocumentCatalogsInputs) {
  const { docSection, setDocSection, allowedDocSections, filters, items, cargo, tableModeGroupedByCustomer } = inputs;
  const { auth, effectiveActiveInn, effectiveServiceMode, effectiveSearchText, activeCustomerName } = inputs;
  const { sortBy, sortOrder, customerFilter, edoStatusFilterSet, transportFilter, tableSort } = filters;
  // For the tabs that get the login itself. Those fed by `papers` get no `auth`, only rows that
  // are already loaded.
  const company = { auth, effectiveActiveInn, effectiveServiceMode };
  // Held here because the invoices and the EDO tab share it: a customer opened in one is open in
  // the other.
  const [expandedTableCustomer, setExpandedTableCustomer] = useState<string | null>(null);

  // This object and the ones spread from it are new on each render. A memo inside a tab's hook
  // must therefore depend on single fields, never on its whole `inputs`.
  const papers = {
    items,
    cargo,
    effectiveActiveInn,
    effectiveServiceMode,
    effectiveSearchText,
    sortOrder,
    tableModeGroupedByCustomer,
    tableSort,
  };
  // What the invoices and the EDO tab have in common. The UPD tab takes only `papers`, as it has a
  // customer filter of its own.
  const invoices = {
    ...papers,
    customerFilter,
    invoiceFilterInputs: filters.chosen,
    expandedTableCustomer,
    setExpandedTableCustomer,
  };
  const invoicesCatalog = useInvoicesCatalog({
    ...invoices,
    active: docSection === 'Счета',
    innerTableSort: filters.innerTableSort,
  });
  const edoCatalog = useEdoCatalog({
    ...invoices,
    active: docSection === 'ЭДО',
    showsCards: !inputs.tableModeEffective,
  });
  // Gets the invoices in `items` as well as the acts in `actsItems`.
  const actsCatalog = useActsCatalog({
    ...papers,
    active: docSection === 'УПД',
    actsItems: inputs.actsItems,
    actCustomerFilter: filters.actCustomerFilter,
    edoStatusFilterSet,
    transportFilter,
  });
  // An open order form makes this inactive though the section is still 'Заявки', so the list
  // behind the form is not worked out.
  const ordersCatalog = useOrdersCatalog({
    ...company,
    active: docSection === 'Заявки' && !inputs.documentsOrderFormOpen,
    ordersItems: inputs.ordersItems,
    activeCustomerName,
    customerFilter,
    effectiveSearchText,
    sortBy,
    sortOrder,
    onOrdersMutate: inputs.onOrdersMutate,
  });
  const tariffsCatalog = useTariffsCatalog({ ...company, active: docSection === 'Тарифы' });
  const sverkiCatalog = useSverkiCatalog({
    ...company,
    activeCustomerName,
    active: docSection === 'Акты сверок',
    apiDateRange: inputs.apiDateRange,
    edoStatusFilterSet,
  });
  const dogovorsCatalog = useDogovorsCatalog({ ...company, active: docSection === 'Договоры', edoStatusFilterSet });
  const claimsCatalog = useClaimsCatalog({
    ...company,
    active: docSection === 'Претензии',
    sortOrder,
    period: inputs.period,
    allowedDocSections,
    // Lets the claims tab bring itself to the front, through the same setter that the page uses.
    onNavigateToClaims: () => setDocSection('Претензии'),
    items,
    perevozkiItems: cargo.perevozkiItems,
  });

  // The effect runs when the section changes or `apiDateRange` is another object, even one with
  // equal dates, so the caller should keep that object between renders. On the first run the row
  // is already null and nothing changes.
  const { resetExpandedOrderRow } = ordersCatalog;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another tab or period closes what was open
  useEffect(resetExpandedOrderRow, [docSection, inputs.apiDateRange]);

  return {
    invoicesCatalog,
    edoCatalog,
    actsCatalog,
    ordersCatalog,
    tariffsCatalog,
    sverkiCatalog,
    dogovorsCatalog,
    claimsCatalog,
  };
}
