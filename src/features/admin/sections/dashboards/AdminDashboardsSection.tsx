import { ComingSection } from '../../controls/ComingSection';

interface AdminDashboardsSectionProps {
  adminToken: string;
}

export function AdminDashboardsSection(_props: AdminDashboardsSectionProps) {
  return <ComingSection title="Дашборды" />;
}
