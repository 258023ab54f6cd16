import {
  type ActivePresets,
  boxPreset,
  type CalcPlace,
  FAULTY_FIGURES,
  placeFromBoxPreset,
} from '@/lib/calculator/boxes';
import type { CalcQuote, PickedAddress } from '@/lib/calculator/records';
import { type Direction, directionCities, type MainlineMode } from '@/lib/calculator/transportModes';
import { dayFromToday } from '@/lib/dates/periods';
import { isFullPhone } from '@/lib/format/phone';
import { inItsBox } from '@/lib/orders/orderedBox';
import type { FivepostRow, UpdPlace } from '@/lib/orders/orderRows';
import {
  ADDRESS_NOT_CHOSEN,
  changedPlace,
  isAddressTyped,
  type OrderPlaceState,
  type PlaceChange,
} from '@/lib/orders/placeState';
import { isExcelFile } from '@/lib/spreadsheets/readFirstSheet';
import { holdsFaultyAmount } from '@/lib/wire/numbers';
import { fivepostPlaces, UNMEASURED_PLACE } from './fivepostParcels';
import {
  createWarehousePlaceState,
  type OrderParty,
  type OrderPoint,
  placeOrderPoint,
  placePartyContact,
  placesForDirection,
} from './orderPlaces';

/** What is sent: places with their sizes, or the rows of an attached workbook. */
export interface OrderCargoState {
  attachEnabled: boolean;
  /** "file": an order of the parcel partner, "upd": a transfer document. */
  attachMode: '' | 'file' | 'upd';
  /** Into how many places the goods of the transfer document are to be dealt, as typed. */
  kolvoMest: string;
  fileZayavki: File | null;
  fileUpd: File | null;
  tableRows: UpdPlace[];
  fivepostRows: FivepostRow[];
  /** Under which the back end has saved the partner's order. */
  fivepostBatchId: number | null;
  /** How many of its names are still to be translated. */
  fivepostNeedsTranslation: number;
  places: CalcPlace[];
  activePresetIdx: ActivePresets;
  declaredValueRub: number;
}

/** The whole form; an unfinished one is kept as it stands. */
export interface OrderFormDraft {
  direction: Direction;
  fromState: OrderPlaceState;
  toState: OrderPlaceState;
  cargo: OrderCargoState;
  mainlineMode: MainlineMode;
  extraCodes: string[];
  /** The customer's own number. */
  nomerZayavki: string;
  /** Planned pickup, "YYYY-MM-DD". */
  dataZabora: string;
  sender: OrderSender;
}

export interface OrderSender {
  inn: string;
  companyName: string;
  /** The name was found together with the number, in the directory or by a look-up: both go together. */
  isFound?: boolean;
}

/** What a workbook has brought into the form. */
export const NO_ROWS = {
  tableRows: [],
  fivepostRows: [],
  fivepostBatchId: null,
  fivepostNeedsTranslation: 0,
} satisfies Partial<OrderCargoState>;

export function createEmptyOrderCargo(attachMode: OrderCargoState['attachMode'] = 'upd'): OrderCargoState {
  return {
    attachEnabled: false,
    attachMode,
    kolvoMest: '',
    fileZayavki: null,
    fileUpd: null,
    ...NO_ROWS,
    places: [placeFromBoxPreset(boxPreset('XL'))],
    activePresetIdx: { 0: 'XL' },
    declaredValueRub: 0,
  };
}

export function createOrderForm(isFivepostCustomer = false): OrderFormDraft {
  return {
    direction: 'mow_kgd',
    fromState: createWarehousePlaceState('moscow'),
    toState: createWarehousePlaceState('kaliningrad'),
    cargo: createEmptyOrderCargo(isFivepostCustomer ? 'file' : 'upd'),
    mainlineMode: 'ferry',
    extraCodes: [],
    nomerZayavki: '',
    dataZabora: dayFromToday(1),
    sender: { inn: '', companyName: '' },
  };
}

export function withOrderDirection(form: OrderFormDraft, direction: Direction): OrderFormDraft {
  return { ...form, direction, ...placesForDirection(form, direction) };
}

/** A place that now lies in the other city turns the whole route round. */
export function withPlace(form: OrderFormDraft, side: 'from' | 'to', change: PlaceChange): OrderFormDraft {
  const state = `${side}State` as const;
  const place = changedPlace(form[state], change);
  const changed = { ...form, [state]: place };
  if (directionCities(form.direction)[side] === place.city) return changed;
  return withOrderDirection(changed, form.direction === 'mow_kgd' ? 'kgd_mow' : 'mow_kgd');
}

/** The form as it was left, or has been standing open, without a day for the pickup that has passed since. */
export function resumedOrderForm(form: OrderFormDraft): OrderFormDraft {
  return form.dataZabora < dayFromToday(0) ? { ...form, dataZabora: '' } : form;
}

/** Whether something was entered since `start`. A chosen file counts by itself: as text all files are alike. */
export function isOrderFormChanged(form: OrderFormDraft, start: OrderFormDraft): boolean {
  const { cargo } = form;
  if (cargo.fileUpd !== start.cargo.fileUpd || cargo.fileZayavki !== start.cargo.fileZayavki) return true;
  return JSON.stringify(form) !== JSON.stringify(start);
}

/** What an attached file still lacks: without its goods a box would be ordered that nobody sees. */
function missingGoods({ attachEnabled, fileUpd, fileZayavki, kolvoMest, tableRows }: OrderCargoState) {
  if (!attachEnabled || tableRows.length > 0) return '';
  if (!fileUpd && !fileZayavki) return 'Загрузите файл или выключите «Прикрепить заявку»';
  if (fileZayavki) return isExcelFile(fileZayavki) ? 'Файл не прочитан: выберите его ещё раз или уберите' : '';
  return kolvoMest ? 'Нажмите «Создать места» или уберите файл' : 'Укажите «Кол-во мест»';
}

/** The places that the price is for. An attached file hides their fields: nobody could mend a text there that is no amount. */
export function quotedPlaces(cargo: OrderCargoState): CalcPlace[] {
  const { attachEnabled, tableRows, fivepostRows, places } = cargo;
  if (!attachEnabled) return places.map(inItsBox);
  if (fivepostRows.length > 0) return fivepostPlaces(fivepostRows);
  if (tableRows.length > 0) return tableRows.map(() => UNMEASURED_PLACE);
  return places.map((place) => (holdsFaultyAmount(place) ? UNMEASURED_PLACE : inItsBox(place)));
}

const holdsFaultyCargo = (cargo: OrderCargoState): boolean =>
  holdsFaultyAmount([quotedPlaces(cargo), cargo.declaredValueRub]);

/** The places, people and points of the form as the back end takes them. */
export interface OrderRoute {
  from: PickedAddress | null;
  to: PickedAddress | null;
  fromParty: OrderParty;
  toParty: OrderParty;
  fromPoint: OrderPoint;
  toPoint: OrderPoint;
}

export const isCompleteInn = (inn: string): boolean => inn.length === 10 || inn.length === 12;

/**
 * The chosen sender says more than the place does. With half a tax number the order has no sender, not the place's, and the
 * place's name goes with its own number only.
 */
function senderParty(place: OrderPlaceState, sender: OrderSender): OrderParty {
  const party = placePartyContact(place);
  const inn = sender.inn.replace(/\D/g, '');
  const companyName = sender.companyName.trim() || (!inn || inn === party.inn ? party.companyName : undefined);
  return { ...party, ...(inn && { inn: sender.isFound || isCompleteInn(inn) ? inn : undefined }), companyName };
}

export function orderRoute({ fromState, toState, sender }: OrderFormDraft): OrderRoute {
  return {
    from: fromState.addr,
    to: toState.addr,
    fromParty: senderParty(fromState, sender),
    toParty: placePartyContact(toState),
    fromPoint: placeOrderPoint(fromState),
    toPoint: placeOrderPoint(toState),
  };
}

export interface OrderQuoteRequest {
  from: PickedAddress;
  to: PickedAddress;
  places: CalcPlace[];
  mainlineMode: MainlineMode;
  direction: Direction;
  declaredValueRub: number;
  extraCodes: string[];
  fromParty: OrderParty;
  toParty: OrderParty;
}

/** Null while there is nothing that a price could be for. */
export function orderQuoteRequest(
  form: OrderFormDraft,
  { from, to, fromParty, toParty }: OrderRoute,
  chargeableKg: number,
): OrderQuoteRequest | null {
  if (!from || !to || chargeableKg <= 0 || missingGoods(form.cargo) || holdsFaultyCargo(form.cargo)) return null;
  const { mainlineMode, direction, extraCodes, cargo } = form;
  const { declaredValueRub } = cargo;
  const places = quotedPlaces(cargo);
  return { from, to, places, mainlineMode, direction, declaredValueRub, extraCodes, fromParty, toParty };
}

const NO_ADDRESSES = 'Укажите адреса отправки и назначения';
const NO_WEIGHT = 'Укажите вес или объём груза';
const NO_PICKUP_DATE = 'Укажите дату забора';

/** The address that is still to come; "" when both are known. */
function missingAddress({ fromState, toState }: OrderFormDraft): string {
  const unknown = [fromState, toState].find(({ addr }) => !addr);
  if (!unknown) return '';
  return unknown.addressKind === 'custom' && isAddressTyped(unknown.query) ? ADDRESS_NOT_CHOSEN : NO_ADDRESSES;
}

interface Readiness {
  form: OrderFormDraft;
  route: OrderRoute;
  chargeableKg: number;
  quote: CalcQuote | null;
  quoting: boolean;
}

/** What keeps the order from being placed; "" when nothing does. */
export function orderBlockReason({ form, route, chargeableKg, quote, quoting }: Readiness): string {
  const missing = missingAddress(form) || missingGoods(form.cargo);
  if (missing) return missing;
  if (holdsFaultyCargo(form.cargo)) return FAULTY_FIGURES;
  if (chargeableKg <= 0) return NO_WEIGHT;
  if (!form.dataZabora) return NO_PICKUP_DATE;
  if (!route.fromParty.inn) return 'Укажите отправителя из справочника';
  if (!route.fromPoint.punkt || !route.toPoint.punkt) return 'Укажите пункты отправки и назначения';
  const phones = [route.fromParty, route.toParty].map(({ phone }) => phone);
  if (phones.some((phone) => phone && !isFullPhone(phone))) return 'Введите телефон полностью';
  if (quoting) return 'Дождитесь окончания расчёта';
  return quote ? '' : 'Дождитесь расчёта стоимости';
}

const LONGEST_ORDER_NUMBER = 50;

/** By this number an order is found again when nobody knows whether it went through. */
export function orderNumberFault({ nomerZayavki }: OrderFormDraft): string {
  const { length } = nomerZayavki.trim();
  return length > 0 && length <= LONGEST_ORDER_NUMBER
    ? ''
    : 'Укажите номер заявки клиента (до 50 символов). Сохраните этот номер для проверки результата в 1С.';
}

/** What is asked last, beside the price. */
export type OrderTerm = 'dataZabora' | 'nomerZayavki';

/** Which of them keeps the order from being placed; null when something else does, or nothing. */
export function missingTerm(form: OrderFormDraft, blockReason: string): OrderTerm | null {
  if (blockReason) return blockReason === NO_PICKUP_DATE ? 'dataZabora' : null;
  return orderNumberFault(form) ? 'nomerZayavki' : null;
}

/** What stands in place of a price. */
export function orderEmptyHint(form: OrderFormDraft, chargeableKg: number): string {
  const address = missingAddress(form);
  const how = address === NO_ADDRESSES ? ' (из ПВЗ или новый адрес)' : '';
  if (address) return `${address}${how} — расчёт обновится автоматически`;
  return chargeableKg > 0 ? 'Заполните параметры груза — расчёт обновится автоматически' : NO_WEIGHT;
}
