import { ComingSection } from '../../controls/ComingSection';
import type { PnlExpensePrefill, ReportError } from '../../sectionTypes';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';

interface StandaloneExpenseRequestsViewProps {
  adminToken: string;
  isSuperAdmin: boolean;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
  onPnlPrefill: (prefill: PnlExpensePrefill) => void;
  onNavigateToPnl: () => void;
}

export function StandaloneExpenseRequestsView(_props: StandaloneExpenseRequestsViewProps) {
  return <ComingSection title="Заявки на расходы" />;
}
