/*
 * Runs the whole payroll panel in a browser against the sample backend, with chosen addresses made
 * to fail. Each test first sees the failure, then swaps in a backend that answers and presses the
 * retry button. Together they show that lost shipments leave the year standing, whereas a lost
 * timesheet takes the month view away.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { PayrollPanel } from './PayrollPanel';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/**
 * Last year is over on whatever day the test runs, so the count of finished months below can be a
 * fixed 12.
 */
const LAST_YEAR = String(new Date().getFullYear() - 1);
const retry = page.getByRole('button', { name: 'Повторить загрузку' });
/** The figure below a label. */
const tile = (label: string) => page.getByText(label, { exact: true }).element().nextElementSibling?.textContent;

test('a year stands without its shipments, says so, and gets them on request', async () => {
  useBackend({ failing: ['/api/perevozki'] });
  await renderPart(<PayrollPanel adminToken={TOKEN} />);
  await page.getByLabelText('Год ФОТ').selectOptions(LAST_YEAR);
  await expect.element(page.getByText(/^12 заверш\. мес\./)).toBeVisible();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки перевозок');
  // The payroll needs only the timesheet and is there in spite of the alert. Each dot in the
  // pattern takes one character of any kind, such as a no-break space.
  expect(tile('ФОТ (заверш. мес.)')).toMatch(/^\d{2}.\d{3}.\d{3}.₽$/);
  // Unknown weight gives a dash here, not a cost of 0.
  expect(tile('Средняя стоимость на 1 кг')).toBe('—');

  useBackend({});
  await retry.click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  expect(tile('Средняя стоимость на 1 кг')).toMatch(/^\d+\.\d\d.₽\/кг$/);
});

test('a month that failed is asked for again, and another one shows its departments', async () => {
  useBackend({ failing: ['/api/admin-company-timesheet'] });
  await renderPart(<PayrollPanel adminToken={TOKEN} />);
  await page.getByRole('button', { name: 'Один месяц' }).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки данных табеля');
  // The month can't be changed while the timesheet is missing, so the retry is the way on.
  await expect.element(page.getByLabelText('Месяц ФОТ')).not.toBeInTheDocument();

  useBackend({});
  await retry.click();
  // The view opens on the running month, hence the note. November of last year is finished, so the
  // note has to be gone at the end.
  await expect.element(page.getByText(/месяц ещё не завершён/)).toBeVisible();
  await page.getByLabelText('Год ФОТ').selectOptions(LAST_YEAR);
  await page.getByLabelText('Месяц ФОТ').selectOptions('Ноябрь');
  await expect.element(page.getByText('Расчетный период')).toHaveTextContent(`30.11.${LAST_YEAR}`);
  await expect.element(page.getByRole('listitem').first()).toHaveTextContent(/Сотрудников: \d+ · Часы: /);
  await expect.element(page.getByText(/месяц ещё не завершён/)).not.toBeInTheDocument();
});
