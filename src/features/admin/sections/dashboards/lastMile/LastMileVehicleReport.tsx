/*
 * Holds the chosen month and grouping, loads that month's shipments together with the timesheet,
 * and hands both to the month view. Loading, failure and a month without rows all go to one state
 * view, which also offers the retry. A change of month loads anew, while a change of grouping only
 * rearranges what is already there.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { currentMonth, getMonthRange, getYearsAround } from '@/lib/dates/periods';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { ListStateView } from '@/ui/lists/ListStateView';
import { ChoiceRow } from '../../../controls/ChoiceRow';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { LastMileMonthView, type LastMileView } from './LastMileMonthView';
import { buildLastMileReport } from './lastMileReport';

const VIEWS: readonly { value: LastMileView; label: string }[] = [
  { value: 'days', label: 'По дням' },
  { value: 'vehicles', label: 'По машинам' },
  { value: 'drivers', label: 'По водителям' },
];

interface LastMileVehicleReportProps {
  /**
   * While this is empty, the loader is given null in place of a function.
   */
  adminToken: string;
}

/** How long each delivery vehicle worked on each day of a month, and what its driver was paid for it. */
export function LastMileVehicleReport({ adminToken }: LastMileVehicleReportProps) {
  // Year and month sit in one state object, so they change together and a new period causes one
  // load, not two. `currentMonth` is passed uncalled, and React runs it for the first render only.
  const [{ year, month }, setPeriod] = useState(currentMonth);
  // Kept out of the load's dependencies: regrouping needs no request.
  const [view, setView] = useState<LastMileView>('days');
  // A renewed session is no reason to load anew.
  const load = useLatestLoad(adminToken ? () => buildLastMileReport(adminToken, year, month) : null, [year, month]);
  // The same range function bounds the deliveries in the loader, so the period shown is the period
  // counted.
  const { dateFrom, dateTo } = getMonthRange(year, month);
  // Rows win over the other states: if the data has any, they are shown whatever `loading` and
  // `error` say.
  return (
    <>
      <ConsoleCard
        title="Последняя миля · ТС по дням"
        note="Сколько проработало каждое ТС в день — от первой до последней доставки. Начисления из табеля сопоставляются с водителем по ФИО (для ТС — начисление водителя за этот день)."
        actions={
          <>
            <ChoiceRow label="Группировка отчёта" options={VIEWS} value={view} onChange={setView} />
            <MonthYearSelect
              month={month}
              year={year}
              years={getYearsAround(year)}
              onChange={setPeriod}
              labels={['Месяц отчёта последней мили', 'Год отчёта последней мили']}
            />
          </>
        }
      >
        <p>
          Период: <DateWithWeekday value={dateFrom} /> – <DateWithWeekday value={dateTo} />
        </p>
      </ConsoleCard>
      {load.data && load.data.report.rows.length > 0 ? (
        <LastMileMonthView {...load.data} view={view} />
      ) : (
        <ListStateView
          loading={load.loading}
          loadingText="Формирование отчёта..."
          coming="cards"
          error={load.error}
          onRetry={load.reload}
          emptyText="Нет доставок последней мили с данными ТС за выбранный период."
        />
      )}
    </>
  );
}
