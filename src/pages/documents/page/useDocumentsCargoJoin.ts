import { useDeferredValue, useMemo } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { unionRowsByNumber } from '@/lib/cargo/list/mergeRows';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { DateRange } from '@/lib/dates/periods';
import {
  buildRouteByCargoNumber,
  buildStateByCargoNumber,
  buildSumByCargoNumber,
  buildTransportByCargoNumber,
  type CargoNumberMap,
} from '@/lib/documents/cargoLookups';
import { useCargoList } from '@/lib/lists/cargoLists';
import { useVehicleCargo } from '@/lib/lists/useVehicleCargo';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import { sendingFreightNumbers, sendingVehicle } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import type { DocumentCargo } from '../documentTabs';

interface CargoJoinInputs {
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
  /** The chosen vehicle, "" for none. */
  transportFilter: string;
  apiDateRange: DateRange;
  perevozkiDateRange: DateRange;
  perevozkiItemsBase: readonly Perevozka[];
  perevozkiLoading: boolean;
  perevozkiError: string | null;
  /** They are those of the former period. */
  perevozkiStale: boolean;
  sendingsItems: readonly WireRecord[];
}

/** `cargoSumByNumber` is for the sendings only. */
export interface DocumentsCargo extends DocumentCargo {
  cargoSumByNumber: CargoNumberMap<number>;
}

/** What the shipments tell about the papers that name them. The chosen vehicle may bring shipments of other periods. */
export function useDocumentsCargoJoin(inputs: CargoJoinInputs): DocumentsCargo {
  const { auth, effectiveActiveInn, effectiveServiceMode, transportFilter, apiDateRange, perevozkiDateRange } = inputs;
  const { perevozkiItemsBase, perevozkiLoading: baseLoading, sendingsItems } = inputs;
  const vehicle = effectiveServiceMode ? transportFilter : '';
  const vehicleCargo = useVehicleCargo({
    auth,
    vehicle,
    range: apiDateRange,
    sendings: sendingsItems,
    rows: perevozkiItemsBase,
    serviceMode: effectiveServiceMode,
  });
  const { linked, missingKeys } = vehicleCargo;
  const { items: extraRows, loading: extraLoading } = useCargoList({
    auth,
    ...perevozkiDateRange,
    inn: effectiveActiveInn || undefined,
    useServiceRequest: effectiveServiceMode,
    includeCargoNumbers: missingKeys,
    // Before the shipments of the period have come, all of the vehicle's would seem to be missing.
    enabled: !baseLoading && missingKeys.length > 0,
  });
  const rows = useMemo(() => unionRowsByNumber(perevozkiItemsBase, extraRows), [perevozkiItemsBase, extraRows]);

  const loading = baseLoading || vehicleCargo.loading || extraLoading;
  // Other rows of the same subject are a refresh: until they are joined, the former ones serve.
  const subject = JSON.stringify([auth?.login, effectiveActiveInn, effectiveServiceMode, vehicle, perevozkiDateRange]);
  const latest = useMemo(() => ({ rows, subject, loading }), [rows, subject, loading]);
  // The documents are drawn first: joining them with 20,000 shipments takes a moment.
  const joined = useDeferredValue(latest);
  const perevozkiItems = joined.rows;
  const maps = useMemo(
    () => ({
      cargoStateByNumber: buildStateByCargoNumber(perevozkiItems),
      cargoRouteByNumber: buildRouteByCargoNumber(perevozkiItems),
      cargoSumByNumber: buildSumByCargoNumber(perevozkiItems),
      cargoPayments: buildPaymentByCargoNumber(perevozkiItems),
    }),
    [perevozkiItems],
  );
  const cargoTransportByNumber = useMemo(
    () => (vehicle ? vehicleByCargoNumber(perevozkiItems, sendingsItems) : NO_VEHICLES),
    [vehicle, perevozkiItems, sendingsItems],
  );

  const perevozkiLoading = loading || joined.loading || joined.subject !== subject;
  const hasLoaded = inputs.perevozkiError === null || (perevozkiItemsBase.length > 0 && !inputs.perevozkiStale);
  const perevozkiKnown = !perevozkiLoading && hasLoaded;
  return useMemo(
    () => ({
      perevozkiLoading,
      perevozkiKnown,
      perevozkiItems,
      ...maps,
      cargoTransportByNumber,
      transportLinkedCargoNumbers: linked,
    }),
    [perevozkiLoading, perevozkiKnown, perevozkiItems, maps, cargoTransportByNumber, linked],
  );
}

const NO_VEHICLES: ReadonlyMap<string, string> = new Map();

/** A sending knows better than the shipment what it travelled on, and the later sending better than the earlier. */
export function vehicleByCargoNumber(
  cargoRows: readonly Perevozka[],
  sendings: readonly WireRecord[],
): ReadonlyMap<string, string> {
  const vehicles = buildTransportByCargoNumber(cargoRows);
  for (const sending of sendings) {
    const vehicle = sendingVehicle(sending);
    if (!vehicle) continue;
    for (const number of sendingFreightNumbers(sending)) vehicles.set(cargoNumberKey(number), vehicle);
  }
  return vehicles;
}
