/*
 * Breaks the network on purpose and checks what the portal shows and how often it reloads itself.
 * Routes answer chosen requests with an error, hold them or cut them off, while countLoads tells
 * automatic reloads from navigations the test makes. Where the counter is started matters: before
 * the first goto it includes that load, after signIn it starts from zero. Removing the route
 * stands for the recovery, and several tests end by using the portal again.
 */
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, type Page, test } from '@playwright/test';
import { cargoNumbers, enterLogin, openSignIn, signIn, signOutButton, tabButton } from './helpers';

/**
 * The star covers the changing part of a built file's name, so these patterns fit the built portal
 * and its assets folder.
 */
const DOCUMENTS_BUNDLE = '**/assets/DocumentsPage-*.js';
const START_SCRIPT = '**/assets/index-*.js';
/**
 * An HTML page where the portal expects data, as a proxy sends it when the server behind it is
 * down.
 */
const GATEWAY_PAGE = { status: 503, contentType: 'text/html', body: '<h1>503 Service Unavailable</h1>' };

/** Counts how often the page is loaded from now on. */
function countLoads(page: Page): () => number {
  // The number lives in the closure and the returned function reads it at the moment of the call,
  // so a route handler can decide by it while the page is loading.
  let loads = 0;
  page.on('request', (request) => {
    if (request.isNavigationRequest()) loads += 1;
  });
  return () => loads;
}

test('whoever signs in on a page older than the deployment is carried over by one reload', async ({ page }) => {
  const loads = countLoads(page);
  // During the first load the count is 1 and the bundle is answered with 404. The reload raises it
  // to 2, and from then on the request goes through.
  await page.route('**/assets/SignedInShells-*.js', (route) =>
    loads() === 1 ? route.fulfill({ status: 404 }) : route.continue(),
  );
  await signIn(page, 'oneCompany');
  await expect(cargoNumbers(page).first()).toBeVisible();
  // One goto in signIn plus one reload.
  expect(loads()).toBe(2);
});

test('a broken deployment is given up after three reloads; the rest of the portal works', async ({ page }) => {
  await signIn(page, 'user');
  const loads = countLoads(page);
  await page.route(DOCUMENTS_BUNDLE, (route) => route.fulfill({ status: 404 }));
  await tabButton(page, 'Документы').click();
  await expect(page.getByText('Ошибка в разделе (Документы).')).toBeVisible();
  // Counting began after the sign-in and opening a tab is no navigation, so the three are reloads
  // made by the portal.
  expect(loads()).toBe(3);
  await tabButton(page, 'Грузы').click();
  await expect(cargoNumbers(page).first()).toBeVisible();

  await page.unroute(DOCUMENTS_BUNDLE);
  await page.reload();
  await tabButton(page, 'Документы').click();
  await expect(page.getByRole('heading', { name: 'Документы' })).toBeVisible();
});

test('a section that is out of reach comes by itself when the connection is back', async ({ page, context }) => {
  await signIn(page, 'user');
  const loads = countLoads(page);
  await context.setOffline(true);
  await tabButton(page, 'Документы').click();
  const failure = page.getByRole('alert').filter({ hasText: 'Нет связи с сервером. Проверьте интернет и повторите.' });
  // Pressed while still offline: the retry has to fail into the same message and leave the page
  // standing.
  await failure.getByRole('button', { name: 'Повторить загрузку' }).click();
  await expect(failure).toBeVisible();
  // Reloading without a connection would swap the running portal for the browser's own error page,
  // so that button must not be offered here.
  await expect(page.getByRole('button', { name: 'Обновить страницу' })).toBeHidden();

  // Nothing is pressed after this line. The section has to load because the connection returned.
  await context.setOffline(false);
  await expect(page.getByRole('heading', { name: 'Документы' })).toBeVisible();
  expect(loads()).toBe(0);
});

test('a network without internet costs nobody the page', async ({ page }) => {
  await signIn(page, 'user');
  const loads = countLoads(page);
  // Requests fail, yet the browser still believes itself online, unlike with setOffline. No event
  // announces the recovery, which is why the retry is pressed by hand below.
  await page.route('**/*', (route) => route.abort());
  await tabButton(page, 'Документы').click();
  const failure = page.getByRole('alert').filter({ hasText: 'Нет связи с сервером. Проверьте интернет и повторите.' });
  await expect(failure).toBeVisible();
  await page.unroute('**/*');
  await failure.getByRole('button', { name: 'Повторить загрузку' }).click();
  await expect(page.getByRole('heading', { name: 'Документы' })).toBeVisible();
  expect(loads()).toBe(0);
});

test('a start page that outlived its script reloads three times, then tells or shows what it has', async ({ page }) => {
  await signIn(page, 'oneCompany');
  const loads = countLoads(page);
  await page.route(START_SCRIPT, (route) => route.fulfill({ status: 404 }));
  await page.goto('/?tab=cargo');
  await expect(page.getByRole('heading', { name: 'Обновите страницу' })).toBeVisible();
  // The goto itself and three reloads make 4.
  expect(loads()).toBe(4);
  // Drawn by the build, and hidden while the portal of somebody with an account starts.
  await page.goto('/');
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible();
  // The 4 from before plus this goto: the address without a tab brought no further reload.
  expect(loads()).toBe(5);

  await page.goto('/?tab=cargo');
  // The script comes back after the page has failed and before the button is pressed, so it is the
  // button's reload that finds it.
  await page.unroute(START_SCRIPT);
  await page.getByRole('button', { name: 'Обновить' }).click();
  await expect(cargoNumbers(page).first()).toBeVisible();
});

test('a start script that breaks says so, without reloads', async ({ page }) => {
  const loads = countLoads(page);
  // Here the script arrives with a good status and throws when run. A reload would fetch the same
  // script again, so the message must come after a single load.
  await page.route(START_SCRIPT, (route) =>
    route.fulfill({ contentType: 'text/javascript', body: 'throw new Error("too old a browser")' }),
  );
  await page.goto('/login');
  await expect(page.getByRole('heading', { name: 'Не удалось загрузить приложение' })).toBeVisible();
  expect(loads()).toBe(1);
});

test('a script of others that is gone does not reload the running page', async ({ page }) => {
  const loads = countLoads(page);
  await openSignIn(page);
  await page.evaluate(async () => {
    const script = Object.assign(document.createElement('script'), { type: 'module', src: '/assets/gone.js' });
    // The listener is attached before the element enters the page, and the promise is awaited
    // after, so the error cannot slip by unnoticed.
    const failed = new Promise((resolve) => script.addEventListener('error', resolve));
    document.head.append(script);
    await failed;
  });
  // Nothing signals that a reload has not happened. Half a second gives one the time to begin
  // before the count is read.
  await page.waitForTimeout(500);
  expect(loads()).toBe(1);
});

test("a messenger's script that never answers holds the page up for a moment only", async ({ page }) => {
  // The handler neither answers nor aborts, so the request stays pending for the whole test.
  await page.route('**/telegram-web-app.js', () => {});
  // By default goto waits for the load event, which a pending script can hold back. With commit it
  // returns as soon as the answer begins, and the button's own timeout measures the delay.
  await page.goto('/login?quarnWebAppSdks=all', { waitUntil: 'commit' });
  await expect(page.getByRole('button', { name: 'Подтвердить' })).toBeVisible();
});

test('signing in while the back end is out of reach tells what is wrong', async ({ page }) => {
  const { login, password } = SAMPLE_LOGINS.oneCompany;
  await openSignIn(page);
  await page.route('**/api/**', (route) => route.abort('connectionrefused'));
  await enterLogin(page, login, password);
  await expect(page.getByRole('alert')).toHaveText('Нет связи с сервером. Проверьте интернет и повторите.');

  // Playwright asks the route added last first, so this answer takes over from the refused
  // connection. The unroute below names no handler and removes both.
  await page.route('**/api/**', (route) => route.fulfill(GATEWAY_PAGE));
  await enterLogin(page, login, password);
  await expect(page.getByRole('alert')).toHaveText('Ошибка сервера. Попробуйте позже.');

  await page.unroute('**/api/**');
  await enterLogin(page, login, password);
  await expect(signOutButton(page)).toBeVisible();
});

test('a list that is slow shows that it loads, a failed one can be asked for again', async ({ page }) => {
  await signIn(page, 'user');
  await expect(cargoNumbers(page).first()).toBeVisible();

  // The promise's executor runs at once, so answer is the real resolver before any request comes
  // in. The empty function is there to give the variable a value from the start.
  let answer = () => {};
  const held = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/api/perevozki', async (route) => {
    await held;
    await route.fulfill(GATEWAY_PAGE);
  });
  // The load event does not wait for a pending fetch, so reload returns while the list is still
  // held and the loading text can be seen.
  await page.reload();
  await expect(page.getByText('Загружаем перевозки…')).toBeVisible();
  answer();
  const retry = page.getByRole('button', { name: 'Повторить' });
  await expect(retry).toBeVisible();
  await expect(cargoNumbers(page)).toHaveCount(0);

  // The route goes before the retry is pressed; otherwise the second request would get the 503 as
  // well.
  await page.unroute('**/api/perevozki');
  await retry.click();
  await expect(cargoNumbers(page).first()).toBeVisible();
});
