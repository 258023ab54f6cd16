import type { Account } from '@/lib/accounts/types';
import { SectionPlaceholder } from '@/ui/SectionPlaceholder';

export interface PickupPageProps {
  account: Account;
  mode: 'dispatch' | 'driver';
  onBack: () => void;
  hideBackNav?: boolean;
}

export function PickupPage({ mode }: PickupPageProps) {
  return <SectionPlaceholder title={mode === 'dispatch' ? 'Диспетчер забора груза' : 'Забор груза'} />;
}
