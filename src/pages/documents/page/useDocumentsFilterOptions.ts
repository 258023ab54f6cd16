import { useMemo } from 'react';
import { actEdoStatus } from '@/lib/documents/actInvoice';
import { DOCUMENT_CUSTOMER_KEYS } from '@/lib/documents/documentSearch';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { edoDocFilterOptions, edoStatusFilterOptions } from '@/lib/documents/edoStatus';
import { distinctSorted } from '@/lib/lists/sorting';
import { firstText, type WireRecord } from '@/lib/wire/record';

/** The loaded rows: a choice stays on offer whatever else is filtered. */
export interface FilterOptionSources {
  docSection: DocumentSectionKey;
  /** Invoices. */
  items: readonly WireRecord[];
  actsItems: readonly WireRecord[];
  dogovorsList: readonly WireRecord[];
  sverkiList: readonly WireRecord[];
}

/** The EDO statuses that occur on the tab; none where it has no such filter. */
export function edoStatusOptions(sources: FilterOptionSources): string[] {
  const { docSection, items, actsItems, dogovorsList, sverkiList } = sources;
  switch (docSection) {
    case 'Счета':
    case 'ЭДО':
      return edoDocFilterOptions(items);
    case 'УПД': {
      const statuses = actsItems.map((act) => actEdoStatus(act, items));
      return distinctSorted(statuses.filter(({ raw }) => raw !== '').map(({ label }) => label));
    }
    case 'Договоры':
      return edoStatusFilterOptions(dogovorsList);
    case 'Акты сверок':
      return edoStatusFilterOptions(sverkiList);
    default:
      return [];
  }
}

export function invoiceCustomers(items: readonly WireRecord[]): string[] {
  const names = items.map((invoice) => firstText(invoice, DOCUMENT_CUSTOMER_KEYS));
  return distinctSorted(names, 'codes');
}

interface OpenLists {
  customersOpen: boolean;
  statusesOpen: boolean;
}

/** Thousands of rows are looked through when somebody wants to see what there is to choose. */
export function useDocumentsFilterOptions(options: FilterOptionSources & OpenLists) {
  const { docSection, items, actsItems, dogovorsList, sverkiList, customersOpen, statusesOpen } = options;
  const uniqueCustomers = useMemo(() => (customersOpen ? invoiceCustomers(items) : []), [customersOpen, items]);
  const uniqueEdoStatuses = useMemo(
    () => (statusesOpen ? edoStatusOptions({ docSection, items, actsItems, dogovorsList, sverkiList }) : []),
    [statusesOpen, docSection, items, actsItems, dogovorsList, sverkiList],
  );
  return { uniqueCustomers, uniqueEdoStatuses };
}
