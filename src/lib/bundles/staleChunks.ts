import { type ComponentType, createElement, type FunctionComponent, lazy, useState } from 'react';
import { readQuery } from '@/lib/browser/address';
import { leavePage } from '@/lib/browser/reload';
import { readSession, readSessionJson, writeSession } from '@/lib/browser/storage';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { isPageInReach } from '@/lib/http/pageInReach';
import { isRecord } from '@/lib/wire/record';
import { showStartFailure } from './startFailure';

// Each deployment replaces the bundles of the one before. A page that is still open then asks for files that are gone;
// loading it anew helps, unless the new deployment is itself broken. So the reloads are counted.

const CHUNK_RELOAD_LIMIT = 3;
const CHUNK_RELOAD_WINDOW_MS = 60_000;
const COUNTER_KEY = 'quarn.chunk-reload';
const OLD_RETRY_KEYS = 'quarn.chunk-retry:';
/** Long enough for a screen that has loaded to be drawn and to ask for the screens inside it. */
const CALM_MS = 1_000;
/** A reload that has not come by then was declined, or stopped. */
const RELOAD_PATIENCE_MS = 10_000;
const RELOAD_MARK = '__chunk_reload';
const OLD_RETRY_MARK = '__chunk_retry';

const STALE_CHUNK_MESSAGES =
  /Failed to fetch dynamically imported module|Importing a module script failed|Loading chunk \d+ failed|error loading dynamically imported module|not a valid JavaScript MIME type|expected a JavaScript module script|Unable to preload CSS/i;

/** A page that is on its way out must not touch the counter again, whatever still loads or fails in it. */
let reloadStarted = false;
/** Somebody wants to keep this page: from then on it is loaded anew only when they say so. */
let reloadDeclined = false;
/** Called when the page is still there after all. */
const whenStaying = new Set<() => void>();

export function isStaleChunkError(error: unknown): boolean {
  return STALE_CHUNK_MESSAGES.test(isRecord(error) ? String(error.message) : String(error));
}

/** A bundle that is not gone: nothing has answered. */
export class BundleOutOfReach extends Error {
  override readonly name = 'BundleOutOfReach';
}

/**
 * Loads the page anew, at most three times a minute. True when a reload is under way, false when the guard refuses: it
 * takes nobody's unsaved work along, and some browsers would not even ask.
 */
export async function ensureStaleChunkReload(): Promise<boolean> {
  return reloadStarted || ((await isPageInReach()) && startReload());
}

function startReload(): boolean {
  if (reloadStarted) return true;
  if (reloadDeclined || hasUnsavedWork()) return false;
  const now = Date.now();
  if (!countReload(now)) {
    showStaleBundleScreen();
    return false;
  }
  reloadStarted = true;
  const address = new URL(window.location.href);
  address.searchParams.set(RELOAD_MARK, String(now));
  address.searchParams.delete(OLD_RETRY_MARK);
  void leavePage(() => {
    window.location.replace(address.href);
    setTimeout(stay, RELOAD_PATIENCE_MS);
  });
  return true;
}

function stay(): void {
  reloadStarted = false;
  reloadDeclined = true;
  for (const go of whenStaying) go();
  whenStaying.clear();
}

function countReload(now: number): boolean {
  const { count, firstAt } = readCounter(now);
  if (count >= CHUNK_RELOAD_LIMIT) return false;
  const counted = JSON.stringify({ count: count + 1, firstAt });
  writeSession(COUNTER_KEY, counted);
  if (readSession(COUNTER_KEY) === counted) return true;
  // No usable session storage: the address tells when the last reload was, so there is one a minute.
  return !isWithinWindow(Number(readQuery(RELOAD_MARK)), now);
}

function readCounter(now: number): { count: number; firstAt: number } {
  const stored = readSessionJson(COUNTER_KEY);
  const count = isRecord(stored) ? Number(stored.count) : Number.NaN;
  const firstAt = isRecord(stored) ? Number(stored.firstAt) : Number.NaN;
  return count > 0 && isWithinWindow(firstAt, now) ? { count, firstAt } : { count: 0, firstAt: now };
}

/** False for a time in the future, too: a clock set back must not stop the reloads for good. */
function isWithinWindow(time: number, now: number): boolean {
  return time <= now && now - time <= CHUNK_RELOAD_WINDOW_MS;
}

export function clearChunkReloadState(): void {
  if (reloadStarted) return;
  writeSession(COUNTER_KEY, null);
  try {
    for (const key of Object.keys(window.sessionStorage)) {
      if (key.startsWith(OLD_RETRY_KEYS)) writeSession(key, null);
    }
  } catch {
    // Nothing was counted there either.
  }
}

export function showStaleBundleScreen(): void {
  showStartFailure('Обновите страницу', 'После обновления сайта браузер мог сохранить старую версию.');
}

export type LazyScreen<Props> = FunctionComponent<Props> & {
  /** Fetches the bundle ahead of time. The screen then shows at once instead of its placeholder. */
  preload: () => Promise<void>;
};

/** Lets screens that did not load ask for their bundles again. */
const afterFailures = new Set<() => void>();

/** For whatever has shown that a bundle failed. Until then React needs the failure, and afterwards it would never forget it. */
export function forgetFailedBundles(): void {
  for (const startAnew of afterFailures) startAnew();
  afterFailures.clear();
}

/**
 * A screen in a bundle of its own, fetched when it is first shown. `loader` resolves to the screen. After a failure that an
 * `ErrorBoundary` has caught it is fetched again when it is next shown.
 */
export function lazyWithChunkReload<Props extends object>(
  loader: () => Promise<ComponentType<Props>>,
): LazyScreen<Props> {
  let loaded: ComponentType<Props> | undefined;
  const load = async () => {
    loaded = await loadGuarded(loader);
    return loaded;
  };
  const loadLater = () =>
    lazy(async () => {
      try {
        return { default: await load() };
      } catch (failure) {
        afterFailures.add(() => {
          notLoaded = loadLater();
        });
        throw failure;
      }
    });
  let notLoaded = loadLater();

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each screen, while the modules load
  function Screen(props: Props) {
    // Chosen once: a change from the lazy component to the loaded one would lose the screen's state.
    const [screen] = useState<ComponentType<Props>>(() => loaded ?? notLoaded);
    return createElement(screen, props);
  }
  return Object.assign(Screen, {
    preload: async () => {
      await load();
    },
  });
}

let bundlesUnderWay = 0;
let isBundleMissing = false;
let calmTimer: ReturnType<typeof setTimeout> | undefined;

async function loadGuarded<T>(loader: () => Promise<T>): Promise<T> {
  clearTimeout(calmTimer);
  bundlesUnderWay += 1;
  try {
    const screen = await loader();
    clearCounterWhenCalm();
    return screen;
  } catch (failure) {
    if (!isStaleChunkError(failure)) throw failure;
    // A reload would cost the user the page as well.
    if (!reloadStarted && !(await isPageInReach())) throw new BundleOutOfReach(String(failure));
    if (!startReload()) {
      isBundleMissing = true;
      throw failure;
    }
  } finally {
    bundlesUnderWay -= 1;
  }
  // The placeholder stays until the new page is there, or the person with the old one.
  await new Promise<void>((resolve) => whenStaying.add(resolve));
  return loadGuarded(loader);
}

/**
 * One loaded bundle does not prove the deployment: the screen may open another one inside itself at once. Were the counter
 * cleared between the two, and the second bundle missing, the page would reload for ever. So it would on a slow device when
 * the bundle has been missed ahead of time, and its section is drawn much later.
 */
function clearCounterWhenCalm(): void {
  calmTimer = setTimeout(() => {
    if (bundlesUnderWay === 0 && !isBundleMissing) clearChunkReloadState();
  }, CALM_MS);
}
