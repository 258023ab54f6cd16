import { cargoNumberKey, numberIdentity, splitCargoNumberTokens } from '@/lib/cargo/cargoNumber';
import { innDigits } from '@/lib/cargo/parties';
import { parseAmount } from '@/lib/payments/amounts';
import { asText, firstNonEmptyText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';

/** The form in which tax numbers are compared. */
export const normalizeInn = innDigits;

/** Amounts of documents and sendings are read like those of invoices. */
export const parseCommaNumber = parseAmount;

const CUSTOMER_INN_KEYS =
  'INN Inn inn ЗаказчикИНН CustomerINN CustomerInn customerInn INNCustomer InnCustomer КонтрагентИНН'.split(' ');
const SENDER_INN_KEYS = `SenderINN senderINN SenderInn senderInn INNSender InnSender ОтправительИНН ИННОтправителя
  ИННОтправитель INN_SENDER`.split(/\s+/);
const RECEIVER_INN_KEYS = `ReceiverINN receiverINN ReceiverInn receiverInn INNReceiver InnReceiver ПолучательИНН
  ИННПолучателя ИННПолучатель INN_RECEIVER`.split(/\s+/);
const DOCUMENT_INN_KEYS = [...CUSTOMER_INN_KEYS, 'ПолучательИНН'];

export function innInSet(inns: ReadonlySet<string> | null | undefined, inn: unknown): boolean {
  return inns?.has(innDigits(inn)) ?? false;
}

/** The tax number of a document's customer. */
export function documentInn(row: WireRecord): string {
  return innDigits(firstPresent(row, DOCUMENT_INN_KEYS));
}

/** The tax numbers of the customer, the sender and the receiver, as far as the row names them. */
export function documentPartyInns(row: WireRecord): string[] {
  const inns = [CUSTOMER_INN_KEYS, SENDER_INN_KEYS, RECEIVER_INN_KEYS].map((keys) => firstNonEmptyText(row, keys));
  return [...new Set(inns.filter(Boolean).map(innDigits))];
}

/** An empty number equals none; `sameCargoNumber` sees that differently. */
export function documentNumbersEqual(first: unknown, second: unknown): boolean {
  const identity = numberIdentity(first);
  return identity !== '' && identity === numberIdentity(second);
}

/** The lines of a document, which may come as a list, as one line or as its text. */
export function invoiceLines(invoice: unknown): WireRecord[] {
  if (!isRecord(invoice)) return [];
  for (const key of ['List', 'list', 'Строки', 'Items', 'items']) {
    const lines = invoice[key];
    if (Array.isArray(lines)) return lines.filter(isRecord);
    if (isRecord(lines)) return [lines];
    if (typeof lines === 'string' && lines.trim()) return [{ Operation: lines.trim() }];
  }
  return [];
}

export function cargoNumbersInText(value: unknown): string[] {
  const text = asText(value);
  // Most texts name none.
  if (!/\d{4}/.test(text)) return [];
  return splitCargoNumberTokens(text)
    .filter(({ type }) => type === 'cargo')
    .map((token) => token.value);
}

const LINE_KEYS = `Operation Name Description Comment Содержание Номенклатура
  Number number Номер НомерПеревозки CargoNumber cargoNumber Perevozka Перевозка`.split(/\s+/);
const OWN_NUMBER_KEYS = ['CargoNumber', 'NumberCargo', 'Perevozka', 'НомерПеревозки', 'Cargo'];

/** Most of the fields are missing in most rows: of 17,000 invoices each is looked at fifteen times. */
function numbersIn(row: WireRecord, keys: readonly string[]): string[] {
  const numbers: string[] = [];
  for (const key of keys) {
    const value = row[key];
    if (value !== undefined && value !== null) numbers.push(...cargoNumbersInText(value));
  }
  return numbers;
}

/** Every cargo number that an invoice or a UPD mentions, in order; one cargo may come in two spellings. */
export const invoiceCargoNumbers = rememberObjects((invoice: WireRecord): readonly string[] => {
  const inLines = invoiceLines(invoice).flatMap((line) => numbersIn(line, LINE_KEYS));
  return [...new Set([...inLines, ...numbersIn(invoice, OWN_NUMBER_KEYS)])];
});

/** The same by `cargoNumberKey`: each shipment once. */
export const invoiceCargoKeys = rememberObjects((invoice: WireRecord): readonly string[] => [
  ...new Set(invoiceCargoNumbers(invoice).map(cargoNumberKey)),
]);

export function firstCargoNumberOfInvoice(invoice: WireRecord): string | null {
  return invoiceCargoNumbers(invoice)[0] ?? null;
}

export function lineCargoNumber(line: unknown): string | null {
  return (isRecord(line) && numbersIn(line, LINE_KEYS)[0]) || null;
}

const ROW_NUMBER_KEYS = ['Number', 'number', 'Номер', 'НомерПеревозки', 'CargoNumber', 'NumberPerevozki'];

/** The row's own number without the long form's prefix. */
export function rowCargoNumber(row: WireRecord): string {
  return firstText(row, ROW_NUMBER_KEYS)
    .replace(/^0000-/, '')
    .trim();
}
