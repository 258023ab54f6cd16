import { useCallback, useEffect, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { type DateRange, widenToCargoRange } from '@/lib/dates/periods';
import { filterByActiveCompany } from '@/lib/documents/activeCompany';
import { useCargoList, useCargoListByRoles } from '@/lib/lists/cargoLists';
import { useInvoicesList } from '@/lib/lists/documentLists';
import type { RowList } from '@/lib/lists/useCachedList';
import type { WireRecord } from '@/lib/wire/record';
import { debtMonitorStart } from './debt/debtRows';

const DEBT_MONITOR_START_DELAY_MS = 4000;

interface DashboardInvoicesOptions {
  auth: AuthRecord;
  useServiceRequest: boolean;
  activeInn: string;
  activeCustomerName: string;
  apiDateRange: DateRange;
  /** The shipments come first. */
  invoicesFetchEnabled: boolean;
  /** The age of unpaid invoices is shown. */
  showsAging: boolean;
}

/**
 * The invoices of the period, and what the debt monitor needs of the last three months. Whether an invoice is paid, often
 * only its shipment knows, which may have come a month earlier.
 */
export function useDashboardInvoices(options: DashboardInvoicesOptions) {
  const { auth, useServiceRequest, activeInn, activeCustomerName, apiDateRange, invoicesFetchEnabled } = options;
  const source = { auth, useServiceRequest };
  const debtStarted = useStartDelay(invoicesFetchEnabled);
  const [debtStart] = useState(() => utcDate(debtMonitorStart(new Date())));
  const debtWindow = { dateFrom: debtStart, dateTo: utcDate(new Date()) };

  const edo = useInvoicesList({
    ...source,
    ...apiDateRange,
    activeInn: auth.inn,
    monitor: 'edo',
    enabled: invoicesFetchEnabled,
  });
  const edoLoading = !invoicesFetchEnabled || edo.loading;
  const billedCargo = useCargoList({
    ...source,
    ...widenToCargoRange(apiDateRange),
    inn: useServiceRequest ? undefined : auth.inn,
    // After the invoices: two answers of many megabytes at a time hold each other up. Later ones are among those of the debts.
    enabled: options.showsAging && !edoLoading && apiDateRange.dateFrom < debtStart,
  });
  const debt = useInvoicesList({
    ...source,
    ...debtWindow,
    activeInn: auth.inn,
    monitor: 'debt',
    enabled: debtStarted,
  });
  // A customer's own are few, and shown among the first cards. They don't hang on the period, and stay while another one loads.
  const whose = JSON.stringify([auth.login, auth.inn, useServiceRequest]);
  const [cargoOf, setCargoOf] = useState('');
  if ((useServiceRequest ? debtStarted : !edoLoading) && cargoOf !== whose) setCargoOf(whose);
  const cargoStarted = cargoOf === whose;
  const debtCargo = useCargoListByRoles({
    ...source,
    ...widenToCargoRange(debtWindow),
    inn: useServiceRequest ? undefined : auth.inn,
    // Whoever sends or receives waits for cargo, too.
    roleCustomer: true,
    roleSender: true,
    roleReceiver: true,
    enabled: cargoStarted,
  });

  const [reloadDebt, reloadDebtCargo] = [debt.mutate, debtCargo.mutate];
  const retryUnpaidPlan = useCallback(() => {
    void Promise.all([reloadDebt(), reloadDebtCargo()]).catch(() => {});
  }, [reloadDebt, reloadDebtCargo]);

  const lists = [edo, billedCargo, debt, debtCargo];
  const ofCompany = useMemo(
    () =>
      <Row extends WireRecord>(rows: readonly Row[]) =>
        useServiceRequest ? rows : filterByActiveCompany(rows, { activeInn, activeCustomerName }),
    [useServiceRequest, activeInn, activeCustomerName],
  );
  return {
    calendarInvoiceItems: useMemo(() => ofCompany(edo.items), [ofCompany, edo.items]),
    monitorInvoicesLoading: edoLoading,
    monitorInvoicesError: edo.error,
    reloadMonitorInvoices: edo.mutate,
    mutateCalendarInvoices: (how?: { forget?: boolean }) => Promise.all(lists.map((list) => list.mutate(how))),
    billedCargoItems: useMemo(() => [...debtCargo.items, ...billedCargo.items], [debtCargo.items, billedCargo.items]),
    agingLoading: !debtStarted || lists.some(({ loading }) => loading),
    agingError: lists.map(failureOf).find((error) => error !== null) ?? null,
    retryAging: () => Promise.all(lists.map((list) => list.mutate())),
    unpaidPlanMonitorInvoices: useMemo(() => ofCompany(debt.items), [ofCompany, debt.items]),
    unpaidPlanInvoicesLoading: !debtStarted || debt.loading,
    unpaidPlanMonitorCargo: useMemo(() => ofCompany(debtCargo.items), [ofCompany, debtCargo.items]),
    unpaidPlanCargoLoading: !cargoStarted || debtCargo.loading,
    unpaidPlanCargoError: failureOf(debtCargo),
    unpaidPlanError: failureOf(debt) ?? failureOf(debtCargo),
    retryUnpaidPlan,
  };
}

/** Rows that were there before stay after a failed refresh, and a list that is asked for again has not failed yet. */
const failureOf = ({ items, error, loading }: RowList<WireRecord>): string | null =>
  items.length === 0 && !loading ? error : null;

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
