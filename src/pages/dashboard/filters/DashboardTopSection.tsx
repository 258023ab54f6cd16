import { QuarnDispatchSummary } from '@/ui/dispatch/QuarnDispatchSummary';
import { PageHead } from '@/ui/PageHead';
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
  return (
    <section id="quarn-dispatch-dashboard">
      <QuarnDispatchSummary
        auth={page.auth}
        useServiceRequest={page.useServiceRequest}
        onOpenCargo={page.onOpenCargo}
        perevozkiItems={page.dashboardTotalItems}
        perevozkiLoading={page.loading}
        perevozkiStale={page.stale}
        perevozkiError={page.error}
        perevozkiMutate={page.mutatePerevozki}
        showSums={page.showSums}
      />
    </section>
  );
}
