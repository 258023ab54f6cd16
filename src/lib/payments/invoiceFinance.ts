import { sumOf } from '@/lib/lists/sumOf';
import type { WireRecord } from '@/lib/wire/record';
import { firstStrictAmount, invoiceExplicitBalance, invoiceSum, paymentStatusSourceText } from './invoiceFields';
import { classifyPaymentText, type PaymentStatusKey, paymentStatusFromSums } from './paymentText';
import { paymentsOfInvoice, type ShipmentPayments } from './shipmentPayments';

/** Roubles, never negative. */
export interface FinanceFigures {
  sum: number;
  paid: number;
  balance: number;
}

/** An invoice and what the list of shipments knows of it. Without that the invoice speaks for itself. */
type InvoiceArguments = [invoice: WireRecord, payments?: ShipmentPayments | null];

const STATUS_OF_SUMS: Record<string, PaymentStatusKey> = {
  Оплачен: 'paid',
  'Оплачен частично': 'partial',
  'Не оплачен': 'unpaid',
};

const PAID_KEYS = `Sum_paid SumPaid sum_paid sumPaid SumPay PaidSum Оплачено SumPayment PaidAmount`.split(' ');

const ownStatus = (invoice: WireRecord): PaymentStatusKey => classifyPaymentText(paymentStatusSourceText(invoice));

/** The invoice itself says how much of it is paid: its shipments change nothing about that. */
export function tellsItsPayment(invoice: WireRecord): boolean {
  const hasAmount = invoiceExplicitBalance(invoice) !== null || firstStrictAmount(invoice, PAID_KEYS) !== null;
  return hasAmount || !['partial', 'unknown'].includes(ownStatus(invoice));
}

/** The text that tells how far the invoice is paid: its own, else that of its shipments; "" when none has one. */
export function invoicePaymentText(...[invoice, payments]: InvoiceArguments): string {
  const told = paymentsOfInvoice(invoice, payments);
  return paymentStatusSourceText(invoice) || (told?.find(({ stateBill }) => stateBill)?.stateBill ?? '');
}

/** Null while nobody knows. */
function statedPaidAmount(sum: number, ...[invoice, payments]: InvoiceArguments): number | null {
  const stated = firstStrictAmount(invoice, PAID_KEYS);
  if (stated !== null) return stated;
  const status = ownStatus(invoice);
  if (status === 'paid') return sum;
  if (status === 'unpaid' || status === 'cancelled') return 0;
  const told = paymentsOfInvoice(invoice, payments);
  const paid = told && sumOf(told, (payment) => payment.paid);
  // One that is called partly paid is not paid by what its shipments have cost besides.
  if (status === 'partial') return paid && paid < sum ? paid : 0;
  // Who names the invoice knows the state of all of it. Others tell of themselves, and their amounts count first.
  const isNamed = told?.some(({ billNumber }) => billNumber) ?? false;
  const isCalledPaid = classifyPaymentText(invoicePaymentText(invoice, payments)) === 'paid';
  return isCalledPaid && (isNamed || paid === 0) ? sum : paid;
}

/** Nobody can tell whether the invoice is paid: it says nothing of it, and neither do its shipments. */
export function isPaymentUnknown(...[invoice, payments]: InvoiceArguments): boolean {
  return invoiceExplicitBalance(invoice) === null && statedPaidAmount(0, invoice, payments) === null;
}

/** Of an invoice whose payment is unknown nothing is paid and nothing due. */
export function invoiceFinanceFigures(...[invoice, payments]: InvoiceArguments): FinanceFigures {
  const sum = invoiceSum(invoice);
  const balance = invoiceExplicitBalance(invoice);
  if (balance !== null && sum > 0) return { sum, paid: Math.max(0, sum - balance), balance };
  const stated = statedPaidAmount(sum, invoice, payments);
  if (stated === null) return { sum, paid: 0, balance: 0 };
  const paid = Math.min(sum, stated);
  return { sum, paid, balance: sum - paid };
}

export function invoicePaidAmount(...invoice: InvoiceArguments): number {
  return invoiceFinanceFigures(...invoice).paid;
}

/** It is called partly paid, and nobody says how much of it. */
export function isPaidPartUnknown(...invoice: InvoiceArguments): boolean {
  const isPartly = classifyPaymentText(invoicePaymentText(...invoice)) === 'partial';
  return isPartly && !tellsItsPayment(invoice[0]) && invoicePaidAmount(...invoice) === 0;
}

/** What is still due. A balance on the invoice counts even when its sum is unknown. */
export function invoiceBalance(...invoice: InvoiceArguments): number {
  return invoiceExplicitBalance(invoice[0]) ?? invoiceFinanceFigures(...invoice).balance;
}

/** A cancelling text always wins; then the sums decide when there are any, else the text. */
export function invoicePaymentStatus(
  invoice: WireRecord | null | undefined,
  payments?: ShipmentPayments | null,
): PaymentStatusKey {
  if (!invoice) return 'unknown';
  const text = invoicePaymentText(invoice, payments);
  const key = classifyPaymentText(text);
  if (key === 'cancelled' || isPaymentUnknown(invoice, payments)) return key;
  const { sum, paid, balance } = invoiceFinanceFigures(invoice, payments);
  const status = STATUS_OF_SUMS[paymentStatusFromSums(text, sum, paid, balance)] ?? key;
  return status === 'unpaid' && isPaidPartUnknown(invoice, payments) ? 'partial' : status;
}

export function isInvoiceUnpaid(...invoice: InvoiceArguments): boolean {
  return invoicePaymentStatus(...invoice) === 'unpaid';
}

/** Nobody is asked to pay an invoice that calls itself paid, even where its sums say otherwise. */
export function isInvoicePayableByQr(...invoice: InvoiceArguments): boolean {
  if (ownStatus(invoice[0]) === 'paid') return false;
  const status = invoicePaymentStatus(...invoice);
  return status !== 'paid' && status !== 'cancelled' && invoiceBalance(...invoice) > 0;
}
