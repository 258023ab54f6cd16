/*
 * Signs in as a customer, narrows the cargo list to one number by searching, then taps through
 * four tabs and checks that each becomes the current one and fits the window.
 */
import { expect, test } from '@playwright/test';
import { cargoNumbers, signIn, tabButton } from './helpers';

test('on a phone a customer reaches every section, searches and never scrolls sideways', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  const newest = cargoNumbers(page).first();
  const number = await newest.innerText();
  await page.getByRole('button', { name: 'Поиск' }).click();
  await page.getByRole('searchbox', { name: 'Поиск' }).fill(number);
  await expect(cargoNumbers(page)).toHaveCount(1);

  for (const name of ['Главная', 'Документы', 'Профиль', 'Грузы']) {
    await tabButton(page, name).tap();
    await expect(tabButton(page, name)).toHaveAttribute('aria-current', 'page');
    // A document 420 pixels wide in a 412 pixel window gives 8 and fails; 0 or less means nothing
    // to scroll sideways.
    const overflow = await page.evaluate(() => document.documentElement.scrollWidth - window.innerWidth);
    expect(overflow, name).toBeLessThanOrEqual(0);
  }
});
