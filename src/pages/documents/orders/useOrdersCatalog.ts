import type { AuthRecord } from '@/lib/accounts/types';
import type { SortOrder } from '@/lib/lists/useTableSort';
import type { WireRecord } from '@/lib/wire/record';

export interface OrdersCatalogInputs {
  /** The tab is chosen and shows its list, not the form of a new order. */
  active: boolean;
  ordersItems: readonly WireRecord[];
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  activeCustomerName: string;
  effectiveServiceMode: boolean;
  customerFilter: string;
  effectiveSearchText: string;
  sortBy: string;
  sortOrder: SortOrder;
  /** The list has changed at the back end: load it again. */
  onOrdersMutate: () => Promise<void>;
}

export interface OrdersCatalog {
  uniqueOrderCustomers: string[];
  resetExpandedOrderRow: () => void;
  handleDeletePendingOrder: (row: WireRecord) => void;
}

const EMPTY_CATALOG: OrdersCatalog = {
  uniqueOrderCustomers: [],
  resetExpandedOrderRow: () => undefined,
  handleDeletePendingOrder: () => undefined,
};

/** What the tab "Заявки" makes of the loaded orders. */
export function useOrdersCatalog(_inputs: OrdersCatalogInputs): OrdersCatalog {
  return EMPTY_CATALOG;
}
