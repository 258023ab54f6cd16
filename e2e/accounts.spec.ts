/*
 * Exercises sign-in, switching between companies and accounts, and signing out in a browser that
 * may have several windows open. Windows taken from one context share cookies and storage, so a
 * change in one can show in the others; tests that need this open them with context.newPage(). The
 * helpers here lead to a starting state: a chosen company, a further account, a begun order or an
 * unsent mark. Questions of the browser are collected in arrays, so that a test can check their
 * wording, their number and the window they came from. Reloads separate what is stored from what
 * is merely still on the screen.
 */
import { SAMPLE_LOGINS, type SampleLogin } from '@backend/sample/logins';
import { type BrowserContext, expect, type Locator, type Page, test } from '@playwright/test';
import {
  cargoNumbers,
  companyButton,
  enterCode,
  openConsole,
  signIn,
  signOut,
  signOutButton,
  switchConsent,
  tabButton,
} from './helpers';

/**
 * The button is found by the company it shows, so current must be the one chosen now. The wait
 * covers the header alone; callers check for themselves that the shipments have followed.
 */
async function chooseCompany(page: Page, current: string, next: string): Promise<void> {
  await companyButton(page, current).click();
  await page.getByRole('listbox', { name: 'Список компаний' }).getByRole('option', { name: next }).click();
  await expect(companyButton(page, next)).toBeVisible();
}

test('another company brings its own shipments, also after a reload', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  const newest = cargoNumbers(page).first();
  const before = await newest.innerText();
  await chooseCompany(page, 'Янтарный берег', 'Балтийская мебель');
  // This retries until the list has changed. Reading the number without it could give the old
  // company's shipment, and the check after the reload would compare with the wrong one.
  await expect(newest).not.toHaveText(before);
  const after = await newest.innerText();

  await page.reload();
  await expect(companyButton(page, 'Балтийская мебель')).toBeVisible();
  await expect(newest).toHaveText(after);
});

/**
 * The button with the same name is pressed twice: first to open the form, then to send it. Nothing
 * is awaited after sending, because an account with a second factor goes on to its code while
 * another is added at once; the caller waits for what fits.
 */
async function addAccount(page: Page, { login, password }: SampleLogin): Promise<void> {
  await tabButton(page, 'Профиль').click();
  await page.getByRole('button', { name: /^Компании/ }).click();
  await page.getByRole('button', { name: 'Добавить аккаунт' }).click();
  await page.getByLabel('Логин').fill(login);
  // Labels match in part unless exact is set, so this keeps longer labels containing the word out.
  await page.getByLabel('Пароль', { exact: true }).fill(password);
  await switchConsent(page, 'Согласие с');
  await switchConsent(page, 'Согласие на');
  await page.getByRole('button', { name: 'Добавить аккаунт' }).click();
}

test('a further account is added with its code, and the header switches between both', async ({ page }) => {
  await signIn(page, 'oneCompany');
  await addAccount(page, SAMPLE_LOGINS.authenticator);
  await enterCode(page, SAMPLE_LOGINS.authenticator.secondFactor.code);
  await expect(companyButton(page, 'Альтаир Свет')).toBeVisible();

  // Adding an account leaves the page in the profile, and the shipments to compare are under
  // another tab.
  await tabButton(page, 'Грузы').click();
  const newest = cargoNumbers(page).first();
  const before = await newest.innerText();
  await chooseCompany(page, 'Альтаир Свет', 'Северный ткач');
  await expect(newest).not.toHaveText(before);
});

test('service mode takes the place of the company and is remembered for the login', async ({ page }) => {
  await signIn(page, 'staff');
  const serviceMode = page.getByRole('switch', { name: 'Служебный режим' });
  const company = page.getByTitle('Выбрать компанию');
  await expect(company).toBeVisible();
  await serviceMode.click();
  await expect(company).toBeHidden();
  // Only the reload shows that the mode was stored; the switch is then turned off again to see the
  // company return.
  await page.reload();
  await expect(serviceMode).toBeChecked();
  await serviceMode.click();
  await expect(company).toBeVisible();
});

test('signing out ends the portal and the console in every window, whoever was added there', async ({
  page,
  context,
}) => {
  await signIn(page, 'twoCompanies');
  // Both windows come from the context of the first, so they share its session. The second account
  // is added in one of them, after the first window signed in.
  const [other, admin] = [await context.newPage(), await context.newPage()];
  await openConsole(admin, 'admin');
  await other.goto('/');
  await addAccount(other, SAMPLE_LOGINS.oneCompany);
  // Signing out must not start while the account is still being added, or the test would not cover
  // an added account.
  await expect(companyButton(other, 'Северный ткач')).toBeVisible();

  await signOut(page);
  await expect(signOutButton(other)).toBeHidden();
  await expect(admin.getByRole('button', { name: 'Войти', exact: true })).toBeVisible();
  await page.reload();
  await expect(page.getByPlaceholder('Пароль')).toBeVisible();
  // A different login in the same browser must not bring back the account added before. The
  // sign-out button in the other window shows that it has taken up the new session.
  await signIn(page, 'user');
  await other.reload();
  await expect(companyButton(other, 'Северный ткач')).toBeHidden();
  await expect(signOutButton(other)).toBeVisible();
});

/** In a window of its own. Gives a field of the order. */
async function beginOrder(context: BrowserContext): Promise<Locator> {
  // The context must already be signed in. The returned field also leads to its window through
  // page(), so callers need no second handle.
  const page = await context.newPage();
  await page.goto(`/?tab=docs&section=${encodeURIComponent('Заявки')}&newOrder=1`);
  const ownNumber = page.getByLabel('Номер заявки заказчика');
  // Typing a value makes the order a begun one, which the questions on leaving are about.
  await ownNumber.fill('ЗК-1');
  return ownNumber;
}

test('signing out asks about an order in another window, in the window where it was pressed', async ({
  page,
  context,
}) => {
  await signIn(page, 'twoCompanies');
  const ownNumber = await beginOrder(context);
  const other = ownNumber.page();
  const questions: string[] = [];
  // Each question is stored with the name of its window, page or other, so the last check fails if
  // the window with the order does the asking.
  for (const [name, window] of Object.entries({ page, other })) {
    window.on('dialog', (dialog) => {
      questions.push(`${name}: ${dialog.message()}`);
      // The question is counted before it is answered: the first makes the length 1 and is
      // dismissed, the second makes it 2 and is accepted. A dialog with a listener must be
      // answered, or the page stays blocked.
      return questions.length > 1 ? dialog.accept() : dialog.dismiss();
    });
  }

  await signOutButton(page).click();
  await expect.poll(() => questions.length).toBe(1);
  await expect(signOutButton(page)).toBeVisible();
  await expect(ownNumber).toHaveValue('ЗК-1');
  await signOut(page);
  await expect(other.getByRole('link', { name: 'Войти', exact: true })).toBeVisible();
  expect(questions).toEqual(Array(2).fill(expect.stringMatching(/^page: Есть незавершённые заявки/)));
});

test('removing an account asks about its order in another window, and only about its own', async ({
  page,
  context,
}) => {
  await signIn(page, 'twoCompanies');
  // The order is begun before the second account exists, so it belongs to the first.
  const order = await beginOrder(context);
  await addAccount(page, SAMPLE_LOGINS.oneCompany);
  const questions: string[] = [];
  page.on('dialog', (dialog) => {
    questions.push(dialog.message());
    // The removal itself is confirmed, but the question about the order is refused. Removing the
    // first account therefore asks twice and stops; removing the second asks once, which makes
    // three in all.
    return dialog.message().startsWith('Удалить аккаунт') ? dialog.accept() : dialog.dismiss();
  });
  const remove = (login: string) => page.getByRole('button', { name: `Удалить аккаунт ${login}` });
  await remove(SAMPLE_LOGINS.twoCompanies.login).click();
  await expect.poll(() => questions).toHaveLength(2);
  expect(questions[1]).toMatch(/^Есть незавершённые заявки/);
  await remove(SAMPLE_LOGINS.oneCompany.login).click();
  await expect(remove(SAMPLE_LOGINS.oneCompany.login)).toBeHidden();
  expect(questions).toHaveLength(3);
  await expect(order).toHaveValue('ЗК-1');
});

test('theme and width survive a reload', async ({ page }) => {
  await signIn(page, 'user');
  const shownWidth = () => page.getByRole('navigation', { name: 'Разделы' }).locator('> *').first().boundingBox();
  const background = () => page.evaluate(() => getComputedStyle(document.body).backgroundColor);
  // Both are measured before anything is switched, to have something to compare with after the
  // reload.
  const [lightBackground, usualWidth] = [await background(), (await shownWidth())?.width];
  await page.getByRole('button', { name: 'Включить тёмный режим' }).click();
  await page.getByRole('button', { name: 'Расширить окно' }).click();

  await page.reload();
  // Each button names what a press would do, so these names mean that the wide window and the dark
  // theme are on. Waiting for them matters because the measurements below do not retry.
  await expect(page.getByRole('button', { name: 'Обычная ширина' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Включить светлый режим' })).toBeVisible();
  expect(await background()).not.toBe(lightBackground);
  expect((await shownWidth())?.width).toBeGreaterThan(usualWidth ?? 0);
});

test('a driver who has not sent everything is asked before signing out', async ({ page }) => {
  await signIn(page, 'driver');
  await leaveUnsentMark(page, SAMPLE_LOGINS.driver.login);
  const questions: string[] = [];
  // Takes one dialog only, and has to be called before the press that raises it: without a
  // listener Playwright dismisses dialogs by itself.
  const answerNext = (accept: boolean) =>
    page.once('dialog', (dialog) => {
      questions.push(dialog.message());
      return accept ? dialog.accept() : dialog.dismiss();
    });

  answerNext(false);
  await signOutButton(page).click();
  await expect.poll(() => questions).toEqual([expect.stringContaining('На устройстве есть неотправленные отметки')]);
  await page.reload();
  await expect(signOutButton(page)).toBeVisible();

  answerNext(true);
  await signOutButton(page).click();
  await expect(signOutButton(page)).toBeHidden();
  await page.reload();
  await expect(page.getByPlaceholder('Пароль')).toBeVisible();
  expect(questions).toHaveLength(2);
});

/** As the driver's application keeps a mark that it could not send yet. */
async function leaveUnsentMark(page: Page, login: string): Promise<void> {
  // The function runs in the page and cannot see variables of the test, hence the key as an
  // argument. The page must already be at the portal's address, since IndexedDB is kept per
  // origin.
  await page.evaluate(
    (key) =>
      new Promise<void>((resolve, reject) => {
        const opening = indexedDB.open('quarn-pickup', 1);
        // Runs only if the database does not exist yet at this version; otherwise the existing
        // store is used.
        opening.onupgradeneeded = () => opening.result.createObjectStore('cache');
        opening.onerror = () => reject(opening.error);
        opening.onsuccess = () => {
          const writing = opening.result.transaction('cache', 'readwrite');
          writing.objectStore('cache').put([{ jobId: '1', status: 'done' }], key);
          // The mark is certain to be stored only when the transaction completes. Closing the
          // connection keeps it from blocking a later upgrade or deletion.
          writing.oncomplete = () => {
            opening.result.close();
            resolve();
          };
        };
      }),
    `outbox:${login}`,
  );
}
