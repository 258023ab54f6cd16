import {
  type ActivePresets,
  boxPreset,
  type CalcPlace,
  FAULTY_FIGURES,
  placeFromBoxPreset,
} from '@/lib/calculator/boxes';
import type { CalcParty, CalcQuoteRequest, PickedAddress } from '@/lib/calculator/records';
import {
  type CityKey,
  cityLabel,
  type Direction,
  directionCities,
  type MainlineMode,
} from '@/lib/calculator/transportModes';
import { warehousePickedAddress } from '@/lib/calculator/warehouses';
import { dayFromToday } from '@/lib/dates/periods';
import { isFullPhone } from '@/lib/format/phone';
import { inItsBox } from '@/lib/orders/orderedBox';
import { ADDRESS_NOT_CHOSEN, isAddressTyped } from '@/lib/orders/placeState';
import { holdsFaultyAmount } from '@/lib/wire/numbers';

/** "courier": at an address of the customer; "point": at the company's warehouse. */
export type SideMode = 'courier' | 'point';
export type SideName = 'from' | 'to';

export interface CalcSide {
  mode: SideMode;
  query: string;
  addr: PickedAddress | null;
  phone: string;
  fullName: string;
}

/** Everything the customer enters; it is saved with a draft as it stands. */
export interface CalcForm {
  direction: Direction;
  from: CalcSide;
  to: CalcSide;
  places: CalcPlace[];
  activePresetIdx: ActivePresets;
  mainlineMode: MainlineMode;
  declaredValueRub: number;
  extraCodes: string[];
  dataZabora: string;
}

export const NEW_PLACE = placeFromBoxPreset(boxPreset('M'));
export const NEW_PRESET = 'M';

/** The side with its address to be entered anew. Whom the courier meets there stays. */
export function withFreshAddress(side: CalcSide, city: CityKey, mode = side.mode): CalcSide {
  const addr = mode === 'point' ? warehousePickedAddress(city) : null;
  return { ...side, mode, addr, query: addr?.fullAddress ?? `${cityLabel(city)}, ` };
}

export function createSide(city: CityKey, mode: SideMode): CalcSide {
  return withFreshAddress({ mode, query: '', addr: null, phone: '', fullName: '' }, city);
}

/** Starts from warehouse to warehouse with one usual box, so that there is a price before anything is entered. */
export function createCalcForm(direction: Direction = 'mow_kgd'): CalcForm {
  const cities = directionCities(direction);
  return {
    direction,
    from: createSide(cities.from, 'point'),
    to: createSide(cities.to, 'point'),
    places: [NEW_PLACE],
    activePresetIdx: { 0: NEW_PRESET },
    mainlineMode: 'ferry',
    declaredValueRub: 0,
    extraCodes: [],
    dataZabora: dayFromToday(1),
  };
}

/** The addresses of a route start anew with it; pressing the chosen one again must not cost them. */
export function withDirection(form: CalcForm, direction: Direction): CalcForm {
  if (direction === form.direction) return form;
  const { from, to } = directionCities(direction);
  return { ...form, direction, from: withFreshAddress(form.from, from), to: withFreshAddress(form.to, to) };
}

/** The same end in another city turns the whole route round. */
export function withSideInCity(form: CalcForm, name: SideName, city: CityKey): CalcForm {
  if (directionCities(form.direction)[name] === city) return { ...form, [name]: withFreshAddress(form[name], city) };
  return withDirection(form, form.direction === 'mow_kgd' ? 'kgd_mow' : 'mow_kgd');
}

export interface Customer {
  inn: string;
  companyName: string;
}

/** Null while a point or the weight is missing, or a figure cannot be read. */
export function quoteRequest(form: CalcForm, chargeableKg: number, customer: Customer): CalcQuoteRequest | null {
  const { from, to, activePresetIdx: _presets, dataZabora: _day, ...rest } = form;
  if (!from.addr || !to.addr || chargeableKg <= 0 || holdsFaultyAmount(form)) return null;
  return {
    ...rest,
    places: form.places.map(inItsBox),
    from: from.addr,
    to: to.addr,
    customerParty: { mode: 'courier', ...customer },
    fromParty: partyOf(from),
    toParty: partyOf(to),
  };
}

/** At the warehouse nobody is met: what was entered for a courier stays in the form alone. */
function partyOf({ mode, phone, fullName }: CalcSide): CalcParty {
  return mode === 'courier' ? { mode, phone, fullName: fullName.trim() } : { mode, phone: '', fullName: '' };
}

export const HALF_PHONE = 'Введите номер полностью';

/** What the customer still has to enter, the most important first; "" when nothing. */
export function missingEntry(form: CalcForm, chargeableKg: number): string {
  const unknown = [form.from, form.to].find(({ addr }) => !addr);
  if (unknown) return isAddressTyped(unknown.query) ? ADDRESS_NOT_CHOSEN : 'Укажите адреса отправки и назначения';
  if (holdsFaultyAmount(form)) return FAULTY_FIGURES;
  if (chargeableKg <= 0) return 'Укажите вес или объём груза';
  if (form.dataZabora < dayFromToday(0)) return 'Укажите дату забора';
  const isHalf = ({ mode, phone }: CalcSide) => mode === 'courier' && phone !== '' && !isFullPhone(phone);
  return isHalf(form.from) || isHalf(form.to) ? HALF_PHONE : '';
}
