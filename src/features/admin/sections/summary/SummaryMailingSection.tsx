import type { Account } from '@/lib/accounts/types';
import { ComingSection } from '../../controls/ComingSection';

interface SummaryMailingSectionProps {
  activeAccount: Account;
  onBack: () => void;
}

export function SummaryMailingSection(_props: SummaryMailingSectionProps) {
  return <ComingSection title="Отчёт" />;
}
