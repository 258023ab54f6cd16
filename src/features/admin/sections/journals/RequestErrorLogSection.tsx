import { ComingSection } from '../../controls/ComingSection';

interface RequestErrorLogSectionProps {
  adminToken: string;
}

export function RequestErrorLogSection(_props: RequestErrorLogSectionProps) {
  return <ComingSection title="Журнал логов" />;
}
