/*
 * Drives the staff view of sendings in a real browser, from choosing rows to what bulk actions
 * report back. Both tests sign in as staff, turn service mode on and wait for the first row,
 * because the later steps count and tick rows that must already be there. The locators are
 * re-evaluated at each use, so the same expression reads the list before and after a filter or a
 * click.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn } from './helpers';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const selectAll = (page: Page) => page.getByRole('checkbox', { name: 'Выбрать все отправки' });
/**
 * The pattern is anchored on the singular wording, so the checkbox that selects everything does
 * not match and row counts are not one too high.
 */
const sendings = (page: Page) => page.getByRole('checkbox', { name: /^Выбрать отправку/ });

async function openSendings(page: Page): Promise<void> {
  await signIn(page, 'staff');
  await page.getByRole('switch', { name: 'Служебный режим' }).click();
  await page.goto(`/?tab=docs&section=${encodeURIComponent('Отправки')}`);
  await expect(sendings(page).first()).toBeVisible();
}

/** The vehicle with most trips: the totals name those that have gone more than once. */
async function chooseBusiestVehicle(page: Page): Promise<void> {
  const totals = page.getByRole('table', { name: 'Итого по транспортным средствам' });
  // nth counts from zero, so this reads the first cell of the table's second row. The text found
  // there then picks the menu entry, which keeps the test free of a fixed vehicle name.
  const vehicle = await totals.getByRole('row').nth(1).getByRole('cell').first().innerText();
  await button(page, /^Транспортное средство:/).click();
  await page.getByRole('menu', { name: 'Транспортное средство' }).getByText(vehicle, { exact: true }).click();
  await expect(button(page, /^Транспортное средство:/)).toContainText(vehicle);
}

test('staff narrow the sendings by vehicle, see what one carries for whom, write a planned date and resume what failed', async ({
  page,
}) => {
  // The queue takes most of a minute, and the page asks how far it is every half.
  test.setTimeout(150_000);
  await openSendings(page);
  const all = await sendings(page).count();
  await chooseBusiestVehicle(page);
  // count() returns at once without waiting, so it is polled until the filter has shortened the
  // list.
  await expect.poll(() => sendings(page).count()).toBeLessThan(all);

  await page.getByTitle('Показать посылки').first().click();
  await button(page, 'По получателю').click();
  await expect(page.getByText('Плотность (идеал 200)')).toBeVisible();
  await selectAll(page).check();
  await button(page, 'Плановая дата прибытия на терминал').first().click();
  await page.getByLabel('Плановая дата', { exact: true }).fill('2027-03-05');
  await button(page, 'Записать').click();
  await expect(page.getByText(/^В очереди обработки: \d+\./)).toBeVisible();

  const progress = page.getByRole('progressbar', { name: 'Установка плановых дат' }).first();
  await expect(progress).toHaveAttribute('aria-valuenow', '0');
  // The click itself waits up to 100 seconds for a row that needs attention to appear, which has
  // to fit inside the 150 seconds of the whole test.
  await page
    .getByTitle(/требуют внимания/)
    .first()
    .click({ timeout: 100_000 });
  const resume = button(page, /^Продолжить отправку/);
  await expect(resume.first()).toBeVisible();
  // Counted before the click, since the locator is live: with 3 resumable sendings, resuming one
  // must leave 2.
  const failed = await resume.count();
  await resume.first().click();
  await expect(resume).toHaveCount(failed - 1);
});

test('staff check the goods of all sendings against the sanctions list', async ({ page }) => {
  await openSendings(page);
  await expect(button(page, 'Санкции')).toBeDisabled();
  await selectAll(page).check();
  await button(page, 'Санкции').click();
  // The first number may be anything, but the two counts after it must start with 1 to 9, so a
  // check that finds nothing fails here.
  await expect(page.getByText(/^Санкции проверены: \d+\. Санкции: [1-9]\d*, проверить: [1-9]\d*\.$/)).toBeVisible();
});
