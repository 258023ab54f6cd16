import type { Account } from '@/lib/accounts/types';
import { ComingSection } from '../../controls/ComingSection';

interface ProxySandboxSectionProps {
  activeAccount: Account;
  onBack: () => void;
}

export function ProxySandboxSection(_props: ProxySandboxSectionProps) {
  return <ComingSection title="Песочница" />;
}
