import { AxeBuilder } from '@axe-core/playwright';
import { expect, type Page, test } from '@playwright/test';
import { openConsole } from './helpers';

const PAGES_WITHOUT_ACCOUNT = [
  '/',
  '/kalkulyator',
  '/faq',
  '/sklady',
  '/o-kompanii',
  '/app',
  '/blog',
  '/login',
  '/perevozka-moskva-kaliningrad',
  '/admin',
];

for (const path of PAGES_WITHOUT_ACCOUNT) {
  test(`nothing keeps people with a screen reader from using ${path}`, async ({ page }) => {
    // The map of another host is not ours to judge, and there may be no network.
    await page.route(/^https:\/\/[^/]*yandex/, (route) => route.abort());
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.goto(path);
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible();
    await expect(page.locator('html[data-public-prerender]')).toHaveCount(0);
    await expectNoBarriers(page);
  });
}

test("nothing keeps people with a screen reader from using the console's users", async ({ page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await openConsole(page, 'admin');
  await page.getByRole('button', { name: 'Развернуть топ активных пользователей' }).click();
  await page.getByRole('button', { name: /^Добавить пользователя/ }).click();
  await page
    .getByRole('button', { name: /^Права пользователя/ })
    .first()
    .click();
  await page
    .getByRole('checkbox', { name: /^Выбрать / })
    .first()
    .check();
  await expect(page.getByText('Дифф перед сохранением')).toBeVisible();
  await expectNoBarriers(page);
});

async function expectNoBarriers(page: Page): Promise<void> {
  const { violations } = await new AxeBuilder({ page }).exclude('iframe').analyze();
  const grave = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
  expect(grave.map(({ id, nodes }) => `${id}: ${nodes.map(({ target }) => target).join(', ')}`)).toEqual([]);
}
