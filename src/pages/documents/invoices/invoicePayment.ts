import {
  invoiceBalance,
  invoicePaidAmount,
  invoicePaymentStatus,
  invoicePaymentText,
  isPaidPartUnknown,
  isPaymentUnknown,
} from '@/lib/payments/invoiceFinance';
import { PAYMENT_STATUS_TEXTS } from '@/lib/payments/paymentText';
import type { ShipmentPayments } from '@/lib/payments/shipmentPayments';
import type { WireRecord } from '@/lib/wire/record';

export interface InvoicePayment {
  /** Undefined while nobody knows and once the invoice is cancelled, like `balance`. */
  paid: number | undefined;
  balance: number | undefined;
  /** How far it is paid, as lists word it; "" while nobody knows. */
  status: string;
  /** The status, else the accounting system's own words: they colour what is due. */
  payState: string;
}

/** How far an invoice is paid: the one answer of its card, the tables and the payment by QR. */
export function invoicePayment(invoice: WireRecord, payments?: ShipmentPayments): InvoicePayment {
  const key = invoicePaymentStatus(invoice, payments);
  const status = PAYMENT_STATUS_TEXTS[key];
  const payState = status || invoicePaymentText(invoice, payments);
  if (key === 'cancelled' || isPaymentUnknown(invoice, payments) || isPaidPartUnknown(invoice, payments)) {
    return { paid: undefined, balance: undefined, status, payState };
  }
  const [paid, balance] = [invoicePaidAmount(invoice, payments), invoiceBalance(invoice, payments)];
  return { paid, balance, status, payState };
}
