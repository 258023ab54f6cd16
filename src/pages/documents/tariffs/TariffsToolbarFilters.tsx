/*
 * Puts the filters of the tariffs tab into the toolbar. Options and choices are read from the
 * catalog and changes go back through its setters, so the list follows without any state here.
 */
import { ChoiceFilter } from '@/ui/filters/ChoiceFilter';
import { CustomerFilter } from '../CustomerFilter';
import type { ToolbarMenu } from '../toolbar/menu';
import { TransportTypeIcon } from './TransportTypeIcon';
import type { TariffsCatalog } from './useTariffsCatalog';

interface TariffsToolbarFiltersProps extends TariffsCatalog {
  effectiveServiceMode: boolean;
  menu: ToolbarMenu;
}

/**
 * For route and type the value "all" means no choice. selectTariffs tests for the same word, so
 * the two must change together. The customer filter is given no such word, because an empty string
 * stands for all customers.
 */
export function TariffsToolbarFilters({ effectiveServiceMode, menu, ...catalog }: TariffsToolbarFiltersProps) {
  return (
    <>
      {effectiveServiceMode && (
        <CustomerFilter
          {...menu('tariffsCustomer')}
          customers={catalog.uniqueTariffsCustomers}
          selected={catalog.tariffsCustomerFilter}
          onChange={catalog.setTariffsCustomerFilter}
          searchable
        />
      )}
      <ChoiceFilter
        {...menu('tariffsRoute')}
        label="Маршрут"
        options={catalog.uniqueTariffsRoutes.map((route) => ({ value: route, label: route }))}
        selected={catalog.tariffsRouteFilter}
        none="all"
        onChange={catalog.setTariffsRouteFilter}
      />
      <ChoiceFilter
        {...menu('tariffsType')}
        label="Тип"
        options={catalog.uniqueTariffsTypes.map((type) => ({
          value: type,
          label: type,
          icon: <TransportTypeIcon transportType={type} size={18} />,
        }))}
        selected={catalog.tariffsTypeFilter}
        none="all"
        onChange={catalog.setTariffsTypeFilter}
      />
    </>
  );
}
