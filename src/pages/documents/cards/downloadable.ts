import { canonicalCargoNumber } from '@/lib/cargo/cargoNumber';
import { toDocumentDateParam } from '@/lib/documents/documentDate';
import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { DOC_TYPE_METHODS } from '@/lib/download/documentDownload';
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';
import type { WireRecord } from '@/lib/wire/record';
import { invoiceFacts } from './documentFacts';

/** How to ask for a paper, or why nobody can. */
export type Downloadable = DocumentDownloadRequest | { missing: string };

const methodOf = (type: string): string => DOC_TYPE_METHODS[type] ?? type;

/** The register of an invoice goes by the invoice, the papers of its shipment by the first shipment that it names. */
export function invoicePaper(invoice: WireRecord, type: string): Downloadable {
  const { number, date } = invoiceFacts(invoice);
  const metod = methodOf(type);
  if (type === 'Реестр') {
    const dateDoc = toDocumentDateParam(date);
    if (!number) return { missing: 'Номер счёта не найден' };
    return dateDoc ? { metod, number, dateDoc } : { missing: 'Дата счёта не найдена' };
  }
  const cargoNumber = firstCargoNumberOfInvoice(invoice);
  if (cargoNumber) return { metod, number: canonicalCargoNumber(cargoNumber) };
  return type === 'СЧЕТ' && number ? { metod, number } : { missing: 'Номер перевозки не найден в счёте' };
}

export function actPaper(act: WireRecord, type: string): Downloadable {
  const cargoNumber = firstCargoNumberOfInvoice(act);
  return cargoNumber
    ? { metod: methodOf(type), number: canonicalCargoNumber(cargoNumber) }
    : { missing: 'Номер перевозки не найден в УПД' };
}
