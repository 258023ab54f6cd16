/*
 * Exchanges a month's bank statement with the back end: loads it, uploads its file, marks a
 * counterparty and makes an article from one. Loading and uploading both end in readStatement, so
 * rows from either can replace each other on the screen. Marking and creating return nothing, and
 * a refusal reaches the caller as a rejected promise.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf } from '@/lib/wire/record';
import { acceptedAnswer, pnlGet, pnlPatchJson, pnlPostJson, uploadPnlFile } from '../../../pnl/pnlClient';

/** What one counterparty was paid in a month. */
export interface StatementCounterpartyRow {
  counterparty: string;
  totalAmount: number;
  /** How many payments that were. */
  count: number;
  accounted: boolean;
}

/** 1 to 12. */
export interface StatementMonth {
  month: number;
  year: number;
}

/**
 * Missing figures become 0. A row counts as accounted on a real `true` alone, so 1 or "true" reads
 * as not accounted.
 */
function readStatement(answer: unknown): StatementCounterpartyRow[] {
  return rowsOf(answer, ['byCounterparty']).map((row) => ({
    counterparty: asText(row.counterparty),
    totalAmount: readNumber(row.totalAmount) ?? 0,
    count: readNumber(row.count) ?? 0,
    accounted: row.accounted === true,
  }));
}

export async function fetchStatement(token: string, { month, year }: StatementMonth) {
  return readStatement(acceptedAnswer(await pnlGet(token, '/api/statement', { month, year })));
}

export async function uploadStatement(token: string, { month, year }: StatementMonth, file: File) {
  const form = new FormData();
  form.append('file', file);
  // Form data carries text, so the numbers are written out.
  form.append('month', String(month));
  form.append('year', String(year));
  return readStatement(await uploadPnlFile(token, '/api/upload/statement', form));
}

export async function markAccounted(
  token: string,
  month: StatementMonth,
  mark: Pick<StatementCounterpartyRow, 'counterparty' | 'accounted'>,
): Promise<void> {
  // The body names a month and a counterparty but no single line, so the mark is asked for by
  // name.
  acceptedAnswer(await pnlPatchJson(token, '/api/statement', { ...month, ...mark }));
}

/**
 * The inherited month and year are those of the statement; expensePeriod is chosen separately and
 * may differ.
 */
interface StatementCategoryRequest extends StatementMonth {
  counterparty: string;
  name: string;
  subdivisionId: string;
  type: string;
  /** The amount is also recorded as a cost of `expensePeriod` ("YYYY-MM"). */
  saveExpense: boolean;
  amount: number;
  comment?: string;
  expensePeriod: string;
}

export async function createCategoryFromStatement(token: string, request: StatementCategoryRequest): Promise<void> {
  acceptedAnswer(await pnlPostJson(token, '/api/expense-categories/from-statement', request));
}
