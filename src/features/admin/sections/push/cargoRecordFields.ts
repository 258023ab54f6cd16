import { cargoNumberKey, formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { isoDate, parseDateOnly } from '@/lib/dates/calendar';
import { dateOrNone } from '@/lib/dates/format';
import { asText, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { firstNonEmptyField } from './templates';

// The accounting system names the bill and the planned date of a shipment in many ways, and may keep the bill in records
// inside the shipment.

const keys = (list: string): readonly string[] => list.split(/\s+/);

const CARGO_NUMBER_KEYS = keys('Number number НомерПеревозки');
const BILL_NUMBER_KEYS = keys(
  `NumberBill BillNumber BillNum Bill_Number billnum bill_number Invoice invoice InvoiceNumber InvoiceNum
  Счет Счёт СчетНомер НомерСчета НомерСчёта`,
);
/** A plain "number" is that of a bill only in the record of a bill. */
const INVOICE_NUMBER_KEYS = [...BILL_NUMBER_KEYS, ...keys('Number number Номер N')];
const INVOICE_KEYS = keys('Invoice invoice Счет Счёт Bill BillDoc Invoices invoices Bills bills');
const RESPONSE_KEYS = keys('Response Data Result result data items Items');
const BILL_SUM_KEYS = keys('SumDoc SumBill AmountBill СуммаДокумента Sum Amount Сумма');
const PLANNED_DATE_KEYS = keys(
  `DateArrivalPlan DateDeliveryPlan DeliveryDatePlan DateArrival PlannedDeliveryDate PlanDeliveryDate
  ПлановаяДатаДоставки ПланДатаДоставки ПлановаяДата PlanDate ДатаПрибытияПлан ДатаДоставкиПлан ПланДатаПрибытия
  ПлановаяДатаПрибытия DateVrPlan DatePrihPlan ДатаПлан`,
);
/** The accounting system's empty dates lie before it. */
const FIRST_PLANNED_DATE = '1990-01-01';

interface SearchedRecord {
  record: WireRecord;
  /** Under which its bill number may stand. */
  numberKeys: readonly string[];
}

/** Where a shipment may name its bill: in itself, in the records of bills, then in what wraps an answer. */
function invoiceSearchRecords(shipment: WireRecord): SearchedRecord[] {
  const inside = (names: readonly string[], numberKeys: readonly string[]) =>
    names.flatMap((name) => recordsIn(shipment[name])).map((record) => ({ record, numberKeys }));
  return [
    { record: shipment, numberKeys: BILL_NUMBER_KEYS },
    ...inside(INVOICE_KEYS, INVOICE_NUMBER_KEYS),
    ...inside(RESPONSE_KEYS, BILL_NUMBER_KEYS),
  ];
}

function recordsIn(value: unknown): WireRecord[] {
  return (Array.isArray(value) ? value : [value]).filter(isRecord);
}

/** The number as it was found; "" when there is none. The shipment's own number in a field for bills is no bill. */
export function pickInvoiceNumber(shipment: WireRecord): string {
  const cargoNumber = cargoNumberKey(firstText(shipment, CARGO_NUMBER_KEYS) || null);
  for (const { record, numberKeys } of invoiceSearchRecords(shipment)) {
    const number = asText(numberKeys.map((key) => record[key]).find(looksLikeDocumentNumber));
    if (number && cargoNumberKey(number) !== cargoNumber) return number;
  }
  return '';
}

/** Fields for the number also hold "Выставлен", "нет" and the like. */
function looksLikeDocumentNumber(value: unknown): boolean {
  const text = asText(value);
  return /\d/.test(text) && text !== '0';
}

/** The sum as it is stored; undefined when there is none. */
export function pickInvoiceSum(shipment: WireRecord): unknown {
  return invoiceSearchRecords(shipment)
    .map(({ record }) => firstNonEmptyField(record, BILL_SUM_KEYS))
    .find((sum) => sum !== undefined && typeof sum !== 'object');
}

/** The earliest planned day, "YYYY-MM-DD"; "" when there is none. */
export function pickPlannedDeliveryDate(shipment: WireRecord): string {
  const days = PLANNED_DATE_KEYS.map((key) => dayOf(asText(shipment[key])));
  return days.filter((day) => day >= FIRST_PLANNED_DATE).sort()[0] ?? '';
}

/** As "YYYY-MM-DD"; "" for a text that is no date. */
function dayOf(text: string): string {
  const day = /^\d{4}-\d{2}-\d{2}/.exec(text)?.[0];
  if (day) return day;
  const other = parseDateOnly(dateOrNone(text));
  return other ? isoDate(other) : '';
}

/** "0000-000123" is "123"; "—" for no number. */
export const stripNumberPrefix = formatCargoNumber;

/** "28.08.2026"; "—" for no date. */
export function formatPlanDate(value: unknown): string {
  const text = asText(value);
  const dayFirst = /^(\d{2})[./-](\d{2})[./-](\d{4})/.exec(text);
  return dayFirst?.slice(1).join('.') ?? (dayOf(text).split('-').reverse().join('.') || '—');
}
