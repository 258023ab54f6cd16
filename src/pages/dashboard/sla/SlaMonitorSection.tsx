/*
 * Chooses between the delivery figures, a spinner, an error and nothing at all. Deliveries load
 * separately from the main figures, so they have their own loading and error state here. Figures
 * once present stay visible through a reload or a failed one, with the error shown above them.
 */
import { Card } from '@/ui/Card';
import { Spinner } from '@/ui/Spinner';
import { FailedLoad } from '../FailedLoad';
import type { DashboardPageState } from '../useDashboardPage';
import { useHeldHeight } from '../useHeldHeight';
import { SlaMonitorPanel } from './SlaMonitorPanel';

export function SlaMonitorSection({ page }: { page: DashboardPageState }) {
  // The inner component, and with it the hook it calls, is mounted only once the main figures are
  // ready.
  return page.figures === 'ready' && <SlaMonitor page={page} />;
}

/** The deliveries are a list of their own, which may come after the others. */
function SlaMonitor({ page }: { page: DashboardPageState }) {
  // A total of 0 counts as having no figures, so an empty result shows no panel of zeros.
  const hasFigures = page.slaStats.total > 0;
  // True only for a load with nothing to show yet; a reload over existing figures brings no
  // spinner.
  const isComing = page.deliveredLoading && !hasFigures;
  const boxRef = useHeldHeight<HTMLDivElement>('sla', isComing);
  const failure = page.deliveredError && (
    <FailedLoad error={page.deliveredError} hasFigures={hasFigures} onRetry={page.reloadDelivered} />
  );
  // Loaded, empty and without an error: the section disappears. It has to come after the hook
  // above, which must run on each render.
  if (!hasFigures && !isComing && !failure) return null;
  return (
    <div ref={boxRef}>
      {hasFigures ? (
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
      ) : (
        <Card title="монитор срока доставки">{failure || <Spinner height="small" label="Загружаем перевозки…" />}</Card>
      )}
    </div>
  );
}
