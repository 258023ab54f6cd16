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

/** The shipments of which a sending carries something. */
export const sendingCargoNumbers = rememberObjects((sending: WireRecord): readonly string[] =>
  collectNumbers(sending, CARGO_KEYS, PARCEL_CARGO_KEYS),
);

/** The numbers of what a sending carries: its shipments, and what the customers call their parcels. */
export const sendingFreightNumbers = rememberObjects((sending: WireRecord): readonly string[] =>
  collectNumbers(sending, [...CARGO_KEYS, 'ИДОтправления'], ['ИДОтправления', ...PARCEL_CARGO_KEYS]),
);

/** The shipments that travelled on a vehicle in the period, by `cargoNumberKey`. */
export function cargoNumbersForVehicle(
  sendings: readonly WireRecord[],
  dateFrom: string,
  dateTo: string,
  vehicle: string,
): Set<string> {
  const name = normalizeVehicleNumber(vehicle);
  if (!name) return new Set();
  const trips = sendings.filter((trip) => sendingVehicle(trip) === name && sendingInRange(trip, dateFrom, dateTo));
  return new Set(trips.flatMap(sendingCargoNumbers).map(cargoNumberKey));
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

export function parcelCost(parcel: WireRecord, costByCargo?: CostByCargo): number {
  const records = [parcel, ...goodsOf(parcel).slice(0, 1)];
  const stated = firstAmount([...records.map(ownAmount), ...records.map((record) => record.Стоимость)]);
  if (stated > 0) return stated;
  const numbers = records.flatMap((record) => PARCEL_CARGO_KEYS.map((key) => record[key]));
  return firstAmount(numbers.map((number) => lookupByCargoNumber(costByCargo, number)));
}

/** What is stated, and the prices of the shipments for which nothing is, by `cargoNumberKey`. */
interface Cost {
  stated: number;
  prices: ReadonlyMap<string, number>;
}

const wholeCost = ({ stated, prices }: Cost): number => stated + sumOf([...prices.values()], (price) => price);

function pricesOf(numbers: readonly string[], costByCargo: CostByCargo): Cost['prices'] {
  return new Map(numbers.map((number) => [cargoNumberKey(number), lookupByCargoNumber(costByCargo, number) ?? 0]));
}

/** Of each shipment what its parcels state, else what the shipment itself costs. */
function costOfParcels(parcels: readonly WireRecord[], costByCargo: CostByCargo): Cost {
  const stated = new Map<string, number>();
  for (const parcel of parcels) {
    const number = cargoNumberKey(parcel.Перевозка);
    stated.set(number, (stated.get(number) ?? 0) + parcelCost(parcel));
  }
  const unstated = [...stated.keys()].filter((number) => !stated.get(number));
  return { stated: sumOf([...stated.values()], (cost) => cost), prices: pricesOf(unstated, costByCargo) };
}

export const parcelsCost = (parcels: readonly WireRecord[], costByCargo?: CostByCargo): number =>
  wholeCost(costOfParcels(parcels, costByCargo));

function costOfSending(sending: WireRecord, costByCargo: CostByCargo): Cost {
  const stated = ownAmount(sending);
  if (stated > 0) return { stated, prices: new Map() };
  const ofParcels = costOfParcels(parcelsOf(sending), costByCargo);
  if (wholeCost(ofParcels) > 0) return ofParcels;
  return { stated, prices: pricesOf(sendingCargoNumbers(sending), costByCargo) };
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
  rememberObjects((sending: WireRecord): SendingTotals & Cost => {
    const parcels = parcelsOf(sending);
    const cost = costOfSending(sending, costByCargo);
    return {
      ...cost,
      paidWeight: sumOf(parcels, (parcel) => parseCommaNumber(parcel.ПлатныйВес)),
      cost: wholeCost(cost),
      declaredCost: sumOf(parcels, parcelDeclaredCost),
    };
  }),
);

export function sendingTotals(sending: WireRecord, costByCargo?: CostByCargo): SendingTotals {
  return totalsWithCosts(costByCargo ?? NO_COSTS)(sending);
}

export interface SendingsTotals extends SendingTotals {
  sendingsCount: number;
}

/** A shipment that came on two of them has its price once. */
export function sumSendings(sendings: readonly WireRecord[], costByCargo?: CostByCargo): SendingsTotals {
  const totals = sendings.map(totalsWithCosts(costByCargo ?? NO_COSTS));
  const prices = new Map<string, number>();
  for (const sending of totals) for (const [number, price] of sending.prices) prices.set(number, price);
  return {
    sendingsCount: sendings.length,
    paidWeight: sumOf(totals, ({ paidWeight }) => paidWeight),
    cost: wholeCost({ stated: sumOf(totals, ({ stated }) => stated), prices }),
    declaredCost: sumOf(totals, ({ declaredCost }) => declaredCost),
  };
}

/** The trips of each vehicle, "Авто 2" before "Авто 10"; "—" for those without one. */
export function groupSendingsByVehicle(sendings: readonly WireRecord[]): [vehicle: string, trips: WireRecord[]][] {
  const groups = new Map<string, WireRecord[]>();
  for (const sending of sendings) {
    const vehicle = sendingVehicle(sending) || '—';
    const trips = groups.get(vehicle);
    if (trips) trips.push(sending);
    else groups.set(vehicle, [sending]);
  }
  return sortBy([...groups], ([vehicle]) => vehicle, 'asc', { numericRuns: true });
}
