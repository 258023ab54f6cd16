import { parseAmount } from '@/lib/payments/amounts';
import { asText, rowsOf } from '@/lib/wire/record';
import { acceptedAnswer, pnlGet, pnlPostJson } from '../../../pnl/pnlClient';
import { type CostPlace, type ExpenseEntryRow, readCostRow } from './costRows';
import { readLocalExpenseRequests } from './localRequests';
import type { ManualEntryItem } from './manualEntryItems';

// Months are "YYYY-MM".

/** What a month cost. The requests that lie in this browser stand in only where the back end has none of its own. */
export async function fetchSavedCosts(token: string, month: string): Promise<ExpenseEntryRow[]> {
  const [year, number] = month.split('-').map(Number);
  const answer = acceptedAnswer(await pnlGet(token, '/api/manual-entry', { month: number, year }));
  const rows = rowsOf(answer, ['expenses']).map(readCostRow);
  const hasRequests = rows.some(({ source }) => source === 'expense_request');
  return hasRequests ? rows : [...rows, ...readLocalExpenseRequests(month)];
}

export async function postCosts(token: string, month: string, expenses: readonly ManualEntryItem[]): Promise<void> {
  acceptedAnswer(await pnlPostJson(token, '/api/manual-entry', { period: `${month}-01`, revenues: [], expenses }));
}

/** What an employee earned on one day. */
export interface TimesheetAccrual {
  employeeName: string;
  amount: number;
  /** "YYYY-MM-DD" */
  workDate: string;
  /** The mark in the timesheet. */
  valueText: string;
}

/** The month and place that the id of a salary row names: "timesheet:2026-03:LOGISTICS_MSK:MAINLINE". */
export function readSalaryRowId(id: string): (CostPlace & { month: string }) | null {
  const [, month, department, stage] = id.split(':');
  if (!month || department === undefined || stage === undefined) return null;
  return { month, department, logisticsStage: stage === 'none' ? null : stage };
}

/** The accruals behind a salary row. */
export async function fetchAccruals(token: string, rowId: string): Promise<TimesheetAccrual[]> {
  const salary = readSalaryRowId(rowId);
  if (!salary) return [];
  const { department, logisticsStage } = salary;
  const [year, month] = salary.month.split('-');
  const params = { month, year, department, logisticsStage: logisticsStage ?? undefined };
  const answer = acceptedAnswer(await pnlGet(token, '/api/timesheet-accruals', params));
  return rowsOf(answer, ['accruals']).map((row) => ({
    employeeName: asText(row.employeeName) || '—',
    amount: parseAmount(row.amount),
    workDate: asText(row.workDate),
    valueText: asText(row.valueText),
  }));
}
