/*
 * Compares two views of last year's payroll: the table by months and the screen for one month.
 * Figures for May are read from the first view and must appear unchanged in the second, so nothing
 * is tied to fixed sums. The reading has to come first, because the switch to one month replaces
 * the view.
 */
import { expect, test } from '@playwright/test';
import { openConsole } from './helpers';

// In the first days of a year its months are empty, and none is completed.
const LAST_YEAR = new Date().getFullYear() - 1;

test('the payroll of a year stands month by month, and one month by departments', async ({ page }) => {
  await openConsole(page, 'admin', '/admin?admin=dashboards');
  await page.getByLabel('Год ФОТ').selectOption(String(LAST_YEAR));
  await expect(page.getByText(/^12 заверш\. мес\. · продажи/)).toBeVisible();
  const payroll = page.getByRole('table', { name: 'ФОТ и продажи по месяцам' });
  // Twelve months and the head make 13 rows.
  await expect(payroll.getByRole('row')).toHaveCount(13);
  const ofMay = await payroll.getByRole('row', { name: 'Май' }).getByRole('cell').last().innerText();
  const departments = page.getByRole('table', { name: 'По подразделениям и месяцам' });
  // Its rows are drawn once they are near the window.
  await page.getByText('ФОТ — по месяцу табеля').scrollIntoViewIfNeeded();
  const warehouse = departments.getByRole('row', { name: 'Склад Москва' }).first().getByRole('cell');
  // Cells count from zero: with the name at 0 and January at 1, May is 5. Only the first line of
  // the cell is the sum.
  const [warehouseInMay = ''] = (await warehouse.nth(5).innerText()).split('\n');
  // This also guards the last assertion: an empty string is contained in any text and would let it
  // pass.
  expect(warehouseInMay).toMatch(/^\d.*₽$/);

  await page.getByRole('button', { name: 'Один месяц' }).click();
  // The year is chosen again for the view that has just been opened.
  await page.getByLabel('Год ФОТ').selectOption(String(LAST_YEAR));
  await page.getByLabel('Месяц ФОТ').selectOption('Май');
  await expect(page.getByText('Расчетный период')).toContainText(`31.05.${LAST_YEAR}`);
  await expect(page.getByText(ofMay, { exact: true })).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'Склад Москва' }).first()).toContainText(warehouseInMay);
});
