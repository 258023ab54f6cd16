/*
 * Drives the sales view in a browser page against a sample back end, through the month selects and
 * the save button. `holdAnswers` keeps answers back until the function it returns is called, which
 * makes the states in between observable; `useBackend` makes chosen paths fail.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { monthBefore, monthText, ODD_MONTHS } from '@backend/sample/pnl/months';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { SalesAggregationView } from './SalesAggregationView';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const save = page.getByRole('button', { name: 'Сохранить в PNL' });
const groups = page.getByRole('button', { name: /перевозок/ });

/**
 * Picks the month `ago` months back and returns the name that the view should show. '2024-03'
 * becomes option '3', since `Number` drops the zero, and `MONTH_NAMES[2]`, as the list starts at
 * 0.
 */
async function chooseMonth(ago: number): Promise<string> {
  const [year = '', month] = monthBefore(monthText(new Date()), ago).split('-');
  await page.getByLabelText('Год').selectOptions(year);
  await page.getByLabelText('Месяц').selectOptions(String(Number(month)));
  return `${MONTH_NAMES[Number(month) - 1]} ${year}`;
}

test('a month is saved as its own revenue, and nothing of it while the next one loads', async () => {
  await renderPart(<SalesAggregationView adminToken={TOKEN} />);
  const name = await chooseMonth(1);
  await expect.element(save).toBeEnabled();
  await groups.first().click();
  await expect.element(page.getByRole('row', { name: 'Итого' })).toBeVisible();

  const saved = holdAnswers('pnl-sales-manual');
  await save.click();
  await expect.element(page.getByText('Сохранение...')).toBeVisible();
  // The month changes while the save is still held: the message that follows has to name the saved
  // month, not the one now chosen.
  await chooseMonth(2);
  // Its open group stays open.
  await expect.element(page.getByRole('row', { name: 'Итого' })).toBeVisible();
  saved();
  await expect.element(page.getByText(`${name}: Сохранено`)).toBeVisible();

  const loaded = holdAnswers('pnl-sales-auto');
  await chooseMonth(3);
  await expect.element(page.getByText('Загрузка данных из перевозок...')).toBeVisible();
  await expect.element(save).toBeDisabled();
  // `elements()` looks once and does not wait; the loading text awaited above shows that the view
  // has already switched.
  expect(groups.elements()).toEqual([]);
  loaded();
  await expect.element(save).toBeEnabled();
  await expect.element(page.getByText('Сохранено')).not.toBeInTheDocument();
});

test('what fails says so: a load alone, a save below the rows that it leaves', async () => {
  useBackend({ failing: ['/api/pnl-sales-auto', '/api/pnl-sales-manual'] });
  await renderPart(<SalesAggregationView adminToken={TOKEN} />);
  await chooseMonth(1);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка 503');
  // After a failed load nothing is known about the month, so it must not be called empty.
  expect(page.getByText('Нет перевозок за выбранный период.').query()).toBeNull();
  await expect.element(page.getByText('Итого выручка: —')).toBeVisible();

  // From here the load succeeds and saving still fails, so the next alert comes from the save.
  useBackend({ failing: ['/api/pnl-sales-manual'] });
  await page.getByRole('button', { name: 'Повторить' }).click();
  await save.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка 503');
  await expect.element(groups.first()).toBeVisible();

  // A month without rows cannot be saved, and the alert of the failed save must not be carried
  // over to it.
  await chooseMonth(ODD_MONTHS.withoutAnything);
  await expect.element(page.getByText('Нет перевозок за выбранный период.')).toBeVisible();
  await expect.element(save).toBeDisabled();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});
