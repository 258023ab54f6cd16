import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { findActInvoice } from '@/lib/documents/documentNumbers';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { normalizePaymentStatusText } from '@/lib/payments/paymentText';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { type DocumentView, transportOfDocument } from '../documentRows';
import type { DocumentCargo } from '../documentTabs';
import { invoiceView } from '../invoices/invoiceView';

/** The invoice of a UPD tells what is paid and names the shipment; where it is not loaded, the UPD speaks for itself. */
export function actView(act: WireRecord, invoices: readonly WireRecord[], cargo: DocumentCargo): DocumentView {
  const invoice = findActInvoice(act, invoices);
  const { state, route, sum, payState } = invoice
    ? invoiceView(invoice, cargo)
    : { ...transportOfDocument(act, cargo), sum: 0, payState: '' };
  const invoiceNumber = firstText(act, ['Invoice', 'invoice', 'Счёт', 'Счет']);
  return {
    status: normalizePaymentStatusText(payState),
    state,
    route: route || (invoiceNumber && `Сч. ${formatCargoNumber(invoiceNumber)}`),
    sum: sum || invoiceSum(act),
  };
}
