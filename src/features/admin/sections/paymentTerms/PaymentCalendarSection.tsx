/*
 * Puts the section together from one `usePaymentCalendar` call. Its whole result is spread into
 * the toolbar and both tables, so they share the ticked customers, the sort order and the terms.
 * An error of the terms is shown above them with a retry, while the toolbar and tables stay in
 * place.
 */
import { ListStateView } from '@/ui/lists/ListStateView';
import { Spinner } from '@/ui/Spinner';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { CustomerSearch } from '../../customerSettings/CustomerSearch';
import type { ReportError } from '../../sectionTypes';
import { PaymentCalendarCustomerTable } from './PaymentCalendarCustomerTable';
import { PaymentCalendarTermsTable } from './PaymentCalendarTermsTable';
import { PaymentCalendarToolbar } from './PaymentCalendarToolbar';
import { usePaymentCalendar } from './usePaymentCalendar';

interface PaymentCalendarSectionProps {
  adminToken: string;
  onError: ReportError;
}

/** Within how many days, and on which weekdays, each customer pays. */
export function PaymentCalendarSection({ adminToken, onError }: PaymentCalendarSectionProps) {
  const calendar = usePaymentCalendar(adminToken, onError);
  const { terms } = calendar;
  // `ListStateView` gets a fixed `loading={false}` because the spinner at the bottom tells of
  // loading, and only until the terms are known. A later reload therefore shows no spinner over
  // terms that can already be read.
  return (
    <ConsoleCard
      title="Платёжный календарь"
      note="Срок оплаты — в календарных днях с момента выставления счёта. Можно задать платёжные дни недели (например вторник и четверг): при наступлении срока оплата планируется на первый из этих дней. Если платёжные дни не заданы — на первый рабочий день."
      actions={<CustomerSearch {...calendar.choice} />}
    >
      <ListStateView
        loading={false}
        error={terms.error}
        onRetry={terms.reload}
        emptyText=""
        hasRows={terms.items.length > 0}
      />
      <PaymentCalendarToolbar {...calendar} />
      <PaymentCalendarCustomerTable {...calendar} />
      <PaymentCalendarTermsTable {...calendar} />
      {/* Below everything, so that nothing moves when it goes. */}
      {terms.loading && !terms.isKnown && <Spinner height="small" label="Загрузка условий..." />}
    </ConsoleCard>
  );
}
