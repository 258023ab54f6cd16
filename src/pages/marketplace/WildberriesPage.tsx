import type { AuthRecord } from '@/lib/accounts/types';
import { SectionPlaceholder } from '@/ui/SectionPlaceholder';

export interface WildberriesPageProps {
  auth: AuthRecord;
  canUpload: boolean;
  saasAnalyticsShell?: boolean;
}

export function WildberriesPage(_props: WildberriesPageProps) {
  return <SectionPlaceholder title="Wildberries" />;
}
