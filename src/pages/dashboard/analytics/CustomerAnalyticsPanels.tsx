/*
 * Chooses which customer cards staff see from figures the page state has already worked out. One
 * check holds back the whole group until the figures are ready; after that each card has its own
 * condition, so a list too short to draw leaves out only its own card. Sort orders and the
 * expanded segment come from the page state and are passed down.
 */
import { useIsMobile } from '@/lib/browser/media';
import { isNativeShell } from '@/lib/http/origins';
import type { DashboardPageState } from '../useDashboardPage';
import { AverageCheckPanel } from './panels/AverageCheckPanel';
import { LtvPanel } from './panels/LtvPanel';
import { MarginPanel } from './panels/MarginPanel';
import { PaymentDisciplinePanel } from './panels/PaymentDisciplinePanel';
import { PreferencesPanel } from './panels/PreferencesPanel';
import { RfmPanel } from './panels/RfmPanel';
import { SeasonalityPanel } from './panels/SeasonalityPanel';

/** For staff: what each customer brings, pays and prefers. */
export function CustomerAnalyticsPanels({ page }: { page: DashboardPageState }) {
  const isMobile = useIsMobile();
  // This return must stay below the hook above, since React needs the same hooks to run on every
  // render.
  if (!page.useServiceRequest || page.figures !== 'ready' || page.dashboardTotalItems.length === 0) return null;
  // Without showSums the LTV and margin cards go entirely, while the segment and average cards
  // stay and are told to leave sums out.
  const { showSums, customerLtv, clientSeasonality } = page;
  return (
    <>
      {showSums && customerLtv && <LtvPanel ltv={customerLtv} />}
      {page.rfmSegments.length > 0 && (
        <RfmPanel
          segments={page.rfmSegments}
          expandedRfmSegment={page.expandedRfmSegment}
          setExpandedRfmSegment={page.setExpandedRfmSegment}
          showSums={showSums}
        />
      )}
      {page.paymentDiscipline.length > 0 && (
        <PaymentDisciplinePanel customers={page.paymentDiscipline} sort={page.paymentDisciplineSort} />
      )}
      {showSums && page.customerMargin.length > 0 && (
        <MarginPanel customers={page.customerMargin} sort={page.marginSort} />
      )}
      {clientSeasonality.rows.length > 0 && !isMobile && !isNativeShell() && (
        <SeasonalityPanel seasonality={clientSeasonality} />
      )}
      {page.avgCheckTrend.length > 1 && <AverageCheckPanel months={page.avgCheckTrend} showSums={showSums} />}
      {page.deliveryPreferences.length > 0 && <PreferencesPanel customers={page.deliveryPreferences} />}
    </>
  );
}
