/*
 * Renders the finance views in a browser against a sample back end and checks what they do when
 * part of the data is refused, a request fails or a month has no weight. Each test picks a month
 * with chooseMonth and waits for the page through polling assertions. ODD_MONTHS tells how many
 * months ago the special months of the sample lie. Changing a filter makes a view ask again, which
 * is how a newly set failure comes to light.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { monthBefore, monthText, ODD_MONTHS } from '@backend/sample/pnl/months';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { PerKgDashboard } from './PerKgDashboard';
import { PnlDashboard } from './PnlDashboard';
import { PnlReport } from './PnlReport';
import { UnitEconomicsView } from './UnitEconomicsView';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);

/**
 * Sets both ends of the period to one month, counted back from today, so 1 means last month.
 */
async function chooseMonth(ago: number) {
  const month = monthBefore(monthText(new Date()), ago);
  await page.getByLabelText('Период с').selectOptions(month);
  await page.getByLabelText('Период по').selectOptions(month);
}

/** A figure with the words above it. */
const tile = (label: string) => page.getByText(label, { exact: true }).element().parentElement;
/**
 * Returns the poll unawaited, so the caller must add a matcher and await it. The tile is looked up
 * anew at each try, since it may not be there yet.
 */
const expectTile = (label: string) => expect.poll(() => tile(label)?.querySelector('b')?.textContent);

test('a refused part of the dashboard leaves the others, and a failed request takes all', async () => {
  await renderPart(<PnlDashboard adminToken={TOKEN} />);
  await chooseMonth(ODD_MONTHS.unchecked);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Вес за этот месяц ещё сверяют');
  // Wants at least seven digits in groups and no minus, as in 1 234 567 ₽; \s also accepts a
  // non-breaking space.
  await expectTile('Валовая прибыль').toMatch(/^\d+\s\d{3}\s\d{3}\s₽$/);
  await expectTile('EBITDA %').toMatch(/^\d+\.\d%$/);
  // The refused weight blanks the tiles that need it, while the profit above keeps its figure.
  await expectTile('Платный вес за период').toBe('—');
  await expectTile('Себестоимость 1 кг').toBe('—');

  await chooseMonth(1);
  await expectTile('Платный вес за период').toMatch(/\d\sкг$/);
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  const directions = page.getByRole('table', { name: 'EBITDA по направлениям' }).getByRole('row');
  await expect.poll(() => directions.elements().length).toBe(3);
  await page.getByLabelText('Направление').selectOptions('МСК → КГД');
  await expect.poll(() => directions.elements().length).toBe(2);

  // Works on requests made from now on, so the filter has to change before the failure shows.
  useBackend({ failing: ['/api/pnl-charts'] });
  await page.getByLabelText('Направление').selectOptions('Все');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка 503');
  await expect.element(page.getByText('Платный вес за период')).not.toBeInTheDocument();
});

test('the report does without figures per kilogram, but not without its own answer', async () => {
  await renderPart(<PnlReport adminToken={TOKEN} />);
  await chooseMonth(ODD_MONTHS.unchecked);
  const section = (title: string) => page.getByRole('region', { name: title });
  // The name matches as a part of the title, so the number and first words are enough.
  await expect.element(section('2. Затраты 1 кг')).toHaveTextContent('Нет данных о весе за выбранный период.');
  await expect.element(section('5. EBITDA')).toHaveTextContent(/\d{3}\s₽$/);
  useBackend({ failing: ['/api/pnl-report'] });
  await page.getByLabelText('Тип перевозки').selectOptions('Авто');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка 503');
  await expect.element(section('5. EBITDA')).not.toBeInTheDocument();
  // The failure is lifted first, or the retry would run into it again.
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(section('5. EBITDA')).toBeVisible();
});

test('without a weight there are no unit economics, while the dashboard per kilogram keeps its tiles', async () => {
  const { rerender } = await renderPart(<UnitEconomicsView adminToken={TOKEN} />);
  await chooseMonth(ODD_MONTHS.withoutWeight);
  await expect.element(page.getByText('Нет данных о весе. Загрузите файл продаж с полем «Вес (кг)».')).toBeVisible();
  await expect.element(page.getByText('Базовая единица')).not.toBeInTheDocument();
  await chooseMonth(1);
  const departments = page.getByRole('region', { name: 'Себестоимость 1 кг по подразделениям' });
  // Name and figure follow each other in the page's text without a space. A department at 0 is
  // listed here, while the dashboard further down leaves it out.
  await expect.element(departments).toHaveTextContent(/Сервис0\s₽\/кг/);

  await rerender(<PerKgDashboard adminToken={TOKEN} />);
  await chooseMonth(1);
  const byDepartment = page.getByRole('region', { name: 'Москва vs КГД (COGS/кг)' });
  await expect.element(byDepartment).toHaveTextContent('Логистика Москва');
  await expect.element(byDepartment).not.toHaveTextContent('Сервис');
  await chooseMonth(ODD_MONTHS.withoutWeight);
  await expect.element(byDepartment).toHaveTextContent('Нет данных за этот период.');
  // Without a weight these tiles stay and read 0, where the unit economics view gives a warning
  // instead.
  await expectTile('Доход / кг').toMatch(/^0\s₽\/кг$/);
});
