/*
 * Loads the shipments of one month and shows them in the summary of dispatches, beginning with the
 * current month. A change of year or month asks anew, and so does the refresh button. While
 * earlier data is there, an error is shown above it as stale; without data the error goes into the
 * summary itself, so it is never shown twice.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { currentMonth, getMonthRange, getYearsAround } from '@/lib/dates/periods';
import { fetchAdminPerevozki } from '@/lib/lists/cargoLists';
import { QuarnDispatchSummary } from '@/ui/cargoStates/QuarnDispatchSummary';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';

interface DispatchSummaryTabProps {
  adminToken: string;
}

const NO_LOGIN = { login: '', password: '' };
/**
 * One shared array, so that the summary gets the same reference on every render while there is no
 * data.
 */
const NONE: readonly never[] = [];
const nothing = () => undefined;

/** Where the shipments of a month are. */
export function DispatchSummaryTab({ adminToken }: DispatchSummaryTabProps) {
  const [{ year, month }, setPeriod] = useState(currentMonth);
  // Without a token nothing is requested. The token is left out of the dependencies, but a later
  // load still uses the one of its own render.
  const { data, error, loading, reload } = useLatestLoad(
    adminToken ? () => fetchAdminPerevozki(adminToken, getMonthRange(year, month)) : null,
    // A renewed session is no reason to load anew.
    [year, month],
  );
  return (
    <>
      <MonthYearSelect
        month={month}
        year={year}
        years={getYearsAround(year)}
        labels={['Месяц выборки перевозок', 'Год выборки перевозок']}
        onChange={setPeriod}
      />
      {/* A failed refresh leaves the shipments that are shown. */}
      {data && error && <InlineErrorAlert message={error} stale onRetry={reload} />}
      <QuarnDispatchSummary
        auth={NO_LOGIN}
        useServiceRequest
        onOpenCargo={nothing}
        perevozkiItems={data ?? NONE}
        perevozkiLoading={loading}
        perevozkiStale={loading && data !== null}
        perevozkiError={data ? null : error}
        perevozkiMutate={async () => reload()}
        showRefreshButton
        title="Выдача грузов"
        subtitle="Плитки и таблица по кэшу перевозок за выбранный месяц (без учётных данных 1С). Раскрытие таймлайна статусов в админке не поддерживается."
      />
    </>
  );
}
