import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { CargoNumberMap } from '@/lib/documents/cargoLookups';
import { invoiceCargoNumbers } from '@/lib/documents/documentNumbers';
import type { WireRecord } from '@/lib/wire/record';
import {
  type CargoNumberGetter,
  firstStrictAmount,
  invoiceExplicitBalance,
  invoiceSum,
  paidForCargo,
  paymentStatusSourceText,
} from './invoiceFields';
import { classifyPaymentText, type PaymentStatusKey, paymentStatusFromSums } from './paymentText';

/** Roubles, never negative. */
export interface FinanceFigures {
  sum: number;
  paid: number;
  balance: number;
}

export interface PaymentStatusOptions {
  finance?: FinanceFigures | null;
  cargoStateBillByNumber?: CargoNumberMap<string> | null;
  getFirstCargoNumber?: CargoNumberGetter | null;
}

/** An invoice and what the list of shipments knows of it. Without the maps the invoice speaks for itself. */
type InvoiceArguments = [
  invoice: WireRecord,
  paidByNumber?: CargoNumberMap<number> | null,
  getCargoNumber?: CargoNumberGetter | null,
  stateBillByNumber?: CargoNumberMap<string> | null,
];

const STATUS_OF_SUMS: Record<string, PaymentStatusKey> = {
  Оплачен: 'paid',
  'Оплачен частично': 'partial',
  'Не оплачен': 'unpaid',
};

/** A cancelling text always wins; then the sums decide when there are any, else the text. */
export function resolvePaymentStatusKey(
  invoice: WireRecord | null | undefined,
  options: FinanceFigures | PaymentStatusOptions = {},
): PaymentStatusKey {
  const { finance, cargoStateBillByNumber, getFirstCargoNumber }: PaymentStatusOptions =
    'sum' in options ? { finance: options } : options;
  const text = invoice ? paymentStatusSourceText(invoice, cargoStateBillByNumber, getFirstCargoNumber) : '';
  const key = classifyPaymentText(text);
  if (key === 'cancelled' || !finance) return key;
  return STATUS_OF_SUMS[paymentStatusFromSums(text, finance.sum, finance.paid, finance.balance)] ?? key;
}

export function invoiceFinanceFigures(...[invoice, ...cargoData]: InvoiceArguments): FinanceFigures {
  const sum = invoiceSum(invoice);
  const balance = invoiceExplicitBalance(invoice);
  if (balance !== null && sum > 0) return { sum, paid: Math.max(0, sum - balance), balance };
  const paid = Math.min(sum, statedPaidAmount(sum, invoice, ...cargoData));
  return { sum, paid, balance: sum - paid };
}

const PAID_KEYS = `Sum_paid SumPaid sum_paid sumPaid SumPay PaidSum Оплачено SumPayment PaidAmount`.split(' ');

const callsItselfPaid = (invoice: WireRecord): boolean => resolvePaymentStatusKey(invoice) === 'paid';

/** The invoice itself says how much of it is paid: its shipments change nothing about that. */
export function tellsItsPayment(invoice: WireRecord): boolean {
  const hasAmount = invoiceExplicitBalance(invoice) !== null || firstStrictAmount(invoice, PAID_KEYS) !== null;
  return hasAmount || callsItselfPaid(invoice);
}

/** The amount on the invoice; all of it when the invoice calls itself paid; else what its shipments tell. */
function statedPaidAmount(
  sum: number,
  ...[invoice, paidByNumber, getCargoNumber, stateBillByNumber]: InvoiceArguments
) {
  const stated = firstStrictAmount(invoice, PAID_KEYS);
  if (stated !== null) return stated;
  if (callsItselfPaid(invoice)) return sum;
  const paidForItsCargo = getCargoNumber ? paidForAllCargo(invoice, paidByNumber) : 0;
  if (paidForItsCargo > 0) return paidForItsCargo;
  const text = paymentStatusSourceText(invoice, stateBillByNumber, getCargoNumber);
  return classifyPaymentText(text) === 'paid' ? sum : 0;
}

/** An invoice may cover several shipments, and mention one of them in two spellings. */
function paidForAllCargo(invoice: WireRecord, paidByNumber: CargoNumberMap<number> | null | undefined): number {
  const keys = new Set(invoiceCargoNumbers(invoice).map(cargoNumberKey));
  return [...keys].reduce((total, key) => total + paidForCargo(paidByNumber, key), 0);
}

export function invoicePaidAmount(...invoice: InvoiceArguments): number {
  return invoiceFinanceFigures(...invoice).paid;
}

/** It is called partly paid, and nobody says how much of it. */
export function isPaidPartUnknown(...invoice: InvoiceArguments): boolean {
  const [row, , getCargoNumber, stateBillByNumber] = invoice;
  const text = paymentStatusSourceText(row, stateBillByNumber, getCargoNumber);
  return classifyPaymentText(text) === 'partial' && !tellsItsPayment(row) && invoicePaidAmount(...invoice) === 0;
}

/** The name under which the screens know it. */
export const invoicePaid = invoicePaidAmount;

/** What is still due. A balance on the invoice counts even when its sum is unknown. */
export function invoiceBalance(...invoice: InvoiceArguments): number {
  return invoiceExplicitBalance(invoice[0]) ?? invoiceFinanceFigures(...invoice).balance;
}

export function invoicePaymentStatus(
  invoice: WireRecord | null | undefined,
  paidByNumber?: CargoNumberMap<number> | null,
  getFirstCargoNumber?: CargoNumberGetter | null,
  cargoStateBillByNumber?: CargoNumberMap<string> | null,
): PaymentStatusKey {
  if (!invoice) return 'unknown';
  const known = [invoice, paidByNumber, getFirstCargoNumber, cargoStateBillByNumber] as const;
  const finance = invoiceFinanceFigures(...known);
  const status = resolvePaymentStatusKey(invoice, { finance, cargoStateBillByNumber, getFirstCargoNumber });
  return status === 'unpaid' && isPaidPartUnknown(...known) ? 'partial' : status;
}

export function isInvoiceUnpaid(...invoice: InvoiceArguments): boolean {
  return invoicePaymentStatus(...invoice) === 'unpaid';
}

/** Nobody is asked to pay an invoice that calls itself paid, even where its sums say otherwise. */
export function isInvoicePayableByQr(...invoice: InvoiceArguments): boolean {
  if (callsItselfPaid(invoice[0])) return false;
  const status = invoicePaymentStatus(...invoice);
  return status !== 'paid' && status !== 'cancelled' && invoiceBalance(...invoice) > 0;
}
