import type { AuthRecord } from '@/lib/accounts/types';
import { SectionPlaceholder } from '@/ui/SectionPlaceholder';

export interface ExpenseRequestsPageProps {
  auth: AuthRecord;
  departmentName?: string;
  saasAnalyticsShell?: boolean;
}

export function ExpenseRequestsPage(_props: ExpenseRequestsPageProps) {
  return <SectionPlaceholder title="Заявки на расходы" />;
}
