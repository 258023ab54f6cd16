import { numberIdentity } from '@/lib/cargo/cargoNumber';
import { companyNameKey } from '@/lib/cargo/parties';
import { readDayMs } from '@/lib/wire/instants';
import { firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { documentInn } from './documentNumbers';
import { DOCUMENT_CUSTOMER_KEYS } from './documentSearch';
import { type EdoStatusInfo, edoStatusForDoc } from './edoStatus';

/** By tax number, else by name. Who names no customer may have any. */
export function haveSameCustomer(paper: WireRecord, other: WireRecord): boolean {
  const [inn, otherInn] = [documentInn(paper), documentInn(other)];
  if (inn && otherInn) return inn === otherInn;
  const [name, otherName] = [paper, other].map((row) => companyNameKey(firstText(row, DOCUMENT_CUSTOMER_KEYS)));
  return !name || !otherName || name === otherName;
}

/** `_invoiceReferenceDate` is a day near that of the invoice which the row means. */
const dayOf = (row: WireRecord) =>
  readDayMs(firstText(row, ['DateDoc', 'Date', 'date', 'Дата', '_invoiceReferenceDate']));

/**
 * Which of several invoices of one number a paper means. Numbers start anew each year and customers may have them alike:
 * the customer decides, then the nearest day. More than one is left only where nothing tells them apart.
 */
export function closestInvoices(paper: WireRecord, invoices: readonly WireRecord[]): readonly WireRecord[] {
  if (invoices.length < 2) return invoices;
  const ofCustomer = invoices.filter((invoice) => haveSameCustomer(paper, invoice));
  const day = dayOf(paper);
  if (day === null) return ofCustomer;
  const distances = ofCustomer.map((invoice) => Math.abs((dayOf(invoice) ?? Number.POSITIVE_INFINITY) - day));
  const nearest = Math.min(...distances);
  return ofCustomer.filter((_, place) => distances[place] === nearest);
}

/** A list of acts looks its invoices up here instead of walking them for every act. */
const invoicesByNumber = rememberObjects((invoices: readonly WireRecord[]) => {
  const byNumber = new Map<string, WireRecord[]>();
  for (const invoice of invoices) {
    const number = numberIdentity(firstPresent(invoice, ['Number', 'number', 'Номер', 'N', 'numberDoc']));
    if (!number) continue;
    const alike = byNumber.get(number);
    if (alike) alike.push(invoice);
    else byNumber.set(number, [invoice]);
  }
  return byNumber;
});

/** The invoice that a UPD belongs to, if it is among the loaded ones. */
export function findActInvoice(act: WireRecord, invoices: readonly WireRecord[] | null | undefined): WireRecord | null {
  const number = numberIdentity(firstPresent(act, ['Invoice', 'invoice', 'Счёт', 'Счет']));
  const alike = (number && invoices && invoicesByNumber(invoices).get(number)) || [];
  return closestInvoices(act, alike)[0] ?? null;
}

/** The accounting system reports a UPD's status on its invoice. */
export function actEdoStatus(act: WireRecord, invoices: readonly WireRecord[] | null | undefined): EdoStatusInfo {
  return edoStatusForDoc(findActInvoice(act, invoices) ?? act, 'УПД');
}
