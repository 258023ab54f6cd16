import type { AuthRecord, Permissions } from '@/lib/accounts/types';
import { SectionPlaceholder } from '@/ui/SectionPlaceholder';

export interface DocumentsPageProps {
  auth: AuthRecord;
  documentsServiceSaasUi?: boolean;
  useServiceRequest?: boolean;
  activeInn?: string;
  searchText?: string;
  onOpenCargo: (number: string) => void;
  onOpenAisWithMmsi: (mmsi: string) => void;
  onOpenChat?: () => void;
  permissions?: Permissions;
  showSums?: boolean;
  hasAnalytics?: boolean;
  isSuperAdmin?: boolean;
}

export function DocumentsPage(_props: DocumentsPageProps) {
  return <SectionPlaceholder title="Документы" />;
}
