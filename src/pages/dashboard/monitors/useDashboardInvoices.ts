import { useCallback, useEffect, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import type { DateRange } from '@/lib/dates/periods';
import { filterByActiveCompany } from '@/lib/documents/documentFilters';
import { useCargoList } from '@/lib/lists/cargoLists';
import { useInvoicesList } from '@/lib/lists/documentLists';
import type { WireRecord } from '@/lib/wire/record';

const DEBT_MONITOR_MONTHS = 3;
const DEBT_MONITOR_START_DELAY_MS = 4000;

interface DashboardInvoicesOptions {
  auth: AuthRecord;
  useServiceRequest: boolean;
  activeInn: string;
  activeCustomerName: string;
  apiDateRange: DateRange;
  /** The shipments come first. */
  invoicesFetchEnabled: boolean;
  /** Those of another period are on their way. */
  changesPeriod: boolean;
}

/** The invoices of the period, and what the debt monitor needs of the last three months. */
export function useDashboardInvoices(options: DashboardInvoicesOptions) {
  const { auth, useServiceRequest, activeInn, activeCustomerName, apiDateRange, invoicesFetchEnabled } = options;
  const source = { auth, useServiceRequest };
  const debtStarted = useStartDelay(invoicesFetchEnabled);
  const [debtStart] = useState(debtMonitorStart);
  const debtWindow = { dateFrom: debtStart, dateTo: utcDate(new Date()) };

  const edo = useInvoicesList({
    ...source,
    ...apiDateRange,
    activeInn: auth.inn,
    monitor: 'edo',
    enabled: invoicesFetchEnabled,
    keepRows: true,
  });
  const debt = useInvoicesList({
    ...source,
    ...debtWindow,
    activeInn: auth.inn,
    monitor: 'debt',
    enabled: debtStarted,
  });
  const debtCargo = useCargoList({
    ...source,
    ...debtWindow,
    inn: useServiceRequest ? undefined : auth.inn,
    enabled: debtStarted,
  });

  const [reloadDebt, reloadDebtCargo] = [debt.mutate, debtCargo.mutate];
  const retryUnpaidPlan = useCallback(() => {
    // Without the failure, the monitor shows that it is looking.
    void Promise.all([reloadDebt({ forget: true }), reloadDebtCargo({ forget: true })]).catch(() => {});
  }, [reloadDebt, reloadDebtCargo]);

  const ofCompany = useMemo(
    () =>
      <Row extends WireRecord>(rows: readonly Row[]) =>
        useServiceRequest ? rows : filterByActiveCompany(rows, { activeInn, activeCustomerName }),
    [useServiceRequest, activeInn, activeCustomerName],
  );
  return {
    calendarInvoiceItems: useMemo(() => ofCompany(edo.items), [ofCompany, edo.items]),
    monitorInvoicesLoading: edo.loading || options.changesPeriod,
    monitorInvoicesError: edo.error,
    reloadMonitorInvoices: edo.mutate,
    mutateCalendarInvoices: (how?: { forget?: boolean }) => Promise.all([edo.mutate(how), debt.mutate(how)]),
    unpaidPlanMonitorInvoices: useMemo(() => ofCompany(debt.items), [ofCompany, debt.items]),
    unpaidPlanInvoicesLoading: !debtStarted || debt.loading,
    unpaidPlanMonitorCargo: useMemo(() => ofCompany(debtCargo.items), [ofCompany, debtCargo.items]),
    unpaidPlanCargoLoading: debtCargo.loading,
    unpaidPlanError: debt.error ?? debtCargo.error,
    retryUnpaidPlan,
  };
}

/** True some seconds after the shipments have come, so that what is on the screen loads first. */
function useStartDelay(allowed: boolean): boolean {
  const [started, setStarted] = useState(false);
  if (started && !allowed) setStarted(false);
  useEffect(() => {
    if (!allowed) return;
    const timer = window.setTimeout(() => setStarted(true), DEBT_MONITOR_START_DELAY_MS);
    return () => window.clearTimeout(timer);
  }, [allowed]);
  return started && allowed;
}

/** The calendar dates are those of UTC, as the back end counts them. */
const utcDate = (moment: Date): string => moment.toISOString().slice(0, 10);

function debtMonitorStart(): string {
  const start = new Date();
  start.setMonth(start.getMonth() - DEBT_MONITOR_MONTHS);
  return utcDate(start);
}
