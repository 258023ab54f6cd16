/*
 * Saves the sales of a month whose paid weight is still zero and checks that the dashboard then
 * shows the weight from the income form. The zero is checked first, so the later match can only
 * come from the save.
 */
import { monthBefore, monthText, ODD_MONTHS } from '@backend/sample/pnl/months';
import { expect, type Page, test } from '@playwright/test';
import { openConsole } from './helpers';

/** Its sales were saved without their weights. No other journey changes them. */
const MONTH = monthBefore(monthText(new Date()), ODD_MONTHS.withoutWeight);

/**
 * The label is matched exactly, since «Платный вес» is also the beginning of «Платный вес за
 * период».
 */
const figure = (page: Page, label: string) =>
  page.locator('.q-card', { has: page.getByText(label, { exact: true }) }).locator('b');

/**
 * Turns «1 234,5 кг» into 1234.5: spaces and letters go, and the decimal comma becomes a point.
 * Null gives NaN.
 */
const kilograms = (text: string | null) => Number(text?.replace(/[^\d,]/g, '').replace(',', '.'));

async function openDashboard(page: Page) {
  await page.getByRole('button', { name: 'Dashboard' }).click();
  await page.getByLabel('Период с').selectOption(MONTH);
  await page.getByLabel('Период по').selectOption(MONTH);
}

test('the sales of a month are saved, and the dashboard follows', async ({ page }) => {
  await openConsole(page, 'admin', '/admin?admin=pnl');
  await openDashboard(page);
  await expect(figure(page, 'Платный вес за период')).toHaveText(/^0\sкг$/);

  await page.getByRole('button', { name: 'Доходы', exact: true }).click();
  const [year = '', month] = MONTH.split('-');
  await page.getByLabel('Год').selectOption(year);
  await page.getByLabel('Месяц').selectOption(String(Number(month)));
  await page.getByRole('button', { name: 'Сохранить в PNL' }).click();
  await expect(page.getByText('Сохранено', { exact: true })).toBeVisible();
  const sold = kilograms(await figure(page, 'Платный вес').textContent());
  expect(sold).toBeGreaterThan(0);

  await openDashboard(page);
  // Polled because the figure changes only when the dashboard has loaded. It shows whole
  // kilograms, so 1234.5 is expected as 1235.
  await expect
    .poll(async () => kilograms(await figure(page, 'Платный вес за период').textContent()))
    .toBe(Math.round(sold));
});
