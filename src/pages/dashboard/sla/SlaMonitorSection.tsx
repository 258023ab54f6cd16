import { Card } from '@/ui/Card';
import { FailedLoad } from '../FailedLoad';
import type { DashboardPageState } from '../useDashboardPage';
import { SlaMonitorPanel } from './SlaMonitorPanel';

export function SlaMonitorSection({ page }: { page: DashboardPageState }) {
  if (page.figures !== 'ready') return null;
  const hasFigures = page.slaStats.total > 0;
  // The deliveries are a list of their own.
  const failure = page.deliveredError && (
    <FailedLoad error={page.deliveredError} hasFigures={hasFigures} onRetry={page.reloadDelivered} />
  );
  if (!hasFigures) return failure && <Card title="монитор срока доставки">{failure}</Card>;
  return (
    <SlaMonitorPanel
      failure={failure}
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
