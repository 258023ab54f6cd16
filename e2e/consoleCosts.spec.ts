/*
 * Enters a cost for one past month of the P&L, then moves it onto another category, and checks
 * after each step that gross profit follows. The figure read at the start is the baseline for both
 * later comparisons, so it must be taken before anything is saved. Each reading leaves the page on
 * the report, which is why the costs view is opened and its month chosen again before the edit.
 */
import { monthBefore, monthText } from '@backend/sample/pnl/months';
import { expect, type Page, test } from '@playwright/test';
import { openConsole } from './helpers';

/** No other journey changes its costs. */
const MONTH = monthBefore(monthText(new Date()), 10);

const openView = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/** What the report says that the month earned. */
async function grossProfit(page: Page): Promise<number> {
  // Switches to the report by itself, so it can be called from any view of the P&L, but the caller
  // has to navigate back afterwards.
  await openView(page, 'P&L отчёт');
  await page.getByLabel('Период с').selectOption(MONTH);
  await page.getByLabel('Период по').selectOption(MONTH);
  const section = page.getByRole('region', { name: '3. Валовая прибыль' });
  // Waits until the block around the section is no longer busy; otherwise the figure of the
  // previously chosen period could be read.
  await expect(page.locator('[aria-busy="false"]').filter({ has: section })).toBeVisible();
  // The total is the last line of the section's text. Everything but digits and the hyphen is
  // dropped, so «-12 500 ₽» becomes -12500.
  return Number(
    (await section.innerText())
      .split('\n')
      .at(-1)
      ?.replace(/[^\d-]/g, ''),
  );
}

async function chooseMonth(page: Page, kind: string) {
  // A month such as «2025-03» splits into «2025» and «03», and Number drops the leading zero
  // because the option's value is «3».
  const [year = '', month] = MONTH.split('-');
  await page.getByLabel(`Год ${kind}`, { exact: true }).selectOption(year);
  await page.getByLabel(`Месяц ${kind}`, { exact: true }).selectOption(String(Number(month)));
}

test('a cost of the mainline counts in the report, and adds up with the one it is moved onto', async ({ page }) => {
  await openConsole(page, 'admin', '/admin?admin=pnl');
  const before = await grossProfit(page);
  const costs = page.getByRole('table', { name: 'Сохранённые затраты' });
  const cost = (category: string) => costs.getByRole('row').filter({ hasText: category });
  // Asks for the category and COGS together, so once the cost has changed its category this
  // locator matches nothing.
  const ferry = cost('Услуги парома').filter({ hasText: 'COGS' });

  await openView(page, 'Расходы');
  await page.getByRole('button', { name: 'Ввод затрат' }).click();
  const panel = page.getByRole('region', { name: 'Расходы', exact: true });
  await panel.getByLabel('Подразделение').selectOption('Магистраль');
  await chooseMonth(page, 'затрат');
  await panel.getByLabel('Статья').selectOption('Услуги парома');
  // Two billion is over the limit named in the alert. The refused sum has to stay in the field, so
  // that the user can correct it.
  await panel.getByLabel('Сумма').fill('2 000 000 000');
  await panel.getByRole('button', { name: 'Сохранить' }).click();
  await expect(panel.getByRole('alert')).toContainText('Сумма больше миллиарда');
  await expect(panel.getByLabel('Сумма')).toHaveValue('2 000 000 000');
  await panel.getByLabel('Сумма').fill('150 000');
  await panel.getByRole('button', { name: 'Сохранить' }).click();
  await expect(panel.getByText('Сохранено', { exact: true })).toBeVisible();
  await chooseMonth(page, 'сохранённых затрат');
  await expect(ferry).toContainText('150 000 ₽');
  await expect(ferry).toContainText('МСК → КГД авто');
  // A cost lowers gross profit by its full amount, here by 150 000.
  expect(await grossProfit(page)).toBe(before - 150_000);

  await openView(page, 'Расходы');
  await chooseMonth(page, 'сохранённых затрат');
  await expect(cost('Платные дороги')).toContainText('184 000 ₽');
  await ferry.getByRole('button', { name: 'Изменить' }).click();
  await costs.getByLabel('Статья').selectOption('Платные дороги');
  await costs.getByRole('button', { name: 'Сохранить' }).click();
  // The moved cost joins the one already saved there: 184 000 + 150 000 = 334 000.
  await expect(cost('Платные дороги')).toContainText('334 000 ₽');
  await expect(ferry).toBeHidden();
  // The move changes the category and not the total, so the profit is still 150 000 below the
  // baseline, neither restored nor reduced twice.
  expect(await grossProfit(page)).toBe(before - 150_000);
});
