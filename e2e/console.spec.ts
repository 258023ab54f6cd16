/*
 * Covers the administrators' console: creating users, changing and withdrawing rights, limits of
 * an ordinary administrator, the end of a session, and the customer directory. Where a change
 * matters to somebody else, the test looks at it from that side, with the new user signed in to
 * the portal in a separate browser context. Searches wait for an exact number of users before
 * acting on the list. Several checks that something is absent come after one that the surrounding
 * view is present.
 */
import { expect, type Page, test } from '@playwright/test';
import { enterLogin, openConsole, openSignIn, signOut, signOutButton } from './helpers';

/**
 * The exact option applies to names given as text; Playwright ignores it for a regular expression.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const usersSearch = (page: Page) => page.getByRole('searchbox', { name: /^Поиск: логин/ });

/** Searches for users and waits for the list to follow. */
async function findUsers(page: Page, text: string, count: number): Promise<void> {
  // Each user in the list has one switch, so the number of switches is the number of users found.
  // The exact count keeps later clicks off a list that is still the old one.
  await usersSearch(page).fill(text);
  await expect(page.getByRole('switch')).toHaveCount(count);
}

test('a new user sees what the administrator allows, and cannot sign in once switched off', async ({
  page,
  browser,
}) => {
  // The time in the login keeps repeated runs against the same back end from meeting an existing
  // user.
  const login = `sklad.${Date.now()}@journey.example`;
  const password = 'gruz2027';
  await openConsole(page, 'admin');
  await button(page, /^Добавить пользователя/).click();
  await button(page, 'Выбрать заказчика').click();
  await page.getByRole('dialog').getByText('Янтарный берег').first().click();
  await page.keyboard.press('Escape');
  await page.getByRole('textbox', { name: 'Email' }).fill(login);
  await page.locator('form').getByLabel('Пресет:').selectOption('Кладовщик');
  // The password is set here instead of being mailed, since the test has to sign in with it.
  await page.getByLabel('Отправить пароль на email').uncheck();
  await page.getByLabel('Пароль', { exact: true }).fill(password);
  await button(page, 'Зарегистрировать').click();
  await expect(button(page, 'Зарегистрировать')).toBeHidden();

  // A new context has its own cookies, which lets the user and the administrator be signed in side
  // by side.
  const portal = await (await browser.newContext()).newPage();
  const sections = portal.getByRole('navigation', { name: 'Разделы' }).getByRole('button');
  await openSignIn(portal);
  await enterLogin(portal, login, password);
  await expect(signOutButton(portal)).toBeVisible();
  // The list is compared in full and in order. Taking away the right "Заявки" below removes
  // "Документы" from it after a reload.
  await expect(sections).toHaveText(['Главная', 'Грузы', 'Документы', 'Профиль']);

  await findUsers(page, login, 1);
  await button(page, `Права пользователя ${login}`).click();
  await button(page, 'Заявки').click();
  await expect(page.getByText('Права: Заявки: вкл -> выкл')).toBeVisible();
  await button(page, 'Сохранить').click();
  // The portal is reloaded only once the form has closed, so that it asks for rights already
  // saved.
  await expect(button(page, 'Сохранить')).toBeHidden();
  await portal.reload();
  await expect(sections).toHaveText(['Главная', 'Грузы', 'Профиль']);

  await page.getByRole('switch', { name: login }).click();
  await button(page, 'Деактивировать пользователя').click();
  await expect(page.getByText('Неактивен', { exact: true })).toBeVisible();
  // The user is signed out first, because the point here is a new sign-in with the right password
  // being refused.
  await signOut(portal);
  await openSignIn(portal);
  await enterLogin(portal, login, password);
  await expect(portal.getByText('Неверный логин или пароль')).toBeVisible();
  await expect(signOutButton(portal)).toBeHidden();
});

test('an ordinary administrator is led from a reserved tab to the users', async ({ page }) => {
  await openConsole(page, 'manager', '/admin?admin=pnl');
  await expect(page).toHaveURL(/admin=users/);
  // Once the search is there the console has loaded; a count of zero would also be met by an empty
  // page.
  await expect(usersSearch(page)).toBeVisible();
  for (const reserved of ['PNL', 'Бухгалтерия', 'Пресеты ролей', 'Выгрузить в CSV']) {
    await expect(button(page, reserved)).toHaveCount(0);
  }
  await findUsers(page, 'own@holding.example', 1);
  await button(page, 'Права пользователя own@holding.example').click();
  await expect(button(page, 'Руководитель')).toBeVisible();
  await expect(page.getByText('Право «Аналитика» даёт суперадминистратор.')).toBeVisible();
  await expect(button(page, 'Доступ в CMS')).toHaveCount(0);
  await expect(button(page, 'В архив')).toHaveCount(0);
});

test('a session warns before its end, goes on when asked to, and says why it ended', async ({ page }) => {
  // The clock must be replaced before the console loads, so that its timers run on the simulated
  // time.
  await page.clock.install();
  await openConsole(page, 'shortSession');
  const warning = page.getByRole('dialog', { name: 'Сессия истекает' });
  // runFor fires the timers due on the way, as if the 35 seconds had passed. fastForward further
  // down jumps ahead instead and fires due timers at most once.
  await page.clock.runFor('00:35');
  await expect(warning).toContainText('Сессия истекает через 2 мин.');
  // The back end's clock has not moved, so a fresh session would begin in the middle for this page.
  await page.clock.setSystemTime(Date.now());
  await warning.getByRole('button', { name: 'Продолжить' }).click();
  await expect(warning).toBeHidden();
  await expect(usersSearch(page)).toBeVisible();

  await page.clock.fastForward('03:00');
  await expect(page.getByText('Сессия истекла или доступ недействителен. Войдите снова.')).toBeVisible();
  await page.reload();
  await expect(button(page, 'Войти')).toBeVisible();
});

test('everybody found gets the same rights, and the refused are named', async ({ page }) => {
  await openConsole(page, 'admin');
  await findUsers(page, '@otdel.example', 5);
  await button(page, 'Все по фильтру').click();
  // The region's name holds the number of selected users, so this also confirms that all five were
  // taken.
  const rights = page.getByRole('region', { name: 'Групповое изменение прав (5)' });
  await rights.getByLabel('Пресет:').selectOption('Кладовщик');
  await button(page, 'Применить к выбранным').click();
  const refusal = page.getByRole('alert');
  // Two of the five are refused and the other three are changed, which is the 3 in the preset
  // filter below. The selection itself stays at five.
  await expect(refusal).toContainText('Не удалось применить к 2:');
  await expect(refusal).toContainText('boris@otdel.example: Пользователь заблокирован обменом с 1С');
  await expect(page.getByText('Выбрано: 5')).toBeVisible();
  await page.getByLabel('Фильтр по пресету прав').selectOption('Кладовщик (3)');
  await expect(page.getByRole('switch')).toHaveCount(3);
});

test('a customer gets a user, and a refresh tells what was asked without its credentials', async ({ page }) => {
  await openConsole(page, 'admin');
  await button(page, 'Справочник заказчиков').click();
  const customers = page.getByRole('table', { name: 'Заказчики' });
  const register = customers.getByRole('button', { name: /^Зарегистрировать/ }).first();
  // The name is read before the click: the locator means the first button of its kind, which may
  // be another customer's once this one is registered. The row is then found by name.
  const name = (await register.getAttribute('aria-label'))?.replace('Зарегистрировать ', '') ?? '';
  await register.click();
  await expect(customers.getByRole('row').filter({ hasText: name })).toContainText('В списке пользователей');

  await button(page, 'Обновить из 1С').click();
  await expect(page.getByText(/^Обновлено: \d+ записей$/)).toBeVisible();
  const main = page.getByRole('main');
  // The masked line has to appear first; only then does the absence of the secret say something.
  await expect(main).toContainText('Auth: Basic ***');
  await expect(main).not.toContainText('secret');
});
