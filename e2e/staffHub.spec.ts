/*
 * Walks through the screens reached from the profile tab: the staff tools, the customer's API
 * keys, expense claims, and the addresses that notifications open. The tests move as a user would,
 * by tab, button and Back, and take the level-one heading as proof of which screen is showing.
 * Records they create carry the current time in their text, so a test finds its own among others.
 */
import { expect, type Page, test } from '@playwright/test';
import { cargoNumbers, signIn, tabButton } from './helpers';

/**
 * exact applies to plain strings only; Playwright ignores it for a regular expression. Callers
 * therefore pass an anchored pattern where a button's name goes on after its title.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const heading = (page: Page, name: string) => page.getByRole('heading', { level: 1, name });

async function openView(page: Page, title: string): Promise<void> {
  await tabButton(page, 'Профиль').click();
  await button(page, new RegExp(`^${title}`)).click();
  await expect(heading(page, title)).toBeVisible();
}

/**
 * Buttons without any text are left out, so the count covers only those with a caption.
 */
const tools = (page: Page) =>
  page.getByRole('region', { name: 'Для сотрудников' }).getByRole('button').filter({ hasNotText: /^$/ });

test('staff open each of their tools and come back to the hub', async ({ page }) => {
  await signIn(page, 'admin');
  await openView(page, 'Для сотрудников');
  // Seven is the six tools of the loop below plus the expense claims, which are opened separately
  // after it. A new tool in the hub changes this number.
  await expect(tools(page)).toHaveCount(7);
  for (const [tool, title] of [
    ['Диспетчеризация', 'Диспетчеризация'],
    ['Маршруты водителей', 'Мой день'],
    ['Возврат из КГД', 'Возврат из КГД'],
    ['Анализ отправок', 'Анализ отправок'],
    ['Таймлайн перевозок', 'Таймлайн перевозок'],
    ['Без АПП', 'Без АПП'],
  ] as const) {
    await button(page, new RegExp(`^${tool}`)).click();
    await expect(heading(page, title)).toBeVisible();
    await button(page, /^Назад/).click();
    await expect(heading(page, 'Для сотрудников')).toBeVisible();
  }
  // Expense claims are left through the profile tab instead of Back, and the hub must still be
  // what that tab shows.
  await button(page, /^Заявки на расходы/).click();
  await expect(heading(page, 'Заявки на расходы')).toBeVisible();
  await tabButton(page, 'Профиль').click();
  await expect(heading(page, 'Для сотрудников')).toBeVisible();
});

test('a dispatcher who also follows cargo finds one tool in the hub', async ({ page }) => {
  await signIn(page, 'cargoAndDispatch');
  await openView(page, 'Для сотрудников');
  // An array makes toHaveText compare the number of elements too, so a second tool would fail the
  // test.
  await expect(tools(page)).toHaveText([/^Диспетчеризация/]);
});

test('a customer issues a key, gets the own shipments with it, and nothing once it is off', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  await openView(page, 'API');
  const name = `Касса ${Date.now()}`;
  await page.getByLabel('Название').fill(name);
  await button(page, 'Выпустить ключ').click();
  await expect(page.getByText(/^quarn_\w{32}$/)).toBeVisible();

  await button(page, /v1\/cargo/).click();
  await button(page, 'Send').click();
  // Only a status that mentions milliseconds counts as the answer, which keeps other status
  // messages on the page from matching.
  const answer = page.getByRole('status').filter({ hasText: /\d+ мс/ });
  await expect(answer).toContainText(/^200/);
  await expect(answer).toContainText(/"Customer": "ООО «(Янтарный берег|Балтийская мебель)»"/);

  const power = page.getByRole('switch', { name: `Ключ ${name} включён` });
  await power.click();
  await expect(power).not.toBeChecked();
  // Repeats the request that has just answered 200, with nothing changed but the switch, so the
  // 401 comes from the key being off.
  await button(page, 'Send').click();
  await expect(answer).toContainText(/^401/);
});

test('an expense with its receipt is sent, taken back, corrected and sent again', async ({ page }) => {
  await signIn(page, 'staff');
  await openView(page, 'Для сотрудников');
  await button(page, /^Заявки на расходы/).click();
  const comment = `Такси до порта ${Date.now()}`;
  const card = page.getByRole('article').filter({ hasText: comment });
  const dialog = page.getByRole('dialog');

  await button(page, 'Новая заявка').click();
  await dialog.getByLabel('Статья расхода').selectOption('Командировка');
  await dialog.getByLabel('Сумма (₽)').fill('900');
  await dialog.getByLabel('Комментарий').fill(comment);
  // The first try has no receipt attached. The dialog must stay open after it, since the file is
  // added in the same dialog and the claim is sent again.
  await dialog.getByRole('button', { name: 'На согласование' }).click();
  // The file is made in memory: 3,000,000 bytes of the value 1, with only its name and type saying
  // that it is a JPEG.
  const photo = { name: 'чек.jpg', mimeType: 'image/jpeg', buffer: Buffer.alloc(3_000_000, 1) };
  await dialog.getByLabel('Сфотографировать чек').setInputFiles(photo);
  await dialog.getByRole('button', { name: 'На согласование' }).click();
  await expect(dialog).toBeHidden();
  await expect(card).toContainText('На согласовании');

  await card.getByRole('button', { name: 'Отозвать' }).click();
  await card.getByRole('button', { name: 'Изменить' }).click();
  await dialog.getByLabel('Сумма (₽)').fill('950,50');
  await dialog.getByRole('button', { name: 'Сохранить черновик' }).click();
  await expect(card).toContainText('950,50');
  // Two clicks with the same caption: the one on the card opens the dialog, and the one inside the
  // dialog sends the claim.
  await card.getByRole('button', { name: 'На согласование' }).click();
  await dialog.getByRole('button', { name: 'На согласование' }).click();
  await expect(dialog).toBeHidden();

  // After a reload the card can no longer rest on what the page held in memory, so state, amount
  // and file name must come back with the claim.
  await page.reload();
  await expect(card).toContainText(/На согласовании.*950,50.*Файлы: чек\.jpg/);
});

test('a tapped notification opens the profile, each time anew', async ({ page }) => {
  await signIn(page, 'oneCompany');
  const tap = () =>
    page.evaluate(() => {
      window.location.hash = '#/profile';
    });
  await tap();
  await expect(heading(page, 'Профиль')).toBeVisible();
  await button(page, /^API/).click();
  await expect(heading(page, 'API')).toBeVisible();
  // A browser fires no hashchange when the hash is set to the value it already has. The second tap
  // works only because the page clears the hash after handling the first, which the check of an
  // empty hash below confirms.
  await tap();
  await expect(heading(page, 'Профиль')).toBeVisible();
  expect(new URL(page.url()).hash).toBe('');

  // The route in the hash wins over the tab in the query: documents open although the query asks
  // for cargo. A hash that is no such route, as in the next address, leaves the tab in charge and
  // stays in the URL.
  await page.goto('/?tab=cargo#/docs');
  await expect(heading(page, 'Документы')).toBeVisible();
  await page.goto('/?tab=cargo#tgWebAppData=1');
  await expect(cargoNumbers(page).first()).toBeVisible();
  expect(new URL(page.url()).hash).toBe('#tgWebAppData=1');
});
