/*
 * Adapts the page's state to what the hook of the sendings tab expects. Rows come from the loaded
 * data, shipments and their lookups by number from the cargo join, and sorting and filters from
 * the page's filter state. Everything else passes through untouched, and nothing is kept here.
 */
import type { AuthRecord, Permissions } from '@/lib/accounts/types';
import type { DateFilterState } from '@/lib/dates/dateFilterState';
import type { DateRange } from '@/lib/dates/periods';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { type SendingsPage, useSendingsPage } from '../sendings/useSendingsPage';
import type { DocumentsCargo } from './useDocumentsCargoJoin';
import type { DocumentsData } from './useDocumentsData';
import type { DocumentsFilters } from './useDocumentsFilters';

interface SendingsInputs {
  active: boolean;
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
  effectiveSearchText: string;
  showCustomerColumn: boolean;
  showSums: boolean;
  hasAnalytics: boolean;
  isSuperAdmin: boolean;
  /**
   * Required though it may be undefined: a caller has to say that there are no permissions and
   * can't just forget them.
   */
  permissions: Permissions | undefined;
  data: DocumentsData;
  cargo: DocumentsCargo;
  filters: DocumentsFilters;
  period: DateFilterState;
  apiDateRange: DateRange;
  tableModeEffective: boolean;
  docsMotionEnabled: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  onOpenAisWithMmsi: (mmsi: string) => void;
}

/** The state of the tab "Отправки", which also knows the vehicles that other tabs filter by. */
export function useDocumentsSendingsPage({ data, cargo, filters, ...inputs }: SendingsInputs): SendingsPage {
  // Renamed below, because the sendings hook receives shipments beside them and tells the two
  // apart by prefix.
  const { items, loading, error } = data.sendings;
  const { perevozkiItems, perevozkiKnown, cargoStateByNumber, cargoSumByNumber } = cargo;
  // The setter goes along with the value, so a vehicle chosen through the sendings page changes
  // the same filter that the other tabs apply.
  const { sortBy, sortOrder, transportFilter, setTransportFilter } = filters;
  const { typeFilterSet, routeFilterSet, deliveryStatusFilterSet } = filters;
  return useSendingsPage({
    ...inputs,
    sendingsItems: items,
    sendingsLoading: loading,
    sendingsError: error,
    perevozkiItems,
    perevozkiKnown,
    cargoStateByNumber,
    cargoSumByNumber,
    sortBy,
    sortOrder,
    transportFilter,
    setTransportFilter,
    typeFilterSet,
    routeFilterSet,
    deliveryStatusFilterSet,
  });
}
