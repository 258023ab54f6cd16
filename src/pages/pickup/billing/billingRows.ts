import { formatRub } from '@/lib/format/money';
import { sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import type { PickupJob } from '@/lib/pickup/records';
import { PICKUP_BILLING_STATUS_LABELS } from '@/lib/pickup/statuses';
import { readStrictAmount } from '@/lib/wire/numbers';

/** The price of one of the transports that a pickup went on with. */
export interface BillingShare {
  transportNumber: string;
  amount: number | null;
  /** The day whose tariff was taken, and since when that one holds. */
  asOfDate: string;
  tariffEffectiveFrom: string;
}

/** A pickup that was handed in and is to be paid for by the customer. */
export interface BillingJournalRow {
  jobId: string;
  /** Of the job; every write names it. */
  version: number;
  jobNumber: string;
  date: string;
  customer: string;
  sender: string;
  /** Roubles. */
  amount: number | null;
  /** A `PickupBillingStatus`, or "". */
  status: string;
  invoiceNumber: string;
  invoiceCustomer: string;
  invoiceReferenceDate: string;
  /** What the accounting system was last asked for, and what it refused with. */
  invoiceRequestMethod: string;
  last_error: string;
  /** What is wrong right now. */
  error: string;
  orderNumber: string;
  /** Chosen by a dispatcher. */
  matchedTransportNumbers: readonly string[];
  breakdown: readonly BillingShare[];
  numberSync: { state: string; last_error: string };
  /** What the price is worked out of. */
  source: {
    /** "manual" for a price that people set. */
    mode: string;
    places: number | null;
    weight: number | null;
    volume: number | null;
    chargeableWeight: number | null;
    /** Carries the invoice. */
    transportNumber: string;
    transportNumbers: readonly string[];
    orderNumber: string;
    orderNumbers: readonly string[];
  };
}

/* --- Amounts that were typed or worked out, and not sent yet --- */

interface BillingDraft {
  value: string;
  /** Of the row when the draft began. */
  baseVersion: number;
}

/** By job. */
export type BillingDrafts = ReadonlyMap<string, BillingDraft>;

export function storedAmountText({ amount }: BillingJournalRow): string {
  return amount === null ? '' : String(amount);
}

/** An emptied amount is a draft as well; only the stored one needs none. */
export function setBillingDraft(drafts: BillingDrafts, row: BillingJournalRow, value: string): BillingDrafts {
  if (value === storedAmountText(row)) return withoutDraft(drafts, row.jobId);
  const baseVersion = drafts.get(row.jobId)?.baseVersion ?? row.version;
  return new Map(drafts).set(row.jobId, { value, baseVersion });
}

export function withoutDraft(drafts: BillingDrafts, jobId: string): BillingDrafts {
  const others = new Map(drafts);
  others.delete(jobId);
  return others;
}

/** An amount that the server has by now is nobody's draft, also when the answer to its save was lost. */
export function withoutStoredDrafts(drafts: BillingDrafts, rows: readonly BillingJournalRow[]): BillingDrafts {
  const stored = rows.filter(({ jobId, amount }) => {
    const draft = drafts.get(jobId);
    return draft !== undefined && amount !== null && readStrictAmount(draft.value) === amount;
  });
  return stored.reduce((left, { jobId }) => withoutDraft(left, jobId), drafts);
}

/** The row has changed on the server since the draft began. */
export function isBillingDraftStale(drafts: BillingDrafts, { jobId, version }: BillingJournalRow): boolean {
  const draft = drafts.get(jobId);
  return draft !== undefined && draft.baseVersion !== version;
}

/** What the amount's field holds. */
export function amountText(drafts: BillingDrafts, row: BillingJournalRow): string {
  return drafts.get(row.jobId)?.value ?? storedAmountText(row);
}

/** As it goes out, with its kopecks where it has some; what is no amount stays as it was typed. */
export function shownAmount(text: string): string {
  const amount = readStrictAmount(text);
  return amount === null ? text : formatRub(amount, Number.isInteger(amount));
}

/** The amount to send; null when there is none to send. */
export function amountToBill(drafts: BillingDrafts, row: BillingJournalRow): number | null {
  return readStrictAmount(amountText(drafts, row)) || null;
}

/* --- Where a row stands --- */

export function isManualAmountPending({ invoiceNumber, status, source }: BillingJournalRow): boolean {
  return !invoiceNumber && status === 'not_issued' && source.mode === 'manual';
}

export function isInvoiceAlreadyIssuedError(row: BillingJournalRow): boolean {
  return /сч[её]т уже выставлен/i.test(row.last_error);
}

/** There is an invoice of the pickup already, which only has to be found. */
function hasUnmatchedInvoice(row: BillingJournalRow): boolean {
  return isInvoiceAlreadyIssuedError(row) && row.invoiceRequestMethod === 'CreatePickupInvoice';
}

export function isTransportNotFoundError({ error }: BillingJournalRow): boolean {
  return error.startsWith('Перевозка не найдена:');
}

const STATUS_LABELS: ReadonlyMap<string, string> = new Map(Object.entries(PICKUP_BILLING_STATUS_LABELS));

export function billingStatusText(row: BillingJournalRow): string {
  if (isManualAmountPending(row)) return 'Не выставлен — ручной расчёт';
  if (row.invoiceNumber) return `Счёт № ${row.invoiceNumber}`;
  if (hasUnmatchedInvoice(row)) return 'Счёт за забор уже есть в 1С — сопоставьте счёт';
  if (isInvoiceAlreadyIssuedError(row)) return '1С отклонила изменение стоимости: счёт уже выставлен';
  return STATUS_LABELS.get(row.status) ?? 'Нет данных';
}

const UNSETTLED: readonly string[] = ['manual', 'uncertain', 'transmitted', 'issued'];

export function billingStatusTone(row: BillingJournalRow): 'success' | 'warning' | undefined {
  if (row.invoiceNumber) return 'success';
  return isManualAmountPending(row) || UNSETTLED.includes(row.status) ? 'warning' : undefined;
}

/** The smaller lines below the status. */
export function billingRemarks(row: BillingJournalRow): string[] {
  const { status, invoiceNumber, last_error, error } = row;
  const remarks: string[] = [];
  if (status === 'transmitted' && !invoiceNumber) remarks.push('Номер счёта ещё не получен из 1С.');
  const wasRefused = (status === 'manual' || status === 'uncertain') && !invoiceNumber;
  if (wasRefused && !error && !isInvoiceAlreadyIssuedError(row) && last_error) remarks.push(last_error);
  if (isTransportNotFoundError(row)) {
    const order = row.orderNumber || row.source.orderNumber ? 'заявка есть, ' : '';
    remarks.push(`Груз сдан, ${order}перевозка ещё не найдена в данных 1С.`);
  } else if (error) remarks.push(error);
  return remarks;
}

/** What can be done about a row; matching an invoice always can. */
export function billingOffers(row: BillingJournalRow) {
  const { status, invoiceNumber } = row;
  return {
    matchTransport: !status || status === 'not_issued',
    issue: !invoiceNumber && status === 'not_issued',
    repeat: !invoiceNumber && (status === 'manual' || status === 'uncertain') && !hasUnmatchedInvoice(row),
    diagnose: status === 'sending' || UNSETTLED.includes(status),
  };
}

/* --- What its cells hold --- */

export function transportsText({ matchedTransportNumbers, source }: BillingJournalRow): string {
  const numbers = matchedTransportNumbers.length > 0 ? matchedTransportNumbers : source.transportNumbers;
  return numbers.join(', ') || source.transportNumber;
}

export function ordersText({ orderNumber, source }: BillingJournalRow): string {
  return source.orderNumbers.filter(Boolean).join(', ') || orderNumber || source.orderNumber;
}

interface BreakdownLine extends Partial<Omit<BillingShare, 'transportNumber' | 'amount'>> {
  number: string;
  amount: number | null;
}

/** The price by transports, where there are several. The total only when the price is known. */
export function billingBreakdown(
  { source, matchedTransportNumbers }: BillingJournalRow,
  shares: readonly BillingShare[],
): { lines: BreakdownLine[]; total: number | null } | null {
  if (shares.length > 1) {
    const lines = shares.map(({ transportNumber, ...share }) => ({ number: transportNumber, ...share }));
    return { lines, total: shares.reduce((sum, { amount }) => sum + (amount ?? 0), 0) };
  }
  const transports = source.transportNumbers.length > 0 ? source.transportNumbers : matchedTransportNumbers;
  if (transports.length < 2) return null;
  return { lines: transports.map((number) => ({ number, amount: null })), total: null };
}

/** The journal leaves out senders that the day's jobs know. */
export function withSenders(rows: readonly BillingJournalRow[], jobs: readonly PickupJob[]): BillingJournalRow[] {
  const senders = new Map(jobs.map(({ id, data }) => [id, data.senderName]));
  return rows.map((row) => {
    const sender = row.sender ? '' : senders.get(row.jobId);
    return sender ? { ...row, sender } : row;
  });
}

/* --- Order --- */

export type BillingColumn =
  | 'date'
  | 'customer'
  | 'sender'
  | 'places'
  | 'weight'
  | 'volume'
  | 'chargeableWeight'
  | 'jobNumber'
  | 'transportNumber'
  | 'orderNumber'
  | 'amount'
  | 'status';

export function billingSortValue(row: BillingJournalRow, column: BillingColumn): string | number | null {
  switch (column) {
    case 'places':
    case 'weight':
    case 'volume':
    case 'chargeableWeight':
    case 'transportNumber':
      return row.source[column];
    case 'orderNumber':
      return row.orderNumber || row.source.orderNumber;
    case 'status':
      return billingStatusText(row);
    default:
      return row[column];
  }
}

/** Rows without a value stand last in both directions. */
export function sortBillingRows(
  rows: readonly BillingJournalRow[],
  column: BillingColumn,
  order: SortOrder,
): BillingJournalRow[] {
  const keyed = rows.map((row) => ({ row, key: billingSortValue(row, column) ?? '' }));
  const filled = keyed.filter(({ key }) => key !== '');
  const empty = keyed.filter(({ key }) => key === '');
  const sorted = sortBy(filled, ({ key }) => key, order, { numericRuns: true, lettersOnly: true });
  return [...sorted, ...empty].map(({ row }) => row);
}
