/*
 * Loads a month's timesheet and shipments and joins them into one snapshot; a year is the same
 * done for each of its months. The two sources fail differently: a refused timesheet rejects the
 * whole load, while refused shipments become nulls with an error text inside the snapshot.
 */
import { getMonthRange, yearMonthKey } from '@/lib/dates/periods';
import { failureText } from '@/lib/http/errorTexts';
import { fetchAdminPerevozki } from '@/lib/lists/cargoLists';
import { adminRequest } from '../../../adminRequest';
import { monthLabel } from '../dashboardMonths';
import { type CompanyTimesheet, readCompanyTimesheet } from './companyTimesheet';
import { costPerKg, groupPayrollByDepartment, summarizeCompanyTimesheet, sumPaidWeightAndSales } from './payrollMath';
import type { Carried, PayrollMonthSnapshot } from './payrollYear';

/** `month` is "YYYY-MM"; `failure` stands in where a refusal has no text of its own. */
export async function fetchCompanyTimesheet(token: string, month: string, failure: string): Promise<CompanyTimesheet> {
  return readCompanyTimesheet(await adminRequest(token, '/api/admin-company-timesheet', { json: { month }, failure }));
}

/** What was handed over in a month. A failure is a part of the answer: the payroll stands without it, too. */
export async function loadCarried(token: string, year: number, month: number): Promise<Carried> {
  try {
    const shipments = await fetchAdminPerevozki(token, getMonthRange(year, month), { dateField: 'vr' });
    return { ...sumPaidWeightAndSales(shipments), shipmentsError: null };
  } catch (failure) {
    // Null and not 0, because costPerKg answers 0 for a month that carried nothing and null for a
    // weight nobody knows.
    return { paidWeight: null, sales: null, shipmentsError: failureText(failure) };
  }
}

export async function loadPayrollMonthSnapshot(
  token: string,
  year: number,
  month: number,
): Promise<PayrollMonthSnapshot> {
  const monthKey = yearMonthKey(year, month);
  const label = monthLabel(month);
  // Both requests run side by side. Failures of the shipments are caught in loadCarried, so a
  // refused timesheet is what ends the load here, and its fallback text names the month.
  const [timesheet, carried] = await Promise.all([
    fetchCompanyTimesheet(token, monthKey, `Ошибка загрузки табеля за ${label}`),
    loadCarried(token, year, month),
  ]);
  const summary = summarizeCompanyTimesheet(timesheet);
  const { totalCost, totalPaid, totalOutstanding } = summary;
  // Departments are divided by the weight of the whole company, not by one of their own, so their
  // costs per kilogram add up to the company's: 53.5 + 20 = 73.5 for 14 700 roubles and 200 kg.
  return {
    month,
    monthKey,
    monthLabel: label,
    totalCost,
    totalPaid,
    totalOutstanding,
    ...carried,
    costPerKg: costPerKg(totalCost, carried.paidWeight),
    byDepartment: groupPayrollByDepartment(summary, carried.paidWeight),
  };
}

/** All months at once. */
export async function loadPayrollYear(
  token: string,
  year: number,
  months: readonly number[],
): Promise<PayrollMonthSnapshot[]> {
  try {
    // Twelve months send 24 requests together. The snapshots keep the order of the months,
    // whichever answers first, and a single refused timesheet fails the year.
    return await Promise.all(months.map((month) => loadPayrollMonthSnapshot(token, year, month)));
  } catch (failure) {
    throw new Error(failureText(failure, 'Ошибка загрузки годовой аналитики ФОТ'));
  }
}
