/*
 * Lays out the filters for transport type, route, cargo status and vehicle in the toolbar of the
 * sendings tab. It holds no state: each filter shows the choice it gets from the props and reports
 * a change through the setter next to it, so the owner has to pass the new choice back down. The
 * menu function is called with a different key for each filter, and what it returns is spread into
 * that filter.
 */
import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import { CargoStatusFilter, RouteFilter, TransportTypeFilter } from '@/ui/filters/SharedFilters';
import type { ToolbarMenu } from '../toolbar/menu';
import { VehicleFilterDropdown } from '../toolbar/VehicleFilterDropdown';

interface SendingsToolbarFiltersProps {
  menu: ToolbarMenu;
  /**
   * Becomes the list of choices in the vehicle dropdown; the chosen one comes separately as
   * transportFilter.
   */
  transportOptionsCurrentSection: readonly string[];
  transportFilter: string;
  setTransportFilter: (vehicle: string) => void;
  typeFilterSet: ListFilterSets['typeFilterSet'];
  setTypeFilterSet: (types: ListFilterSets['typeFilterSet']) => void;
  routeFilterSet: ListFilterSets['routeFilterSet'];
  setRouteFilterSet: (routes: ListFilterSets['routeFilterSet']) => void;
  deliveryStatusFilterSet: ListFilterSets['statusFilterSet'];
  setDeliveryStatusFilterSet: (statuses: ListFilterSets['statusFilterSet']) => void;
}

/** The tab's own filters, behind the period. */
export function SendingsToolbarFilters({ menu, ...filters }: SendingsToolbarFiltersProps) {
  // The menu props are spread first, so the props named after them win if both give the same one.
  return (
    <>
      <TransportTypeFilter
        {...menu('sendingType')}
        selected={filters.typeFilterSet}
        onChange={filters.setTypeFilterSet}
      />
      <RouteFilter {...menu('route')} selected={filters.routeFilterSet} onChange={filters.setRouteFilterSet} />
      <CargoStatusFilter
        {...menu('cargoStatus')}
        label="Статус перевозки"
        selected={filters.deliveryStatusFilterSet}
        onChange={filters.setDeliveryStatusFilterSet}
      />
      <VehicleFilterDropdown
        {...menu('vehicle')}
        transportFilter={filters.transportFilter}
        setTransportFilter={filters.setTransportFilter}
        transportOptions={filters.transportOptionsCurrentSection}
      />
    </>
  );
}
