import { useMemo } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoNumbersForVehicle } from '@/lib/sendings/sendingModel';
import { firstPresent, type WireRecord } from '@/lib/wire/record';
import { useCargoTransportFilter } from './cargoLists';
import type { ListPeriod } from './listRequest';

interface VehicleCargoRequest {
  auth: AuthRecord | null;
  /** "" for none. */
  vehicle: string;
  range: ListPeriod;
  sendings: readonly WireRecord[];
  /** The shipments that are loaded already. */
  rows: readonly Perevozka[];
  serviceMode: boolean;
}

interface VehicleCargo {
  /** The back end is still looking the vehicle up. */
  loading: boolean;
  /** What travels on the vehicle, by `cargoNumberKey`; null while that is unknown or no vehicle is chosen. */
  linked: ReadonlySet<string> | null;
  /** Those of them that are not loaded: they were received in another period. */
  missingKeys: string[];
}

const NO_KEYS: string[] = [];

/** Service mode only. The back end looks a vehicle up by one spelling of its plate; its sendings tell of the others. */
export function useVehicleCargo({
  auth,
  vehicle,
  range,
  sendings,
  rows,
  serviceMode,
}: VehicleCargoRequest): VehicleCargo {
  const { dateFrom, dateTo } = range;
  const enabled = serviceMode && vehicle !== '';
  const lookup = useCargoTransportFilter({ auth, vehicle, dateFrom, dateTo, useServiceRequest: serviceMode, enabled });
  const ready = enabled && !lookup.loading;
  // After a failure the cache still holds the numbers of the vehicle chosen before.
  const named = lookup.error ? NO_KEYS : lookup.cargoNumbers;

  const linked = useMemo(() => {
    if (!ready) return null;
    const ofTrips = cargoNumbersForVehicle(sendings, dateFrom, dateTo, vehicle);
    return new Set([...named.map(cargoNumberKey), ...ofTrips]);
  }, [ready, named, sendings, dateFrom, dateTo, vehicle]);

  const missingKeys = useMemo(() => {
    if (!linked?.size) return NO_KEYS;
    const loaded = new Set(rows.map((row) => cargoNumberKey(firstPresent(row, ['Number', 'number']))));
    return [...linked].filter((key) => !loaded.has(key));
  }, [linked, rows]);

  return { loading: enabled && lookup.loading, linked, missingKeys };
}
