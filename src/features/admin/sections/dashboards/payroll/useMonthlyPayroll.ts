/*
 * Holds the chosen month and turns two independent loads, timesheet and shipments, into the
 * figures of that month. The timesheet alone sets the main loading and error state; shipments have
 * their own, so pay can be shown before or without them. The paid weight joins the two, as the
 * cost per kilogram needs both.
 */
import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { currentMonth, getMonthRange, getYearsAround, yearMonthKey } from '@/lib/dates/periods';
import { isCurrentMonth } from '../dashboardMonths';
import { fetchCompanyTimesheet, loadCarried } from './payrollApi';
import { costPerKg, groupPayrollByDepartment, summarizeCompanyTimesheet } from './payrollMath';

/**
 * The payroll of one month. Timesheet and shipments come each on their own; what is not known yet is null.
 * A renewed session is no reason to load anew.
 */
export function useMonthlyPayroll(adminToken: string) {
  const [period, setPeriod] = useState(currentMonth);
  const { year, month } = period;
  const timesheet = useLatestLoad(
    adminToken
      ? () => fetchCompanyTimesheet(adminToken, yearMonthKey(year, month), 'Ошибка загрузки данных табеля')
      : null,
    [year, month],
  );
  const shipments = useLatestLoad(adminToken ? () => loadCarried(adminToken, year, month) : null, [year, month]);
  const summary = useMemo(() => timesheet.data && summarizeCompanyTimesheet(timesheet.data), [timesheet.data]);
  const paidWeight = shipments.data?.paidWeight ?? null;
  // Worked out again once the weight arrives, since the department lines take it in; until then
  // they are grouped with null.
  const byDepartment = useMemo(
    () => (summary ? groupPayrollByDepartment(summary, paidWeight) : []),
    [summary, paidWeight],
  );
  // Without a summary the totals are 0, not null, so they should be read together with `loading`
  // and `error`.
  const { totalCost = 0, totalPaid = 0, totalOutstanding = 0 } = summary ?? {};
  return {
    period,
    setPeriod,
    dateRange: getMonthRange(year, month),
    yearOptions: getYearsAround(year),
    isIncompleteMonth: isCurrentMonth(year, month),
    loading: timesheet.loading,
    error: timesheet.error,
    reload: timesheet.reload,
    companySummary: { totalMoney: totalCost, totalPaid, totalOutstanding },
    byDepartment,
    paidWeight,
    sales: shipments.data?.sales ?? null,
    costPerKg: costPerKg(totalCost, paidWeight),
    shipmentsError: shipments.data?.shipmentsError ?? null,
    shipmentsLoading: shipments.loading,
    reloadShipments: shipments.reload,
  };
}
