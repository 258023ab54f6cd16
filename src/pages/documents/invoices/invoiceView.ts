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

/** The sums decide how far an invoice is paid; without sums it has no status. */
export function invoiceView(invoice: WireRecord, cargo: DocumentCargo): InvoiceView {
  const { cargoSumPaidByNumber: paidByNumber, cargoStateBillByNumber: billByNumber } = cargo;
  const { sum, paid } = invoiceFinanceFigures(invoice, paidByNumber, firstCargoNumberOfInvoice, billByNumber);
  const balance = invoiceBalance(invoice, paidByNumber, firstCargoNumberOfInvoice, billByNumber);
  const text = paymentStatusSourceText(invoice, billByNumber, firstCargoNumberOfInvoice);
  const status = paymentStatusFromSums(text, sum, paid, balance);
  return { sum, paid, balance, status, payState: status || text, ...transportOfDocument(invoice, cargo) };
}

/**
 * The same while the shipments are on their way. Where the invoice itself says nothing of its payment, theirs decides:
 * until then it is not unpaid.
 */
export function invoiceViewWithoutCargo(invoice: WireRecord, view: InvoiceView): InvoiceView {
  const isStated =
    view.paid !== 0 || paymentStatusSourceText(invoice) !== '' || invoiceExplicitBalance(invoice) !== null;
  return isStated ? view : { ...view, status: '', payState: '', paid: undefined, balance: undefined };
}
