/*
 * Gathers the state of the pickup section into one `page` object for its screens. The login, city
 * and day feed the snapshot hook; its snapshot then feeds the commands, the visible routes, the
 * shown route and its stops. Commands, polling and screens share one error and one notice. A
 * change of account, mode, access, city or day drops the chosen route and the open editor during
 * the same render, and the shown route is worked out anew on each render instead of being stored.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import { readStored, writeStored } from '@/lib/browser/storage';
import type { CityKey } from '@/lib/calculator/transportModes';
import { useDateFilter } from '@/lib/filters/dateFilter';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import type { PickupSnapshot } from '@/lib/pickup/records';
import { useListContext } from '@/lib/shell/listContext';
import { useBillingDrafts } from './billing/useBillingDrafts';
import { usePickupOutbox } from './outbox/usePickupOutbox';
import type { PickupPageProps } from './PickupPage';
import { createPickupClient } from './pickupClient';
import type { DispatcherTab, DriverTab, PickupEditor, PickupPageState } from './pickupContext';
import { isDriverOf, routeStops } from './routeRules';
import { usePickupCommands } from './usePickupCommands';
import { usePickupSnapshot } from './usePickupSnapshot';

const CLOCK_MS = 30_000;

/** Everything that the screens of the section share, and the day and city that they are about. */
export function usePickupPageState({ account, mode }: Pick<PickupPageProps, 'account' | 'mode'>) {
  const { login, password, permissions } = account;
  const isDriverMode = mode === 'driver';
  // Strict comparison with true, so missing permissions count as no access.
  const hasAccess = permissions?.[isDriverMode ? 'driver' : 'dispatcher'] === true;
  const inServiceMode = useListContext().useServiceRequest;
  const serviceBrowse = isDriverMode && permissions?.service_mode === true && inServiceMode;

  const [error, showError] = useState<string | null>(null);
  /** Stays: until the page is opened anew, a driver cannot mark anything. */
  const [storageError, setStorageError] = useState<string | null>(null);
  // The count grows with each notice, so saying the same text twice still gives a new value that a
  // reader can react to.
  const [notice, setNotice] = useState({ text: '', count: 0 });
  const showNotice = useCallback((text: string) => setNotice(({ count }) => ({ text, count: count + 1 })), []);
  // Never of the account object, which a silent refresh replaces: making a client lets purged data onto the device again.
  const call = useMemo(() => createPickupClient({ login, password }), [login, password]);
  const day = useCityAndDay(login);
  const { city, date } = day;

  // The storage name contains the normalised login, which keeps the waiting marks of different
  // accounts on one device apart.
  const outbox = usePickupOutbox(`outbox:${loginKey(login)}`, setStorageError);
  const { snapshot, loading, stale, refresh } = usePickupSnapshot({
    call,
    login,
    mode,
    hasAccess,
    city,
    date,
    serviceBrowse,
    onDriverCity: day.followDriver,
    error,
    onError: showError,
  });
  const { act, busy, sync } = usePickupCommands({
    call,
    login,
    hasAccess,
    serviceBrowse,
    snapshot,
    city,
    date,
    outbox,
    refresh,
    showError,
    showNotice,
  });

  // A counter, not a flag, because changes may overlap: with two refreshes running it goes 0, 1,
  // 2, and the first to finish leaves 1, so `settling` stays true until the second is done.
  const [ownChanges, setOwnChanges] = useState(0);
  const showOwnChange = useCallback(async () => {
    setOwnChanges((count) => count + 1);
    await refresh();
    setOwnChanges((count) => count - 1);
  }, [refresh]);

  // Another day or city begins with nothing open and nothing chosen.
  const dayKey = JSON.stringify([login, mode, hasAccess, city, date, serviceBrowse]);
  const [choice, setChoice] = useState(() => ({ dayKey, ...NOTHING_CHOSEN }));
  // Setting state while rendering makes React render again before anything is shown, so an editor
  // of the previous day never appears on the new one. An effect would come too late for that. The
  // comparison stops the loop, as the new state holds the current key.
  if (choice.dayKey !== dayKey) setChoice({ dayKey, ...NOTHING_CHOSEN });
  const openEditor = useCallback((editor: PickupEditor | null) => setChoice((old) => ({ ...old, editor })), []);

  const [tab, setTab] = useState<DispatcherTab>('jobs');
  const [driverTab, setDriverTab] = useState<DriverTab>('home');
  /** What was said of the last change belongs to the tab where it was made. */
  const openTab = (next: DispatcherTab) => {
    showNotice('');
    setTab(next);
  };
  const openDriverTab = (next: DriverTab) => {
    showNotice('');
    setDriverTab(next);
  };
  const [hasStopInput, onStopInput] = useState(false);
  const billingPeriod = useDateFilter({ storageKey: 'pickup-billing-date-filter' });
  const billingDrafts = useBillingDrafts({ login, city, billingPeriod });
  const [isCompact] = useState(() => readStored('quarn.pickup.jobView') === 'compact');
  const now = useClock();

  const routes = useMemo(
    () => visibleRoutes(snapshot, { isDriverMode, serviceBrowse, login }),
    [snapshot, isDriverMode, serviceBrowse, login],
  );
  // A chosen route that is no longer among the visible ones gives undefined, and the fallbacks
  // below take over without the choice being cleared.
  const chosen = routes.find(({ id }) => id === choice.routeId);
  // The one on the screen stays there when a poll brings another that would do as well.
  const shownId = useRef<string>(undefined);
  // Reads the id left by the previous render, so it has to run before `shownId` is overwritten
  // below.
  const oneOf = (some: PickupSnapshot['routes']) => some.find(({ id }) => id === shownId.current) ?? some[0];
  const withStatus = (status: string) => oneOf(routes.filter((route) => route.status === status));
  // For a driver a started route comes before a published one, even if the published one stands
  // earlier in the list or was on the screen until now.
  const underWay = isDriverMode ? (withStatus('started') ?? withStatus('published')) : undefined;
  const route = chosen ?? underWay ?? oneOf(routes) ?? null;
  shownId.current = route?.id;
  const stops = useMemo(() => routeStops(snapshot, route), [snapshot, route]);

  const selectRoute = (routeId: string | null): boolean => {
    // Compared with the route on the screen, not with the stored choice, so pressing the route
    // already shown is allowed while there is unsaved input. The false result tells the caller
    // that nothing was switched.
    if (hasStopInput && routeId !== route?.id) {
      showNotice('Сначала сохраните данные текущей точки');
      return false;
    }
    setChoice((old) => ({ ...old, routeId }));
    return true;
  };

  const page: PickupPageState = {
    account,
    isDriverMode,
    call,
    act,
    busy,
    error: error ?? (isDriverMode ? storageError : null),
    showError,
    showNotice,
    loading,
    stale,
    refresh,
    showOwnChange,
    settling: busy || ownChanges > 0,
    snapshot,
    city,
    date,
    now,
    routes,
    route,
    stops,
    isDispatcher: !isDriverMode && snapshot.dispatcher,
    canOperate: !isDriverMode || !route || isDriverOf(route, login),
    serviceBrowse,
    outbox: { ...outbox, sync },
    selectRoute,
    tab,
    openTab,
    driverTab,
    openDriverTab,
    editor: choice.editor,
    openEditor,
    hasStopInput,
    onStopInput,
    billingPeriod,
    billingDrafts,
    isCompact,
  };
  return { page, hasAccess, notice, setCity: day.setCity, setDate: day.setDate };
}

/**
 * Declared below the hook that uses it, which works because the hook runs after the module has
 * been evaluated.
 */
const NOTHING_CHOSEN: { routeId: string | null; editor: PickupEditor | null } = { routeId: null, editor: null };

interface Viewer {
  isDriverMode: boolean;
  serviceBrowse: boolean;
  login: string;
}

/** Drivers see their own routes once they are published. */
function visibleRoutes({ routes }: PickupSnapshot, { isDriverMode, serviceBrowse, login }: Viewer) {
  if (!isDriverMode) return routes;
  // Service browsing lifts the ownership check but not the one for drafts, which stay hidden from
  // this mode in either case.
  return routes.filter((route) => route.status !== 'draft' && (serviceBrowse || isDriverOf(route, login)));
}

/** The city stays with the login, the day is today there until another one is picked. */
function useCityAndDay(login: string) {
  const key = `quarn.pickup.city:${loginKey(login)}`;
  const start = () => {
    const stored = readStored(key);
    // Anything but the one accepted value, including nothing stored, falls back to Moscow.
    // `isChosen` is then true just when the stored text was itself a valid city.
    const city: CityKey = stored === 'kaliningrad' ? stored : 'moscow';
    return { key, city, date: pickupCityToday(city), isChosen: stored === city };
  };
  const [day, setDay] = useState(start);
  // Another login has another key, so its stored city and today's date are read during this
  // render, before the old account's day can be shown.
  if (day.key !== key) setDay(start());

  // The ref lets `followDriver` keep one identity for the life of the page and still see the
  // current day.
  const latest = useRef(day);
  latest.current = day;
  /** The driver's own city, as long as nobody has picked one. A day that was picked meanwhile stays. */
  const followDriver = useCallback((city: CityKey): boolean => {
    if (latest.current.isChosen) return false;
    const moves = city !== latest.current.city;
    // A date equal to today in the old city moves to today in the new one; another date was picked
    // and is kept. At 00:30 on the 2nd in Moscow it is still the 1st in Kaliningrad. `isChosen`
    // becomes true even when the city stays, so later calls change nothing, and storage is not
    // written.
    setDay((old) => {
      const date = old.date === pickupCityToday(old.city) ? pickupCityToday(city) : old.date;
      return { ...old, isChosen: true, ...(moves && { city, date }) };
    });
    return moves;
  }, []);

  return {
    city: day.city,
    date: day.date,
    followDriver,
    // Unlike `followDriver`, this remembers the city on the device and returns to today there,
    // dropping a date picked before.
    setCity: (city: CityKey) => {
      writeStored(key, city);
      setDay({ key, city, date: pickupCityToday(city), isChosen: true });
    },
    // Leaves `isChosen` as it was, so picking a day doesn't stop the city from following the
    // driver.
    setDate: (date: string) => setDay((old) => ({ ...old, date })),
  };
}

function useClock(): Date {
  // The date is renewed by the interval alone, so it can lag behind the real time by about 30
  // seconds.
  const [now, setNow] = useState(() => new Date());
  useEffect(() => {
    const timer = window.setInterval(() => setNow(new Date()), CLOCK_MS);
    return () => window.clearInterval(timer);
  }, []);
  return now;
}
