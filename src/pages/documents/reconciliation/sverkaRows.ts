import type { DateRange } from '@/lib/dates/periods';
import { toDocumentDateParam, toIsoDate } from '@/lib/documents/documentDate';
import { matchesEdoStatusFilter } from '@/lib/documents/edoStatus';
import type { Sverka } from '@/lib/documents/papers';
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';

interface SverkaChoices {
  /** "" for all customers. */
  customer: string;
  /** Labels of the exchange; an empty set is no filter. */
  edoStatuses: ReadonlySet<string>;
  period: DateRange;
}

export function selectSverki(acts: readonly Sverka[], { customer, edoStatuses, period }: SverkaChoices): Sverka[] {
  return acts.filter(
    (act) =>
      (!customer || act.customerName === customer) &&
      matchesEdoStatusFilter(act, edoStatuses) &&
      // An act that has no date yet belongs to every period.
      (!act.docDate || isWithin(toIsoDate(act.docDate), period)),
  );
}

function isWithin(day: string, { dateFrom, dateTo }: DateRange): boolean {
  return day >= dateFrom && day <= dateTo;
}

/** What to ask for the act's file; null while the act has no number or date. */
export function sverkaFile({ docNumber: number, docDate }: Sverka): DocumentDownloadRequest | null {
  const dateDoc = toDocumentDateParam(docDate);
  return number && dateDoc ? { metod: 'АктСверки', number, dateDoc } : null;
}
