import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import { TabPlaceholder } from '../TabPlaceholder';
import type { SendingsPage } from './useSendingsPage';

interface SendingsSectionProps extends SendingsPage {
  active: boolean;
  hasAnalytics: boolean;
  showSums: boolean;
  tableModeEffective: boolean;
  deliveryStatusFilterSet: ListFilterSets['statusFilterSet'];
  setDeliveryStatusFilterSet: (statuses: ListFilterSets['statusFilterSet']) => void;
  onRetry: () => void;
}

/** The trips of the vehicles, for staff. */
export function SendingsSection({ active }: SendingsSectionProps) {
  return active && <TabPlaceholder />;
}
