/*
 * Works on the timesheet of next month in two ways: hours for two employees typed with the
 * keyboard alone, and days marked, paid out and released again. Both tests first narrow the grid
 * by month and search, and the number of row headers found tells them that it is ready. Cells are
 * addressed through the employee's row, so the locators keep working when the grid is drawn again.
 */
import { expect, type Page, test } from '@playwright/test';
import { openConsole } from './helpers';

const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });
/**
 * Days count from 1 and cells from 0, so day 1 is the cell at index 0.
 */
const day = (page: Page, name: string, number: number) =>
  row(page, name)
    .getByRole('gridcell')
    .nth(number - 1);
const hours = (page: Page, name: string) => row(page, name).getByLabel('Количество часов за день');

/** Next month, of which nobody has entered anything yet, and only those whom the search finds. */
async function showNextMonth(page: Page, search: string, found: number): Promise<void> {
  const now = new Date();
  // Month 12 rolls over: in December 2025 this gives 1 January 2026, hence «2026-01». Building and
  // printing in UTC keeps the local time zone from shifting the day into the month before.
  const next = new Date(Date.UTC(now.getFullYear(), now.getMonth() + 1, 1)).toISOString().slice(0, 7);
  await page.getByLabel('Месяц табеля').selectOption(next);
  await page.getByRole('searchbox').fill(search);
  await expect(page.getByRole('rowheader')).toHaveCount(found);
}

test('the weeks of two employees are entered by keyboard alone and are there after a reload', async ({ page }) => {
  const [first, second] = ['Громов Юрий Глебович', 'Панин Вадим Юрьевич'];
  await openConsole(page, 'admin', '/admin?admin=timesheet');
  await showNextMonth(page, 'Администрация Кладовщик', 3);

  // The search field still has the focus after `fill`, so Tab leads from there into the grid, and
  // the arrows go on to the first day of `first`.
  await page.keyboard.press('Tab');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowRight');
  for (const text of ['8', '8', '7,5', '8', '4']) {
    await page.keyboard.type(text);
    await page.keyboard.press('ArrowRight');
  }
  await page.keyboard.press('ArrowDown');
  // The arrows have moved the focus past the fifth day, so Home brings it back to the first day of
  // the next row.
  await page.keyboard.press('Home');
  for (const text of ['9', '9', '9', '6,5', '6']) {
    await page.keyboard.type(text);
    await page.keyboard.press('ArrowRight');
  }
  // The sums are 8 + 8 + 7,5 + 8 + 4 = 35,5 and 9 + 9 + 9 + 6,5 + 6 = 39,5.
  await expect(row(page, first)).toContainText('35,5 ч');
  await expect(row(page, second)).toContainText('39,5 ч');
  // All has been saved.
  await expect(page.locator('[aria-busy="true"]')).toHaveCount(0);

  // A reload drops whatever only the page knew, so the values below come from the server. Month
  // and search are set anew.
  await page.reload();
  await showNextMonth(page, 'Администрация Кладовщик', 3);
  await expect(row(page, second)).toContainText('39,5 ч');
  for (const [name, texts] of [
    [first, ['8', '8', '7,5', '8', '4']],
    [second, ['9', '9', '9', '6,5', '6']],
  ] as const) {
    for (const [place, text] of texts.entries()) await expect(hours(page, name).nth(place)).toHaveValue(text);
  }
});

test('days are marked and paid, locked, and free again when the payout is deleted', async ({ page }) => {
  const name = 'Кузнецов Андрей Петрович';
  // Stays registered for the whole test, as a dialog without a handler would be dismissed and its
  // action cancelled.
  page.on('dialog', (dialog) => dialog.accept());
  await openConsole(page, 'admin', '/admin?admin=timesheet');
  await showNextMonth(page, name, 1);
  // Pressing the button inside a cell marks the day. After the row header has been clicked, a
  // click on the cell itself selects the day for payment, so the order of these three steps
  // matters.
  for (const number of [1, 2]) await day(page, name, number).getByRole('button').click();
  await row(page, name).getByRole('rowheader').click();
  for (const number of [1, 2]) await day(page, name, number).click();
  // Two days for 6 000 ₽ make 3 000 ₽ a day.
  await expect(page.getByText('Дней к выплате: 2 · Сумма: 6 000 ₽')).toBeVisible();
  await page.getByRole('button', { name: '+ Новая выплата' }).click();

  const payouts = page.getByRole('table', { name: `Выплаты: ${name}` });
  await expect(payouts).toContainText('6 000 ₽');
  await expect(page.getByText('Все выплачено')).toBeVisible();
  for (const number of [1, 2]) {
    await expect(day(page, name, number)).toContainText('опл');
    // A paid day is locked, so its mark cannot change while the payout exists.
    await expect(day(page, name, number).getByRole('button')).toBeDisabled();
  }

  await payouts.getByRole('button', { name: 'Удалить' }).click();
  await expect(page.getByText('Выплат пока нет.')).toBeVisible();
  await row(page, name).getByRole('rowheader').click();
  await expect(day(page, name, 1)).not.toContainText('опл');
  // The button responds again and the mark changes, which shows that deleting the payout has
  // released the day.
  await day(page, name, 1).getByRole('button').click();
  await expect(day(page, name, 1)).toContainText('○');
});
