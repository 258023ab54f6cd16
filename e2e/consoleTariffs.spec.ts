/*
 * Publishes two prices for a box, one valid from today and one from tomorrow, and checks through a
 * visitor's calculator that only today's applies. The visitor has a context of their own and sees
 * a change after a reload. The choice of box is made once, so the quote relies on the calculator
 * keeping it across reloads.
 */
import { expect, type Page, test } from '@playwright/test';
import { moscowDay } from '@/lib/dates/periods';
import { openConsole } from './helpers';

/** No other journey orders a box. */
async function publishBoxPrice(page: Page, price: string, day: string): Promise<void> {
  await page.getByLabel('Новая версия с даты').fill(day);
  await page.getByRole('textbox', { name: '₽ за коробку S' }).fill(price);
  await page.getByRole('button', { name: 'Сохранить коробки' }).click();
  // Waiting for the confirmation with the day in it ensures that the version is stored before the
  // visitor reloads.
  await expect(page.getByText(`Новая версия «calc_boxes» с ${day} сохранена`)).toBeVisible();
}

test('a price holds for visitors from its day on', async ({ page, browser }) => {
  // Days are reckoned by Moscow, so the result does not depend on the time zone of the machine
  // that runs the test.
  const today = moscowDay(new Date());
  const tomorrow = moscowDay(new Date(Date.now() + 86_400_000));
  const visitor = await (await browser.newContext()).newPage();
  const quote = visitor.getByRole('region', { name: 'Ваш расчёт' });
  await visitor.goto('/kalkulyator');
  await visitor.getByRole('button', { name: 'S', exact: true }).click();
  await visitor.getByRole('switch', { name: 'Требуется коробка' }).click();
  // Any price will do here; it shows that the box is in the quote before its price is changed.
  await expect(quote).toContainText(/Коробки: S\s*\d/);

  await openConsole(page, 'manager', '/admin?admin=quarn_calculator');
  await page.getByRole('tab', { name: 'Коробки' }).click();
  await publishBoxPrice(page, '777', today);
  await visitor.reload();
  await expect(quote).toContainText(/Коробки: S\s*777/);

  await publishBoxPrice(page, '888', tomorrow);
  await page.getByLabel('Новая версия с даты').fill(today);
  // Going back to today's date must bring back 777, the price in force that day, and not the one
  // saved last.
  await expect(page.getByRole('textbox', { name: '₽ за коробку S' })).toHaveValue('777');
  await visitor.reload();
  await expect(quote).toContainText(/Коробки: S\s*777/);
});
