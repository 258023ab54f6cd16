import { CargoFlowWidget } from '../cargoFlow/CargoFlowWidget';
import type { DashboardPageState } from '../useDashboardPage';
import { LoadCalendarCard } from './LoadCalendarCard';
import { StatusFunnelCard } from './StatusFunnelCard';

/** When cargo came in, where it stands and when it arrives. */
export function LoadCalendarAndFunnelSection({ page }: { page: DashboardPageState }) {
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
      <CargoFlowWidget
        cargoFlowByPlan={page.cargoFlowByPlan}
        cargoFlowTableSelection={page.cargoFlowTableSelection}
        cargoFlowDetailSorted={page.cargoFlowDetailSorted}
        onCargoFlowPick={page.onCargoFlowPick}
        onCollapseCargoFlow={page.onCollapseCargoFlow}
        showSums={showSums}
        onOpenCargo={onOpenCargo}
        getEffectivePlannedDate={getEffectivePlannedDate}
      />
    </>
  );
}
