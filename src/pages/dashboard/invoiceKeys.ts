import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { DOCUMENT_NUMBER_KEYS } from '@/lib/documents/documentSearch';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { firstText, type WireRecord } from '@/lib/wire/record';

/** By invoice number and shipment: a new answer may bring the invoices in another order. */
export function invoiceKeys(invoices: readonly WireRecord[]): (invoice: WireRecord) => string {
  return uniqueKeys(
    invoices,
    (invoice) => `${firstText(invoice, DOCUMENT_NUMBER_KEYS)}-${firstCargoNumberOfInvoice(invoice) ?? ''}`,
  );
}
