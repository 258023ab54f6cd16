/*
 * Runs the whole report in a browser against the sample backend: a failed load, a retry, opening a
 * day, regrouping by vehicle and a renewed token. The steps build on each other, so their order
 * matters.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { LastMileVehicleReport } from './LastMileVehicleReport';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const button = (name: string | RegExp) => page.getByRole('button', { name });

test('a month that failed to load is no empty one, and comes on request', async () => {
  // Only the timesheet fails, yet the report waits for shipments and timesheet together, so the
  // whole load is rejected.
  useBackend({ failing: ['/api/admin-company-timesheet'] });
  const { rerender } = await renderPart(<LastMileVehicleReport adminToken={TOKEN} />);
  // Today may be the first of a month.
  const lately = new Date(Date.now() - 7 * 86_400_000);
  await page.getByLabelText('Год отчёта последней мили').selectOptions(String(lately.getFullYear()));
  // `getMonth` counts from 0, the options from 1.
  await page.getByLabelText('Месяц отчёта последней мили').selectOptions(String(lately.getMonth() + 1));
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки табеля');
  expect(page.getByText(/Нет доставок/).query()).toBeNull();

  useBackend({});
  await button('Повторить').click();
  const day = button(/^Е421КА39 · ГАЗель Next/).first();
  await expect.element(day).toHaveTextContent(/Ершов Павел.*табель: /);
  await day.click();
  await expect.element(page.getByRole('row', { name: /^Итого за день/ })).toBeVisible();
  await button('По машинам').click();
  const vehicle = button(/^Т640СВ77.*табель: 0 ₽/);
  await expect.element(vehicle).toBeVisible();

  // A renewed session leaves the report where it is.
  await rerender(<LastMileVehicleReport adminToken={`${TOKEN}-renewed`} />);
  // `query` looks at once and does not wait, so a vehicle line replaced by a loading state would
  // be noticed.
  expect(vehicle.query()).not.toBeNull();
});
