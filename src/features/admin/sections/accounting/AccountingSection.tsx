import { ComingSection } from '../../controls/ComingSection';
import type { AccountingSubsection, PnlExpensePrefill, ReportError } from '../../sectionTypes';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';

interface AccountingSectionProps {
  adminToken: string;
  isSuperAdmin: boolean;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
  onPnlPrefill: (prefill: PnlExpensePrefill) => void;
  onNavigateToPnl: () => void;
  accountingSubsection: AccountingSubsection;
  setAccountingSubsection: (subsection: AccountingSubsection) => void;
}

export function AccountingSection(_props: AccountingSectionProps) {
  return <ComingSection title="Бухгалтерия" />;
}
