/*
 * Renders the dashboards section in a browser against the sample back end and checks how two of
 * its tabs load and fail. The tabs differ on purpose in the expectations: the activity report
 * vanishes when a new request fails, while the shipments survive a failed refresh of the same
 * month. Each test first brings its tab to a loaded state and only then makes the endpoint fail.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { dayFromToday } from '@/lib/dates/periods';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { AdminDashboardsSection } from './AdminDashboardsSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/**
 * Last year's December is over on whatever day the test runs, so the expected range never reaches
 * into the future.
 */
const LAST_YEAR = String(new Date().getFullYear() - 1);
const button = (name: string) => page.getByRole('button', { name, exact: true });

test('the activity of users is asked for by its button, and goes when a request fails', async () => {
  await renderPart(<AdminDashboardsSection adminToken={TOKEN} />);
  await button('Активность пользователей').click();
  // Both ends count, so six days back up to today makes the default week of seven days.
  await expect.element(page.getByLabelText('С даты')).toHaveValue(dayFromToday(-6));
  await expect.element(page.getByLabelText('По дату')).toHaveValue(dayFromToday(0));
  expect(page.getByText(/^Период: /).query()).toBeNull();

  // The spy starts after the tab is open, and the clearing drops earlier calls; what is counted
  // below comes from the changed date alone.
  const requests = vi.spyOn(window, 'fetch').mockClear();
  await page.getByLabelText('С даты').fill(dayFromToday(-30));
  expect(requests).not.toHaveBeenCalled();
  await button('Показать отчёт').click();
  const users = page.getByRole('table', { name: 'По пользователям' });
  await expect.element(users.getByRole('row').filter({ hasText: 'Соколова Марина' })).toHaveTextContent(/Дашборд \(/);
  await expect.element(page.getByText(/^Период: /)).toHaveTextContent(dayFromToday(-30));
  await expect.element(page.getByText('Вход в приложение').first()).toBeVisible();

  // The report is on the page by now, so the last expectation proves that it was removed and not
  // merely never shown.
  useBackend({ failing: ['/api/admin-user-activity-report'] });
  await button('Показать отчёт').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка 503');
  await expect.element(users).not.toBeInTheDocument();
});

test('the shipments of a month are counted, and stay when they could not be refreshed', async () => {
  await renderPart(<AdminDashboardsSection adminToken={TOKEN} />);
  await button('Выдача грузов').click();
  const total = page.getByRole('button', { name: /^Всего в выборке/ });
  await expect.element(total).toBeVisible();
  const requests = vi.spyOn(window, 'fetch').mockClear();
  await page.getByLabelText('Год выборки перевозок').selectOptions(LAST_YEAR);
  await page.getByLabelText('Месяц выборки перевозок').selectOptions('Декабрь');
  await expect.element(total).toHaveTextContent(/[1-9]/);
  // Year and month are chosen in two steps, and each may cause a request of its own. Only the last
  // body has both choices in it.
  expect(JSON.parse(String(requests.mock.lastCall?.[1]?.body))).toEqual({
    adminToken: TOKEN,
    dateFrom: `${LAST_YEAR}-12-01`,
    dateTo: `${LAST_YEAR}-12-31`,
  });

  // The text is kept before the failure, so that the figures can be compared exactly and not just
  // be found present.
  const counted = total.element().textContent;
  useBackend({ failing: ['/api/perevozki'] });
  await button('Обновить данные').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Показаны ранее загруженные данные');
  expect(total.element().textContent).toBe(counted);
  // Another month has no earlier data to fall back on: the error takes the place of the tiles
  // instead of standing above them.
  await page.getByLabelText('Месяц выборки перевозок').selectOptions('Ноябрь');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки перевозок');
  await expect.element(total).not.toBeInTheDocument();
});
