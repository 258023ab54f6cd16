/*
 * Checks the public pages as served, first without scripts and then while the application takes
 * them over, and the files that crawlers read. PAGES drives both parts: each entry becomes a test
 * of its own without scripts and a step in the takeover test. The remaining tests cover a
 * signed-in visitor at the root, the addresses in the sitemap, and the headers that guard against
 * framing and wrong file types.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn } from './helpers';

/** What somebody finds there who runs no scripts, a search engine for one. */
const PAGES: [path: string, heading: string, text: string][] = [
  ['/', 'Отправить груз между Москвой и Калининградом', '9 этапов отслеживания'],
  ['/kalkulyator', 'Стоимость доставки груза Москва — Калининград', 'Из чего складывается цена'],
  ['/faq', 'Как отправить груз в Калининград из Москвы', 'Ответы без лишних слов'],
  ['/sklady', 'Склады рядом с вашим грузом', 'Где забрать и куда привезти'],
  ['/o-kompanii', 'Соединяем бизнес Москвы и Калининграда', 'Один партнёр на всём пути груза'],
  ['/app', 'Управляйте логистикой прямо со смартфона', 'Установить из RuStore'],
  ['/perevozka-moskva-kaliningrad', 'Перевозка грузов Москва — Калининград для бизнеса', 'Вопросы перед отправкой'],
  ['/perevozka-kaliningrad-moskva', 'Перевозка грузов Калининград — Москва для бизнеса', 'Вопросы перед отправкой'],
];

/**
 * True for the two pages about one direction of travel. They differ from the rest in two ways
 * checked below: they carry one block of structured data and no site navigation.
 */
const isLanding = (path: string) => path.startsWith('/perevozka');
const heading = (page: Page) => page.getByRole('heading', { level: 1 });
const robots = (page: Page) => page.locator('meta[name="robots"]');
const structuredData = (page: Page) => page.locator('script[type="application/ld+json"]');

// Headings that are still moving would spoil the comparison of positions further down.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

test.describe('without scripts', () => {
  // Applies to this group only; the tests after it run with scripts.
  test.use({ javaScriptEnabled: false });

  for (const [path, title, text] of PAGES) {
    test(`${path} is complete`, async ({ page }) => {
      await page.goto(path);
      await expect(heading(page)).toHaveText(title);
      await expect(page.getByText(text).first()).toBeVisible();
      await expect(robots(page)).toHaveAttribute('content', 'index, follow');
      await expect(page.locator('link[rel="canonical"]')).toHaveAttribute('href', new RegExp(`^https://[^/]+${path}$`));
      await expect(structuredData(page)).toHaveCount(isLanding(path) ? 1 : 0);
      // Images without both dimensions make the text jump when they load.
      await expect(page.locator('img:not([width][height])')).toHaveCount(0);
      const sections = page.getByRole('navigation', { name: 'Разделы сайта' });
      await expect(sections.getByRole('link')).toHaveCount(isLanding(path) ? 0 : 8);
    });
  }

  test('a price can be had without the calculator', async ({ page }) => {
    await page.goto('/kalkulyator');
    await page.getByRole('link', { name: 'связаться со складом QUARN' }).click();
    await expect(page.getByRole('link', { name: /^\+7/ }).first()).toBeVisible();
  });

  test('an address that leads nowhere says so, to people and to robots', async ({ page }) => {
    for (const path of ['/FAQ', '/uslugi/sbornye-gruzy', '/seo-shells/home.html']) {
      // A 404 does not make goto throw, so the status has to be checked by hand.
      const answer = await page.goto(path);
      expect(answer?.status(), path).toBe(404);
      await expect(heading(page)).toHaveText('Кажется, этот маршрут ещё не проложен.');
      await expect(robots(page)).toHaveAttribute('content', 'noindex, follow');
    }
    await page.getByRole('link', { name: 'На главную' }).click();
    await expect(page).toHaveURL('/');
  });
});

test('the application takes each page over where it stands', async ({ browser, page }) => {
  // This copy without scripts serves as the yardstick for where the heading stands before the
  // application runs.
  const readers = await browser.newContext({ javaScriptEnabled: false });
  const copy = await readers.newPage();
  // What the first paint needs stands in the page itself.
  await copy.route('**/*.css', (route) => route.abort());
  for (const [path] of PAGES) {
    await test.step(path, async () => {
      await copy.goto(path);
      await page.goto(path);
      // Once the attribute is gone the application has taken over; measured earlier, both pages
      // would be the same static one.
      await expect(page.locator('html')).not.toHaveAttribute('data-public-prerender');
      // boundingBox measures once and does not wait, so the comparison is repeated until the
      // layout has settled.
      await expect(async () => {
        expect(await heading(page).boundingBox()).toEqual(await heading(copy).boundingBox());
      }).toPass();
      // Exactly one of each: the application must take over the tags in the head and not add a
      // second set.
      for (const tag of ['title', 'meta[name="description"]', 'meta[name="robots"]', 'link[rel="canonical"]']) {
        await expect(page.locator(`head > ${tag}`), tag).toHaveCount(1);
      }
      await expect(structuredData(page)).toHaveCount(isLanding(path) ? 1 : 0);
    });
  }
  await readers.close();
});

test('whoever is signed in waits for the portal, not for the public page', async ({ page }) => {
  await signIn(page, 'oneCompany');
  // The scripts are still on their way.
  await page.route('**/*.js', () => {});
  // Waiting for the load event would never end with the scripts held back.
  await page.goto('/', { waitUntil: 'commit' });
  // The two lines differ on purpose: the first counts elements in the document, the second only
  // those exposed to the reader. One and none together mean that the public heading is there but
  // hidden.
  await expect(page.locator('h1')).toHaveCount(1);
  await expect(heading(page)).toHaveCount(0);
});

test('the files for crawlers name pages that are there', async ({ request }) => {
  const read = async (file: string) => (await request.get(file)).text();
  // The origin that the site publishes is taken from the sitemap line of robots.txt and then
  // compared with the other files.
  const origin = /^Sitemap: (.+)\/sitemap\.xml$/m.exec(await read('/robots.txt'))?.[1];
  expect(origin).toMatch(/^https:/);

  const places = [...(await read('/sitemap.xml')).matchAll(/<loc>(.*)<\/loc>/g)].map(([, address = '']) => address);
  // As many as there are entries in PAGES.
  expect(places).toHaveLength(8);
  for (const address of places) {
    expect(new URL(address).origin).toBe(origin);
    // Only the path is requested, so the call goes to the server under test and not to the
    // published origin.
    expect((await request.get(new URL(address).pathname)).status(), address).toBe(200);
  }
  expect(await read('/llms.txt')).toContain(`${origin}/openapi/public-quote.yaml`);
  expect(await read('/openapi/public-quote.yaml')).toContain(`url: '${origin}'`);

  const counter = /import '(.+)'/.exec(await read('/public-analytics.js'))?.[1];
  // If the import is not found, the fallback path makes the check fail.
  expect((await request.get(counter ?? '/nowhere.js')).ok()).toBe(true);
});

test('no other site can show the portal in a frame, and no file passes for another type', async ({ page, request }) => {
  const answer = await request.get('/?tab=cargo');
  expect(answer.headers()['x-content-type-options']).toBe('nosniff');
  // The same server under its other name is another site.
  const address = new URL('/?tab=cargo', answer.url().replace('127.0.0.1', 'localhost')).href;
  await page.goto('/faq');
  await page.evaluate((src) => document.body.append(Object.assign(document.createElement('iframe'), { src })), address);
  // Chromium puts its own error page into a frame that it refuses to show. The frame added last is
  // the last in the list.
  await expect.poll(() => page.frames().at(-1)?.url()).toBe('chrome-error://chromewebdata/');
});
