/*
 * Builds the inline scripts of the real index.html once and runs them in fake pages, each in a
 * Node context of its own. openPage() records what a script does: the robots content, the
 * addresses of the scripts it adds and its warnings. The tests pick a script by its position, so
 * they rely on the order in index.html: 0 is robots, 1 the messengers, 3 the chat button. Added
 * scripts aren't fetched; they only report success or failure.
 */
import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { createContext, runInContext } from 'node:vm';
import { resolveConfig } from 'vite';
import { beforeAll, describe, expect, it, vi } from 'vitest';
import { fillInlineScripts } from './startPageScripts.ts';

const ROOT = fileURLToPath(new URL('..', import.meta.url));
const BROWSER = 'Mozilla/5.0 (X11; Linux x86_64) Chrome/140.0';

const SETTINGS = {
  SITE_DOMAIN: 'quarn.example',
  TELEGRAM_SDK_URL: 'https://telegram.test/js/telegram-web-app.js',
  MAX_SDK_URL: 'https://max.test/js/max-web-app.js',
  CHAT_LOADER_URL: 'https://crm.test/loader.js',
};

/** The scripts as they stand in the page: robots, messenger scripts, start guard, chat button. */
let scripts: string[] = [];

beforeAll(async () => {
  // The stubs have to stand before the scripts are built, because Vite writes VITE_ settings into
  // the code at build time.
  for (const [name, value] of Object.entries(SETTINGS)) vi.stubEnv(`VITE_${name}`, value);
  const config = await resolveConfig(
    { configFile: false, root: ROOT, resolve: { alias: { '@': `${ROOT}src` } } },
    'build',
  );
  const html = await fillInlineScripts(await readFile(`${ROOT}index.html`, 'utf8'), config);
  // Matches only script elements without attributes, so one with type="module" doesn't shift the
  // positions.
  scripts = [...html.matchAll(/<script>(.*?)<\/script>/gs)].map(([, code = '']) => code);
});

interface FakeScript {
  src: string;
  async?: boolean;
  onload?: () => void;
  onerror?: () => void;
}

/** As much of a page as the scripts touch. */
function openPage(address: string, { userAgent = BROWSER, native = false, blocked = '' } = {}) {
  const robots = { content: '', setAttribute: (_name: string, content: string) => (robots.content = content) };
  const loaded: string[] = [];
  const warnings: string[] = [];
  const load = (script: FakeScript) => {
    // The address is noted before the outcome is known, so a blocked script is in the list too.
    // The answer comes from a timer, after the running code has had the chance to set onload and
    // onerror.
    loaded.push(script.src);
    setTimeout(() => (blocked && script.src.includes(blocked) ? script.onerror?.() : script.onload?.()));
  };
  const window: Record<string, unknown> = {
    location: new URL(address),
    document: {
      readyState: 'complete',
      getElementById: (id: string) => (id.startsWith('quarn-') ? robots : null),
      createElement: (): FakeScript => ({ src: '' }),
      head: { appendChild: load },
      // Inserting before an element is recorded like appending to the head, so a test doesn't
      // depend on which way a script chooses.
      querySelector: () => ({ before: load }),
    },
    navigator: { userAgent },
    console: { warn: (...parts: unknown[]) => warnings.push(parts.join(' ')) },
    URLSearchParams,
    URL,
  };
  if (native) window.Capacitor = { isNativePlatform: () => true };
  window.window = window;
  const context = createContext(window);
  return { robots, loaded, warnings, window, run: (script: number) => runInContext(scripts[script] ?? '', context) };
}

describe('robots rule', () => {
  // Near misses mark the limits of the rule: /adminka is not /admin/, my_tab is not tab, and a
  // longer host name that begins with the site's domain is not the site.
  it.each([
    ['https://quarn.example/', 'index, follow'],
    ['https://www.QUARN.example/faq', 'index, follow'],
    ['http://localhost:5173/', 'index, follow'],
    ['http://127.0.0.1/Admin', 'index, follow'],
    ['https://quarn.example/adminka', 'index, follow'],
    ['https://quarn.example/?my_tab=cms', 'index, follow'],
    ['https://quarn.example.attacker.test/', 'noindex, nofollow'],
    ['https://quarn.example/admin/users', 'noindex, nofollow'],
    ['https://quarn.example/red-returns/', 'noindex, nofollow'],
    ['https://quarn.example/?a=1&tab=cms', 'noindex, nofollow'],
    ['https://quarn.example/#tgWebAppData=x', 'noindex, nofollow'],
    ['capacitor://localhost/', 'noindex, nofollow'],
  ])('%s: %s', (address, content) => {
    const page = openPage(address);
    page.run(0);
    expect(page.robots.content).toBe(content);
  });
});

describe('messenger scripts', () => {
  const TELEGRAM = 'telegram-web-app.js';
  const MAX = 'max-web-app.js';

  // Launch data in the address brings both scripts, while a name in the user agent brings only its
  // own.
  it.each([
    { name: 'a plain browser', address: 'https://quarn.example/', expected: [] },
    {
      name: 'Telegram by its launch data',
      address: 'https://quarn.example/#tgWebAppData=x',
      expected: [TELEGRAM, MAX],
    },
    { name: 'Telegram by its name', userAgent: 'Telegram-Android/12', expected: [TELEGRAM] },
    { name: 'MAX by its name', userAgent: 'Mozilla max-App/1', expected: [MAX] },
    { name: 'a word that only looks like MAX', userAgent: 'Maxthon Application', expected: [] },
    { name: 'a request for all', address: 'https://quarn.example/?quarnWebAppSdks=all', expected: [TELEGRAM, MAX] },
  ])('$name', async ({ address = 'https://quarn.example/', userAgent, expected }) => {
    const page = openPage(address, { userAgent });
    page.run(1);
    // Waits for the promise that the script leaves on the window, so that a script added later is
    // in the list too.
    await page.window.__quarnWebAppSdkReady;
    expect(page.loaded.map((src) => src.split('/').pop())).toEqual(expected);
  });

  it('goes on without a script that fails', async () => {
    const page = openPage('https://quarn.example/?quarnWebAppSdks=all', { blocked: TELEGRAM });
    page.run(1);
    await page.window.__quarnWebAppSdkReady;
    // Both addresses are there although the first failed, and the awaited promise wasn't rejected:
    // a blocked messenger script costs a warning, not the start.
    expect(page.loaded).toHaveLength(2);
    expect(page.warnings).toEqual([expect.stringMatching(/^\[QUARN\] telegram-web-app\.js Failed to load https:/)]);
  });
});

it('shows the chat button in a plain browser only', () => {
  const counts = [
    openPage('https://quarn.example/'),
    openPage('https://quarn.example/', { userAgent: 'Telegram' }),
    openPage('https://quarn.example/', { native: true }),
    openPage('ionic://localhost/'),
  ].map((page) => {
    page.run(3);
    // Read right after the run, without waiting, so the chat script has to add its loader at once
    // when readyState is complete.
    return page.loaded;
  });
  expect(counts).toEqual([[expect.stringMatching(/^https:\/\/crm\.test\/loader\.js\?\d{8}$/)], [], [], []]);
});
