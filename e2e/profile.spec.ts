/*
 * Changes settings in the profile and checks their effect elsewhere: in the cargo list, after a
 * reload, or in the address of a newer build. The tests enter a view through openView, which
 * returns only once the view's heading is shown, so the steps after it can rely on being there.
 */
import { expect, type Page, test } from '@playwright/test';
import { cargoNumbers, companyButton, signIn, tabButton } from './helpers';

async function openView(page: Page, title: string): Promise<void> {
  await tabButton(page, 'Профиль').click();
  // Matches the beginning of the label, so further text on the button does no harm. The title goes
  // into the pattern unescaped and must hold no special characters.
  await page.getByRole('button', { name: new RegExp(`^${title}`) }).click();
  await expect(page.getByRole('heading', { level: 1, name: title })).toBeVisible();
}

test('the company and the roles chosen in the profile decide what the cargo list shows', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  const marks = (role: string) => page.getByText(role, { exact: true });
  await expect(marks('Заказчик').first()).toBeVisible();
  const newest = cargoNumbers(page).first();
  // The locator looks the first cargo up anew at each use, so the text has to be kept now to
  // compare it after the change of company.
  const before = await newest.innerText();

  await openView(page, 'Компании и роли');
  await page.getByRole('switch', { name: 'Заказчик' }).click();
  await tabButton(page, 'Грузы').click();
  await expect(marks('Получатель').first()).toBeVisible();
  // Checked after a recipient mark is visible, since an empty list that is still loading would
  // have no customer marks either.
  await expect(marks('Заказчик')).toHaveCount(0);

  await tabButton(page, 'Профиль').click();
  // Switches the customer role back on, so that the second half tests the company alone.
  await page.getByRole('switch', { name: 'Заказчик' }).click();
  await page.getByRole('button', { name: /Балтийская мебель/ }).click();
  await expect(companyButton(page, 'Балтийская мебель')).toBeVisible();
  await tabButton(page, 'Грузы').click();
  await expect(marks('Заказчик').first()).toBeVisible();
  await expect(newest).not.toHaveText(before);
});

test('staff go from the hub to the expense requests, and by the tab bar back to it', async ({ page }) => {
  await signIn(page, 'staff');
  await openView(page, 'Для сотрудников');
  await page.getByRole('button', { name: /^Заявки на расходы/ }).click();
  await expect(page.getByRole('heading', { level: 1, name: 'Заявки на расходы' })).toBeVisible();
  await tabButton(page, 'Профиль').click();
  await expect(page.getByRole('heading', { level: 1, name: 'Для сотрудников' })).toBeVisible();
});

test('a choice of notifications is there after a reload', async ({ page }) => {
  await signIn(page, 'oneCompany');
  await openView(page, 'Уведомления');
  const delivered = page.getByRole('switch', { name: 'Доставлена: E-mail' });
  const before = await delivered.isChecked();
  await delivered.click();
  await page.reload();
  // Compared with the state found at the start, so the test works whether the switch began on or
  // off.
  await expect(delivered).toBeChecked({ checked: !before });
});

test('the version view finds a newer build and loads it', async ({ page }) => {
  await signIn(page, 'user');
  await openView(page, 'Версия приложения');
  const check = page.getByRole('button', { name: 'Проверить обновление' });
  await check.click();
  await expect(page.getByText('Установлена актуальная web-сборка')).toBeVisible();

  // Any id other than the installed one counts as newer. The trailing asterisk also covers an
  // address with a query string.
  await page.route('**/build-info.json*', (route) => route.fulfill({ json: { id: 'newer' } }));
  await check.click();
  await page.getByRole('button', { name: 'Установить web-обновление' }).click();
  // The digits in the address show that the page was loaded anew, and the heading below that it
  // came back to the same view.
  await expect(page).toHaveURL(/_refresh=\d+/);
  await expect(page.getByRole('heading', { level: 1, name: 'Версия приложения' })).toBeVisible();
});
