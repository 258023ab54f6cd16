import { keepRows, oneOf, type RowTest } from '@/lib/lists/rowTests';
import { type PaymentStatusKey, paymentStatusKey } from '@/lib/payments/paymentText';
import { asText, firstText } from '@/lib/wire/record';
import { cargoNumberKey } from '../cargoNumber';
import { type CargoStatusKey, cargoStatusKey, isInfoReceivedStatus } from '../cargoStatus';
import { isLastMileSelfPickup, isPickupViaTerminal } from '../logistics';
import type { Perevozka } from '../perevozka';
import { cargoRouteKey, type RouteKey } from '../places';
import { matchesRoleFilter, type RoleFilter } from '../roles';
import { cargoTransportType, type TransportType } from '../transport';
import { normalizeVehicleNumber } from '../vehicleName';
import { cargoSearchTest } from './search';
import { parseSortDate } from './totals';
import { cargoVehicleTexts } from './vehicles';

/** An absent or empty filter lets every row pass. Maps and sets of numbers go by `cargoNumberKey`. */
export interface CargoFilterOptions {
  items: readonly Perevozka[];
  searchText?: string;
  /** What a search also looks through besides the rows: goods, barcodes, sendings. */
  cargoSearchTextByNumber?: ReadonlyMap<string, string>;
  statusFilterSet?: ReadonlySet<CargoStatusKey>;
  senderFilter?: string;
  receiverFilter?: string;
  /** A vehicle; counts in service mode only. */
  transportFilter?: string;
  cargoTransportByNumber?: ReadonlyMap<string, string>;
  transportLinkedCargoNumbers?: ReadonlySet<string> | null;
  useServiceRequest?: boolean;
  billStatusFilterSet?: ReadonlySet<PaymentStatusKey>;
  typeFilterSet?: ReadonlySet<TransportType>;
  routeFilterSet?: ReadonlySet<RouteKey>;
  /** `self_pickup` or `delivery`. */
  lastMileFilter?: string;
  /** `terminal_to` or `pickup`. */
  pickupLogisticsFilter?: string;
  roleFilter?: RoleFilter;
  /** `datePrih` or `dateVr`; anything else keeps the order. */
  sortBy?: string;
  sortOrder?: string;
}

/** The rows to show, in order. Shipments that are only announced never show. */
export function filterCargoRows(options: CargoFilterOptions): Perevozka[] {
  const { items, searchText, cargoSearchTextByNumber } = options;
  const rows = keepRows(items, [
    (row) => !isInfoReceivedStatus(row.State),
    ...fieldTests(options),
    vehicleTest(options),
    searchText?.trim() ? cargoSearchTest(searchText, items, cargoSearchTextByNumber) : null,
  ]);
  return sortByDate(rows, options);
}

function fieldTests(options: CargoFilterOptions): (RowTest<Perevozka> | null)[] {
  const { senderFilter, receiverFilter, lastMileFilter, pickupLogisticsFilter, roleFilter = 'all' } = options;
  const selfPickup = lastMileFilter === 'self_pickup';
  const viaTerminal = pickupLogisticsFilter === 'terminal_to';
  return [
    oneOf(options.statusFilterSet, (row) => cargoStatusKey(row.State)),
    oneOf(options.billStatusFilterSet, (row) => paymentStatusKey(row.StateBill)),
    oneOf(options.typeFilterSet, cargoTransportType),
    oneOf(options.routeFilterSet, cargoRouteKey),
    senderFilter ? (row) => asText(row.Sender) === senderFilter : null,
    receiverFilter ? (row) => firstText(row, ['Receiver', 'receiver']) === receiverFilter : null,
    selfPickup || lastMileFilter === 'delivery' ? (row) => isLastMileSelfPickup(row) === selfPickup : null,
    viaTerminal || pickupLogisticsFilter === 'pickup' ? (row) => isPickupViaTerminal(row) === viaTerminal : null,
    roleFilter === 'all' ? null : (row) => matchesRoleFilter(row, roleFilter),
  ];
}

/** The shipments that the back end or the sendings put on the vehicle; failing that, those that name it themselves. */
function vehicleTest(options: CargoFilterOptions): RowTest<Perevozka> | null {
  const { useServiceRequest, transportFilter, transportLinkedCargoNumbers: linked, cargoTransportByNumber } = options;
  if (!useServiceRequest || !transportFilter) return null;
  if (linked?.size) return (row) => linked.has(cargoNumberKey(row.Number));
  const vehicle = normalizeVehicleNumber(transportFilter);
  return (row) =>
    normalizeVehicleNumber(cargoTransportByNumber?.get(cargoNumberKey(row.Number))) === vehicle ||
    cargoVehicleTexts(row).includes(vehicle);
}

function sortByDate(rows: Perevozka[], { sortBy, sortOrder }: CargoFilterOptions): Perevozka[] {
  if (sortBy !== 'datePrih' && sortBy !== 'dateVr') return rows;
  return sortCargoByDay(rows, sortBy === 'datePrih' ? 'DatePrih' : 'DateVr', sortOrder);
}

/** Rows without a date come last in both orders. Only the days are sorted: of those there are a few hundred, of rows thousands. */
export function sortCargoByDay(rows: readonly Perevozka[], field: 'DatePrih' | 'DateVr', order?: string): Perevozka[] {
  const byDay = new Map<number | null, Perevozka[]>();
  for (const row of rows) {
    const day = parseSortDate(row[field]);
    const sameDay = byDay.get(day);
    if (sameDay) sameDay.push(row);
    else byDay.set(day, [row]);
  }
  const undated = byDay.get(null) ?? [];
  byDay.delete(null);
  const direction = order === 'asc' ? 1 : -1;
  const days = [...byDay].sort(([one], [other]) => direction * (Number(one) - Number(other)));
  return [...days.map(([, sameDay]) => sameDay), undated].flat();
}
