import { cargoNumberKey, formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { findActInvoice } from '@/lib/documents/actInvoice';
import { firstCargoNumberOfInvoice, invoiceCargoNumbers } from '@/lib/documents/documentNumbers';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { normalizePaymentStatusText } from '@/lib/payments/paymentText';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { type DocumentView, transportOfDocument } from '../documentRows';
import type { DocumentCargo } from '../documentTabs';
import { invoiceView } from '../invoices/invoiceView';

/** How many of the UPD each invoice has. */
export function countByInvoice(
  acts: readonly WireRecord[],
  invoices: readonly WireRecord[],
): ReadonlyMap<WireRecord, number> {
  const counts = new Map<WireRecord, number>();
  for (const act of acts) {
    const invoice = findActInvoice(act, invoices);
    if (invoice) counts.set(invoice, (counts.get(invoice) ?? 0) + 1);
  }
  return counts;
}

/** Another UPD of the invoice may lie outside the period: the invoice then names shipments that this one doesn't. */
function coversInvoice(act: WireRecord, invoice: WireRecord): boolean {
  const own = new Set(invoiceCargoNumbers(act).map(cargoNumberKey));
  return own.size === 0 || invoiceCargoNumbers(invoice).every((number) => own.has(cargoNumberKey(number)));
}

/**
 * The invoice of a UPD tells what is paid, and the sum where it has no other UPD. What travelled is told by the UPD, by
 * the invoice only where the UPD names no shipment.
 */
export function actView(
  act: WireRecord,
  invoices: readonly WireRecord[],
  cargo: DocumentCargo,
  actsOf: ReadonlyMap<WireRecord, number>,
): DocumentView {
  const invoice = findActInvoice(act, invoices);
  const { sum, payState } = invoice ? invoiceView(invoice, cargo) : { sum: 0, payState: '' };
  const { deliveryStatus, route } = transportOfDocument(firstCargoNumberOfInvoice(act) ? act : (invoice ?? act), cargo);
  const isOnlyOne = invoice !== null && (actsOf.get(invoice) ?? 0) < 2 && coversInvoice(act, invoice);
  const invoiceNumber = firstText(act, ['Invoice', 'invoice', 'Счёт', 'Счет']);
  return {
    status: normalizePaymentStatusText(payState),
    deliveryStatus,
    route: route || (invoiceNumber && `Сч. ${formatCargoNumber(invoiceNumber)}`),
    sum: (isOnlyOne && sum) || invoiceSum(act),
  };
}
