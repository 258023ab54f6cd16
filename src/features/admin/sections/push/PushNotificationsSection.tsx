import { ComingSection } from '../../controls/ComingSection';
import type { ReportError } from '../../sectionTypes';

interface PushNotificationsSectionProps {
  adminToken: string;
  onError: ReportError;
}

export function PushNotificationsSection(_props: PushNotificationsSectionProps) {
  return <ComingSection title="Push-уведомления" />;
}
