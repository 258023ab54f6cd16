/*
 * Offers the choice of a customer over the contracts in service mode and renders nothing
 * otherwise. It keeps no state: customers, selection and setter come from the contracts catalog,
 * and `menu` supplies the remaining props under this filter's key.
 */
import { CustomerFilter } from '../CustomerFilter';
import type { ToolbarMenu } from '../toolbar/menu';
import type { DogovorsCatalog } from './useDogovorsCatalog';

interface DogovorsCustomerFilterProps
  extends Pick<DogovorsCatalog, 'uniqueDogovorsCustomers' | 'dogovorsCustomerFilter' | 'setDogovorsCustomerFilter'> {
  effectiveServiceMode: boolean;
  menu: ToolbarMenu;
}

export function DogovorsCustomerFilter({ effectiveServiceMode, menu, ...catalog }: DogovorsCustomerFilterProps) {
  if (!effectiveServiceMode) return null;
  return (
    <CustomerFilter
      {...menu('dogovorsCustomer')}
      customers={catalog.uniqueDogovorsCustomers}
      selected={catalog.dogovorsCustomerFilter}
      onChange={catalog.setDogovorsCustomerFilter}
    />
  );
}
