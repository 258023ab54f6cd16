import { type CargoTotals, cargoTotals } from '@/lib/cargo/list/totals';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { sumOf } from '@/lib/lists/sumOf';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { mapByCargoNumber } from './cargoLookups';
import { compareDateKeys, dateSortKey } from './documentDate';
import { invoiceCargoKeys, rowCargoNumber } from './documentNumbers';
import { DOCUMENT_CUSTOMER_KEYS } from './documentSearch';

export interface CustomerGroup {
  customer: string;
  items: WireRecord[];
  sum: number;
}

/** Roubles and number of the documents, and what their shipments amount to. */
export type DocumentsSummary = CargoTotals;

const cargoByNumber = rememberObjects((rows: readonly Perevozka[]) =>
  mapByCargoNumber(rows, (row): Perevozka => row, rowCargoNumber),
);

/** The places, weights and volume of all shipments that the documents mention, each shipment once. */
export function cargoTotalsOfDocuments(
  documents: readonly WireRecord[],
  cargoRows: readonly Perevozka[],
): Pick<CargoTotals, 'mest' | 'pw' | 'w' | 'vol'> {
  // Before the shipments have come, reading thousands of papers for their numbers would find nothing.
  if (cargoRows.length === 0) return { mest: 0, pw: 0, w: 0, vol: 0 };
  const known = cargoByNumber(cargoRows);
  const mentioned = new Set<Perevozka>();
  for (const document of documents) {
    for (const key of invoiceCargoKeys(document)) {
      const cargo = known.get(key);
      if (cargo) mentioned.add(cargo);
    }
  }
  const { mest, pw, w, vol } = cargoTotals([...mentioned]);
  return { mest, pw, w, vol };
}

export function summarizeInvoices(invoices: readonly WireRecord[], cargoRows: readonly Perevozka[]): DocumentsSummary {
  return { sum: sumOf(invoices, invoiceSum), count: invoices.length, ...cargoTotalsOfDocuments(invoices, cargoRows) };
}

export function summarizeActs(acts: readonly WireRecord[], cargoRows: readonly Perevozka[]): DocumentsSummary {
  return summarizeInvoices(acts, cargoRows);
}

/** One group per customer name, in the order in which the names come. */
export function groupInvoicesByCustomer(invoices: readonly WireRecord[]): CustomerGroup[] {
  const groups = new Map<string, CustomerGroup>();
  for (const invoice of invoices) {
    const customer = firstText(invoice, DOCUMENT_CUSTOMER_KEYS) || '—';
    const group = groups.get(customer) ?? { customer, items: [], sum: 0 };
    group.items.push(invoice);
    group.sum += invoiceSum(invoice);
    groups.set(customer, group);
  }
  return [...groups.values()];
}

/** One shipment of the EDO tab and an invoice that names it. */
export interface InvoiceCargoCard {
  cargoNumber: string;
  invoice: WireRecord;
  cargo: Perevozka | null;
}

/** A card for each shipment of each invoice, the latest first: a later bill for storage must not hide the first one. */
export function buildInvoiceCargoCards(
  invoices: readonly WireRecord[],
  cargoRows: readonly Perevozka[],
): InvoiceCargoCard[] {
  const known = cargoByNumber(cargoRows);
  const cards = invoices.flatMap((invoice) => {
    const numbers = invoiceCargoKeys(invoice);
    const shipments = numbers.filter((number) => known.has(number));
    // A number that is no shipment's may be that of a contract.
    return (shipments.length > 0 ? shipments : numbers).map((cargoNumber) => {
      const cargo = known.get(cargoNumber) ?? null;
      const date = dateSortKey(cargo?.DatePrih || firstPresent(invoice, ['DateDoc', 'Date']));
      return { cargoNumber, invoice, cargo, date };
    });
  });
  return cards.sort((one, other) => compareDateKeys(other.date, one.date)).map(({ date: _, ...card }) => card);
}
