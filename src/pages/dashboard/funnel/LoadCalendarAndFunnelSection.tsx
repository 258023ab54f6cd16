/*
 * Puts together the load calendar, the status funnel and the cargo flow from the page state. The
 * first two depend on the period's figures alone, while the cargo flow also waits for a second
 * load with its own error and retry.
 */
import { Card } from '@/ui/Card';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { CARGO_FLOW_TITLE, CargoFlowWidget } from '../cargoFlow/CargoFlowWidget';
import type { DashboardPageState } from '../useDashboardPage';
import { useHeldHeight } from '../useHeldHeight';
import { LoadCalendarCard } from './LoadCalendarCard';
import { StatusFunnelCard } from './StatusFunnelCard';

/** When cargo came in, where it stands and when it arrives. */
export function LoadCalendarAndFunnelSection({ page }: { page: DashboardPageState }) {
  // Until the figures are ready all three cards are gone, so whatever must survive a change of
  // period has to live in the page state and not in the cards.
  if (page.figures !== 'ready') return null;
  const { showSums, onOpenCargo, getEffectivePlannedDate } = page;
  return (
    <>
      {page.loadHeatmap && (
        <LoadCalendarCard
          heatmap={page.loadHeatmap}
          month={page.heatmapMonth}
          range={page.heatmapRange}
          onMonth={page.setHeatmapMonth}
        />
      )}
      {page.useServiceRequest && (
        <StatusFunnelCard
          steps={page.statusFunnel}
          selected={page.selectedFunnelStatusKey}
          onSelect={page.selectFunnelStatus}
          customers={page.funnelCustomers}
          openCustomer={page.expandedFunnelCustomer}
          onOpenCustomer={page.setExpandedFunnelCustomer}
          showSums={showSums}
          onOpenCargo={onOpenCargo}
          getEffectivePlannedDate={getEffectivePlannedDate}
        />
      )}
      <CargoFlow page={page} />
    </>
  );
}

/** What is on its way comes with the last months' shipments, after those of the period. */
function CargoFlow({ page }: { page: DashboardPageState }) {
  // This load may still run or fail when the period's figures are ready, so it is judged here and
  // does not hold back the calendar and the funnel.
  const { unpaidPlanCargoLoading: loading, unpaidPlanCargoError: error } = page;
  const boxRef = useHeldHeight<HTMLDivElement>('cargoFlow', loading);
  // The outer div stays the same element for spinner, error and widget, which keeps the ref
  // attached through the switch. An error wins over loading, so the retry button stays in view if
  // both are set.
  return (
    <div ref={boxRef}>
      {loading || error ? (
        <Card title={CARGO_FLOW_TITLE}>
          {error ? (
            <InlineErrorAlert message={error} onRetry={page.retryUnpaidPlan} />
          ) : (
            <Spinner height="small" label="Загружаем перевозки…" />
          )}
        </Card>
      ) : (
        <CargoFlowWidget
          cargoFlowByPlan={page.cargoFlowByPlan}
          cargoFlowDelivered={page.cargoFlowDelivered}
          cargoFlowTableSelection={page.cargoFlowTableSelection}
          cargoFlowDetailSorted={page.cargoFlowDetailSorted}
          onCargoFlowPick={page.onCargoFlowPick}
          onCollapseCargoFlow={page.onCollapseCargoFlow}
          showSums={page.showSums}
          onOpenCargo={page.onOpenCargo}
          getEffectivePlannedDate={page.getEffectivePlannedDate}
        />
      )}
    </div>
  );
}
