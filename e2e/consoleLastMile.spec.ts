/*
 * Opens the last-mile report level by level, from a driver to a day and on to its trips, and
 * checks that each level lists as many items as the line above it announces. The expected counts
 * are read from the page, so the test does not depend on particular sample figures.
 */
import { expect, test } from '@playwright/test';
import { openConsole } from './helpers';

test("a driver's day is opened down to its trips", async ({ page }) => {
  await openConsole(page, 'admin', '/admin?admin=dashboards');
  await page.getByRole('button', { name: 'Последняя миля' }).click();
  // On the first days of a month it has next to nothing.
  const lately = new Date(Date.now() - 7 * 86_400_000);
  await page.getByLabel('Год отчёта последней мили').selectOption(String(lately.getFullYear()));
  // getMonth counts from zero, so January is 0 and needs the 1 added.
  await page.getByLabel('Месяц отчёта последней мили').selectOption(String(lately.getMonth() + 1));
  await page.getByRole('button', { name: 'По водителям' }).click();

  const driver = page.getByRole('listitem').filter({ hasText: 'Ершов Павел' });
  const lines = driver.getByRole('button', { name: /ходок/ });
  await expect(lines).toHaveText(/табель: [1-9]/);
  // Must be read before the click: the opened days match `lines` too, and textContent accepts a
  // single element only. With «5 дн.» six buttons are expected, the driver's own and five days.
  const dayCount = /(\d+) дн\./.exec((await lines.textContent()) ?? '')?.[1];
  await lines.click();
  await expect(lines).toHaveCount(1 + Number(dayCount));

  // Index 0 is the driver's own line, so index 1 is the first day.
  const day = lines.nth(1);
  const tripCount = /(\d+) ходок/.exec((await day.textContent()) ?? '')?.[1];
  await day.click();
  const trips = driver.getByRole('table', { name: 'Ходки за день' });
  await expect(trips.getByRole('row', { name: /^Итого за день/ })).toBeVisible();
  // With the head and the totals.
  await expect(trips.getByRole('row')).toHaveCount(2 + Number(tripCount));
});
