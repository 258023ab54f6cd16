import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { getPayTillDate, getPayTillDateColor } from '@/lib/dates/periods';
import { DOCUMENT_CUSTOMER_KEYS } from '@/lib/documents/documentSearch';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { normalizePaymentStatusText } from '@/lib/payments/paymentText';
import type { ShipmentPayments } from '@/lib/payments/shipmentPayments';
import { firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { documentDate, documentNumber } from '../documentRows';
import { invoicePayment } from '../invoices/invoicePayment';

/** What the cards in a list and the open cards tell of a document. Numbers are as stored, the text is for sharing. */
interface DocumentFacts {
  number: string;
  date: string;
  customer: string;
  title: string;
}

export interface InvoiceFacts extends DocumentFacts {
  /** How far it is paid, worded as in the lists; "" when nobody knows. */
  status: string;
  payTill: string | undefined;
  /** Green when paid, red when too late, yellow on the day itself. */
  payTillColor: string | undefined;
}

export function invoiceFacts(invoice: WireRecord, payments?: ShipmentPayments): InvoiceFacts {
  const number = documentNumber(invoice);
  const date = documentDate(invoice);
  const status = normalizePaymentStatusText(invoicePayment(invoice, payments).payState);
  const payTill = getPayTillDate(date);
  return {
    number,
    date,
    customer: stripCompanyForm(firstText(invoice, DOCUMENT_CUSTOMER_KEYS)),
    title: `Счёт ${formatCargoNumber(number)}`,
    status,
    payTill,
    payTillColor: getPayTillDateColor(payTill, status === 'Оплачен'),
  };
}

export function invoiceShareLines(invoice: WireRecord, showSums: boolean) {
  const { number, customer, date, payTill } = invoiceFacts(invoice);
  // Of an invoice that is still loading nothing but the number may be known.
  const sum = invoiceSum(invoice);
  return [
    `Счёт: ${formatCargoNumber(number)}`,
    customer && `Заказчик: ${customer}`,
    showSums && sum > 0 && `Сумма: ${formatRub(sum)}`,
    date && `Дата: ${date}`,
    payTill && `Оплата до: ${payTill}`,
  ];
}

export interface ActFacts extends DocumentFacts {
  /** "" when the row has none: a card may be opened with little more than a number. */
  sum: string;
  /** The number of its invoice, or "". */
  invoiceNumber: string;
}

export function actFacts(act: WireRecord): ActFacts {
  const number = documentNumber(act);
  const sum = firstPresent(act, ['SumDoc', 'Sum', 'sum']);
  return {
    number,
    date: documentDate(act),
    customer: stripCompanyForm(firstText(act, DOCUMENT_CUSTOMER_KEYS)),
    title: `УПД ${formatCargoNumber(number)}`,
    sum: sum === undefined ? '' : formatRub(sum),
    invoiceNumber: firstText(act, ['Invoice', 'invoice', 'Счёт', 'Счет', 'invoiceNumber']),
  };
}
