/*
 * Builds the body of an order request from the portal's order. The parcels come from the first
 * source that has any: shipment rows, then table rows, then one parcel for the whole cargo. All
 * three paths make their goods through the same function, so the name limit, the whole quantities
 * and the cost floor hold everywhere. Nothing is sent or checked for completeness here.
 */
import { parseGoodsText } from '@/lib/orders/goodsText';
import { lineSum } from '@/lib/orders/journalRows';
import { type FivepostRow, type UpdPlace, wholeCount } from '@/lib/orders/orderRows';
import { groupFivepostRows } from './fivepostParcels';

/** The order as the portal knows it. */
export interface OrderBodyInput {
  customerInn: string;
  senderInn: string;
  receiverInn: string;
  punktOtpravki: string;
  punktNaznacheniya: string;
  /** "YYYY-MM-DD" */
  dataZabora: string;
  /**
   * Also serves as barcode and id of the single cargo parcel; when it is empty, that parcel gets a
   * fixed barcode and no id.
   */
  nomerZayavkiKlienta: string;
  /**
   * Split evenly among table rows, or put whole on the single cargo; shipment rows carry their own
   * costs and ignore it.
   */
  declaredValueRub: number;
  /**
   * Counts only when the cargo goes as one parcel.
   */
  placeCount: number;
  /** The parcels come from these; without any, from `tableRows`; else the whole cargo is one parcel. */
  fivepostRows: readonly FivepostRow[];
  tableRows: readonly UpdPlace[];
}

interface OrderBodyGoods {
  ИДОтправления: string;
  ID: string;
  Name: string;
  ТМЦ: string;
  Количество: number;
  /**
   * Cost of the whole line, not of one unit.
   */
  ОбъявленнаяСтоимостьТовара: number;
}

interface OrderBodyParcel {
  ШтрихкодЗаказчика: string;
  ШтрихкодЗаказчика2?: string;
  Ид?: string;
  Товары: OrderBodyGoods[];
}

/** The order in the accounting system's own words. */
export interface TrimoOrderBody {
  ЗаказчикИНН: string;
  ОтправительИНН: string;
  ПолучательИНН: string;
  ПунктОтправки: string;
  ПунктНазначения: string;
  ДатаЗабораПлан: string;
  /** Dangerous goods; the form does not ask for them. */
  ОГ: false;
  НомерЗаявкиКлиента: string;
  Посылки: OrderBodyParcel[];
}

export function buildTrimoOrderBody(order: OrderBodyInput): TrimoOrderBody {
  // The order of this list is the order of preference. Both are built, and an empty one is passed
  // over.
  const sources = [fivepostParcels(order.fivepostRows), tableRowParcels(order)];
  return {
    ЗаказчикИНН: digits(order.customerInn),
    ОтправительИНН: digits(order.senderInn),
    ПолучательИНН: digits(order.receiverInn),
    ПунктОтправки: order.punktOtpravki,
    ПунктНазначения: order.punktNaznacheniya,
    ДатаЗабораПлан: order.dataZabora,
    ОГ: false,
    НомерЗаявкиКлиента: order.nomerZayavkiKlienta,
    Посылки: sources.find((parcels) => parcels.length > 0) ?? [singleCargoParcel(order)],
  };
}

const digits = (text: string): string => text.replace(/\D/g, '');
/**
 * NaN, infinite and negative values become 0.
 */
const amount = (value: number): number => (Number.isFinite(value) ? Math.max(0, value) : 0);
/**
 * Rounds to two decimals, so 100 among 3 gives 33.33. The count must not be zero where the result
 * is used.
 */
const shareOf = (value: number, count: number): number => Math.round((value / count) * 100) / 100;

/** The field holds 50 characters; one stays free. */
const LONGEST_NAME = 49;

interface Goods {
  shipmentId?: string;
  id: string;
  name: string;
  quantity: number;
  cost: number;
}

function goodsEntry({ shipmentId = '', id, name, quantity, cost }: Goods): OrderBodyGoods {
  // The trim comes before the cut, so leading blanks take none of the space, and a blank name gets
  // a general word.
  const shown = name.trim().slice(0, LONGEST_NAME) || 'Товар';
  return {
    ИДОтправления: shipmentId,
    ID: id,
    Name: shown,
    ТМЦ: shown,
    Количество: wholeCount(quantity),
    ОбъявленнаяСтоимостьТовара: amount(cost),
  };
}

function fivepostParcels(rows: readonly FivepostRow[]): OrderBodyParcel[] {
  return groupFivepostRows(rows).map(({ code, head, products }) => {
    // The parcel's own fields come from its first row. The client order leads here, and the id is
    // left out when neither order number is known.
    const id = head.clientOrderNo || head.partnerOrderNo;
    return {
      ШтрихкодЗаказчика: code,
      ...(head.teBarcode && { ШтрихкодЗаказчика2: head.teBarcode }),
      ...(id && { Ид: id }),
      Товары: products.map((row) =>
        goodsEntry({
          // The other way round than for the parcel.
          shipmentId: row.partnerOrderNo || row.clientOrderNo,
          id: code,
          name: row.itemNameRu || row.itemName,
          quantity: row.placesCount,
          cost: row.totalCost ?? row.unitCost ?? 0,
        }),
      ),
    };
  });
}

function tableRowParcels({ tableRows, declaredValueRub }: OrderBodyInput): OrderBodyParcel[] {
  // With no table rows this divides by zero, but then there is no place to use the result.
  const valueOfPlace = shareOf(amount(declaredValueRub), tableRows.length);
  return tableRows.map((place, index) => ({
    ШтрихкодЗаказчика: place.idOtpravleniya || `M${index + 1}`,
    ...(place.perevozka && { Ид: place.perevozka }),
    Товары: placeGoods(place, index + 1, valueOfPlace),
  }));
}

/** Items without a price share the value of the whole place. */
function placeGoods(place: UpdPlace, position: number, valueOfPlace: number): OrderBodyGoods[] {
  const { idOtpravleniya: shipmentId, posylka } = place;
  const id = `place-${position}`;
  // Items with a blank name are dropped. If none is left, the goods are read from the place's
  // text, and if that gives nothing, the place itself becomes the one item.
  const named = place.items.filter(({ name }) => name.trim() !== '');
  const items = named.length > 0 ? named : parseGoodsText(posylka);
  if (items.length === 0) {
    return [goodsEntry({ shipmentId, id, name: `Место ${position}`, quantity: 1, cost: valueOfPlace })];
  }
  // Counted before the mapping, since each unpriced item needs the full number to work out its
  // share. An item that asks for a share is itself counted, so the divisor is at least 1.
  const unpriced = items.filter((item) => lineSum(item) <= 0).length;
  return items.map((item, index) => {
    // Only a sole item carries the shipment id and the plain place id. Several items get numbered
    // ids, such as "place-2-1" and "place-2-2", and an empty shipment id.
    const isOnly = items.length === 1;
    return goodsEntry({
      ...(isOnly && { shipmentId }),
      id: isOnly ? id : `${id}-${index + 1}`,
      name: item.name,
      quantity: item.quantity,
      cost: lineSum(item) > 0 ? lineSum(item) : shareOf(valueOfPlace, unpriced),
    });
  });
}

function singleCargoParcel({ nomerZayavkiKlienta, placeCount, declaredValueRub }: OrderBodyInput): OrderBodyParcel {
  const quantity = wholeCount(placeCount);
  const name = quantity === 1 ? 'Груз по заявке' : `Груз, ${quantity} мест`;
  return {
    ШтрихкодЗаказчика: nomerZayavkiKlienta || 'QUARN',
    ...(nomerZayavkiKlienta && { Ид: nomerZayavkiKlienta }),
    Товары: [goodsEntry({ id: 'cargo', name, quantity, cost: declaredValueRub })],
  };
}
