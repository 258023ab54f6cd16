/*
 * Joins the sum of an invoice, how far it is paid and what `transportOfDocument` finds in the
 * cargo into one object; a later spread wins over an earlier field.
 */
import { invoiceSum } from '@/lib/payments/invoiceFields';
import type { WireRecord } from '@/lib/wire/record';
import { type DocumentView, transportOfDocument } from '../documentRows';
import type { DocumentCargo } from '../documentTabs';
import { type InvoicePayment, invoicePayment } from './invoicePayment';

export type InvoiceView = DocumentView & InvoicePayment;

export function invoiceView(invoice: WireRecord, cargo: DocumentCargo): InvoiceView {
  return {
    sum: invoiceSum(invoice),
    ...invoicePayment(invoice, cargo.cargoPayments),
    ...transportOfDocument(invoice, cargo),
  };
}
