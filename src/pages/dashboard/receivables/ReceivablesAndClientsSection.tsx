import { Card } from '@/ui/Card';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import type { DashboardPageState } from '../useDashboardPage';
import { AgingCard } from './AgingCard';
import { ParetoCard } from './ParetoCard';
import { RepeatCustomersCard } from './RepeatCustomersCard';

/** For staff: who owes for how long, who brings the money and who comes back. */
export function ReceivablesAndClientsSection({ page }: { page: DashboardPageState }) {
  if (!page.useServiceRequest || !page.cardsReady) return null;
  const { showSums, invoiceAging, paretoByCustomer, repeatCustomers, prevPeriodError } = page;
  return (
    <>
      {showSums && invoiceAging && invoiceAging.total > 0 && (
        <AgingCard
          invoiceAging={invoiceAging}
          expandedAgingBucket={page.expandedAgingBucket}
          setExpandedAgingBucket={page.setExpandedAgingBucket}
          sort={page.agingSort}
        />
      )}
      {showSums && paretoByCustomer.length > 0 && <ParetoCard customers={paretoByCustomer} />}
      {prevPeriodError && (
        <Card title="Повторные клиенты">
          <InlineErrorAlert
            message={prevPeriodError}
            onRetry={() => void page.reloadPrevPeriod()}
            busy={page.prevPeriodLoading}
          />
        </Card>
      )}
      {!prevPeriodError && repeatCustomers && (
        <RepeatCustomersCard
          repeatCustomers={repeatCustomers}
          mode={page.repeatCustomersListMode}
          onMode={page.setRepeatCustomersListMode}
        />
      )}
    </>
  );
}
