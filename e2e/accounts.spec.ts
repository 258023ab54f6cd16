import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, type Page, test } from '@playwright/test';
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
  await expect(newest).not.toHaveText(before);
  const after = await newest.innerText();

  await page.reload();
  await expect(companyButton(page, 'Балтийская мебель')).toBeVisible();
  await expect(newest).toHaveText(after);
});

test('a further account is added with its code, and the header switches between both', async ({ page }) => {
  await signIn(page, 'oneCompany');
  await tabButton(page, 'Профиль').click();
  await page.getByRole('button', { name: /^Компании/ }).click();
  await page.getByRole('button', { name: 'Добавить аккаунт' }).click();

  const { login, password, secondFactor } = SAMPLE_LOGINS.authenticator;
  await page.getByLabel('Логин').fill(login);
  await page.getByLabel('Пароль', { exact: true }).fill(password);
  await switchConsent(page, 'Согласие с');
  await switchConsent(page, 'Согласие на');
  await page.getByRole('button', { name: 'Добавить аккаунт' }).click();
  await enterCode(page, secondFactor.code);
  await expect(companyButton(page, 'Альтаир Свет')).toBeVisible();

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
  await page.reload();
  await expect(serviceMode).toBeChecked();
  await serviceMode.click();
  await expect(company).toBeVisible();
});

test('signing out ends the portal in every window, and the console in the same browser tab', async ({
  page,
  context,
}) => {
  const other = await context.newPage();
  await signIn(page, 'twoCompanies');
  await other.goto('/');
  await expect(companyButton(other, 'Янтарный берег')).toBeVisible();
  await openConsole(other, 'admin');
  await other.goto('/?tab=cargo');
  await expect(companyButton(other, 'Янтарный берег')).toBeVisible();

  await signOut(page);
  await expect(signOutButton(other)).toBeHidden();
  await signIn(page, 'oneCompany');
  await other.goto('/admin');
  await expect(other.getByRole('button', { name: 'Войти', exact: true })).toBeVisible();
  await page.reload();
  await expect(signOutButton(page)).toBeVisible();
});

test('theme and width survive a reload', async ({ page }) => {
  await signIn(page, 'user');
  const shownWidth = () => page.getByRole('navigation', { name: 'Разделы' }).locator('> *').first().boundingBox();
  const background = () => page.evaluate(() => getComputedStyle(document.body).backgroundColor);
  const [lightBackground, usualWidth] = [await background(), (await shownWidth())?.width];
  await page.getByRole('button', { name: 'Включить тёмный режим' }).click();
  await page.getByRole('button', { name: 'Расширить окно' }).click();

  await page.reload();
  await expect(page.getByRole('button', { name: 'Обычная ширина' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Включить светлый режим' })).toBeVisible();
  expect(await background()).not.toBe(lightBackground);
  expect((await shownWidth())?.width).toBeGreaterThan(usualWidth ?? 0);
});

test('a driver who has not sent everything is asked before signing out', async ({ page }) => {
  await signIn(page, 'driver');
  await leaveUnsentMark(page, SAMPLE_LOGINS.driver.login);
  const questions: string[] = [];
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
  await page.evaluate(
    (key) =>
      new Promise<void>((resolve, reject) => {
        const opening = indexedDB.open('quarn-pickup', 1);
        opening.onupgradeneeded = () => opening.result.createObjectStore('cache');
        opening.onerror = () => reject(opening.error);
        opening.onsuccess = () => {
          const writing = opening.result.transaction('cache', 'readwrite');
          writing.objectStore('cache').put([{ jobId: '1', status: 'done' }], key);
          writing.oncomplete = () => {
            opening.result.close();
            resolve();
          };
        };
      }),
    `outbox:${login}`,
  );
}
