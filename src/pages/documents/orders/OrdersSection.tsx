import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { TabPlaceholder } from '../TabPlaceholder';
import type { OrdersCatalog } from './useOrdersCatalog';

interface OrdersSectionProps extends OrdersCatalog {
  active: boolean;
  ordersLoading: boolean;
  ordersError: string | null;
  onRetry: () => void;
  tableModeEffective: boolean;
  docsMotionEnabled: boolean;
  effectiveServiceMode: boolean;
  effectiveSearchText: string;
  onDeletePendingOrder: (row: WireRecord) => void;
  onOpenCargo: AppNavigation['openCargoInPlace'];
}

/** The journal of orders. */
export function OrdersSection({ active }: OrdersSectionProps) {
  return active && <TabPlaceholder />;
}
