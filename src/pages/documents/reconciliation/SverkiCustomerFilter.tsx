/*
 * Lets staff narrow the acts to one customer and draws nothing outside service mode. The names,
 * the selected one and its setter come from the catalog, while menu supplies the remaining props
 * for the key 'sverkiCustomer'.
 */
import { CustomerFilter } from '../CustomerFilter';
import type { ToolbarMenu } from '../toolbar/menu';
import type { SverkiCatalog } from './useSverkiCatalog';

interface SverkiCustomerFilterProps
  extends Pick<SverkiCatalog, 'uniqueSverkiCustomers' | 'sverkiCustomerFilter' | 'setSverkiCustomerFilter'> {
  effectiveServiceMode: boolean;
  menu: ToolbarMenu;
}

export function SverkiCustomerFilter({ effectiveServiceMode, menu, ...catalog }: SverkiCustomerFilterProps) {
  if (!effectiveServiceMode) return null;
  return (
    <CustomerFilter
      {...menu('sverkiCustomer')}
      customers={catalog.uniqueSverkiCustomers}
      selected={catalog.sverkiCustomerFilter}
      onChange={catalog.setSverkiCustomerFilter}
    />
  );
}
