/*
 * Joins shipments to invoices by shipment number and keeps the delivered ones for which no АПП
 * status is found. Invoices are first indexed by normalised number, then each delivered shipment
 * is checked together with its invoices. The rows that remain give the table, and the totals are
 * derived from their count.
 */
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { cargoStatusKey } from '@/lib/cargo/cargoStatus';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { invoiceCargoNumbers } from '@/lib/documents/documentNumbers';
import { edoRawStatusForDoc, edoStatusForDoc } from '@/lib/documents/edoStatus';
import { stripCompanyForm } from '@/lib/format/names';
import { sortBy } from '@/lib/lists/sorting';
import { asText, firstText, type WireRecord } from '@/lib/wire/record';

export interface DeliveredWithoutAppRow {
  /**
   * The position among the delivered shipments, because numbers may be missing or repeat.
   */
  key: string;
  cargoNumber: string;
  customer: string;
  datePrih: string;
  dateVr: string;
  route: string;
  /** "" when no invoice names the shipment. */
  invoiceNumber: string;
  appStatusLabel: string;
}

export interface DeliveredWithoutAppReport {
  /** The latest delivered first. */
  rows: DeliveredWithoutAppRow[];
  deliveredTotal: number;
  withApp: number;
  withoutApp: number;
  /**
   * Counted among the rows without the act; a shipment with a status of its own and no invoice is
   * not in it.
   */
  noLinkedInvoice: number;
}

/** Delivered shipments whose acceptance act has no status, neither on their own row nor on any of their invoices. */
export function buildDeliveredWithoutAppReport(
  cargoRows: readonly Perevozka[],
  invoices: readonly WireRecord[],
): DeliveredWithoutAppReport {
  // One invoice may name several shipments and one shipment may stand on several invoices, hence a
  // list under each number. The Set is built after cargoNumberKey, so two spellings with the same
  // key add the invoice once.
  const invoicesByNumber = new Map<string, WireRecord[]>();
  for (const invoice of invoices) {
    for (const key of new Set(invoiceCargoNumbers(invoice).map(cargoNumberKey))) {
      const known = invoicesByNumber.get(key);
      if (known) known.push(invoice);
      else invoicesByNumber.set(key, [invoice]);
    }
  }
  const delivered = cargoRows.filter((row) => cargoStatusKey(row.State) === 'delivered');
  let noLinkedInvoice = 0;
  // An empty array drops the shipment from the rows, which is how it comes to count as signed. The
  // check has to come before noLinkedInvoice is raised.
  const rows = delivered.flatMap((row, index): DeliveredWithoutAppRow[] => {
    const number = asText(row.Number);
    const ofRow = invoicesByNumber.get(cargoNumberKey(number)) ?? [];
    if ([row, ...ofRow].some((document) => edoRawStatusForDoc(document, 'АПП'))) return [];
    // The first invoice in the order received supplies the number and the status label; without
    // one, the shipment itself supplies the label.
    const [invoice] = ofRow;
    if (!invoice) noLinkedInvoice += 1;
    return [
      {
        key: String(index),
        cargoNumber: number || '—',
        customer: stripCompanyForm(firstText(row, ['Customer', 'customer'])) || '—',
        datePrih: asText(row.DatePrih),
        dateVr: asText(row.DateVr),
        route: cargoRouteLabel(row),
        invoiceNumber: invoice ? firstText(invoice, ['Number', 'number', 'N']) : '',
        appStatusLabel: edoStatusForDoc(invoice ?? row, 'АПП').label,
      },
    ];
  });
  // The inner sort by number settles the order within one delivery date, as long as sortBy keeps
  // equal items in place. With 5 delivered and 3 rows left, withApp is 2.
  return {
    rows: sortBy(
      sortBy(rows, ({ cargoNumber }) => cargoNumber),
      ({ dateVr }) => dateVr,
      'desc',
    ),
    deliveredTotal: delivered.length,
    withApp: delivered.length - rows.length,
    withoutApp: rows.length,
    noLinkedInvoice,
  };
}
