import type { ToolbarMenu } from '../toolbar/menu';
import type { OrdersCatalog } from './useOrdersCatalog';

interface OrdersToolbarFiltersProps extends OrdersCatalog {
  menu: ToolbarMenu;
}

/** The tab's own filters, behind the period. */
export function OrdersToolbarFilters(_props: OrdersToolbarFiltersProps) {
  return null;
}
