/*
 * Hands the customers of the UPD to the shared CustomerFilter, and only in service mode.
 */
import { CustomerFilter } from '../CustomerFilter';
import type { MenuState } from '../toolbar/menu';

interface UpdCustomerFilterProps extends MenuState {
  effectiveServiceMode: boolean;
  /** "" for all. */
  actCustomerFilter: string;
  setActCustomerFilter: (customer: string) => void;
  uniqueActCustomers: readonly string[];
}

/** "Заказчик:" of the tab "УПД". */
export function UpdCustomerFilter(props: UpdCustomerFilterProps) {
  const { effectiveServiceMode, actCustomerFilter, setActCustomerFilter, uniqueActCustomers, ...menu } = props;
  // Hiding the filter does not clear it: actCustomerFilter keeps its value, as the setter is not
  // called here.
  if (!effectiveServiceMode) return null;
  return (
    <CustomerFilter
      {...menu}
      customers={uniqueActCustomers}
      selected={actCustomerFilter}
      onChange={setActCustomerFilter}
    />
  );
}
