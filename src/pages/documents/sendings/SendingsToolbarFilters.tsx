import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import type { ToolbarMenu } from '../toolbar/menu';

interface SendingsToolbarFiltersProps {
  menu: ToolbarMenu;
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
export function SendingsToolbarFilters(_props: SendingsToolbarFiltersProps) {
  return null;
}
