import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import type { EdoCounterpartyMode } from '@/lib/documents/documentFilters';
import { normalizeInn } from '@/lib/documents/documentNumbers';
import { buildInvoiceCargoCards, type CustomerGroup, type InvoiceCargoCard } from '@/lib/documents/documentTotals';
import { countEdoSignedByDoc, type EdoSummary } from '@/lib/documents/edoStatus';
import type { WireRecord } from '@/lib/wire/record';
import type { ExpandedCustomer, InvoiceCatalogInputs } from '../documentTabs';
import { useFilteredInvoices } from '../invoices/useFilteredInvoices';
import { fetchEdoCounterpartyInns } from '../papers/papersClient';
import { useCustomerGroups } from '../useCustomerGroups';

const NO_ROWS: never[] = [];

export interface EdoCatalogInputs extends InvoiceCatalogInputs {
  /** Cards are shown, no table. */
  showsCards: boolean;
}

export interface EdoCatalog extends ExpandedCustomer {
  filteredEdoItems: readonly WireRecord[];
  /** How many of the filtered invoices' papers are signed. */
  mergedInvoicesEdoTotals: EdoSummary['byDoc'];
  /** One card for each shipment that the filtered invoices name. */
  edoCargoCardItems: readonly InvoiceCargoCard[];
  /** In display order. */
  sortedGroupedByCustomer: readonly CustomerGroup[];
  /** Customers who take part in the interchange. */
  edoPartnerInns: ReadonlySet<string>;
  edoCounterpartyFilter: EdoCounterpartyMode;
  setEdoCounterpartyFilter: (mode: EdoCounterpartyMode) => void;
  /** State of the partners' list, for a list that is filtered by them. */
  edoPartnersLoading: boolean;
  edoPartnersError: string | null;
  reloadEdoPartners: () => void;
  /** A chosen filter looks at the shipments: without the cargo list the rows say nothing. */
  hangsOnCargo: boolean;
}

/** What the tab "ЭДО" makes of the loaded invoices. */
export function useEdoCatalog(inputs: EdoCatalogInputs): EdoCatalog {
  const { active, cargo, showsCards, expandedTableCustomer, setExpandedTableCustomer } = inputs;
  const [edoCounterpartyFilter, setEdoCounterpartyFilter] = useState<EdoCounterpartyMode>('all');
  // Asked for at each opening of the tab; what is known stays until the answer comes.
  const partners = useLatestLoad(active ? fetchEdoCounterpartyInns : null, []);
  const edoPartnerInns = useMemo(() => new Set(partners.data?.map(normalizeInn)), [partners.data]);

  const { filtered, hangsOnCargo } = useFilteredInvoices({
    ...inputs,
    tab: 'ЭДО',
    edoCounterpartyFilter,
    edoPartnerInns,
  });
  const mergedInvoicesEdoTotals = useMemo(
    () => countEdoSignedByDoc(showsCards ? NO_ROWS : filtered),
    [showsCards, filtered],
  );
  const { perevozkiItems } = cargo;
  const edoCargoCardItems = useMemo(
    () => (showsCards ? buildInvoiceCargoCards(filtered, perevozkiItems) : NO_ROWS),
    [showsCards, filtered, perevozkiItems],
  );
  const sortedGroupedByCustomer = useCustomerGroups({
    rows: filtered,
    enabled: active && inputs.tableModeGroupedByCustomer,
    tableSort: inputs.tableSort,
    expandedTableCustomer,
    setExpandedTableCustomer,
  });

  return {
    filteredEdoItems: filtered,
    mergedInvoicesEdoTotals,
    edoCargoCardItems,
    sortedGroupedByCustomer,
    edoPartnerInns,
    edoCounterpartyFilter,
    setEdoCounterpartyFilter,
    edoPartnersLoading: partners.loading,
    edoPartnersError: partners.error,
    reloadEdoPartners: partners.reload,
    hangsOnCargo,
    expandedTableCustomer,
    setExpandedTableCustomer,
  };
}
