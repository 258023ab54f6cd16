/*
 * Covers two journals of the console. The first test publishes a new wording of the offer, signs
 * in as a partner in a separate context, where consent to it is demanded, and then finds that
 * consent in the journal. The second provokes a 404 and looks it up in the log. Unique labels and
 * paths built from the current time tie each action to its own entry.
 */
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test } from '@playwright/test';
import { enterLogin, openConsole, openSignIn, signOutButton, switchConsent, tabButton } from './helpers';

test('a new offer is accepted at the next sign-in, and the journal tells by whom', async ({ page, browser }) => {
  const label = `от ${Date.now()}`;
  const { login, password } = SAMPLE_LOGINS.partner;
  await openConsole(page, 'manager', '/admin?admin=legal');
  const text = page.getByLabel('Полный текст');
  await expect(text).toHaveValue(/ОФЕРТА/);
  // The mark is appended to the present text, so the offer stays whole and the new wording can be
  // recognised in the portal.
  await text.fill(`${await text.inputValue()}\n\nРедакция ${label}`);
  await page.getByLabel(/^Метка редакции/).fill(label);
  // The handler must be in place before the click, as Playwright dismisses a dialog that nobody
  // listens for. It serves one dialog only.
  page.once('dialog', (question) => question.accept());
  await page.getByRole('button', { name: 'Утвердить редакцию' }).click();
  await expect(page.getByRole('row').filter({ hasText: label })).toContainText('текущая');

  const portal = await (await browser.newContext()).newPage();
  await openSignIn(portal);
  await portal.getByRole('button', { name: 'публичной офертой' }).click();
  await expect(portal.getByRole('dialog')).toContainText(`Редакция ${label}`);
  await portal.keyboard.press('Escape');
  await switchConsent(portal, 'Согласие с');
  await enterLogin(portal, login, password);
  // The consent given before the login does not cover the new wording for this account, so it is
  // asked for again and the switch is set a second time.
  await expect(portal.getByRole('alert')).toHaveText('Подтвердите согласие с публичной офертой');
  await switchConsent(portal, 'Согласие с');
  // The wait starts before the click and is awaited after it, so a quick response cannot be
  // missed.
  const accepted = portal.waitForResponse('**/api/legal-accept');
  await portal.getByRole('button', { name: 'Подтвердить' }).click();
  expect((await accepted).ok()).toBe(true);
  await expect(signOutButton(portal)).toBeVisible();
  await tabButton(portal, 'Профиль').click();
  await expect(portal.getByRole('button', { name: /^Публичная оферта Принято/ })).toContainText(label);

  await page.getByRole('button', { name: 'Журнал принятий' }).click();
  await page.getByRole('searchbox', { name: 'Поиск в журнале принятий' }).fill(login);
  const rowsOf = (table: string) => page.getByRole('table', { name: table }).getByRole('row');
  await expect(rowsOf('Сводка по пользователям').filter({ hasText: login })).toContainText(label);
  // The text of neighbouring cells is joined without a separator, which is why the login and
  // «Оферта» stand together.
  await expect(rowsOf('Все события').filter({ hasText: label }).first()).toContainText(`${login}Оферта`);
});

test('a request that failed is found in the journal', async ({ page }) => {
  const path = `/api/journey-${Date.now()}`;
  // Nothing answers at this path, so the request itself creates the log entry that is searched for
  // below.
  expect((await page.request.get(path)).status()).toBe(404);
  await openConsole(page, 'manager', '/admin?admin=logs');
  await page.getByRole('searchbox', { name: 'Поиск по журналу логов' }).fill(path);
  await page.getByLabel('Фильтр по коду ответа').selectOption('404 — Не найдено');
  await page.getByRole('button', { name: 'Обновить' }).click();
  const found = page.getByRole('table', { name: 'Журнал логов' }).getByRole('row').filter({ hasText: path });
  await expect(found).toContainText('API route not found');
  await expect(found).toContainText('GET');
});
