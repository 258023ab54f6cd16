import { Card } from '@/ui/Card';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import type { DashboardPageState } from '../useDashboardPage';
import { SlaMonitorPanel } from './SlaMonitorPanel';

export function SlaMonitorSection({ page }: { page: DashboardPageState }) {
  if (page.figures !== 'ready') return null;
  // For staff the deliveries are a list of their own.
  if (page.deliveredError) {
    return (
      <Card title="монитор срока доставки">
        <InlineErrorAlert
          message={page.deliveredError}
          onRetry={() => void page.reloadDelivered()}
          busy={page.deliveredLoading}
        />
      </Card>
    );
  }
  if (page.slaStats.total === 0) return null;
  return (
    <SlaMonitorPanel
      auth={page.auth}
      useServiceRequest={page.useServiceRequest}
      showSums={page.showSums}
      slaStats={page.slaStats}
      slaByType={page.slaByType}
      slaTrend={page.slaTrend}
      onOpenCargo={page.onOpenCargo}
    />
  );
}
