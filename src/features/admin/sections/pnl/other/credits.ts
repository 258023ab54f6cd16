/*
 * Loads and records credit and lease payments through "/api/credits". A fetched row and a saved
 * one both end in readCreditPayment, so that the list and a new entry have one shape, which
 * creditsTotal can add up.
 */
import { readNumber, readStrictAmount } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { acceptedAnswer, type PnlParams, pnlGet, pnlPostJson } from '../../../pnl/pnlClient';

/** Paid on a credit or a lease. */
export interface CreditPayment {
  id: string;
  date: string;
  type: string;
  counterparty: string;
  purpose: string;
  /** Roubles; negative in older records. */
  amount: number;
}

export const CREDIT_TYPE_LABELS = { CREDIT: 'Кредит', LEASING: 'Лизинг' } as const;

export type CreditType = keyof typeof CREDIT_TYPE_LABELS;

export interface CreditForm {
  date: string;
  counterparty: string;
  purpose: string;
  amount: string;
  type: CreditType;
}

export function emptyCreditForm(): CreditForm {
  return { date: new Date().toISOString().slice(0, 10), counterparty: '', purpose: '', amount: '', type: 'CREDIT' };
}

/**
 * An amount that readNumber cannot give becomes 0, so that sums over payments stay numbers.
 */
function readCreditPayment(row: WireRecord): CreditPayment {
  return {
    id: asText(row.id),
    date: asText(row.date),
    type: asText(row.type),
    counterparty: asText(row.counterparty),
    purpose: asText(row.purpose),
    amount: readNumber(row.amount) ?? 0,
  };
}

export async function fetchCredits(token: string, query: PnlParams): Promise<CreditPayment[]> {
  return rowsOf(acceptedAnswer(await pnlGet(token, '/api/credits', query)), []).map(readCreditPayment);
}

export async function submitCreditPayment(token: string, form: CreditForm): Promise<CreditPayment> {
  // The last two entries must follow the spread to replace the raw texts of the form: an empty
  // purpose goes out as null, and the amount as readStrictAmount reads it.
  const body = { ...form, purpose: form.purpose || null, amount: readStrictAmount(form.amount) };
  const saved = acceptedAnswer(await pnlPostJson(token, '/api/credits', body));
  // Without a record and an id there is no proof of a saved payment, and readCreditPayment would
  // build one from nothing.
  if (!isRecord(saved) || saved.id === undefined) throw new Error('Ошибка сохранения');
  return readCreditPayment(saved);
}

/** Payments count as money that went out, whatever their sign. */
export function creditsTotal(payments: readonly CreditPayment[]): number {
  // Payments of 500 and -200 give 700, not 300.
  return payments.reduce((sum, { amount }) => sum + Math.abs(amount), 0);
}
