import type { AuthRecord } from '@/lib/accounts/types';
import { fetchCargoRow } from '@/lib/cargo/cargoDetail';
import { canonicalCargoNumber, sameCargoNumber } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { toDocumentDateParam } from '@/lib/documents/documentDate';
import { documentNumbersEqual, firstCargoNumberOfInvoice, invoiceCargoKeys } from '@/lib/documents/documentNumbers';
import { DOC_TYPE_METHODS } from '@/lib/download/documentDownload';
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';
import { BILL_NUMBER_KEYS } from '@/lib/payments/shipmentPayments';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { documentDate, documentNumber } from '../documentRows';

/** By its shipment. */
interface CargoPaper extends DocumentDownloadRequest {
  /** An invoice or a UPD by its own number and day: the shipment may have several, and hands out one. */
  itself?: DocumentDownloadRequest;
}

/** How to ask for a paper, or why nobody can. */
export type Downloadable = CargoPaper | { missing: string };

const methodOf = (type: string): string => DOC_TYPE_METHODS[type] ?? type;

/** Which invoice and which UPD a shipment hands out, its row tells. */
const NAMED_IN: Record<string, readonly string[]> = { Счет: BILL_NUMBER_KEYS, Акт: ['UPD', 'upd'] };

/** `listed` are the papers of its kind on the screen: there may be another one for the shipment. */
function cargoPaper(
  paper: WireRecord,
  type: string,
  ownType: string,
  listed: readonly WireRecord[],
): CargoPaper | null {
  const metod = methodOf(type);
  const [cargoKey] = invoiceCargoKeys(paper);
  const byCargo = cargoKey ? { metod, number: canonicalCargoNumber(cargoKey) } : null;
  const number = documentNumber(paper);
  const dateDoc = toDocumentDateParam(documentDate(paper));
  // Its own shipment opens a paper by its number alone.
  if (type !== ownType || !number || !dateDoc) return byCargo;

  const itself = { metod, number, dateDoc };
  const isOneOfSeveral = listed.some(
    (other) => documentNumber(other) !== number && invoiceCargoKeys(other).some((key) => key === cargoKey),
  );
  return byCargo && !isOneOfSeveral ? { ...byCargo, itself } : itself;
}

/** The register of an invoice goes by the invoice, the papers of its shipment by the first shipment that it names. */
export function invoicePaper(invoice: WireRecord, type: string, invoices: readonly WireRecord[] = []): Downloadable {
  const number = documentNumber(invoice);
  if (type === 'Реестр') {
    const dateDoc = toDocumentDateParam(documentDate(invoice));
    if (!number) return { missing: 'Номер счёта не найден' };
    return dateDoc ? { metod: methodOf(type), number, dateDoc } : { missing: 'Дата счёта не найдена' };
  }
  if (type === 'СЧЕТ' && number && !firstCargoNumberOfInvoice(invoice)) return { metod: methodOf(type), number };
  return cargoPaper(invoice, type, 'СЧЕТ', invoices) ?? { missing: 'Номер перевозки не найден в счёте' };
}

export function actPaper(act: WireRecord, type: string, acts: readonly WireRecord[] = []): Downloadable {
  return cargoPaper(act, type, 'УПД', acts) ?? { missing: 'Номер перевозки не найден в УПД' };
}

/** The shipment tells whether it would hand out this paper or another one; it is asked unless it stands in the list. */
export async function paperRequest(
  auth: AuthRecord,
  { itself, ...byCargo }: CargoPaper,
  cargoRows: readonly Perevozka[] = [],
): Promise<DocumentDownloadRequest> {
  if (!itself) return byCargo;
  const listed = cargoRows.find((row) => sameCargoNumber(row.Number, byCargo.number));
  const cargo = listed ?? (await fetchCargoRow(auth, byCargo.number));
  if (!cargo) return itself;
  const named = firstText(cargo, NAMED_IN[byCargo.metod] ?? []);
  return !named || documentNumbersEqual(named, itself.number) ? byCargo : itself;
}
