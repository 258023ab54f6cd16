/*
 * Shows three choice filters for orders, by receiver, sender and route. It keeps no state of its
 * own: options and selections come in with the catalog props, and a choice goes straight back
 * through the catalog's setters.
 */
import { stripCompanyForm } from '@/lib/format/names';
import { ChoiceFilter } from '@/ui/filters/ChoiceFilter';
import type { ToolbarMenu } from '../toolbar/menu';
import type { OrdersCatalog } from './useOrdersCatalog';

interface OrdersToolbarFiltersProps extends OrdersCatalog {
  /**
   * Called once for each filter with that filter's key. The result is spread first, so the label,
   * options and handler written after it win over props of the same name.
   */
  menu: ToolbarMenu;
}

/** The tab's own filters, behind the period. */
export function OrdersToolbarFilters({ menu, ...catalog }: OrdersToolbarFiltersProps) {
  // Only the route filter names its own value for no choice, 'all'; the two company filters leave
  // that to `ChoiceFilter`.
  return (
    <>
      <ChoiceFilter
        {...menu('orderReceiver')}
        label="Получатель"
        options={companyOptions(catalog.uniqueOrderReceivers)}
        selected={catalog.orderReceiverFilter}
        onChange={catalog.setOrderReceiverFilter}
      />
      <ChoiceFilter
        {...menu('orderSender')}
        label="Отправитель"
        options={companyOptions(catalog.uniqueOrderSenders)}
        selected={catalog.orderSenderFilter}
        onChange={catalog.setOrderSenderFilter}
      />
      <ChoiceFilter
        {...menu('orderRoute')}
        label="Маршрут"
        options={catalog.uniqueOrderRoutes.map((route) => ({ value: route, label: route }))}
        selected={catalog.orderRouteFilter}
        none="all"
        onChange={catalog.setOrderRouteFilter}
      />
    </>
  );
}

/** Chosen by the full name, shown without the legal form. */
const companyOptions = (names: readonly string[]) =>
  names.map((name) => ({ value: name, label: stripCompanyForm(name) }));
