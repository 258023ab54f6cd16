import { useEffect, useMemo } from 'react';
import type { AuthRecord, Permissions } from '@/lib/accounts/types';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { DateFilterState } from '@/lib/dates/dateFilterState';
import type { CargoNumberMap } from '@/lib/documents/cargoLookups';
import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import type { ListPeriod } from '@/lib/lists/listRequest';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { listVehiclesInPeriod } from '@/lib/sendings/sendingModel';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';

export interface SendingsPageInputs {
  active: boolean;
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
  showCustomerColumn: boolean;
  showSums: boolean;
  hasAnalytics: boolean;
  isSuperAdmin: boolean;
  permissions: Permissions | undefined;
  sendingsItems: readonly WireRecord[];
  /** Also while another tab is shown that doesn't ask for the sendings: an empty list then means nothing. */
  sendingsLoading: boolean;
  sendingsError: string | null;
  perevozkiItems: readonly Perevozka[];
  cargoStateByNumber: CargoNumberMap<string>;
  cargoSumByNumber: CargoNumberMap<number>;
  apiDateRange: ListPeriod;
  period: DateFilterState;
  customerFilter: string;
  effectiveSearchText: string;
  sortBy: string;
  sortOrder: SortOrder;
  /** The chosen vehicle, "" for all. */
  transportFilter: string;
  setTransportFilter: (vehicle: string) => void;
  transportLinkedCargoNumbers: ReadonlySet<string> | null;
  typeFilterSet: ListFilterSets['typeFilterSet'];
  routeFilterSet: ListFilterSets['routeFilterSet'];
  deliveryStatusFilterSet: ListFilterSets['statusFilterSet'];
  tableModeEffective: boolean;
  docsMotionEnabled: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  onOpenAisWithMmsi: (mmsi: string) => void;
}

export interface SendingsPage {
  /** The vehicles that the filter offers, on the tabs of invoices and UPD, too. */
  transportOptionsCurrentSection: string[];
}

/** What the tab "Отправки" makes of the loaded sendings. Runs on every tab, because others filter by vehicle, too. */
export function useSendingsPage(inputs: SendingsPageInputs): SendingsPage {
  const { sendingsItems, sendingsLoading, sendingsError, apiDateRange, transportFilter, setTransportFilter } = inputs;
  const { dateFrom, dateTo } = apiDateRange;
  const transportOptionsCurrentSection = useMemo(
    () => listVehiclesInPeriod(sendingsItems, dateFrom, dateTo, sendingsLoading),
    [sendingsItems, dateFrom, dateTo, sendingsLoading],
  );

  // A vehicle that made no trip in the period would leave empty lists under a filter that nobody sees.
  const isKnown = !sendingsLoading && sendingsError === null;
  const isVehicleGone = isKnown && transportFilter !== '' && !transportOptionsCurrentSection.includes(transportFilter);
  useEffect(() => {
    if (isVehicleGone) setTransportFilter('');
  }, [isVehicleGone, setTransportFilter]);

  return { transportOptionsCurrentSection };
}
