/*
 * Lays out the dashboard from one page state, which it hands unchanged to every section; each
 * section picks what it needs, and none gets data from its neighbours here. The cards share one
 * container whose height is held while the figures load. The top section and the dialogs stand
 * outside that container, so holding its height does not touch them. Without a login or password a
 * short notice replaces everything.
 */
import { PageBody } from '@/ui/PageHead';
import { CustomerAnalyticsPanels } from './analytics/CustomerAnalyticsPanels';
import styles from './DashboardPageView.module.css';
import { DashboardDynamicsSection } from './dynamics/DashboardDynamicsSection';
import { MovingAverageSection } from './dynamics/MovingAverageSection';
import { DashboardDialogs } from './filters/DashboardDialogs';
import { DashboardDispatch, DashboardTopSection } from './filters/DashboardTopSection';
import { LoadCalendarAndFunnelSection } from './funnel/LoadCalendarAndFunnelSection';
import { LogisticsLoadsSection } from './loads/LogisticsLoadsSection';
import { DashboardMonitorsSection } from './monitors/DashboardMonitorsSection';
import { ReceivablesAndClientsSection } from './receivables/ReceivablesAndClientsSection';
import { SlaMonitorSection } from './sla/SlaMonitorSection';
import { DashboardStripSection } from './strip/DashboardStripSection';
import type { DashboardPageState } from './useDashboardPage';
import { useHeldHeight } from './useHeldHeight';

export function DashboardPageView({ page }: { page: DashboardPageState }) {
  // A new period hides nearly every card until its answer is there.
  const cardsRef = useHeldHeight<HTMLDivElement>('dashboard', page.figures !== 'ready' && page.figures !== 'failed');
  // Comes after the hook because React needs the same hooks in the same order at every render, and
  // an account may be chosen while this component stays mounted. In this branch no element takes
  // cardsRef.
  if (!page.auth.login || !page.auth.password) {
    return <p className={styles.noAccess}>Нет доступа к дашборду. Выберите аккаунт в профиле.</p>;
  }
  return (
    <div className={styles.page}>
      <DashboardTopSection page={page} />
      <PageBody>
        <div ref={cardsRef} className={styles.cards}>
          <DashboardDispatch page={page} />
          <div className={styles.pair} data-sums={page.showSums}>
            <DashboardStripSection page={page} />
            <DashboardMonitorsSection page={page} />
            <DashboardDynamicsSection page={page} />
          </div>
          <MovingAverageSection page={page} />
          <LogisticsLoadsSection page={page} />
          <LoadCalendarAndFunnelSection page={page} />
          <SlaMonitorSection page={page} />
          <ReceivablesAndClientsSection page={page} />
          <CustomerAnalyticsPanels page={page} />
        </div>
      </PageBody>
      <DashboardDialogs page={page} />
    </div>
  );
}
