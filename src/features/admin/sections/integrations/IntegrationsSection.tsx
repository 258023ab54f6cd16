import { ComingSection } from '../../controls/ComingSection';

interface IntegrationsSectionProps {
  adminToken: string;
}

export function IntegrationsSection(_props: IntegrationsSectionProps) {
  return <ComingSection title="Здоровье интеграций" />;
}
