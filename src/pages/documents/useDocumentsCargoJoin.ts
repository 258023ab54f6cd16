/*
 * Joins the shipments of the period with those that a chosen vehicle brings in, and builds lookups
 * by cargo number for the document tabs. useVehicleCargo tells which numbers are linked to the
 * vehicle and which are missing from the loaded rows; the missing ones are fetched by a second
 * request and merged in. The merged list is deferred, and the lookups are built from the deferred
 * copy, so they agree with the perevozkiItems returned beside them.
 */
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
import { buildPaidByCargoNumber, buildStateBillByNumber } from '@/lib/payments/invoiceFields';
import { sendingFreightNumbers, sendingVehicle } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import type { DocumentCargo } from './documentTabs';

interface CargoJoinInputs {
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
  /** The chosen vehicle, "" for none. */
  transportFilter: string;
  apiDateRange: DateRange;
  perevozkiDateRange: DateRange;
  perevozkiItemsBase: readonly Perevozka[];
  sendingsItems: readonly WireRecord[];
}

/** `cargoSumByNumber` is for the sendings only. */
export interface DocumentsCargo extends DocumentCargo {
  cargoSumByNumber: CargoNumberMap<number>;
}

/** What the shipments tell about the papers that name them. The chosen vehicle may bring shipments of other periods. */
export function useDocumentsCargoJoin(inputs: CargoJoinInputs) {
  const { auth, effectiveActiveInn, effectiveServiceMode, transportFilter, apiDateRange, perevozkiDateRange } = inputs;
  const { perevozkiItemsBase, sendingsItems } = inputs;
  // Outside service mode a vehicle still set in the filter counts as none.
  const vehicle = effectiveServiceMode ? transportFilter : '';
  const { linked, missingKeys } = useVehicleCargo({
    auth,
    vehicle,
    range: apiDateRange,
    sendings: sendingsItems,
    rows: perevozkiItemsBase,
    serviceMode: effectiveServiceMode,
  });
  // Asks for nothing while no numbers are missing. An empty INN is sent as undefined, so that it
  // does not stand as a value to match.
  const { items: extraRows } = useCargoList({
    auth,
    ...perevozkiDateRange,
    inn: effectiveActiveInn || undefined,
    useServiceRequest: effectiveServiceMode,
    includeCargoNumbers: missingKeys,
    enabled: missingKeys.length > 0,
  });
  // Memoised because the identity of this list matters: a new array at each render would keep the
  // deferred copy behind and rebuild the lookups.
  const rows = useMemo(() => unionRowsByNumber(perevozkiItemsBase, extraRows), [perevozkiItemsBase, extraRows]);

  // The documents are drawn first: joining them with 20,000 shipments takes a moment.
  const perevozkiItems = useDeferredValue(rows);
  const maps = useMemo(
    () => ({
      cargoStateByNumber: buildStateByCargoNumber(perevozkiItems),
      cargoRouteByNumber: buildRouteByCargoNumber(perevozkiItems),
      cargoSumByNumber: buildSumByCargoNumber(perevozkiItems),
      cargoSumPaidByNumber: buildPaidByCargoNumber(perevozkiItems),
      cargoStateBillByNumber: buildStateBillByNumber(perevozkiItems),
    }),
    [perevozkiItems],
  );
  // Apart from the other lookups because it also depends on the vehicle and the sendings; a change
  // in those leaves the rest as they are. With no vehicle it is the shared empty map.
  const cargoTransportByNumber = useMemo(
    () => (vehicle ? vehicleByCargoNumber(perevozkiItems, sendingsItems) : NO_VEHICLES),
    [vehicle, perevozkiItems, sendingsItems],
  );

  // The object keeps its identity until a part changes, and the catalogs rely on that:
  // useActsCatalog makes a new viewAct whenever cargo is a new object.
  const cargo = useMemo(
    (): DocumentsCargo => ({
      perevozkiItems,
      ...maps,
      cargoTransportByNumber,
      transportLinkedCargoNumbers: linked,
    }),
    [perevozkiItems, maps, cargoTransportByNumber, linked],
  );
  // joining is true while React still shows the earlier list, that is, until the deferred copy
  // catches up with rows.
  return { cargo, joining: rows !== perevozkiItems };
}

/**
 * One map for all renders, so that having no vehicle does not look like a change.
 */
const NO_VEHICLES: ReadonlyMap<string, string> = new Map();

/** A sending knows better than the shipment what it travelled on, and the later sending better than the earlier. */
export function vehicleByCargoNumber(
  cargoRows: readonly Perevozka[],
  sendings: readonly WireRecord[],
): ReadonlyMap<string, string> {
  // The shipments lay the ground, and the loop writes over it. If a shipment names vehicle A and
  // two sendings with its number name B and then C, the result is C, so the order of sendings
  // matters.
  const vehicles = buildTransportByCargoNumber(cargoRows);
  for (const sending of sendings) {
    const vehicle = sendingVehicle(sending);
    // A sending without a vehicle must not wipe out what is already known.
    if (!vehicle) continue;
    // One sending may carry several shipments, and each gets its vehicle, even a number that is
    // not among cargoRows.
    for (const number of sendingFreightNumbers(sending)) vehicles.set(cargoNumberKey(number), vehicle);
  }
  return vehicles;
}
