import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { invoiceExplicitBalance, paymentStatusSourceText } from '@/lib/payments/invoiceFields';
import { invoiceBalance, invoiceFinanceFigures } from '@/lib/payments/invoiceFinance';
import { paymentStatusFromSums } from '@/lib/payments/paymentText';
import type { WireRecord } from '@/lib/wire/record';
import { type DocumentView, transportOfDocument } from '../documentRows';
import type { DocumentCargo } from '../documentTabs';

export interface InvoiceView extends DocumentView {
  /** Undefined while nobody knows. */
  paid: number | undefined;
  balance: number | undefined;
  /** The status, else the accounting system's own words: they colour what is due. */
  payState: string;
}

const UNKNOWN_PAYMENT = { paid: undefined, balance: undefined, status: '', payState: '' };

/**
 * The sums decide how far an invoice is paid; without sums it has no status. Where the invoice itself says nothing of its
 * payment, its shipment decides: as long as that is missing, the invoice is not unpaid.
 */
export function invoiceView(invoice: WireRecord, cargo: DocumentCargo): InvoiceView {
  const { cargoSumPaidByNumber: paidByNumber, cargoStateBillByNumber: billByNumber } = cargo;
  const { sum, paid } = invoiceFinanceFigures(invoice, paidByNumber, firstCargoNumberOfInvoice, billByNumber);
  const balance = invoiceBalance(invoice, paidByNumber, firstCargoNumberOfInvoice, billByNumber);
  const text = paymentStatusSourceText(invoice, billByNumber, firstCargoNumberOfInvoice);
  const status = paymentStatusFromSums(text, sum, paid, balance);
  const isKnown = cargo.perevozkiKnown || paid !== 0 || text !== '' || invoiceExplicitBalance(invoice) !== null;
  const payment = isKnown ? { paid, balance, status, payState: status || text } : UNKNOWN_PAYMENT;
  return { sum, ...payment, ...transportOfDocument(invoice, cargo) };
}
