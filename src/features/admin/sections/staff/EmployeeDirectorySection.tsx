import { ComingSection } from '../../controls/ComingSection';
import type { ReportError } from '../../sectionTypes';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';

interface EmployeeDirectorySectionProps {
  adminToken: string;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
}

export function EmployeeDirectorySection(_props: EmployeeDirectorySectionProps) {
  return <ComingSection title="Справочник сотрудников" />;
}
