/*
 * Holds the chosen city and day, loads their routes and deletes single ones. A change of city or
 * date starts a new load through useLatestLoad, and a successful deletion reloads the list. Load
 * errors come from the loader, while deletion errors and the success notice are kept separately,
 * so a failed deletion leaves the list in place.
 */
import { useRef, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { askUser } from '@/lib/browser/ask';
import type { CityKey } from '@/lib/calculator/transportModes';
import { getTodayDate } from '@/lib/dates/periods';
import { failureText } from '@/lib/http/errorTexts';
import { type AdminPickupRouteRow, deleteDispatchRoute, fetchDispatchRoutes } from './pickupDispatchApi';

/**
 * One shared array, so that routes keeps its identity from render to render while there is no
 * data.
 */
const NONE: readonly AdminPickupRouteRow[] = [];

export const isDispatchCity = (value: string): value is CityKey => value === 'moscow' || value === 'kaliningrad';

export function usePickupDispatch(token: string) {
  const [city, setCity] = useState<CityKey>('moscow');
  // The function itself is passed, not its result: React calls it for the first render only, so
  // the day does not jump at midnight under an open screen.
  const [date, setDate] = useState(getTodayDate);
  const { data, loading, error, reload } = useLatestLoad(
    // A date that is just being typed is none.
    token && date ? () => fetchDispatchRoutes(token, city, date) : null,
    [city, date],
  );
  const [deletionError, setDeletionError] = useState<string | null>(null);
  const [notice, setNotice] = useState<string | null>(null);
  const { busyKeys, run } = useBusyKeys<string>();

  const day = `${city} ${date}`;
  const shownDay = useRef(day);
  // Written on every render, so a deletion that ends late can read the day now shown, while its
  // own closure still holds the day on which it was started.
  shownDay.current = day;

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
    routes: data ?? NONE,
    loading,
    error,
    refresh: () => {
      forgetError();
      reload();
    },
    deletionError,
    notice,
    /** Ids of the routes that are being deleted. */
    deletingIds: busyKeys,
    deleteRoute: async (route: AdminPickupRouteRow) => {
      const question = `Заборы останутся в журнале дня без привязки к маршруту. Удалить завершённый маршрут «${route.name}»?`;
      // A declined question returns before anything is cleared, so an earlier error or notice
      // stays.
      if (!askUser(question)) return;
      await run(route.id, async () => {
        forgetError();
        setNotice(null);
        try {
          await deleteDispatchRoute(token, route);
          setNotice('Маршрут удалён');
          reload();
        } catch (failure) {
          // Example: a deletion starts under moscow and fails after the switch to kaliningrad. The
          // closure's day still says moscow and shownDay says kaliningrad, so the text gets the
          // route's name in front.
          const text = failureText(failure, 'Не удалось удалить');
          // Above the routes of another day it would seem to be about them.
          setDeletionError(shownDay.current === day ? text : `Маршрут «${route.name}»: ${text}`);
        }
      });
    },
  };
}

export type PickupDispatch = ReturnType<typeof usePickupDispatch>;
