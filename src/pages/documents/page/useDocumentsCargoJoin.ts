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
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import type { RowList } from '@/lib/lists/useCachedList';
import { useVehicleCargo } from '@/lib/lists/useVehicleCargo';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import { sendingFreightNumbers, sendingVehicle } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import type { DocumentCargo } from '../documentTabs';
import { type ListedDocuments, useNamedCargo } from './useNamedCargo';

interface CargoJoinInputs {
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
  /** The chosen vehicle, "" for none. */
  transportFilter: string;
  apiDateRange: DateRange;
  perevozkiDateRange: DateRange;
  /** The shipments of `perevozkiDateRange`. */
  cargoList: RowList<Perevozka>;
  sendingsItems: readonly WireRecord[];
  /** What is on the screen: only the shipments of that are asked for by number. */
  listed: ListedDocuments;
  docSection: DocumentSectionKey;
}

/** `cargoSumByNumber` is for the sendings only. */
export interface DocumentsCargo extends DocumentCargo {
  cargoSumByNumber: CargoNumberMap<number>;
}

/** What the shipments tell about the papers that name them. */
export function useDocumentsCargoJoin(inputs: CargoJoinInputs): DocumentsCargo {
  const { auth, effectiveActiveInn, effectiveServiceMode, transportFilter, apiDateRange, perevozkiDateRange } = inputs;
  const { cargoList, sendingsItems } = inputs;
  const vehicle = effectiveServiceMode ? transportFilter : '';
  const { loading: vehicleLoading, linked } = useVehicleCargo({
    auth,
    vehicle,
    range: apiDateRange,
    sendings: sendingsItems,
    rows: cargoList.items,
    serviceMode: effectiveServiceMode,
  });
  // Other rows of the same subject are a refresh: until they are joined, the former ones serve.
  const subject = JSON.stringify([auth?.login, effectiveActiveInn, effectiveServiceMode, vehicle, perevozkiDateRange]);
  const hasLoaded = cargoList.error === null || (cargoList.items.length > 0 && !cargoList.stale);
  const named = useNamedCargo({
    auth,
    inn: effectiveActiveInn,
    serviceMode: effectiveServiceMode,
    day: perevozkiDateRange.dateTo,
    listed: inputs.listed,
    loaded: hasLoaded && !cargoList.loading ? cargoList.items : null,
    subject: inputs.docSection + subject,
  });
  const rows = useMemo(() => unionRowsByNumber(cargoList.items, named.rows), [cargoList.items, named.rows]);

  const loading = cargoList.loading || vehicleLoading || named.loading;
  const { asked } = named;
  const latest = useMemo(() => ({ rows, asked, subject, loading }), [rows, asked, subject, loading]);
  // The documents are drawn first: joining them with 20,000 shipments takes a moment.
  const joined = useDeferredValue(latest);
  const { rows: perevozkiItems, asked: askedFor } = joined;
  const maps = useMemo(
    () => ({
      cargoStateByNumber: buildStateByCargoNumber(perevozkiItems),
      cargoRouteByNumber: buildRouteByCargoNumber(perevozkiItems),
      cargoSumByNumber: buildSumByCargoNumber(perevozkiItems),
      // Not every number in a line is that of a shipment. Such a one tells nothing, and isn't waited for either.
      cargoPayments: buildPaymentByCargoNumber([...askedFor, ...perevozkiItems]),
    }),
    [perevozkiItems, askedFor],
  );
  const cargoTransportByNumber = useMemo(
    () => (vehicle ? vehicleByCargoNumber(perevozkiItems, sendingsItems) : NO_VEHICLES),
    [vehicle, perevozkiItems, sendingsItems],
  );

  const perevozkiLoading = loading || joined.loading || joined.subject !== subject;
  const { error: perevozkiError, mutate: onRetryPerevozki } = cargoList.error === null ? named : cargoList;
  const perevozkiKnown = !perevozkiLoading && hasLoaded && named.error === null;
  return useMemo(
    () => ({
      perevozkiLoading,
      perevozkiKnown,
      perevozkiError,
      onRetryPerevozki,
      perevozkiItems,
      ...maps,
      cargoTransportByNumber,
      transportLinkedCargoNumbers: linked,
    }),
    [
      perevozkiLoading,
      perevozkiKnown,
      perevozkiError,
      onRetryPerevozki,
      perevozkiItems,
      maps,
      cargoTransportByNumber,
      linked,
    ],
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
