import { ComingSection } from '../../controls/ComingSection';
import type { ReportError } from '../../sectionTypes';

interface WorkScheduleSectionProps {
  adminToken: string;
  onError: ReportError;
}

export function WorkScheduleSection(_props: WorkScheduleSectionProps) {
  return <ComingSection title="График работы" />;
}
