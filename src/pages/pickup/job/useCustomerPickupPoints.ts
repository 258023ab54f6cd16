import type { Account } from '@/lib/accounts/types';
import type { CityKey } from '@/lib/calculator/transportModes';
import { filterPickupPointsForCity } from '@/lib/orders/pickupPoints';
import { usePickupPointsList } from '@/lib/orders/usePickupPointsList';

/** What the place blocks offer: the pickup points that the job's customer has in the city. */
export function useCustomerPickupPoints(
  account: Account,
  city: CityKey,
  customer: { customerInn: string; customerName: string },
) {
  const { login, password } = account;
  const inn = customer.customerInn.trim() || account.activeCustomerInn?.trim() || '';
  const authScope = { login, password, inn, customerName: customer.customerName.trim() || account.customer || '' };
  const { pvzList, pvzLoading, pvzError, reloadPvz } = usePickupPointsList(authScope, true);
  return {
    /** Whose points they are is known. */
    hasCustomer: inn !== '',
    /** For the place blocks as they are. */
    block: {
      authScope,
      pvzList: filterPickupPointsForCity(pvzList, city, inn),
      pvzLoading,
      pvzError,
      onPvzRetry: reloadPvz,
      pvzCatalogEmpty: !pvzLoading && !pvzError && pvzList.length === 0,
      pvzTotalCount: pvzList.length,
      defaultCity: city,
      confirmPvzOnMap: true,
    },
  };
}

export type CustomerPickupPoints = ReturnType<typeof useCustomerPickupPoints>;
