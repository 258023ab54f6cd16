import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import {
  type CargoCustomerGroup,
  type CargoTotals,
  companyLabels,
  groupCargoByCustomer,
  sortCustomerGroups,
} from '@/lib/cargo/list/totals';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { learnRouteTransitDays } from '@/lib/cargo/plannedArrival';
import { stripCompanyForm } from '@/lib/format/names';
import { useTableSort } from '@/lib/lists/useTableSort';
import { type InnerColumn, sortCargoInnerRows } from './sortCargoInnerRows';

type GroupColumn = 'customer' | keyof CargoTotals;

interface CargoTablesOptions {
  /** All rows: the usual days on the road do not depend on the filters. */
  rows: readonly Perevozka[];
  filtered: readonly Perevozka[];
  /** Which table is drawn; what it does not need is not worked out. */
  table: 'grouped' | 'flat' | null;
}

const NO_GROUPS: CargoCustomerGroup[] = [];
const NO_ROWS: Perevozka[] = [];

/** Sort orders, groups and the open customer of the tables. They outlive a look at the cards. */
export function useCargoTables({ rows, filtered, table }: CargoTablesOptions) {
  const groupSort = useTableSort<GroupColumn>({ column: 'customer', order: 'asc' });
  const innerSort = useTableSort<InnerColumn>(null);
  const [expandedTableCustomer, setExpanded] = useState<string | null>(null);

  const groups = useMemo(() => (table === 'grouped' ? groupCargoByCustomer(filtered) : NO_GROUPS), [table, filtered]);
  const customerLabel = useMemo(() => companyLabels(groups.map(({ customer }) => customer)), [groups]);
  const sortedGroupedByCustomer = useMemo(
    () => sortCustomerGroups(groups, groupSort.column ?? 'customer', groupSort.order, stripCompanyForm),
    [groups, groupSort.column, groupSort.order],
  );
  const isGone = groups.length > 0 && !groups.some((group) => group.customer === expandedTableCustomer);
  if (expandedTableCustomer !== null && isGone) setExpanded(null);

  // Learned after the table is on the screen.
  const experience = useDeferredValue(table ? rows : NO_ROWS);
  const routeTypePlanDays = useMemo(() => learnRouteTransitDays(experience), [experience]);
  const sortInnerItems = useCallback(
    (items: readonly Perevozka[]) => sortCargoInnerRows(items, innerSort.column, innerSort.order, routeTypePlanDays),
    [innerSort.column, innerSort.order, routeTypePlanDays],
  );

  return {
    sortedGroupedByCustomer,
    customerLabel,
    groupSort,
    innerSort,
    sortInnerItems,
    routeTypePlanDays,
    expandedTableCustomer,
    onToggleExpandedCustomer: (customer: string) => setExpanded((old) => (old === customer ? null : customer)),
  };
}
