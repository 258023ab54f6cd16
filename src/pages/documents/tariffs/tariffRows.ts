import { companyNameKey } from '@/lib/cargo/parties';
import { joinRouteLabel } from '@/lib/cargo/places';
import type { Tariff } from '@/lib/documents/papers';
import { ROUTE_KEYS, routeKeyLabel } from '@/lib/filters/sharedListFilters';
import { distinctSorted, sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { readInstantMs } from '@/lib/wire/instants';
import { readPlainNumber } from '@/lib/wire/numbers';

export type TariffSortColumn =
  'docDate' | 'docNumber' | 'customerName' | 'route' | 'transportType' | 'dangerous' | 'tariff';

export interface TariffChoices {
  /** "" for all customers. */
  customer: string;
  /** "all", or one of the two routes. */
  route: string;
  /** "all", or a transport type. */
  type: string;
}

const ROUTES: ReadonlySet<string> = new Set(ROUTE_KEYS.map(routeKeyLabel));

export function tariffRoute({ cityFrom, cityTo }: Tariff): string {
  return joinRouteLabel(cityFrom, cityTo);
}

/** 0 without a value; NaN for a text such as "по запросу". */
function amountOf({ tariff }: Tariff): number {
  return tariff === null ? 0 : (readPlainNumber(tariff) ?? Number.NaN);
}

const SORT_KEYS: Record<TariffSortColumn, (tariff: Tariff) => string | number> = {
  docDate: ({ docDate }) => (docDate ? (readInstantMs(docDate) ?? Number.NaN) : 0),
  docNumber: (tariff) => tariff.docNumber,
  customerName: (tariff) => tariff.customerName,
  route: tariffRoute,
  transportType: (tariff) => tariff.transportType,
  dangerous: (tariff) => Number(tariff.isDangerous),
  tariff: amountOf,
};

/** The chosen tariffs of the company's own line, sorted. */
export function selectTariffs(
  tariffs: readonly Tariff[],
  { customer, route, type }: TariffChoices,
  column: TariffSortColumn,
  order: SortOrder,
): Tariff[] {
  const chosen = tariffs.filter((tariff) => {
    if (tariff.isVet || (customer && tariff.customerName !== customer)) return false;
    const label = tariffRoute(tariff);
    return (
      ROUTES.has(label) && (route === 'all' || label === route) && (type === 'all' || tariff.transportType === type)
    );
  });
  return sortBy(withoutRepeated(chosen), SORT_KEYS[column], order, { numericRuns: true });
}

/** A price that was agreed again with the same customer stands once, with its newest date. */
function withoutRepeated(tariffs: readonly Tariff[]): Tariff[] {
  const seen = new Set<string>();
  return sortBy(tariffs, SORT_KEYS.docDate, 'desc').filter((tariff) => {
    const { customerName, transportType, isDangerous } = tariff;
    const key = [
      companyNameKey(customerName),
      tariffRoute(tariff),
      transportType.toLowerCase(),
      isDangerous,
      amountOf(tariff).toFixed(4),
    ].join('|');
    return !seen.has(key) && seen.add(key);
  });
}

/** What the filters offer. A customer or a type stays on offer when the list hides all of its rows. */
export function tariffOptions(tariffs: readonly Tariff[]) {
  const usual = tariffs.filter((tariff) => !tariff.isVet);
  return {
    uniqueTariffsCustomers: distinctSorted(tariffs.map((tariff) => tariff.customerName)),
    uniqueTariffsRoutes: distinctSorted(usual.map(tariffRoute).filter((route) => ROUTES.has(route))),
    uniqueTariffsTypes: distinctSorted(usual.map((tariff) => tariff.transportType)),
  };
}
