/*
 * Lays out the work schedule card and hands one `useWorkSchedule` result to the search, the
 * toolbar and the tables. They therefore agree on who is ticked, what is typed and what is saved.
 * A failed load is shown with a retry that calls `schedules.reload`. The spinner appears only
 * while nothing is known yet, so later reloads do not bring it back.
 */
import { ListStateView } from '@/ui/lists/ListStateView';
import { Spinner } from '@/ui/Spinner';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { CustomerSearch } from '../../customerSettings/CustomerSearch';
import type { ReportError } from '../../sectionTypes';
import { useWorkSchedule } from './useWorkSchedule';
import { WorkScheduleCustomerTable } from './WorkScheduleCustomerTable';
import { WorkScheduleTable } from './WorkScheduleTable';
import { WorkScheduleToolbar } from './WorkScheduleToolbar';

interface WorkScheduleSectionProps {
  adminToken: string;
  onError: ReportError;
}

/** On which days and at which hours each customer takes deliveries. */
export function WorkScheduleSection({ adminToken, onError }: WorkScheduleSectionProps) {
  // Called once, here: a second call in a child would have its own ticks and drafts, apart from
  // these.
  const workSchedule = useWorkSchedule(adminToken, onError);
  const { schedules } = workSchedule;
  return (
    <ConsoleCard
      title="График работы"
      note="Рабочие дни и часы заказчика для расчёта SLA. По умолчанию Пн–Пт 09:00–18:00."
      actions={<CustomerSearch {...workSchedule.choice} />}
    >
      <ListStateView
        loading={false}
        error={schedules.error}
        onRetry={schedules.reload}
        emptyText=""
        hasRows={schedules.items.length > 0}
      />
      <WorkScheduleToolbar {...workSchedule} />
      <WorkScheduleCustomerTable {...workSchedule} />
      <WorkScheduleTable items={schedules.items} />
      {/* Below everything, so that nothing moves when it goes. */}
      {schedules.loading && !schedules.isKnown && <Spinner height="small" label="Загрузка графиков..." />}
    </ConsoleCard>
  );
}
