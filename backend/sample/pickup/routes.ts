/*
 * Makes a draft route from a driver and a vehicle given by their places among the city's
 * resources. The ids and the snapshot are filled from the same lookups, so they agree with each
 * other.
 */
import type { CityKey } from '@/lib/calculator/transportModes';
import type { DriverResource, PickupRoute, VehicleResource } from '@/lib/pickup/records';
import { depotOf, type StoredResource } from './records';

interface NewRoute {
  id: number;
  city: CityKey;
  date: string;
  name: string;
  /** Places in the city's directory. */
  driver: number;
  vehicle: number;
  startTime?: string;
}

/** A draft of the sample, with copies of driver, vehicle and depot as they are now. */
export function plannedRoute(
  { id, city, date, name, driver, vehicle, startTime = '08:00' }: NewRoute,
  resources: readonly StoredResource[],
): PickupRoute {
  // Narrowed to the city before counting, because 0 means the first driver or vehicle of this
  // city, not of the whole directory. A place past the end gives an empty id and an undefined
  // snapshot entry, not an error.
  const own = resources.filter((entry) => entry.city === city);
  const drivers = own.filter((entry): entry is DriverResource & StoredResource => entry.kind === 'driver');
  const vehicles = own.filter((entry): entry is VehicleResource & StoredResource => entry.kind === 'vehicle');
  const depot = depotOf(resources, city);
  return {
    id: String(id),
    name,
    city,
    date,
    status: 'draft',
    version: 1,
    acknowledged_version: 1,
    driver_id: drivers[driver]?.id ?? '',
    vehicle_id: vehicles[vehicle]?.id ?? '',
    depot_id: depot?.id ?? '',
    start_time: startTime,
    snapshot: {
      driver: drivers[driver],
      vehicle: vehicles[vehicle],
      depot,
      start: { mode: 'depot', address: '' },
    },
  };
}
