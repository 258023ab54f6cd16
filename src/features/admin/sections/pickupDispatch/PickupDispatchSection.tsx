import { ComingSection } from '../../controls/ComingSection';

interface PickupDispatchSectionProps {
  adminToken: string;
}

export function PickupDispatchSection(_props: PickupDispatchSectionProps) {
  return <ComingSection title="Диспетчеризация" />;
}
