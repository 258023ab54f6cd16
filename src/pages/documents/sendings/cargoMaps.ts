/*
 * Digests the loaded shipment rows into maps from which a sending can look up dates, customers and
 * receivers. One pass over the rows collects stop dates and planned dates through keepEarliest,
 * while shared helpers build the departures and the names. The maps filled here are keyed by
 * cargoNumberKey, so a lookup has to normalise its number the same way.
 */
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { mapByCargoNumber } from '@/lib/documents/cargoLookups';
import { rowCargoNumber } from '@/lib/documents/documentNumbers';
import { earliest, earliestSendDateByCargo, parseTransitDateTime } from '@/lib/transit/transitTime';
import { firstPresent, firstText, type WireRecord } from '@/lib/wire/record';

/**
 * Splitting on runs of whitespace swallows the line break and the indentation inside the template
 * as well.
 */
const STOP_DATE_KEYS = `StatusDate DateStatus DateState UpdatedAt updated_at ДатаСтатуса ДатаИзменения DateVr DatePrih
  DateDelivery DeliveryDate ДатаДоставки ДатаПрибытия Дата`.split(/\s+/);
const PLAN_DATE_KEYS = `DateArrival PlannedDeliveryDate PlanDeliveryDate DateDeliveryPlan ПлановаяДатаДоставки
  ПланДатаДоставки ПлановаяДата PlanDate ДатаПрибытияПлан ДатаДоставкиПлан ПланДатаПрибытия ПлановаяДатаПрибытия
  DateVrPlan DatePrihPlan ДатаПлан`.split(/\s+/);
const SENDING_KEYS = ['ИДОтправления', 'IdOtpravleniya', 'SendingId', 'Отправка', 'ОтправкаНаименование'];
const CUSTOMER_KEYS = ['Customer', 'customer', 'Заказчик', 'Контрагент', 'Contractor', 'Organization'];
const RECEIVER_KEYS = ['Получатель', 'Грузополучатель', 'Receiver', 'receiver', 'Consignee'];

/** Older dates are no plans: the accounting system writes one when there is none. */
const FIRST_PLANNED_YEAR = 1990;

/**
 * Parses all the given fields, drops the empty and the too early dates, and takes the earliest of
 * the rest. With one field in 1900 and another on 10 May 2026, the 1900 one is dropped and 10 May
 * 2026 remains.
 */
export function earliestPlanDate(record: WireRecord, keys: readonly string[]): Date | null {
  const dates = keys.map((key) => parseTransitDateTime(record[key]));
  return earliest(dates.filter((date) => date && date.getFullYear() >= FIRST_PLANNED_YEAR));
}

/** What the loaded shipments say about the sendings that carry them. */
export interface CargoMaps {
  /** When it was ready or delivered. */
  stopDates: ReadonlyMap<string, Date>;
  departures: ReadonlyMap<string, Date>;
  planDates: ReadonlyMap<string, Date>;
  /** Also by the reference of the sending. */
  planDatesBySending: ReadonlyMap<string, Date>;
  customers: ReadonlyMap<string, string>;
  receivers: ReadonlyMap<string, string>;
}

export function buildCargoMaps(rows: readonly WireRecord[]): CargoMaps {
  const stopDates = new Map<string, Date>();
  const planDates = new Map<string, Date>();
  const planDatesBySending = new Map<string, Date>();
  for (const row of rows) {
    const number = rowCargoNumber(row);
    const planned = earliestPlanDate(row, PLAN_DATE_KEYS);
    // Without this check the rows that have no number would share one entry.
    if (number) keepEarliest(stopDates, number, stopDate(row));
    if (number) keepEarliest(planDates, number, planned);
    // The same planned date goes in under the sending reference and under the cargo number. If
    // both are equal, the second call changes nothing.
    for (const reference of [firstText(row, SENDING_KEYS), number]) {
      if (reference) keepEarliest(planDatesBySending, reference, planned);
    }
  }
  return {
    stopDates,
    planDates,
    planDatesBySending,
    departures: earliestSendDateByCargo(rows, cargoNumberKey),
    customers: mapByCargoNumber(rows, (row) => firstText(row, CUSTOMER_KEYS) || undefined),
    receivers: mapByCargoNumber(rows, (row) => firstText(row, RECEIVER_KEYS) || undefined),
  };
}

/**
 * Null for a shipment in another status, even if it has a date, so that keepEarliest passes over
 * it.
 */
function stopDate(row: WireRecord): Date | null {
  const status = cargoStatusKey(firstPresent(row, ['State', 'state', 'Статус', 'Status']));
  const hasStopped = status === 'ready' || status === 'delivered';
  return hasStopped ? parseTransitDateTime(firstPresent(row, STOP_DATE_KEYS)) : null;
}

function keepEarliest(dates: Map<string, Date>, number: string, date: Date | null): void {
  const key = cargoNumberKey(number);
  const known = dates.get(key);
  // A null date never makes an entry. Dates of 12, 10 and 11 May for one key leave 10 May,
  // whatever the order of the rows.
  if (date && (!known || date < known)) dates.set(key, date);
}
