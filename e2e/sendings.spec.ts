import { expect, type Page, test } from '@playwright/test';
import { signIn } from './helpers';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const selectAll = (page: Page) => page.getByRole('checkbox', { name: 'Выбрать все отправки' });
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
  const vehicle = await totals.getByRole('row').nth(1).getByRole('cell').first().innerText();
  await button(page, /^Транспортное средство:/).click();
  await page.getByRole('menu', { name: 'Транспортное средство' }).getByText(vehicle, { exact: true }).click();
  await expect(button(page, /^Транспортное средство:/)).toContainText(vehicle);
}

test('staff narrow the sendings by vehicle, write a planned date for one’s receivers and resume what failed', async ({
  page,
}) => {
  test.slow();
  await openSendings(page);
  const all = await sendings(page).count();
  await chooseBusiestVehicle(page);
  await expect.poll(() => sendings(page).count()).toBeLessThan(all);

  await page.getByTitle('Показать посылки').first().click();
  await button(page, 'По получателю').click();
  await expect(page.getByText('Плотность (идеал 200)')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Выбрать всех получателей' }).check();
  await button(page, 'Плановая дата прибытия на терминал').last().click();
  await page.getByLabel('Плановая дата', { exact: true }).fill('2027-03-05');
  await button(page, 'Записать').click();
  await expect(page.getByText(/^В очереди обработки: \d+\./)).toBeVisible();

  const progress = page.getByRole('progressbar', { name: 'Установка плановых дат' }).first();
  await expect(progress).toHaveAttribute('aria-valuenow', '0');
  await expect(page.getByText(/^Требуют внимания: /).first()).toBeVisible({ timeout: 100_000 });
  await progress.click();
  const resume = button(page, /^Продолжить отправку/);
  const failed = await resume.count();
  await resume.first().click();
  await expect(resume).toHaveCount(failed - 1);
});

test('staff check the goods of all sendings against the sanctions list', async ({ page }) => {
  await openSendings(page);
  await expect(button(page, 'Санкции')).toBeDisabled();
  await selectAll(page).check();
  await button(page, 'Санкции').click();
  await expect(page.getByText(/^Санкции проверены: \d+\. Санкции: [1-9]\d*, проверить: [1-9]\d*\.$/)).toBeVisible();
});
