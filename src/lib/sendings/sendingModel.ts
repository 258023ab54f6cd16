import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { normalizeVehicleNumber } from '@/lib/cargo/vehicleName';
import { type CargoNumberMap, lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { toIsoDate } from '@/lib/documents/documentDate';
import { parseCommaNumber } from '@/lib/documents/documentNumbers';
import { distinctSorted, sortBy } from '@/lib/lists/sorting';
import { sumOf } from '@/lib/lists/sumOf';
import { parseJson } from '@/lib/wire/json';
import { asText, firstPresent, isRecord, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';

// A sending is one trip of a vehicle or a container with its parcels, as the accounting system reports it.

const DATE_KEYS = `Дата Date date DateOtpr DateSend DateShipment ShipmentDate DateDoc ДатаОтправки DatePrih
  DateVr`.split(/\s+/);

export function sendingDateValue(sending: WireRecord): unknown {
  return firstPresent(sending, DATE_KEYS);
}

/** Both days, "YYYY-MM-DD", belong to the period; a sending without a readable date belongs to none. */
export function sendingInRange(sending: WireRecord, dateFrom: string, dateTo: string): boolean {
  const day = toIsoDate(sendingDateValue(sending));
  return day !== '' && day >= dateFrom && day <= dateTo;
}

export function sendingVehicle(sending: WireRecord): string {
  return normalizeVehicleNumber(firstPresent(sending, ['АвтомобильCMRНаименование', 'AutoReg', 'autoReg', 'AutoType']));
}

/** The vehicles of the period's sendings; none while the sendings load. */
export function listVehiclesInPeriod(
  sendings: readonly WireRecord[],
  dateFrom: string,
  dateTo: string,
  loading: boolean,
): string[] {
  if (loading) return [];
  const vehicles = sendings.filter((sending) => sendingInRange(sending, dateFrom, dateTo)).map(sendingVehicle);
  return distinctSorted(vehicles);
}

/** The parcels, which may come as a list, under names of their own, or as the JSON text of either. */
export const parcelsOf = rememberObjects((sending: WireRecord): readonly WireRecord[] => {
  const parcels = firstPresent(sending, ['Посылки', 'Parcels', 'parcels', 'Packages', 'packages']);
  const list = typeof parcels === 'string' ? parseJson(parcels) : parcels;
  return (Array.isArray(list) ? list : Object.values(isRecord(list) ? list : {})).filter(isRecord);
});

function goodsOf({ Товары: goods }: WireRecord): WireRecord[] {
  return (Array.isArray(goods) ? goods : [goods]).filter(isRecord);
}

const CARGO_KEYS = ['НомерПеревозки', 'CargoNumber', 'NumberPerevozki', 'Перевозка'];
const PARCEL_CARGO_KEYS = ['Перевозка', 'НомерПеревозки', 'CargoNumber', 'NumberPerevozki'];

function collectNumbers(sending: WireRecord, ownKeys: readonly string[], parcelKeys: readonly string[]): string[] {
  const numbers = new Set(ownKeys.map((key) => asText(sending[key])));
  for (const parcel of parcelsOf(sending)) {
    for (const record of [parcel, goodsOf(parcel)[0]]) {
      for (const key of parcelKeys) numbers.add(asText(record?.[key]));
    }
  }
  numbers.delete('');
  return [...numbers];
}

/** Every number that a sending goes by: its own, those of its cargo and of its parcels. */
export const sendingAllNumbers = rememberObjects((sending: WireRecord): readonly string[] =>
  collectNumbers(
    sending,
    [...CARGO_KEYS, 'ИДОтправления', 'Номер', 'Number', 'number'],
    ['ИДОтправления', ...PARCEL_CARGO_KEYS],
  ),
);

export const sendingCargoNumbers = rememberObjects((sending: WireRecord): readonly string[] =>
  collectNumbers(sending, CARGO_KEYS, PARCEL_CARGO_KEYS),
);

/** The numbers of what a sending carries: its shipments, and what the customers call their parcels. */
export const sendingFreightNumbers = rememberObjects((sending: WireRecord): readonly string[] =>
  collectNumbers(sending, [...CARGO_KEYS, 'ИДОтправления'], ['ИДОтправления', ...PARCEL_CARGO_KEYS]),
);

/** By the numbers linked to the vehicle when there are any, else by the sending's own vehicle. */
export function sendingMatchesVehicle(
  sending: WireRecord,
  vehicle: string,
  linkedNumbers?: ReadonlySet<string> | null,
): boolean {
  if (!vehicle) return true;
  if (linkedNumbers?.size)
    return sendingAllNumbers(sending).some((number) => linkedNumbers.has(cargoNumberKey(number)));
  return sendingVehicle(sending) === normalizeVehicleNumber(vehicle);
}

/** What travelled on a vehicle in the period, by `cargoNumberKey`. */
export function cargoNumbersForVehicle(
  sendings: readonly WireRecord[],
  dateFrom: string,
  dateTo: string,
  vehicle: string,
): Set<string> {
  const name = normalizeVehicleNumber(vehicle);
  if (!name) return new Set();
  const trips = sendings.filter((trip) => sendingVehicle(trip) === name && sendingInRange(trip, dateFrom, dateTo));
  return new Set(trips.flatMap(sendingAllNumbers).map(cargoNumberKey));
}

export function formatRoundedNumber(value: number): string {
  return Number.isFinite(value) ? String(Math.round(value)) : '—';
}

/** Roubles by cargo number, for parcels that carry no amount themselves. */
type CostByCargo = CargoNumberMap<number> | null | undefined;

const AMOUNT_KEYS = ['Сумма', 'Sum', 'SumDoc', 'Amount', 'amount', 'sum'];
const DECLARED_COST_KEYS = `ОбъявленнаяСтоимостьТовараДляПечати ОбъявленнаяСтоимостьТовара ОбъявленнаяСтоимость
  ОбъявлСтоимость DeclaredCost declaredCost DeclaredValue declaredValue`.split(/\s+/);

function firstAmount(values: readonly unknown[]): number {
  return values.map(parseCommaNumber).find((amount) => amount > 0) ?? 0;
}

const ownAmount = (record: WireRecord): number => firstAmount(AMOUNT_KEYS.map((key) => record[key]));

/** Each cargo once, however many parcels name it. */
function costOfCargo(numbers: readonly string[], costByCargo: CostByCargo): number {
  return sumOf([...new Set(numbers.map(cargoNumberKey))], (number) => lookupByCargoNumber(costByCargo, number) ?? 0);
}

export function parcelCost(parcel: WireRecord, costByCargo?: CostByCargo): number {
  const records = [parcel, ...goodsOf(parcel).slice(0, 1)];
  const stated = firstAmount([...records.map(ownAmount), ...records.map((record) => record.Стоимость)]);
  if (stated > 0) return stated;
  const numbers = records.flatMap((record) => PARCEL_CARGO_KEYS.map((key) => record[key]));
  return firstAmount(numbers.map((number) => lookupByCargoNumber(costByCargo, number)));
}

/** Of each shipment what its parcels state, else what the shipment itself costs. */
export function parcelsCost(parcels: readonly WireRecord[], costByCargo?: CostByCargo): number {
  const stated = new Map<string, number>();
  for (const parcel of parcels) {
    const number = cargoNumberKey(parcel.Перевозка);
    stated.set(number, (stated.get(number) ?? 0) + parcelCost(parcel));
  }
  return sumOf([...stated], ([number, cost]) => cost || (lookupByCargoNumber(costByCargo, number) ?? 0));
}

export function sendingCost(sending: WireRecord, costByCargo?: CostByCargo): number {
  return (
    ownAmount(sending) ||
    parcelsCost(parcelsOf(sending), costByCargo) ||
    costOfCargo(sendingCargoNumbers(sending), costByCargo)
  );
}

export function parcelDeclaredCost(parcel: WireRecord): number {
  const declared = (record: WireRecord) => parseCommaNumber(firstPresent(record, DECLARED_COST_KEYS));
  return sumOf(goodsOf(parcel), declared) || declared(parcel);
}

export interface SendingTotals {
  /** Kilograms. */
  paidWeight: number;
  cost: number;
  declaredCost: number;
}

const NO_COSTS: CargoNumberMap<number> = new Map();

/** Rows, columns and both lines of totals ask for the same sums, at every letter of a search anew. */
const totalsWithCosts = rememberObjects((costByCargo: CargoNumberMap<number>) =>
  rememberObjects((sending: WireRecord): SendingTotals => {
    const parcels = parcelsOf(sending);
    return {
      paidWeight: sumOf(parcels, (parcel) => parseCommaNumber(parcel.ПлатныйВес)),
      cost: sendingCost(sending, costByCargo),
      declaredCost: sumOf(parcels, parcelDeclaredCost),
    };
  }),
);

export function sendingTotals(sending: WireRecord, costByCargo?: CostByCargo): SendingTotals {
  return totalsWithCosts(costByCargo ?? NO_COSTS)(sending);
}

export interface VehicleGroup extends SendingTotals {
  vehicle: string;
  sendingsCount: number;
}

/** Totals per vehicle, "Авто 2" before "Авто 10". */
export function groupSendingsByVehicle(
  sendings: readonly WireRecord[],
  vehicleOf: (sending: WireRecord) => string,
  costByCargo?: CostByCargo,
): VehicleGroup[] {
  const groups = new Map<string, VehicleGroup>();
  for (const sending of sendings) {
    const vehicle = vehicleOf(sending) || '—';
    const group = groups.get(vehicle) ?? { vehicle, sendingsCount: 0, paidWeight: 0, cost: 0, declaredCost: 0 };
    const { paidWeight, cost, declaredCost } = sendingTotals(sending, costByCargo);
    group.sendingsCount += 1;
    group.paidWeight += paidWeight;
    group.cost += cost;
    group.declaredCost += declaredCost;
    groups.set(vehicle, group);
  }
  return sortBy([...groups.values()], ({ vehicle }) => vehicle, 'asc', { numericRuns: true });
}
