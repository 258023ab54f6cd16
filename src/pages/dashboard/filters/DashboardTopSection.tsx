/*
 * Connects the page state to the head with its filters and to the shipment summary, which are
 * exported apart so the page can place them separately.
 */
import { QuarnDispatchSummary } from '@/ui/cargoStates/QuarnDispatchSummary';
import { PageHead } from '@/ui/PageHead';
import styles from '../DashboardPageView.module.css';
import { FailedLoad } from '../FailedLoad';
import type { DashboardPageState } from '../useDashboardPage';
import { DashboardFiltersBar } from './DashboardFiltersBar';

export function DashboardTopSection({ page }: { page: DashboardPageState }) {
  return (
    <PageHead title="Главная" titleHidden>
      <DashboardFiltersBar {...page} onOpenCustomPeriod={() => page.setOpenDialog('period')} />
    </PageHead>
  );
}

/** The shipments by their state, and those of one state as a table. */
export function DashboardDispatch({ page }: { page: DashboardPageState }) {
  // An error shows in one place at a time: with 'ready' figures as a notice above them, with
  // 'failed' inside the summary in their stead.
  const { figures, error } = page;
  // Former figures count as loading and stale at once, while a 'loading' page is loading but not
  // stale.
  const isStale = figures === 'former';
  return (
    <section id="quarn-dispatch-dashboard" className={styles.dispatch}>
      {error && figures === 'ready' && <FailedLoad error={error} hasFigures onRetry={page.mutatePerevozki} />}
      <QuarnDispatchSummary
        auth={page.auth}
        useServiceRequest={page.useServiceRequest}
        onOpenCargo={page.onOpenCargo}
        perevozkiItems={page.dashboardTotalItems}
        perevozkiLoading={isStale || figures === 'loading'}
        perevozkiStale={isStale}
        perevozkiError={figures === 'failed' ? error : null}
        perevozkiMutate={page.mutatePerevozki}
        showSums={page.showSums}
      />
    </section>
  );
}
