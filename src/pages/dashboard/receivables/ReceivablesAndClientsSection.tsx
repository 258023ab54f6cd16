/*
 * Decides which of the receivables and customer cards appear, and what stands in for one whose
 * data is late or has failed. The page state is passed down whole, and each card gets its own
 * slice of it. Debts and repeat customers load and fail apart from each other, so a failure of one
 * leaves the other card in place.
 */
import { Card } from '@/ui/Card';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { FailedLoad } from '../FailedLoad';
import type { DashboardPageState } from '../useDashboardPage';
import { useHeldHeight } from '../useHeldHeight';
import { AgingCard } from './AgingCard';
import { ParetoCard } from './ParetoCard';
import { RepeatCustomersCard } from './RepeatCustomersCard';

/** For staff: who owes for how long, who brings the money and who comes back. */
export function ReceivablesAndClientsSection({ page }: { page: DashboardPageState }) {
  // Nothing is rendered outside of service mode or before the main figures are ready, so the code
  // below can rely on both.
  if (!page.useServiceRequest || page.figures !== 'ready') return null;
  const { showSums, paretoByCustomer, repeatCustomers, prevPeriodError } = page;
  // Built once and shown in one of two places: in a card of its own while there are no repeat
  // figures, otherwise inside the card that holds them.
  const failure = prevPeriodError && (
    <FailedLoad error={prevPeriodError} hasFigures={repeatCustomers !== null} onRetry={page.reloadPrevPeriod} />
  );
  return (
    <>
      {showSums && <Aging page={page} />}
      {showSums && paretoByCustomer.length > 0 && <ParetoCard customers={paretoByCustomer} />}
      {failure && !repeatCustomers && <Card title="Повторные клиенты">{failure}</Card>}
      {repeatCustomers && (
        <RepeatCustomersCard
          failure={failure}
          repeatCustomers={repeatCustomers}
          mode={page.repeatCustomersListMode}
          onMode={page.setRepeatCustomersListMode}
        />
      )}
    </>
  );
}

/** The invoices come after everything else: room is kept for them. */
function Aging({ page }: { page: DashboardPageState }) {
  const { invoiceAging, agingLoading, agingError } = page;
  // Hooks must run in the same order on each render, so this one stands before the early return.
  const boxRef = useHeldHeight<HTMLDivElement>('aging', agingLoading);
  // The block goes away once loading has ended without an error and nothing is owed, be the result
  // missing or its total 0.
  if (!agingLoading && !agingError && !invoiceAging?.total) return null;
  return (
    <div ref={boxRef}>
      {invoiceAging ? (
        <AgingCard
          invoiceAging={invoiceAging}
          expandedAgingBucket={page.expandedAgingBucket}
          setExpandedAgingBucket={page.setExpandedAgingBucket}
          sort={page.agingSort}
        />
      ) : (
        <Card title="Старение дебиторки">
          {agingLoading || !agingError ? (
            <Spinner height="small" label="Счета…" />
          ) : (
            <InlineErrorAlert message={agingError} onRetry={() => void page.retryAging()} />
          )}
        </Card>
      )}
    </div>
  );
}
