import { useEffect, useMemo } from 'react';
import { sortCustomerGroups } from '@/lib/cargo/list/totals';
import { type CustomerGroup, groupInvoicesByCustomer } from '@/lib/documents/documentTotals';
import { stripCompanyForm } from '@/lib/format/names';
import type { WireRecord } from '@/lib/wire/record';
import type { ColumnSort } from '@/ui/tables/columns';
import type { ExpandedCustomer } from './documentTabs';

interface CustomerGroupsOptions extends ExpandedCustomer {
  rows: readonly WireRecord[];
  /** The grouped table is on the screen. */
  enabled: boolean;
  tableSort: ColumnSort;
}

const NO_GROUPS: CustomerGroup[] = [];

/** The papers by customer, as the grouped tables show them. */
export function useCustomerGroups(options: CustomerGroupsOptions): CustomerGroup[] {
  const { rows, enabled, tableSort, expandedTableCustomer, setExpandedTableCustomer } = options;
  const groups = useMemo(() => (enabled ? groupInvoicesByCustomer(rows) : NO_GROUPS), [rows, enabled]);
  const { column, order } = tableSort;
  const sorted = useMemo(
    () => sortCustomerGroups(groups, column ?? 'customer', order, stripCompanyForm),
    [groups, column, order],
  );

  // A customer who leaves the list and comes back later is closed again.
  const isGone = groups.length > 0 && !groups.some((group) => group.customer === expandedTableCustomer);
  useEffect(() => {
    if (isGone && expandedTableCustomer !== null) setExpandedTableCustomer(null);
  }, [isGone, expandedTableCustomer, setExpandedTableCustomer]);
  return sorted;
}
