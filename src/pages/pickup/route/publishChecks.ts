import { isValidTimeHHMM } from '@/lib/pickup/inputRules';
import type { DriverResource, PickupJob, PickupResource, PickupRoute } from '@/lib/pickup/records';
import { pickupOverloadWarnings } from '../cargoRules';

/** Who and what a route is to be driven with, as the directory has them now. */
export function routeResources(route: PickupRoute, resources: readonly PickupResource[]) {
  const ofKind = <Kind extends PickupResource['kind']>(kind: Kind, id: string) =>
    resources.find(
      (resource): resource is Extract<PickupResource, { kind: Kind }> => resource.kind === kind && resource.id === id,
    );
  return {
    driver: ofKind('driver', route.driver_id),
    vehicle: ofKind('vehicle', route.vehicle_id),
    depot: ofKind('depot', route.depot_id),
  };
}

interface Shift {
  from: string;
  to: string;
}

/** Null when the driver has no limits; `invalid` when what is written makes no sense. */
function shiftOf({ data: { from = '', to = '' } }: DriverResource): Shift | 'invalid' | null {
  if (!from.trim() && !to.trim()) return null;
  return isValidTimeHHMM(from) && isValidTimeHHMM(to) && from < to ? { from, to } : 'invalid';
}

/** Why the route cannot go out to its driver; empty when it can. Times are compared as "HH:MM" texts. */
export function routePublishErrors(
  route: PickupRoute,
  jobs: readonly PickupJob[],
  resources: readonly PickupResource[],
): string[] {
  const { driver, vehicle, depot } = routeResources(route, resources);
  const written = driver ? shiftOf(driver) : null;
  const shift = written === 'invalid' ? null : written;
  const start = route.start_time;
  const isOutOfTime = ({ data: { windowFrom, windowTo } }: PickupJob): boolean =>
    // Without a window somebody is there at any time.
    (windowTo !== '' && windowTo <= start) ||
    (shift !== null && windowFrom >= shift.to) ||
    (Boolean(depot) && windowFrom >= closing(depot));

  const checks: [boolean, string][] = [
    [jobs.length === 0, 'Добавьте хотя бы один забор.'],
    [!driver?.active, 'Водитель недоступен для назначения.'],
    [!vehicle?.active, 'Автомобиль недоступен для назначения.'],
    [!depot?.active, 'Склад недоступен.'],
    [written === 'invalid', 'Некорректная смена водителя: начало должно быть раньше окончания.'],
    [shift !== null && (start < shift.from || start >= shift.to), 'Старт вне смены водителя.'],
    [jobs.some(isOutOfTime), 'Есть точки вне времени маршрута или работы склада.'],
  ];
  return checks.filter(([fails]) => fails).map(([, message]) => message);
}

/** The end of a warehouse's day; one that names none never closes. */
function closing(depot: { data: { to: string } } | undefined): string {
  return depot?.data.to || '24:00';
}

export function routeOverloadWarnings(
  jobs: readonly PickupJob[],
  resources: readonly PickupResource[],
  route: PickupRoute,
): string[] {
  return pickupOverloadWarnings(jobs, routeResources(route, resources).vehicle);
}
