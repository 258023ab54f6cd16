import type { Account } from '@/lib/accounts/types';
import { SectionPlaceholder } from '@/ui/SectionPlaceholder';

export interface PickupPageProps {
  account: Account;
  mode: 'dispatch' | 'driver';
  onBack: () => void;
  /** There is nothing to go back to: the page is the person's whole portal. */
  hideBackNav?: boolean;
}

export function PickupPage({ mode, onBack, hideBackNav = false }: PickupPageProps) {
  const title = mode === 'dispatch' ? 'Диспетчер забора груза' : 'Забор груза';
  return <SectionPlaceholder title={title} onBack={hideBackNav ? undefined : onBack} />;
}
