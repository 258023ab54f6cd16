import { Button } from '@mantine/core';
import type { AuthRecord } from '@/lib/accounts/types';
import { TabPlaceholder } from '../../TabPlaceholder';

export interface DocumentsOrderFormHostProps {
  auth: AuthRecord;
  activeInn: string;
  activeCustomerName: string;
  onBack: () => void;
  /** The order has been placed. */
  onSuccess: () => void;
}

/** The form of a new order, in place of the journal. */
export function DocumentsOrderFormHost({ onBack }: DocumentsOrderFormHostProps) {
  return (
    <TabPlaceholder>
      <Button variant="default" onClick={onBack}>
        К списку заявок
      </Button>
    </TabPlaceholder>
  );
}
