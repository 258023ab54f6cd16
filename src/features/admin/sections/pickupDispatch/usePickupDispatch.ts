import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import type { CityKey } from '@/lib/calculator/transportModes';
import { getTodayDate } from '@/lib/dates/periods';
import { type AdminPickupRouteRow, deleteDispatchRoute, fetchDispatchRoutes } from './pickupDispatchApi';

const NONE: readonly AdminPickupRouteRow[] = [];

export const isDispatchCity = (value: string): value is CityKey => value === 'moscow' || value === 'kaliningrad';

export function usePickupDispatch(token: string) {
  const [city, setCity] = useState<CityKey>('moscow');
  const [date, setDate] = useState(getTodayDate);
  const { data, loading, error, reload } = useLatestLoad(
    // A date that is just being typed is none.
    token && date ? () => fetchDispatchRoutes(token, city, date) : null,
    [city, date],
  );
  const [deletionError, setDeletionError] = useState<string | null>(null);
  const [notice, setNotice] = useState<string | null>(null);
  const { busyKey, run } = useAction(setDeletionError);

  /** Before whatever loads the routes. */
  const forgetError = () => setDeletionError(null);
  return {
    city,
    setCity: (chosen: CityKey) => {
      forgetError();
      setCity(chosen);
    },
    date,
    setDate: (chosen: string) => {
      forgetError();
      setDate(chosen);
    },
    // After a failure the routes of an earlier answer would pass for the present ones.
    routes: error === null && data ? data : NONE,
    loading,
    error,
    refresh: () => {
      forgetError();
      reload();
    },
    deletionError,
    notice,
    /** The id of the route that is being deleted. */
    deletingId: busyKey,
    deleteRoute: async (route: AdminPickupRouteRow) => {
      const question = `Заборы останутся в журнале дня без привязки к маршруту. Удалить завершённый маршрут «${route.name}»?`;
      if (busyKey !== null || !askUser(question)) return;
      const isDeleted = await run(
        route.id,
        () => {
          forgetError();
          setNotice(null);
          return deleteDispatchRoute(token, route);
        },
        'Не удалось удалить',
      );
      if (!isDeleted) return;
      setNotice('Маршрут удалён');
      reload();
    },
  };
}

export type PickupDispatch = ReturnType<typeof usePickupDispatch>;
