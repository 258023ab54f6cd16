import { rowCustomerName, rowSenderName } from '@/lib/cargo/parties';
import { joinRouteLabel } from '@/lib/cargo/places';
import { dateSortKey } from '@/lib/documents/documentDate';
import { type ColumnKey, type SortOptions, sortByColumn } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { parcelsOf } from '@/lib/sendings/sendingModel';
import { asText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';

// An order of the journal, under the accounting system's own field names.

const reader = (keys: string) => {
  const spellings = keys.split(/\s+/);
  return (order: WireRecord): string => firstText(order, spellings);
};

export const orderDate = reader('Дата DateZayavki Date date');
export const orderNumber = reader('НомерЗаявки Номер Number number N');
/** The customer's own number. */
export const orderClientNumber = reader('НомерЗаявкиКлиента ClientRequestNumber');
export const orderPickupDate = reader('ДатаЗабораПлан PickupDatePlan');
export const orderCustomer: (order: WireRecord) => string = rowCustomerName;
export const orderSender: (order: WireRecord) => string = rowSenderName;
export const orderReceiver = reader(`ПолучательНаименование Получатель ГрузополучательНаименование Грузополучатель
  Receiver receiver Consignee`);
export const orderComment = reader('Комментарий Comment Примечание Note');

const departure = reader(`ПунктОтправкиНаименование ПунктОтправленияНаименование ПунктОтправки ПунктОтправления
  CitySender`);
const destination = reader(`ПунктНазначенияНаименование ПунктПолученияНаименование ПунктНазначения ПунктДоставки
  CityReceiver`);

/** "MSK – KGD"; by this the journal is filtered and sorted. */
export function orderRouteKey(order: WireRecord): string {
  return joinRouteLabel(departure(order), destination(order));
}

/** The id of an order that the accounting system has not taken over yet; such a one can be deleted. */
export function pendingOrderId({ _pendingOrder, _pendingOrderId: id }: WireRecord): number | null {
  return _pendingOrder === true && typeof id === 'number' && id >= 1 ? id : null;
}

const cargoNumberOf = reader('НомерПеревозки Перевозка CargoNumber NumberPerevozki');

/** Orders may share a number, and one may have several shipments. */
export function orderKey(order: WireRecord): string {
  const cargoNumber = cargoNumberOf(order) || asText(parcelsOf(order)[0]?.Перевозка);
  return `${orderNumber(order) || 'row'}-${cargoNumber}`;
}

// ---------- Order ----------

export type OrderColumn =
  'date' | 'pickupDate' | 'number' | 'clientNumber' | 'customer' | 'sender' | 'receiver' | 'route' | 'comment';

const NUMBERS: SortOptions = { numericRuns: true };

const ORDER_SORTS: Record<OrderColumn, ColumnKey<WireRecord>> = {
  date: [(order) => dateSortKey(orderDate(order))],
  pickupDate: [(order) => dateSortKey(orderPickupDate(order))],
  number: [orderNumber, NUMBERS],
  clientNumber: [orderClientNumber, NUMBERS],
  customer: [orderCustomer],
  sender: [orderSender],
  receiver: [orderReceiver],
  route: [orderRouteKey],
  comment: [orderComment],
};

export function sortOrders(orders: readonly WireRecord[], column: string, order: SortOrder): WireRecord[] {
  return sortByColumn(orders, ORDER_SORTS, column, order);
}

// ---------- Parcels ----------

/** One product of a parcel; a parcel that names none has a line, too. */
export interface OrderedGoods {
  /** Its place in the order. */
  id: string;
  /** The parcel. */
  label: string;
  cargo: string;
  tmc: string;
  consolidation: string;
  /** As they came, like the costs. */
  count: string;
  cost: string;
  /** All that is known of it and its parcel. */
  row: WireRecord;
}

export function orderedGoods(order: WireRecord): OrderedGoods[] {
  return parcelsOf(order).flatMap((parcel, place) => {
    const goods = parcel.Товары ?? parcel;
    const items = (Array.isArray(goods) ? goods : [goods]).filter(isRecord);
    return (items.length > 0 ? items : [{}]).map((item, line) => ({
      id: `${place}-${line}`,
      label: firstText(parcel, ['ПосылкаНаименование', 'Посылка', 'ИДОтправления']),
      cargo: asText(parcel.Перевозка),
      tmc: asText(item.ТМЦ),
      consolidation: asText(item.ИДОтправления),
      count: asText(item.Количество),
      cost: asText(firstPresent(item, ['ОбъявленнаяСтоимостьТовараДляПечати', 'ОбъявленнаяСтоимостьТовара'])),
      row: { ...parcel, Товары: item },
    }));
  });
}
