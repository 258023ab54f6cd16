/*
 * Builds the order list from two sources: orders derived from shipments, and orders that still
 * wait to be taken over. Both end as an OrderRow, which keeps the day and the companies beside the
 * answered row, so that callers needn't read them out of its Russian field names. Numbers, times
 * and optional fields of the first kind follow from the shipment's serial, so the same shipment
 * gives the same order again.
 */
import type { CustomerCompany } from '@/lib/accounts/types';
import type { CityKey } from '@/lib/calculator/transportModes';
import { isoDate } from '@/lib/dates/calendar';
import type { WireRecord } from '@/lib/wire/record';
import { midnightText, shiftDay, timeText } from './calendar';
import { orderNumber, otherCity, placeName, serialOf } from './cargoRow';
import { COMPANIES } from './companies';
import { packageBarcode } from './packages';
import { parcelsOf } from './parcels';
import { type Shipment, stageTime } from './shipments';

export interface OrderRow {
  day: string;
  customer: CustomerCompany;
  sender: CustomerCompany;
  row: WireRecord;
}

/**
 * Typed over CityKey, so a new city doesn't compile until it has a name here.
 */
const CITY_NAMES: Record<CityKey, string> = { moscow: 'Москва', kaliningrad: 'Калининград' };

/**
 * The later stage is asked first: a delivered shipment has normally been received too and would
 * otherwise count as still in work.
 */
function orderStatus(shipment: Shipment): string {
  if (stageTime(shipment, 'delivered')) return 'Выполнена';
  return stageTime(shipment, 'received') ? 'В работе' : 'Принята';
}

/**
 * The declared value covers the whole quantity and is sent as text: 3 pieces at 200 give "600".
 */
function parcelRows(shipment: Shipment): WireRecord[] {
  return parcelsOf(shipment).map(({ id, name, consignment, goods }) => ({
    Посылка: id,
    ПосылкаНаименование: name,
    Перевозка: shipment.number,
    Товары: goods.map((item) => ({
      ТМЦ: item.name,
      ИДОтправления: consignment,
      Количество: item.quantity,
      ОбъявленнаяСтоимостьТовара: String(item.quantity * item.price),
    })),
  }));
}

export function buildOrders(shipments: readonly Shipment[], now: Date): OrderRow[] {
  const orders = shipments.flatMap((shipment) => {
    const { customer, sender, receiver, from } = shipment;
    const serial = serialOf(shipment);
    // The order is dated from the first stage, so a shipment without stages yields no order.
    const first = shipment.stages[0]?.at;
    if (!first) return [];
    // An odd serial puts the order a day before the first stage, an even one on the same day.
    // Serial 125 gives the day before at 14:05, from 9 + 125 % 8 and 125 % 60.
    const date = shiftDay(first, -(serial % 2), 9 + (serial % 8), serial % 60);
    const row = {
      НомерЗаявки: orderNumber(shipment),
      Дата: timeText(date),
      ДатаЗабораПлан: midnightText(shiftDay(date, 1)),
      ...(serial % 3 === 0 && { НомерЗаявкиКлиента: `ЗК-${serial % 1000}` }),
      ЗаказчикНаименование: customer.name,
      ЗаказчикИНН: customer.inn,
      ОтправительНаименование: sender.name,
      ОтправительИНН: sender.inn,
      ПолучательНаименование: receiver.name,
      ПолучательИНН: receiver.inn,
      ПунктОтправкиНаименование: placeName(shipment, 'from'),
      ПунктНазначенияНаименование: `${CITY_NAMES[otherCity(from)]}, Портовая улица, ${1 + (serial % 60)}`,
      НомерПеревозки: shipment.number,
      Статус: orderStatus(shipment),
      ...(serial % 5 === 0 && { Комментарий: 'Позвонить за час до приезда' }),
      Посылки: parcelRows(shipment),
    };
    // flatMap unpacks this list of one, which lets the early return above drop a shipment with an
    // empty list.
    return [{ day: isoDate(date), customer, sender, row }];
  });
  // The waiting orders are appended without sorting, so a caller who needs order by date has to
  // sort.
  return [...orders, ...waitingOrders(now)];
}

interface NewOrder {
  id: number;
  customer: CustomerCompany;
  sender: CustomerCompany;
  receiverName: string;
  from: string;
  to: string;
  /** Planned pickup, "YYYY-MM-DD". */
  pickupDay: string;
  /** Further fields of the row. */
  row?: WireRecord;
}

/** An order that the accounting system has not taken over yet. It can be deleted. */
export function waitingOrder(now: Date, order: NewOrder): OrderRow {
  // The number comes from the id, with id 1 giving ЛК-900001, so two orders need different ids.
  // The order's own row is spread last and can replace any field set before it. The day is that of
  // creation, not of the planned pickup.
  const { id, customer, sender } = order;
  const row = {
    НомерЗаявки: `ЛК-${900_000 + id}`,
    Дата: timeText(now),
    ДатаЗабораПлан: `${order.pickupDay}T00:00:00`,
    ЗаказчикНаименование: customer.name,
    ЗаказчикИНН: customer.inn,
    ОтправительНаименование: sender.name,
    ОтправительИНН: sender.inn,
    ПолучательНаименование: order.receiverName,
    ПунктОтправкиНаименование: order.from,
    ПунктНазначенияНаименование: order.to,
    _pendingOrder: true,
    _pendingOrderId: id,
    ...order.row,
  };
  return { day: isoDate(now), customer, sender, row };
}

/**
 * Gives one order with table rows and one with twelve partner rows. TABLE_ROWS is declared further
 * down, which works because it is read when this function runs; calling it while the module is
 * still loading would throw.
 */
function waitingOrders(now: Date): OrderRow[] {
  const { yantar, sklad, parcels: partner, apteka } = COMPANIES;
  const usual = { from: 'Москва', to: 'Калининград', pickupDay: isoDate(shiftDay(now, 1)) };
  return [
    waitingOrder(now, {
      ...usual,
      id: 1,
      customer: yantar,
      sender: sklad,
      receiverName: yantar.name,
      row: { НомерЗаявкиКлиента: 'ЗК-901', _legacyTableRows: TABLE_ROWS },
    }),
    waitingOrder(now, {
      ...usual,
      id: 2,
      customer: partner,
      sender: partner,
      receiverName: apteka.name,
      row: { НомерЗаявкиКлиента: 'ЗК-902', _fivepostRows: Array.from({ length: 12 }, (_, index) => partnerRow(index)) },
    }),
  ];
}

const TABLE_ROWS = [
  {
    n: 1,
    idOtpravleniya: '900001-1',
    items: [{ name: 'Блок питания 12 В', quantity: 20, price: 850 }],
    posylka: 'Место 1',
    perevozka: '',
  },
  {
    n: 2,
    idOtpravleniya: '900001-2',
    items: [
      { name: 'Светильник потолочный 36 Вт', quantity: 6, price: 2400 },
      { name: 'Лампа настольная «Вектор»', quantity: 4, price: 1900 },
    ],
    posylka: 'Место 2',
    perevozka: '',
  },
];

function partnerRow(index: number): WireRecord {
  const isCase = index % 2 === 1;
  const cost = isCase ? 590 : 4990;
  return {
    lineNo: index + 1,
    clientOrderNo: `FP-${7001 + index}`,
    partnerOrderNo: `QN-${4100 + index}`,
    teBarcode: packageBarcode(900_002, index),
    placesCount: 1,
    omniBarcode: packageBarcode(900_102, index),
    itemName: isCase ? 'Phone case' : 'Sneakers, size 42',
    itemNameRu: isCase ? 'Чехол для телефона' : 'Кроссовки, размер 42',
    unitCost: cost,
    totalCost: cost,
    weightG: isCase ? 80 : 950,
    lengthMm: 330,
    widthMm: 210,
    heightMm: 120,
  };
}
