import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import type { AuthRecord, Permissions } from '@/lib/accounts/types';
import { useIsMobile } from '@/lib/browser/media';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { DateFilterState } from '@/lib/dates/dateFilterState';
import type { CargoNumberMap } from '@/lib/documents/cargoLookups';
import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import type { ListPeriod } from '@/lib/lists/listRequest';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { listVehiclesInPeriod, sendingVehicle } from '@/lib/sendings/sendingModel';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { useReadySearchTexts } from '../useReadySearchTexts';
import { filterSendingsBase } from './sendingTable';
import { useSendingDetails } from './useSendingDetails';
import { useSendingFerryActions } from './useSendingFerryActions';
import { type SendingRights, useSendingsBulkActions } from './useSendingsBulkActions';
import { useSendingsSideData } from './useSendingsSideData';
import { useSendingsTable } from './useSendingsTable';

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
  /** False while they load or after they failed: nobody knows then what they would tell. */
  perevozkiKnown: boolean;
  cargoStateByNumber: CargoNumberMap<string>;
  cargoSumByNumber: CargoNumberMap<number>;
  apiDateRange: ListPeriod;
  period: DateFilterState;
  effectiveSearchText: string;
  sortBy: string;
  sortOrder: SortOrder;
  /** The chosen vehicle, "" for all. */
  transportFilter: string;
  setTransportFilter: (vehicle: string) => void;
  typeFilterSet: ListFilterSets['typeFilterSet'];
  routeFilterSet: ListFilterSets['routeFilterSet'];
  deliveryStatusFilterSet: ListFilterSets['statusFilterSet'];
  tableModeEffective: boolean;
  docsMotionEnabled: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  onOpenAisWithMmsi: (mmsi: string) => void;
}

export type SendingsPage = ReturnType<typeof useSendingsPage>;

const NONE: readonly WireRecord[] = [];

/** What the tab "Отправки" makes of the loaded sendings. Runs on every tab, because others filter by vehicle, too. */
export function useSendingsPage(inputs: SendingsPageInputs) {
  const { active, auth, permissions, isSuperAdmin, hasAnalytics, effectiveActiveInn, apiDateRange } = inputs;
  const canEditEor = permissions?.eor === true || isSuperAdmin;
  const canEditPlanDate = canEditEor || permissions?.supervisor === true;
  const rights: SendingRights = { canEditEor, canEditPlanDate, canRunSanctionsCheck: hasAnalytics };

  const { filteredSendings, transportOptionsCurrentSection } = useFilteredSendings(inputs);
  const table = useSendingsTable({ ...inputs, filteredSendings });
  const showEorColumn = permissions?.quarn === true || isSuperAdmin;
  const sideData = useSendingsSideData({ active, showEorColumn, auth, sendingsItems: inputs.sendingsItems });
  const ferries = useSendingFerryActions({ auth, ...sideData });
  const actions = useSendingsBulkActions({
    ...rights,
    visibleSendingMeta: table.visibleSendingMeta,
    auth,
    effectiveActiveInn,
    mergeEorStatuses: sideData.mergeEorStatuses,
  });
  const details = useSendingDetails(actions.resetPartyUiState);
  const [sendingsSummaryCollapsed, setSendingsSummaryCollapsed] = useState(useIsMobile());

  const close = useEffectEvent(() => details.expandSending(null));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another tab or period closes what was open
  useEffect(() => close(), [active, apiDateRange]);
  const { resetBulkUiState } = actions;
  const { resetFerryUiState } = ferries;
  useEffect(() => {
    if (active) return;
    resetBulkUiState();
    resetFerryUiState();
  }, [active, resetBulkUiState, resetFerryUiState]);

  return {
    ...inputs,
    ...rights,
    ...table,
    transportOptionsCurrentSection,
    eorStatusMap: sideData.eorStatusMap,
    actions,
    details,
    sendingsFerryActionError: ferries.sendingsFerryActionError,
    sendingsSummaryCollapsed,
    setSendingsSummaryCollapsed,
  };
}

/** The sendings that the toolbar leaves, and the vehicles that it offers. While another tab is shown there are none. */
function useFilteredSendings(inputs: SendingsPageInputs) {
  const { active, sendingsItems, sendingsLoading, sendingsError, transportFilter, setTransportFilter } = inputs;
  const { typeFilterSet, routeFilterSet, effectiveSearchText, sortBy, sortOrder } = inputs;
  const { dateFrom, dateTo } = inputs.apiDateRange;
  useReadySearchTexts(active ? sendingsItems : NONE);

  const base = useMemo(
    () =>
      active
        ? filterSendingsBase({
            sendingsItems,
            typeFilterSet,
            routeFilterSet,
            effectiveSearchText,
            sortBy,
            sortOrder,
            dateFrom,
            dateTo,
          })
        : NONE,
    [active, sendingsItems, typeFilterSet, routeFilterSet, effectiveSearchText, sortBy, sortOrder, dateFrom, dateTo],
  );
  // On the other tabs nothing is searched or filtered here: they offer all vehicles of the period.
  const offering = active ? base : sendingsItems;
  const transportOptionsCurrentSection = useMemo(
    () => listVehiclesInPeriod(offering, dateFrom, dateTo, sendingsLoading),
    [offering, dateFrom, dateTo, sendingsLoading],
  );

  // A vehicle that made no trip in the period would leave empty lists under a filter that nobody sees. What else narrows
  // the sendings, such as a text being typed, says nothing of its trips.
  const isKnown = !sendingsLoading && sendingsError === null;
  const isVehicleGone = useMemo(
    () =>
      isKnown &&
      transportFilter !== '' &&
      !listVehiclesInPeriod(sendingsItems, dateFrom, dateTo, false).includes(transportFilter),
    [isKnown, transportFilter, sendingsItems, dateFrom, dateTo],
  );
  useEffect(() => {
    if (isVehicleGone) setTransportFilter('');
  }, [isVehicleGone, setTransportFilter]);

  const filteredSendings = useMemo(
    () => (transportFilter ? base.filter((sending) => sendingVehicle(sending) === transportFilter) : base),
    [base, transportFilter],
  );
  return { filteredSendings, transportOptionsCurrentSection };
}
