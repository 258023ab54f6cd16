/*
 * Chooses the invoices, acts, orders and sendings that a documents list shows. The list functions
 * gather one test per filter, with null for a filter that is not set, and pass them to `keepRows`;
 * invoices and orders are then sorted by date, while acts keep the order they come in. Invoices
 * and acts know their shipments only by number, so state, route and vehicle are looked up in maps
 * that the caller builds from the cargo list. Those maps and `invoiceCargoKeys` must agree on the
 * form of the key.
 */
import { type CargoStatusKey, cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { innDigits, rowMatchesCompany } from '@/lib/cargo/parties';
import type { RouteKey } from '@/lib/cargo/places';
import { cargoTransportType, type TransportType } from '@/lib/cargo/transport';
import { normalizeVehicleNumber } from '@/lib/cargo/vehicleName';
import { matchesRouteFilter, parseRouteKey } from '@/lib/filters/sharedListFilters';
import { keepRows, oneOf, type RowTest } from '@/lib/lists/rowTests';
import { invoicePaymentStatus } from '@/lib/payments/invoiceFinance';
import type { PaymentStatusKey } from '@/lib/payments/paymentText';
import type { ShipmentPayments } from '@/lib/payments/shipmentPayments';
import { firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { actEdoStatus } from './actInvoice';
import type { CargoNumberMap } from './cargoLookups';
import { compareDateKeys, dateSortKey } from './documentDate';
import { documentInn, innInSet, invoiceCargoKeys } from './documentNumbers';
import {
  actSearchText,
  DOCUMENT_CUSTOMER_KEYS,
  DOCUMENT_NUMBER_KEYS,
  documentSearchTest,
  invoiceSearchText,
  orderSearchText,
} from './documentSearch';
import { matchesEdoDocFilter } from './edoStatus';

/**
 * The order counts: a row with several of these dates is sorted by the first one present.
 */
const ORDER_DATE_KEYS = 'DateZayavki DateOtpr DateSend DatePrih DateVr DateDoc Дата Date date'.split(' ');

/** `with` keeps documents of partners in the interchange, `without` the others. */
export type EdoCounterpartyMode = 'all' | 'with' | 'without';

export function matchesEdoCounterpartyFilter(
  row: WireRecord,
  mode: EdoCounterpartyMode,
  partnerInns: ReadonlySet<string> | null | undefined,
): boolean {
  // Membership is compared with the wish: a partner gives true, which equals `mode === 'with'` for
  // `with` and differs from it for `without`.
  return mode === 'all' || innInSet(partnerInns, documentInn(row)) === (mode === 'with');
}

/** What the documents alone filter invoices by. Empty values let every invoice pass. */
export interface OwnInvoiceFilters {
  invoiceFavoritesOnly: boolean;
  /** Labels of `edoStatus.ts`. */
  edoStatusFilterSet: ReadonlySet<string>;
  /** A vehicle, or "". */
  transportFilter: string;
}

/**
 * A shared object whose set is shared too: replace it to change a choice, do not add to it.
 */
export const NO_INVOICE_FILTERS: OwnInvoiceFilters = {
  invoiceFavoritesOnly: false,
  edoStatusFilterSet: new Set(),
  transportFilter: '',
};

/** With the choices that other sections share. */
export interface InvoiceFilterInputs extends OwnInvoiceFilters {
  /**
   * In this and the sets below, an empty set means no restriction, not that nothing matches.
   */
  billStatusFilterSet: ReadonlySet<PaymentStatusKey>;
  deliveryStatusFilterSet: ReadonlySet<CargoStatusKey>;
  typeFilterSet: ReadonlySet<TransportType>;
  routeFilterSet: ReadonlySet<RouteKey>;
}

const NO_FILTERS: InvoiceFilterInputs = {
  ...NO_INVOICE_FILTERS,
  billStatusFilterSet: new Set(),
  deliveryStatusFilterSet: new Set(),
  typeFilterSet: new Set(),
  routeFilterSet: new Set(),
};

/** Only the invoices tab has all filters; the others show the same invoices by EDO status and vehicle alone. */
export function invoiceFilterInputsForTab(tab: string, inputs: InvoiceFilterInputs): InvoiceFilterInputs {
  // The type choice is emptied here as well, so neither branch lets one through.
  if (tab === 'Счета') return { ...inputs, typeFilterSet: NO_FILTERS.typeFilterSet };
  const { edoStatusFilterSet, transportFilter } = inputs;
  // Starts from no filters and copies the two that count, so a filter added to the inputs later
  // stays off on the other tabs until it is named here.
  return { ...NO_FILTERS, edoStatusFilterSet, transportFilter };
}

/** These filters look at the shipments: without the cargo list they choose the wrong invoices, or none. */
export function invoiceFiltersReadCargo(inputs: InvoiceFilterInputs): boolean {
  // The payment status belongs here because `invoicePaymentStatus` also takes the shipments'
  // payments. Favourites, EDO status and type are judged from the invoice and do not count.
  const { transportFilter, deliveryStatusFilterSet, routeFilterSet, billStatusFilterSet } = inputs;
  return (
    transportFilter !== '' ||
    [deliveryStatusFilterSet, routeFilterSet, billStatusFilterSet].some(({ size }) => size > 0)
  );
}

/** True when one of the shipments travels on the vehicle: by the linked numbers when there are any, else by its own. */
export function matchesVehicleFilter(
  cargoKeys: readonly string[],
  vehicle: string,
  linkedNumbers?: ReadonlySet<string> | null,
  vehicleByNumber?: CargoNumberMap<string> | null,
): boolean {
  if (!vehicle) return true;
  // Once there are linked numbers they decide alone: a shipment missing from them fails even if
  // its own vehicle fits. An empty set counts as no links and falls through to the vehicles.
  if (linkedNumbers?.size) return cargoKeys.some((key) => linkedNumbers.has(key));
  const name = normalizeVehicleNumber(vehicle);
  // Both sides are normalized, so differences in spelling that `normalizeVehicleNumber` evens out
  // do not matter. A paper without shipments never matches, as `some` is false for an empty list.
  return cargoKeys.some((key) => normalizeVehicleNumber(vehicleByNumber?.get(key)) === name);
}

interface ListOptions {
  activeInn?: string;
  /** Service mode: the rows of all companies. */
  useServiceRequest?: boolean;
  searchText?: string;
  transportFilter?: string;
}

interface SortOptions {
  /** `date`; anything else keeps the order. */
  sortBy?: string;
  sortOrder?: string;
}

interface VehicleLinks {
  transportLinkedCargoNumbers?: ReadonlySet<string> | null;
  cargoTransportByNumber?: CargoNumberMap<string> | null;
}

function ownCompanyTest({ activeInn, useServiceRequest }: ListOptions): RowTest<WireRecord> | null {
  // Service mode acts as if no company were chosen, which drops the test altogether.
  const inn = useServiceRequest ? '' : innDigits(activeInn);
  // A row without a tax number fails here, for `inn` is not empty; names are not tried, unlike in
  // `filterOrders`.
  return inn ? (row) => documentInn(row) === inn : null;
}

function customerTest(customer: string | undefined, keys: readonly string[]): RowTest<WireRecord> | null {
  // The whole text must be equal, case included, so the choice has to be offered as `firstText`
  // reads it from the rows.
  return customer ? (row) => firstText(row, keys) === customer : null;
}

function vehicleTest(options: ListOptions & VehicleLinks): RowTest<WireRecord> | null {
  const { transportFilter, transportLinkedCargoNumbers: linked, cargoTransportByNumber: vehicles } = options;
  if (!transportFilter) return null;
  return (row) => matchesVehicleFilter(invoiceCargoKeys(row), transportFilter, linked, vehicles);
}

/**
 * Any order but `desc` means the earliest first. Rows with an empty key therefore lead in rising
 * order and close the list in falling order.
 */
function sortByDate(rows: WireRecord[], keys: readonly string[], { sortBy, sortOrder }: SortOptions): WireRecord[] {
  if (sortBy !== 'date') return rows;
  const direction = sortOrder === 'desc' ? -1 : 1;
  // The key is worked out once per row, not at each comparison. Equal keys give 0, and as `sort`
  // is stable such rows keep their order in both directions.
  return rows
    .map((row) => ({ row, date: dateSortKey(firstPresent(row, keys)) }))
    .sort((one, other) => direction * compareDateKeys(one.date, other.date))
    .map(({ row }) => row);
}

export interface FilterInvoicesOptions extends Partial<InvoiceFilterInputs>, ListOptions, SortOptions, VehicleLinks {
  items: readonly WireRecord[];
  customerFilter?: string;
  edoCounterpartyFilter?: EdoCounterpartyMode;
  edoPartnerInns?: ReadonlySet<string> | null;
  isInvoiceFavorite?: (number: string) => boolean;
  /**
   * This map and the next are keyed by `cargoNumberKey` and read with plain `get`, so another form
   * of the number finds nothing.
   */
  cargoStateByNumber?: CargoNumberMap<string> | null;
  cargoRouteByNumber?: CargoNumberMap<string> | null;
  cargoPayments?: ShipmentPayments | null;
}

export function filterInvoices(options: FilterInvoicesOptions): WireRecord[] {
  // Without a mode the interchange test lets all rows pass.
  const { customerFilter, searchText, edoStatusFilterSet, edoPartnerInns, edoCounterpartyFilter = 'all' } = options;
  const rows = keepRows(options.items, [
    ownCompanyTest(options),
    customerTest(customerFilter, DOCUMENT_CUSTOMER_KEYS),
    ...invoiceTests(options),
    vehicleTest(options),
    documentSearchTest(searchText, invoiceSearchText),
    edoStatusFilterSet?.size ? (row) => matchesEdoDocFilter(row, edoStatusFilterSet) : null,
    (row) => matchesEdoCounterpartyFilter(row, edoCounterpartyFilter, edoPartnerInns),
  ]);
  return sortByDate(rows, ['Date', 'date', 'Дата', 'DateDoc'], options);
}

/** The filters that look at an invoice's money and at its shipments, of which one is enough. */
function invoiceTests(options: FilterInvoicesOptions): (RowTest<WireRecord> | null)[] {
  const { cargoPayments, cargoStateByNumber, cargoRouteByNumber, routeFilterSet, isInvoiceFavorite } = options;
  const { deliveryStatusFilterSet } = options;
  // One fitting shipment is enough: an invoice with shipments in two states is found under either.
  // An invoice without shipments fails as soon as such a filter is set.
  const hasCargoOf = (invoice: WireRecord, chosen: ReadonlySet<unknown>, read: (cargoKey: string) => unknown) =>
    invoiceCargoKeys(invoice).some((cargoKey) => chosen.has(read(cargoKey)));
  // Favourites without an `isInvoiceFavorite` to ask leave no invoice. A route fits by the
  // invoice's own cities or, failing that, by the route of one of its shipments.
  return [
    options.invoiceFavoritesOnly ? (row) => isInvoiceFavorite?.(firstText(row, DOCUMENT_NUMBER_KEYS)) ?? false : null,
    oneOf(options.billStatusFilterSet, (row) => invoicePaymentStatus(row, cargoPayments)),
    oneOf(options.typeFilterSet, cargoTransportType),
    routeFilterSet?.size
      ? (row) =>
          matchesRouteFilter(row.CitySender, row.CityReceiver, routeFilterSet) ||
          hasCargoOf(row, routeFilterSet, (key) => parseRouteKey(cargoRouteByNumber?.get(key)))
      : null,
    deliveryStatusFilterSet?.size
      ? (row) => hasCargoOf(row, deliveryStatusFilterSet, (key) => cargoStatusKey(cargoStateByNumber?.get(key)))
      : null,
  ];
}

export interface FilterActsOptions extends ListOptions, VehicleLinks {
  sortedActs: readonly WireRecord[];
  actCustomerFilter?: string;
  edoStatusFilterSet?: ReadonlySet<string>;
  /** The invoices carry the acts' EDO statuses. */
  invoices?: readonly WireRecord[] | null;
}

/**
 * The EDO status is that of the invoice which the act names, and the act's own only when that
 * invoice is not found. Without `invoices` the same choice can thus give another list.
 */
export function filterActs(options: FilterActsOptions): WireRecord[] {
  const { sortedActs, actCustomerFilter, searchText, edoStatusFilterSet, invoices } = options;
  return keepRows(sortedActs, [
    ownCompanyTest(options),
    customerTest(actCustomerFilter, DOCUMENT_CUSTOMER_KEYS),
    documentSearchTest(searchText, actSearchText),
    edoStatusFilterSet?.size
      ? (row) => {
          // An act without a status passes no choice, "Нет статуса" included.
          const status = actEdoStatus(row, invoices);
          // The label is what the set holds; `raw` only tells whether there is a status at all.
          return status.raw !== '' && edoStatusFilterSet.has(status.label);
        }
      : null,
    vehicleTest(options),
  ]);
}

export interface FilterOrdersOptions extends ListOptions, SortOptions {
  items: readonly WireRecord[];
  activeCustomerName?: string;
  customerFilter?: string;
  typeFilterSet?: ReadonlySet<TransportType>;
  routeFilterSet?: ReadonlySet<RouteKey>;
  deliveryStatusFilterSet?: ReadonlySet<CargoStatusKey>;
}

/**
 * The names run over two lines, so they are split at any run of whitespace; splitting at single
 * spaces would leave a line break inside a name.
 */
const ORDER_CUSTOMER_KEYS = `Customer customer ЗаказчикНаименование Заказчик Контрагент Contractor
  Organization`.split(/\s+/);
const FROM_KEYS = ['CitySender', 'ПунктОтправленияГородАэропорт', 'ГородОтправления'];
const TO_KEYS = ['CityReceiver', 'ПунктНазначенияГородАэропорт', 'ГородНазначения'];
const VEHICLE_KEYS = ['AutoReg', 'autoReg', 'АвтомобильCMRНаименование'];

/**
 * For orders and for sendings. The vehicle comes in the form of `normalizeVehicleNumber`. The filter by state is for orders
 * only: that of a sending hangs on its shipments, and `useSendingsTable` judges it.
 */
export function filterOrders(options: FilterOrdersOptions): WireRecord[] {
  const { activeInn, activeCustomerName, useServiceRequest } = options;
  const { customerFilter, transportFilter, searchText, routeFilterSet } = options;
  // The company is matched by tax number and name together in `rowMatchesCompany`. Type, route,
  // state and vehicle are read from the row itself, so no cargo maps are needed. Only the row's
  // vehicle is normalized, and a filter in another form would find nothing.
  const rows = keepRows(options.items, [
    useServiceRequest ? null : (row) => rowMatchesCompany(row, activeInn, activeCustomerName),
    customerTest(customerFilter, ORDER_CUSTOMER_KEYS),
    oneOf(options.typeFilterSet, cargoTransportType),
    routeFilterSet?.size
      ? (row) => matchesRouteFilter(firstPresent(row, FROM_KEYS), firstPresent(row, TO_KEYS), routeFilterSet)
      : null,
    oneOf(options.deliveryStatusFilterSet, (row) => cargoStatusKey(row.State)),
    transportFilter ? (row) => normalizeVehicleNumber(firstPresent(row, VEHICLE_KEYS)) === transportFilter : null,
    documentSearchTest(searchText, orderSearchText),
  ]);
  return sortByDate(rows, ORDER_DATE_KEYS, options);
}
