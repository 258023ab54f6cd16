import { ComingSection } from '../../controls/ComingSection';
import type { EndSession, ReportError } from '../../sectionTypes';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';

interface TimesheetSectionProps {
  adminToken: string;
  isSuperAdmin: boolean;
  onLogout: EndSession;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
}

export function TimesheetSection(_props: TimesheetSectionProps) {
  return <ComingSection title="Табель учета рабочего времени" />;
}
