import type { AuthRecord } from '@/lib/accounts/types';
import { SectionPlaceholder } from '@/ui/SectionPlaceholder';

export interface DashboardPageProps {
  auth: AuthRecord;
  onClose: () => void;
  onOpenCargoFilters: (filters: { search?: string }) => void;
  showSums?: boolean;
  useServiceRequest?: boolean;
  hasAnalytics?: boolean;
  hasDashboard?: boolean;
  roleCustomer?: boolean;
  roleSender?: boolean;
  roleReceiver?: boolean;
  saasDashboardMotion?: boolean;
  onOpenCargo: (number: string) => void;
  onOpenInvoice: (invoice: unknown) => void;
  onOpenDocumentsEdo: () => void;
  onOpenDocumentsInvoices: () => void;
}

export function DashboardPage(_props: DashboardPageProps) {
  return <SectionPlaceholder title="Главная" />;
}
