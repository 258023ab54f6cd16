/*
 * Holds the chosen year, loads its months up to the current one and derives the totals, chart and
 * department matrix from a single list of snapshots. Changing the year changes the months asked
 * for and starts a new load.
 */
import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { currentMonth, getYearsAround } from '@/lib/dates/periods';
import { isCurrentMonth, monthsUpToNow } from '../dashboardMonths';
import { loadPayrollYear } from './payrollApi';
import {
  buildDepartmentMatrix,
  completedOf,
  type PayrollMonthSnapshot,
  payrollChartData,
  summarizePayrollYear,
} from './payrollYear';

/**
 * One shared array, because a new one on each render would make the memo below work everything out
 * again.
 */
const NONE: readonly PayrollMonthSnapshot[] = [];

/** The payroll of a year, month by month. */
export function useYearlyPayroll(adminToken: string) {
  const [year, setYear] = useState(() => currentMonth().year);
  const monthsInYear = useMemo(() => monthsUpToNow(year), [year]);
  const { data, loading, error, reload } = useLatestLoad(
    adminToken ? () => loadPayrollYear(adminToken, year, monthsInYear) : null,
    // A renewed session is no reason to load anew.
    [year],
  );
  const snapshots = data ?? NONE;
  // Summary and chart get completed months, the matrix gets them all. The first shipments error
  // found stands for the whole year.
  const figures = useMemo(() => {
    const completed = completedOf(year, snapshots);
    return {
      yearSummary: summarizePayrollYear(completed),
      chartData: payrollChartData(completed),
      departmentMatrix: buildDepartmentMatrix(snapshots),
      shipmentsError: snapshots.find(({ shipmentsError }) => shipmentsError !== null)?.shipmentsError ?? null,
    };
  }, [year, snapshots]);
  return {
    year,
    setYear,
    yearOptions: getYearsAround(year),
    monthsInYear,
    incompleteMonth: monthsInYear.find((month) => isCurrentMonth(year, month)) ?? null,
    // What is there stays while the missing shipments are asked for once more.
    loading: loading && data === null,
    reloading: loading && data !== null,
    error,
    reload,
    ...figures,
  };
}
