/*
 * Follows staff from the profile into two analysis pages and from a summary down to single
 * entries. Both tests first require a count above zero, so that the rows they open exist.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn, tabButton } from './helpers';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

/**
 * The button and the heading of the page bear the same name, so one argument serves to open it and
 * to know that it has opened.
 */
async function openStaffPage(page: Page, name: string): Promise<void> {
  await signIn(page, 'staff');
  await tabButton(page, 'Профиль').click();
  await button(page, /^Для сотрудников/).click();
  await button(page, name).click();
  await expect(page.getByRole('heading', { name, level: 1 })).toBeVisible();
}

test('staff see how long trucks were on their way in a year, and each of the sendings behind it', async ({ page }) => {
  await openStaffPage(page, 'Анализ отправок');
  await button(page, 'Дата:').click();
  await page.getByRole('menuitemradio', { name: 'Год', exact: true }).click();
  await expect(page.getByText('Завершённых отправок:')).toContainText(/отправок: [1-9]/);
  const trucks = page.getByRole('table', { name: 'Сроки по типам' }).getByRole('row', { name: /^Авто/ });
  // The count is read before the row is opened, because the table behind it repeats it: 12 in this
  // cell leads to a table named "Авто: 12 отпр.".
  const count = await trucks.getByRole('cell').nth(1).innerText();
  await trucks.click();
  const sendings = page.getByRole('table', { name: `Авто: ${count} отпр.` });
  // Matches a duration such as "5 д (120 ч)"; \s also accepts a no-break space.
  await expect(sendings.getByRole('row').nth(1)).toContainText(/\d\sд \(\d+\sч\)/);
});

test('staff see which shipments of the week were loaded late, and the timeline of one', async ({ page }) => {
  await openStaffPage(page, 'Таймлайн перевозок');
  await expect(page.getByText('Период:')).toContainText(/перевозок с таймлайном: [1-9]/);
  await button(page, 'Отбор:').click();
  await page.getByRole('menuitemradio', { name: 'Опоздание на отгрузке' }).click();
  // The first row is taken only after the filter shows the choice.
  await expect(button(page, 'Отбор:')).toContainText('Опоздание на отгрузке');
  await page.getByRole('table', { name: 'Таймлайн перевозок' }).getByRole('button').first().click();
  await expect(page.getByRole('region', { name: 'Статусы перевозки' })).toContainText('Загружена в ТС');
  await expect(page.getByRole('row', { name: /Отгрузка ≤ 24 ч$/ })).toBeVisible();
});
