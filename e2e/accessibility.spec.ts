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

/** The console's rows of buttons, each with the address that shows it. Behind every button is a view. */
const CONSOLE_ROWS = [
  ['users', 'Разделы'],
  ['users', 'Справочники'],
  ['audit', 'Журналы'],
  ['accounting', 'Бухгалтерия — подразделы'],
  ['dashboards', 'Дашборды'],
  ['pnl', 'P&L + Unit Economics'],
  ['media', 'Разделы медиа'],
] as const;

for (const [tab, row] of CONSOLE_ROWS) {
  test(`nothing keeps people with a screen reader from using the console's views: ${row}`, async ({ page }) => {
    test.slow();
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await openConsole(page, 'admin', `/admin?admin=${tab}`);
    // The last tabs come when it is known that this administrator may do everything.
    await expect(page.getByRole('button', { name: 'PNL', exact: true })).toBeVisible();
    const views = page.locator(`[aria-label="${row}"]:not(section)`).getByRole('button');
    await expect(views.first()).toBeVisible();
    for (const view of await views.all()) {
      await test.step(await view.innerText(), async () => {
        await view.click();
        await expect(page.getByRole('main').getByText(/^Загру.*(…|\.{3})$/)).toHaveCount(0);
        await expectNoBarriers(page);
      });
    }
  });
}

async function expectNoBarriers(page: Page): Promise<void> {
  const { violations } = await new AxeBuilder({ page })
    // Only the barriers in full, and in one go: the other way opens a second page for what it finds in frames.
    .options({ resultTypes: ['violations'] })
    .setLegacyMode()
    .exclude('iframe')
    // The codes of the timesheet have colours that everybody here knows, some of them pale; each button also says its name.
    .exclude('td[data-employee] > button')
    // Browsers let the keyboard into a box that scrolls, whatever is in it.
    .disableRules('scrollable-region-focusable')
    .analyze();
  const grave = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
  expect(grave.map(({ id, nodes }) => `${id}: ${nodes.map(({ target }) => target).join(', ')}`)).toEqual([]);
}
