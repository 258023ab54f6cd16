import { readStoredJson, writeStored } from '@/lib/browser/storage';
import type { CargoStatusKey } from '@/lib/cargo/cargoStatus';
import { cityCode, type RouteKey } from '@/lib/cargo/places';
import { isTruthyFlag, TRANSPORT_TYPE_LABELS, type TransportType } from '@/lib/cargo/transport';
import type { PaymentStatusKey } from '@/lib/payments/paymentText';
import { asText, isRecord } from '@/lib/wire/record';

const SHARED_LIST_FILTERS_KEY = 'quarn.sharedListFilters';

/** Every value of the shared filters, in the order in which people choose. */
export const CARGO_STATUS_KEYS = ['in_transit', 'ready', 'delivering', 'delivered'] as const satisfies CargoStatusKey[];
export const BILL_STATUS_KEYS = [
  'paid',
  'unpaid',
  'partial',
  'cancelled',
  'unknown',
] as const satisfies PaymentStatusKey[];
export const TRANSPORT_TYPES = ['ferry', 'auto', 'air'] as const satisfies TransportType[];
export const ROUTE_KEYS = ['MSK-KGD', 'KGD-MSK'] as const satisfies RouteKey[];

/** The filters that cargo, documents and dashboard have in common, as stored. An empty list lets every row pass. */
export interface SharedListFilters {
  cargoStatusKeys: CargoStatusKey[];
  billStatusKeys: PaymentStatusKey[];
  typeKeys: TransportType[];
  routeKeys: RouteKey[];
}

/** The same filters as the screens hold them. */
export interface ListFilterSets {
  statusFilterSet: Set<CargoStatusKey>;
  billStatusFilterSet: Set<PaymentStatusKey>;
  typeFilterSet: Set<TransportType>;
  routeFilterSet: Set<RouteKey>;
}

export const EMPTY_SHARED_LIST_FILTERS: SharedListFilters = {
  cargoStatusKeys: [],
  billStatusKeys: [],
  typeKeys: [],
  routeKeys: [],
};

function allowedOf<Key extends string>(allowed: readonly Key[], stored: unknown): Key[] {
  return Array.isArray(stored) ? stored.filter((key): key is Key => allowed.some((known) => known === key)) : [];
}

export function loadSharedListFilters(): SharedListFilters {
  const value = readStoredJson(SHARED_LIST_FILTERS_KEY);
  const stored = isRecord(value) ? value : {};
  return {
    cargoStatusKeys: allowedOf(CARGO_STATUS_KEYS, stored.cargoStatusKeys),
    billStatusKeys: allowedOf(BILL_STATUS_KEYS, stored.billStatusKeys),
    typeKeys: allowedOf(TRANSPORT_TYPES, stored.typeKeys),
    routeKeys: allowedOf(ROUTE_KEYS, stored.routeKeys),
  };
}

export function saveSharedListFilters(filters: SharedListFilters): void {
  writeStored(SHARED_LIST_FILTERS_KEY, JSON.stringify(filters));
}

export function sharedListFiltersFromSets(sets: ListFilterSets): SharedListFilters {
  return {
    cargoStatusKeys: [...sets.statusFilterSet],
    billStatusKeys: [...sets.billStatusFilterSet],
    typeKeys: [...sets.typeFilterSet],
    routeKeys: [...sets.routeFilterSet],
  };
}

export function loadSharedListFilterSets(): ListFilterSets {
  const stored = loadSharedListFilters();
  return {
    statusFilterSet: new Set(stored.cargoStatusKeys),
    billStatusFilterSet: new Set(stored.billStatusKeys),
    typeFilterSet: new Set(stored.typeKeys),
    routeFilterSet: new Set(stored.routeKeys),
  };
}

/** Stores the documents' choices but for the shipments' state, which stays as it was chosen last. */
export function saveDocumentListFilters(sets: Omit<ListFilterSets, 'statusFilterSet'>): void {
  const statusFilterSet = new Set(loadSharedListFilters().cargoStatusKeys);
  saveSharedListFilters(sharedListFiltersFromSets({ ...sets, statusFilterSet }));
}

/** Only staff filter invoices by payment; the stored choice stays. */
export function invoiceFilterSetsForView({
  useServiceRequest,
  ...sets
}: Omit<ListFilterSets, 'statusFilterSet'> & { useServiceRequest: boolean }) {
  return useServiceRequest ? sets : { ...sets, billStatusFilterSet: new Set<PaymentStatusKey>() };
}

/** Who sees no money filters by no payment; the stored choice stays. */
export function cargoFilterSetsForView({ showSums, ...sets }: ListFilterSets & { showSums: boolean }): ListFilterSets {
  return showSums ? sets : { ...sets, billStatusFilterSet: new Set<PaymentStatusKey>() };
}

export function transportFilterLabel(types: ReadonlySet<TransportType>): string {
  const labels = TRANSPORT_TYPES.filter((type) => types.has(type)).map((type) => TRANSPORT_TYPE_LABELS[type]);
  return labels.join(', ') || 'Все';
}

/** Takes a transport type or a row's ferry flag; anything else travels by road. */
export function matchesTransportFilter(value: unknown, types: ReadonlySet<TransportType>): boolean {
  if (types.size === 0) return true;
  return types.has(TRANSPORT_TYPES.find((type) => type === value) ?? (isTruthyFlag(value) ? 'ferry' : 'auto'));
}

export function matchesRouteFilter(from: unknown, to: unknown, routes: ReadonlySet<RouteKey>): boolean {
  if (routes.size === 0) return true;
  const route = `${cityCode(from)}-${cityCode(to)}`;
  return ROUTE_KEYS.some((key) => key === route && routes.has(key));
}

/** Reads keys and labels alike: "msk — kgd" is "MSK-KGD". */
export function parseRouteKey(value: unknown): RouteKey | null {
  const text = asText(value).replace(/\s/g, '').replace(/[–—−]/g, '-').toUpperCase();
  return ROUTE_KEYS.find((key) => key === text || key.replace('-', '') === text) ?? null;
}

export function routeKeyLabel(route: RouteKey): string {
  return route.replace('-', ' – ');
}
