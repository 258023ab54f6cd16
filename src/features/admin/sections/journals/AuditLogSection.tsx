import { ComingSection } from '../../controls/ComingSection';

interface AuditLogSectionProps {
  adminToken: string;
}

export function AuditLogSection(_props: AuditLogSectionProps) {
  return <ComingSection title="Журнал действий" />;
}
