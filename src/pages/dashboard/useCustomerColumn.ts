import { useIsMobile } from '@/lib/browser/media';
import { useListContext } from '@/lib/shell/listContext';

/** Whether tables name the customer: where rows of several may meet, and on phones in service mode only. */
export function useCustomerColumn(): boolean {
  const { showCustomerColumn, useServiceRequest } = useListContext();
  const isMobile = useIsMobile();
  return showCustomerColumn && (useServiceRequest || !isMobile);
}
