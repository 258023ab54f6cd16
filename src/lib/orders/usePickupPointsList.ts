/*
 * Loads the pickup point catalogue for a form and drops the carrier's own terminals before anyone
 * sees it.
 */
import { useLatestLoad } from '@/lib/async/latest';
import { fetchPickupPointCatalog, type OrderAuthScope } from './orderApi';
import { type PickupPoint, withoutOwnWarehousePoints } from './pickupPoints';

/**
 * One shared array, so the list keeps its identity between renders while there is no data.
 */
const NONE: readonly PickupPoint[] = [];

/** The customer's pickup points in all cities, without the carrier's own warehouses. */
export function usePickupPointsList({ login, password, inn }: OrderAuthScope, enabled: boolean) {
  // There is no loader until the list is enabled and both login and password are filled in.
  const { data, error, loading, reload } = useLatestLoad(
    enabled && login && password
      ? async () => withoutOwnWarehousePoints(await fetchPickupPointCatalog({ login, password, inn }))
      : null,
    [login, password, inn],
  );
  return { pvzList: data ?? NONE, pvzLoading: loading, pvzError: error, reloadPvz: reload };
}
