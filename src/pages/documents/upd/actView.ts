import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { findActInvoice } from '@/lib/documents/actInvoice';
import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { normalizePaymentStatusText } from '@/lib/payments/paymentText';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { type DocumentView, transportOfDocument } from '../documentRows';
import type { DocumentCargo } from '../documentTabs';
import { invoiceView } from '../invoices/invoiceView';

/** A UPD that has no sum costs what its invoice does: in its row, on its card and in the totals. */
export function withSum(act: WireRecord, invoices: readonly WireRecord[]): WireRecord {
  const invoice = invoiceSum(act) > 0 ? null : findActInvoice(act, invoices);
  return invoice ? { ...act, SumDoc: invoiceSum(invoice) } : act;
}

/** The invoice of a UPD tells what is paid, and what travelled where the UPD names no shipment. */
export function actView(act: WireRecord, invoices: readonly WireRecord[], cargo: DocumentCargo): DocumentView {
  const invoice = findActInvoice(act, invoices);
  const { deliveryStatus, route } = transportOfDocument(firstCargoNumberOfInvoice(act) ? act : (invoice ?? act), cargo);
  const invoiceNumber = firstText(act, ['Invoice', 'invoice', 'Счёт', 'Счет']);
  return {
    status: normalizePaymentStatusText(invoice ? invoiceView(invoice, cargo).payState : ''),
    deliveryStatus,
    route: route || (invoiceNumber && !cargo.perevozkiLoading ? `Сч. ${formatCargoNumber(invoiceNumber)}` : ''),
    sum: invoiceSum(act),
  };
}
