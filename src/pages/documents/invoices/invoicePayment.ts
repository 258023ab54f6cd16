import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { invoiceExplicitBalance, paymentStatusSourceText } from '@/lib/payments/invoiceFields';
import {
  invoiceBalance,
  invoicePaidAmount,
  invoicePaymentStatus,
  isPaidPartUnknown,
} from '@/lib/payments/invoiceFinance';
import { PAYMENT_STATUS_TEXTS } from '@/lib/payments/paymentText';
import type { WireRecord } from '@/lib/wire/record';
import type { DocumentCargo } from '../documentTabs';

/** What shipments tell of the payment of their invoices. Without it an invoice speaks for itself. */
export type PaymentSources = Partial<
  Pick<DocumentCargo, 'perevozkiKnown' | 'cargoSumPaidByNumber' | 'cargoStateBillByNumber'>
>;

export interface InvoicePayment {
  /** Undefined while nobody knows, like `balance`. */
  paid: number | undefined;
  balance: number | undefined;
  /** How far it is paid, as lists word it; "" while nobody knows. */
  status: string;
  /** The status, else the accounting system's own words: they colour what is due. */
  payState: string;
}

const UNKNOWN_PAYMENT: InvoicePayment = { paid: undefined, balance: undefined, status: '', payState: '' };

/**
 * How far an invoice is paid: the one answer of its card, the tables and the payment by QR. Where it says nothing itself
 * its shipments decide; as long as these are missing, it is not unpaid.
 */
export function invoicePayment(invoice: WireRecord, payments: PaymentSources): InvoicePayment {
  const { cargoSumPaidByNumber: paidByNumber, cargoStateBillByNumber: billByNumber } = payments;
  const known = [invoice, paidByNumber, firstCargoNumberOfInvoice, billByNumber] as const;
  const paid = invoicePaidAmount(...known);
  const text = paymentStatusSourceText(invoice, billByNumber, firstCargoNumberOfInvoice);
  const status = PAYMENT_STATUS_TEXTS[invoicePaymentStatus(...known)];
  if (isPaidPartUnknown(...known)) return { ...UNKNOWN_PAYMENT, status, payState: status };
  const isKnown = payments.perevozkiKnown || paid !== 0 || text !== '' || invoiceExplicitBalance(invoice) !== null;
  if (!isKnown) return UNKNOWN_PAYMENT;
  return { paid, balance: invoiceBalance(...known), status, payState: status || text };
}
