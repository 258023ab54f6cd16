import { asText, firstNonEmptyText, firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';

type Row = WireRecord | null | undefined;

/** A tax number without blanks and marks; a text without digits stays as it is. */
export function innDigits(value: unknown): string {
  const text = asText(value);
  return text.replace(/\D/g, '') || text;
}

const FORM_AT_START = /^(?:ооо|оао|зао|пао|ип|ao|llc)\s+/i;
const FORM_AT_END = /\s+(?:ооо|оао|зао|пао|ип|ao|llc)$/i;

const readNameKey = rememberTexts((name) =>
  name.replace(FORM_AT_START, '').replace(FORM_AT_END, '').replace(/["«»]/g, '').trim().toLowerCase(),
);

/** A company name for comparing: without legal form, quotes and capitals. */
export function companyNameKey(name: unknown): string {
  return readNameKey(asText(name));
}

const CUSTOMER_INN =
  'ЗаказчикИНН CustomerINN CustomerInn customerInn INNCustomer InnCustomer КонтрагентИНН INN Inn inn'.split(' ');
const SENDER_INN = ['ОтправительИНН', 'SenderINN', 'SenderInn', 'INNSender', 'InnSender'];
const RECEIVER_INN = ['ПолучательИНН', 'ReceiverINN', 'ReceiverInn', 'INNReceiver', 'InnReceiver'];
const CUSTOMER_NAME = `ЗаказчикНаименование Заказчик Customer customer Контрагент Contractor Organization
  ПлательщикНаименование PayerName`.split(/\s+/);
const SENDER_NAME = `ОтправительНаименование Отправитель ГрузоотправительНаименование Грузоотправитель Sender sender
  Shipper Consignor`.split(/\s+/);
const INN_WHEREVER = 'INN Inn inn CustomerINN CustomerInn customerInn INNCustomer InnCustomer ЗаказчикИНН'.split(' ');

export function rowCustomerInn(row: Row): string {
  return row ? innDigits(firstPresent(row, CUSTOMER_INN)) : '';
}

export function rowSenderInn(row: Row): string {
  return row ? innDigits(firstPresent(row, SENDER_INN)) : '';
}

export function rowReceiverInn(row: Row): string {
  return row ? innDigits(firstPresent(row, RECEIVER_INN)) : '';
}

export function rowCustomerName(row: Row): string {
  return row ? firstText(row, CUSTOMER_NAME) : '';
}

export function rowSenderName(row: Row): string {
  return row ? firstText(row, SENDER_NAME) : '';
}

/** The first tax number of the customer that is filled in. */
export function rowInnDigits(row: Row): string {
  return row ? innDigits(firstNonEmptyText(row, INN_WHEREVER)) : '';
}

/** The row's own tax number as written; "" when there is none. */
export function rowInn(row: Row): string {
  return row ? firstText(row, ['INN', 'Inn', 'inn']) : '';
}

/** True when the company pays for or sends the row. Without a tax number and a name every row matches. */
export function rowMatchesCompany(row: Row, inn: unknown, name: unknown): boolean {
  if (!row) return false;
  const companyInn = innDigits(inn);
  if (companyInn && (rowCustomerInn(row) === companyInn || rowSenderInn(row) === companyInn)) return true;
  const companyName = companyNameKey(name);
  if (!companyName) return !companyInn;
  return companyNameKey(rowSenderName(row)) === companyName || companyNameKey(rowCustomerName(row)) === companyName;
}
