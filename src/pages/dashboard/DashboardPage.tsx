import type { AuthRecord } from '@/lib/accounts/types';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { DashboardPageView } from './DashboardPageView';
import { useDashboardPage } from './useDashboardPage';

export interface DashboardPageProps {
  auth: AuthRecord;
  showSums?: boolean;
  useServiceRequest?: boolean;
  roleCustomer?: boolean;
  roleSender?: boolean;
  roleReceiver?: boolean;
  saasDashboardMotion?: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  onOpenInvoice: (invoice: unknown) => void;
  /** Absent where the tab is not open to the user, like the one below. */
  onOpenDocumentsEdo?: () => void;
  onOpenDocumentsInvoices?: () => void;
}

/** The first screen of the day: how the cargo stands, what is late, what is due. */
export function DashboardPage(props: DashboardPageProps) {
  return <DashboardPageView page={useDashboardPage(props)} />;
}
