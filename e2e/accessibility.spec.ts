import { AxeBuilder } from '@axe-core/playwright';
import { expect, test } from '@playwright/test';

const PUBLIC_PAGES = [
  '/',
  '/kalkulyator',
  '/faq',
  '/sklady',
  '/o-kompanii',
  '/app',
  '/blog',
  '/login',
  '/perevozka-moskva-kaliningrad',
];

for (const path of PUBLIC_PAGES) {
  test(`nothing keeps people with a screen reader from using ${path}`, async ({ page }) => {
    // The map of another host is not ours to judge, and there may be no network.
    await page.route(/yandex/, (route) => route.abort());
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.goto(path);
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible();
    await expect(page.locator('html[data-public-prerender]')).toHaveCount(0);
    const { violations } = await new AxeBuilder({ page }).exclude('iframe').analyze();
    const grave = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
    expect(grave.map(({ id, nodes }) => `${id}: ${nodes.map(({ target }) => target).join(', ')}`)).toEqual([]);
  });
}
