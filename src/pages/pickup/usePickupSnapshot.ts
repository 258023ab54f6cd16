import { useCallback, useEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { useWindowEvent } from '@/lib/browser/events';
import type { CityKey } from '@/lib/calculator/transportModes';
import { failureText } from '@/lib/http/errorTexts';
import { ApiError } from '@/lib/http/request';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import { readPickupCache, writePickupCache } from '@/lib/pickup/pickupCache';
import type { PickupSnapshot } from '@/lib/pickup/records';
import { isRecord } from '@/lib/wire/record';
import { dayCopyKey, deviceCopy, PICKUP_SNAPSHOT_EMPTY, readSnapshot } from './daySnapshot';
import { doneStops, forgetSentDrafts } from './driver/driverDraftStore';
import { useAcceptedMarks, withAcceptedMark } from './outbox/acceptedMarks';
import { NO_ANSWER_TEXT, type PickupCall, type PickupRpcRequest } from './pickupClient';

const POLL_MS = { dispatch: 15_000, driver: 30_000 };

interface SnapshotOptions {
  call: PickupCall;
  login: string;
  mode: 'dispatch' | 'driver';
  hasAccess: boolean;
  city: CityKey;
  date: string;
  serviceBrowse: boolean;
  /** A driver's first answer may lead to another city, whose day then loads instead. Gives whether it did. */
  onDriverCity: (city: CityKey) => boolean;
  /** What the page says has failed, be it a request for the day or a change. */
  error: string | null;
  onError: (message: string | null) => void;
}

interface Shown {
  snapshot: PickupSnapshot;
  loading: boolean;
  stale: boolean;
}

const AT_START: Shown = { snapshot: PICKUP_SNAPSHOT_EMPTY, loading: true, stale: false };

/** A city's day, asked for again and again. Polls never blank the screen; a driver without a connection gets the device's copy. */
export function usePickupSnapshot(options: SnapshotOptions) {
  const { call, login, mode, hasAccess, city, date, serviceBrowse } = options;
  const [shown, setShown] = useState(AT_START);
  const begin = useLatest();
  /** Those that were accepted since the newest request went out: its answer may not know of them. */
  const newMarks = useRef<PickupRpcRequest[]>([]);
  useAcceptedMarks((mark) => {
    newMarks.current.push(mark);
    setShown((old) => ({ ...old, snapshot: withAcceptedMark(old.snapshot, mark) }));
  });
  /** The stops whose drafts were last looked for: they hold photos, and a poll seldom brings another stop that is done. */
  const searchedStops = useRef('');
  const handlers = useRef(options);
  handlers.current = options;

  const load = useCallback(async () => {
    const copyKey = dayCopyKey(login, { city, date });
    const isCurrent = begin();
    const marks: PickupRpcRequest[] = [];
    newMarks.current = marks;
    if (!hasAccess) {
      setShown((old) => ({ ...old, loading: false }));
      return;
    }
    const { onDriverCity, onError, error } = handlers.current;
    try {
      const answer = await call({ action: 'snapshot', city, date, ...(serviceBrowse && { serviceBrowse }) });
      if (!isCurrent()) return;
      // An empty answer is no free day, and must not take the place of the one that the device knows.
      if (!Array.isArray(answer.jobs)) throw new Error(NO_ANSWER_TEXT);
      const snapshot = marks.reduce(withAcceptedMark, readSnapshot(answer));
      if (mode === 'driver' && snapshot.driverProfile?.city && onDriverCity(snapshot.driverProfile.city)) return;
      // What has failed since the request went out is news.
      if (handlers.current.error === error) onError(null);
      setShown({ snapshot, loading: false, stale: false });
      if (mode !== 'driver') return;
      // Without room on the device the driver works on with what is on the screen.
      writePickupCache(copyKey, deviceCopy(snapshot)).catch(() => {});
      const done = doneStops(snapshot.jobs);
      const doneIds = [login, ...done.map(({ id }) => id)].join();
      if (doneIds === searchedStops.current) return;
      searchedStops.current = doneIds;
      forgetSentDrafts(login, done).catch(() => {
        searchedStops.current = '';
      });
    } catch (failure) {
      if (!isCurrent()) return;
      onError(failureText(failure));
      const isRefused = failure instanceof ApiError && (failure.status === 401 || failure.status === 403);
      if (isRefused) writePickupCache(copyKey, null).catch(() => {});
      const readCopy = (key: string) => readPickupCache(key).catch(() => null);
      const hasCopies = mode === 'driver' && !isRefused;
      const stored = hasCopies ? await readCopy(copyKey) : null;
      const copy = isRecord(stored) ? marks.reduce(withAcceptedMark, readSnapshot(stored)) : null;
      // Who opens the application without a connection is in the city of the day that the device knows.
      const otherCity = city === 'moscow' ? 'kaliningrad' : 'moscow';
      const otherDay = { city: otherCity, date: pickupCityToday(otherCity) } as const;
      const isElsewhere = hasCopies && !copy && isRecord(await readCopy(dayCopyKey(login, otherDay)));
      if (!isCurrent() || (isElsewhere && onDriverCity(otherCity))) return;
      setShown(({ snapshot }) => ({
        snapshot: isRefused ? PICKUP_SNAPSHOT_EMPTY : copy && isNewer(copy, snapshot) ? copy : snapshot,
        loading: false,
        stale: true,
      }));
    }
  }, [begin, call, login, city, date, hasAccess, mode, serviceBrowse]);

  /** The newest request that has no answer yet. */
  const underWay = useRef<Promise<void> | null>(null);
  const loadShownDay = useRef(load);
  loadShownDay.current = load;
  /**
   * Ends when the newest answer is on the screen, also when a later request has overtaken this one. Whoever began
   * something on another day asks for the day that is shown by now.
   */
  const refresh = useCallback(async () => {
    const mine = loadShownDay.current().finally(() => {
      if (underWay.current === mine) underWay.current = null;
    });
    underWay.current = mine;
    while (underWay.current) await underWay.current;
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another day, city or login begins anew
  useEffect(() => {
    setShown(AT_START);
    void refresh();
    // Over a slow link a poll would make the answer before it an old one, again and again.
    const poll = () => {
      if (!underWay.current) void refresh();
    };
    const timer = window.setInterval(poll, POLL_MS[mode]);
    return () => window.clearInterval(timer);
  }, [load, refresh, mode]);
  useWindowEvent('online', () => void refresh());

  return { ...shown, refresh };
}

/** Without room on the device its copy is older than what is on the screen. */
function isNewer(copy: PickupSnapshot, shown: PickupSnapshot): boolean {
  return !shown.syncedAt || Date.parse(copy.syncedAt) > Date.parse(shown.syncedAt);
}
