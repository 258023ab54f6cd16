/*
 * Exercises the reload guard of `staleChunks` across a row of simulated page loads. `address`,
 * `stored`, `storageWorks` and `answerPage` stand for what outlives a page, and `beforeEach` sets
 * them anew for each test. `loadPage` builds a page on top of them with freshly imported modules,
 * so the counter in storage and the mark in the address are what one page hands to the next.
 * `failUntilRefused` chains such pages until one keeps its place. The clock is faked, so the
 * minute's window and the calm period are crossed by moving it.
 */
import { createElement, type FunctionComponent } from 'react';
import { renderToString } from 'react-dom/server';
import { prerenderToNodeStream } from 'react-dom/static';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

const STALE = new Error('Failed to fetch dynamically imported module: https://quarn.example/assets/CargoPage-x1.js');
const NOW = new Date('2026-12-14T10:00:00Z').getTime();

let address: string;
let stored: Map<string, string>;
let storageWorks: boolean;
/** How the page's own address answers before a reload. */
let answerPage: () => Promise<Response>;

/** The page after a reload: the modules start anew, the browser tab's storage and the address stay. */
async function loadPage() {
  // Without this the import below would give the module of the page before, with its
  // `reloadStarted` and `reloadDeclined` still set.
  vi.resetModules();
  const sessionStorage = {
    getItem: (key: string) => (storageWorks ? (stored.get(key) ?? null) : null),
    setItem: (key: string, text: string) => {
      if (!storageWorks) throw new Error('The operation is insecure.');
      stored.set(key, text);
    },
    removeItem: (key: string) => stored.delete(key),
  };
  let leave = () => {};
  // The promise runs its function at once, so `leave` is already the real resolver when `replace`
  // can first be called.
  const left = new Promise<void>((resolve) => {
    leave = resolve;
  });
  // The next `loadPage` starts from the address written here, which is how the reload mark reaches
  // the following page.
  const replace = vi.fn((next: string) => {
    address = next;
    leave();
  });
  const location = Object.assign(new URL(address), { replace });
  vi.stubGlobal('window', { sessionStorage, location, addEventListener: () => {} });
  return { ...(await import('./staleChunks')), reloads: replace, left };
}

/** Draws the screen, which fetches its bundle; fails as the bundle does. */
const show = (screen: FunctionComponent) => prerenderToNodeStream(createElement(screen), { onError: () => {} });

/**
 * Loads pages on which one bundle keeps failing, until one of them no longer reloads; gives their number and the last
 * failure. The bundle belongs to a screen inside another one, which loads well each time.
 */
async function failUntilRefused(limit = 10) {
  for (let reloads = 0; reloads < limit; reloads += 1) {
    const page = await loadPage();
    const inner = page.lazyWithChunkReload(() => Promise.reject(STALE));
    // The outer bundle loads on each page, so a counter cleared at the first success would never
    // reach its limit and the loop would run to `limit`.
    const loading = show(page.lazyWithChunkReload(async () => () => createElement(inner)));
    // Once a reload has begun, the failing bundle waits for the page to stay and `loading` does
    // not settle. `left` ends the wait in that case.
    const outcome = await Promise.race([loading.catch((failure: unknown) => failure), page.left]);
    if (page.reloads.mock.calls.length === 0) return { reloads, outcome };
  }
  return { reloads: limit, outcome: 'no end' };
}

beforeEach(() => {
  // Timers not listed here keep running for real, so the rendering goes on while the clock stands
  // still.
  vi.useFakeTimers({ now: NOW, toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  // The old retry mark must be gone after a reload, while `tab` must survive it.
  address = 'https://quarn.example/?tab=cargo&__chunk_retry=1';
  stored = new Map();
  storageWorks = true;
  answerPage = async () => new Response('');
  vi.stubGlobal('fetch', () => answerPage());
  vi.stubGlobal('document', { documentElement: { removeAttribute: () => {} }, getElementById: () => null });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

describe('a bundle that is gone', () => {
  it('reloads the page three times a minute and then reaches the error screen', async () => {
    expect(await failUntilRefused()).toEqual({ reloads: 3, outcome: STALE });
    expect(address).toBe(`https://quarn.example/?tab=cargo&__chunk_reload=${NOW}`);

    // The window includes its end: at exactly 60 000 ms the three reloads still count, and one
    // millisecond later the counter starts again from 0.
    vi.setSystemTime(NOW + 60_000);
    expect((await failUntilRefused()).reloads).toBe(0);
    vi.setSystemTime(NOW + 60_001);
    expect((await failUntilRefused()).reloads).toBe(3);
  });

  it('gets three fresh reloads after another screen has loaded', async () => {
    await failUntilRefused();
    const page = await loadPage();
    await show(page.lazyWithChunkReload(async () => () => null));
    // Two seconds exceed the calm period of one second, so the counter is cleared. The window is
    // still open, so the time alone would not bring the three reloads back.
    await vi.advanceTimersByTimeAsync(2_000);
    expect((await failUntilRefused()).reloads).toBe(3);
  });

  it('stays given up on a slow page that asks for it again long after the others have loaded', async () => {
    await failUntilRefused();
    const page = await loadPage();
    const missing = page.lazyWithChunkReload(() => Promise.reject(STALE));
    // This refusal marks a bundle as missing on this page. The screen that loads next then leaves
    // the counter alone, and the second `preload` is refused as well.
    await expect(missing.preload()).rejects.toBe(STALE);
    await show(page.lazyWithChunkReload(async () => () => null));
    await vi.advanceTimersByTimeAsync(2_000);
    await expect(missing.preload()).rejects.toBe(STALE);
    expect(page.reloads).not.toHaveBeenCalled();
  });

  it('reloads once a minute where nothing can be stored', async () => {
    storageWorks = false;
    // The counter cannot be read back, so the mark in the address decides. The first page has none
    // and may reload; the second finds `NOW` there and is refused.
    expect((await failUntilRefused()).reloads).toBe(1);
    vi.setSystemTime(NOW + 60_001);
    expect((await failUntilRefused()).reloads).toBe(1);
  });

  it.each([
    ['nothing answers', () => Promise.reject(new TypeError('Failed to fetch'))],
    ['a gateway answers in its place', async () => new Response('<h1>Bad gateway</h1>', { status: 502 })],
  ])('costs nobody the page while %s', async (_, answer) => {
    answerPage = answer;
    // The reach check comes before the count, so neither a reload nor a place in the counter is
    // spent.
    expect(await failUntilRefused()).toMatchObject({ reloads: 0, outcome: { name: 'BundleOutOfReach' } });
  });
});

it('counts one reload for a page, and keeps the count whatever else loads before the page has gone', async () => {
  const page = await loadPage();
  // Both calls wait for the reach check. The first to go on starts the reload, and the second
  // finds it started and does not count again.
  expect(await Promise.all([page.ensureStaleChunkReload(), page.ensureStaleChunkReload()])).toEqual([true, true]);
  void show(page.lazyWithChunkReload(() => Promise.reject(STALE)));
  void show(page.lazyWithChunkReload(async () => () => null));
  // Long enough for the calm timer to fire, but short of the ten seconds after which the page
  // would count as staying.
  await vi.advanceTimersByTimeAsync(2_000);
  expect(page.reloads).toHaveBeenCalledTimes(1);
  expect(JSON.parse(stored.get('quarn.chunk-reload') ?? '')).toEqual({ count: 1, firstAt: NOW });
});

it('works on when somebody declines the reload, and does not begin it again', async () => {
  const page = await loadPage();
  const load = vi.fn<() => Promise<FunctionComponent>>().mockRejectedValueOnce(STALE).mockRejectedValueOnce(STALE);
  const first = page.lazyWithChunkReload(load).preload();
  // The expectation is attached before the clock moves, so that the rejection finds a handler when
  // it comes.
  const second = expect(first).rejects.toBe(STALE);
  // After ten seconds the page counts as kept. The waiting load then asks for the bundle again,
  // meets the second rejection and passes it on, as a declined reload is not repeated.
  await vi.advanceTimersByTimeAsync(10_000);
  await second;
  expect(await page.ensureStaleChunkReload()).toBe(false);

  load.mockResolvedValue(() => 'Документы');
  const section = page.lazyWithChunkReload(load);
  await section.preload();
  expect(renderToString(createElement(section))).toBe('Документы');
  expect(page.reloads).toHaveBeenCalledTimes(1);
});

it('takes nobody along who has something unsaved', async () => {
  const page = await loadPage();
  // Imported after `loadPage`, because the modules were reset there: an earlier import would
  // register the source in another copy than the one the page asks.
  const { addUnsavedSource } = await import('@/lib/forms/unsavedWork');
  const save = addUnsavedSource(() => true);
  await expect(page.lazyWithChunkReload(() => Promise.reject(STALE)).preload()).rejects.toBe(STALE);
  expect(page.reloads).not.toHaveBeenCalled();
  save();
  // A refusal over unsaved work is not remembered as a declined reload, so the same page may
  // reload once the source is gone.
  expect(await page.ensureStaleChunkReload()).toBe(true);
});

it('shows a preloaded screen at once, without the placeholder', async () => {
  const page = await loadPage();
  const Greeting = page.lazyWithChunkReload<{ name: string }>(
    async () =>
      ({ name }) =>
        `Здравствуйте, ${name}`,
  );
  await Greeting.preload();
  // `renderToString` does not wait for a lazy component, so the text comes out only if the screen
  // took the component that `preload` had stored.
  expect(renderToString(createElement(Greeting, { name: 'Анна' }))).toBe('Здравствуйте, Анна');
});

it('leaves any other failure to the error screen', async () => {
  const page = await loadPage();
  // The message matches none of the stale bundle patterns, so it is thrown on before the reach
  // check and the counter.
  const broken = page.lazyWithChunkReload(() => Promise.reject(new Error('x is not defined')));
  await expect(broken.preload()).rejects.toThrow('x is not defined');
  expect(page.reloads).not.toHaveBeenCalled();
});
