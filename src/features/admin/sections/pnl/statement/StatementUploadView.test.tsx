/*
 * Drives the statement view in a browser against the sample back end, from choosing a file to
 * making an article. Where a test must see the screen while a request is on its way, holdAnswers
 * keeps the answer back until the returned function is called. Refusals come from useBackend with
 * a list of failing paths, set after the steps that have to succeed.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { yearMonthKey } from '@/lib/dates/periods';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { StatementUploadView } from './StatementUploadView';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
// Gives window.confirm back, so that an answer set up in one test does not reach the next.
afterEach(() => vi.restoreAllMocks());

/**
 * Finds the marks by the end of their label, "counterparty: state", which keeps the other buttons
 * of a row out.
 */
const marks = page.getByRole('button', { name: /: (Не учтено|Учтено)$/ });
const month = page.getByLabelText('Месяц');
const year = page.getByLabelText('Год');
/**
 * Half a year away from the current month, so choosing it is a real change on any day: in March
 * (index 2) it gives 9, in October (index 9) it gives 4.
 */
const otherMonth = () => String(((new Date().getMonth() + 6) % 12) + 1);

test('a file fills its month; a line becomes an article; a refused mark goes back', async () => {
  await renderPart(<StatementUploadView adminToken={TOKEN} />);
  const upload = (name: string) =>
    userEvent.upload(page.getByRole('button', { name: /XLS \/ XLSX/ }), new File(['1'], name));
  const send = page.getByRole('button', { name: 'Загрузить и сгруппировать' });
  await upload('отказ.xlsx');
  await send.click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  // Picking another file is enough to clear the error, because the error belongs to the file that
  // was refused.
  await upload('выписка.xlsx');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await send.click();
  await expect.element(marks.first()).toHaveTextContent('Не учтено');

  await page.getByRole('button', { name: 'Создать в справочнике' }).first().click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabelText('Период учёта').selectOptions('');
  await expect.element(dialog.getByRole('button', { name: 'Создать' })).toBeDisabled();
  // January of this year has begun on whatever day the test runs, so no question about a future
  // month gets in the way.
  await dialog.getByLabelText('Период учёта').selectOptions(yearMonthKey(new Date().getFullYear(), 1));
  await dialog.getByRole('button', { name: 'Создать' }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(marks.first()).toHaveTextContent('Учтено');

  useBackend({ failing: ['/api/pnl-statement'] });
  // With the refusal held back, the new mark can be seen before it is undone.
  const arrive = holdAnswers('/api/pnl-statement');
  await marks.first().click();
  await expect.element(marks.first()).toHaveTextContent('Не учтено');
  // A second press waits for the first, so that the right mark comes back.
  await marks.first().click();
  await expect.element(marks.first()).toHaveTextContent('Не учтено');
  arrive();
  // The mark returns to what it was before the first press. Had the second press been sent as
  // well, it would have turned the mark over once more.
  await expect.element(marks.first()).toHaveTextContent(/^Учтено/);
});

test('a month that has not begun is asked about before a statement fills it', async () => {
  // The first question is answered no and later ones yes, so the same button first leaves the
  // table empty and then fills it.
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  await renderPart(<StatementUploadView adminToken={TOKEN} />);
  await month.selectOptions('12');
  await userEvent.upload(page.getByRole('button', { name: /XLS \/ XLSX/ }), new File(['1'], 'выписка.xlsx'));
  const send = page.getByRole('button', { name: 'Загрузить и сгруппировать' });
  await send.click();
  expect(ask).toHaveBeenCalledWith(expect.stringContaining('Декабрь 2026 ещё не начался'));
  expect(marks.query()).toBeNull();
  await send.click();
  await expect.element(marks.first()).toBeVisible();
});

test('a month starts without the rows of another one, and a failed load is no empty month', async () => {
  await renderPart(<StatementUploadView adminToken={TOKEN} />);
  // Last year's months are over whatever today's date is.
  await year.selectOptions(String(new Date().getFullYear() - 1));
  await expect.element(marks.first()).toBeVisible();
  // While the answer is held, the old rows must already be gone; otherwise they would stand under
  // the name of the new month.
  const arrive = holdAnswers('/api/pnl-statement');
  await month.selectOptions(otherMonth());
  await expect.element(marks.first()).not.toBeInTheDocument();
  arrive();
  await expect.element(marks.first()).toBeVisible();
  useBackend({ failing: ['/api/pnl-statement'] });
  await month.selectOptions('1');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка 503');
});

test('what is marked together goes into the costs together', async () => {
  await renderPart(<StatementUploadView adminToken={TOKEN} />);
  await year.selectOptions(String(new Date().getFullYear() - 1));
  const lines = page.getByRole('row').filter({ hasText: 'ИП Лосев' });
  await expect.element(lines.first()).toBeVisible();
  // Keeps the digits alone: "1 235 ₽" becomes 1235.
  const roubles = (text: string) => Number(text.replace(/\D/g, ''));
  // The second cell of a line is its sum, so a change in the order of the columns breaks this
  // reading.
  const [one = 0, other = 0] = lines.elements().map((line) => roubles(line.children[1]?.textContent ?? ''));
  expect(other).toBeGreaterThan(0);
  await lines.first().getByRole('button', { name: 'Создать в справочнике' }).click();
  const sum = page.getByText(/^\(10 операций, сумма:/);
  await expect.element(sum).toBeVisible();
  // A precision of -1 allows a difference of less than 5 roubles. It is needed because each line
  // is rounded by itself and the dialog rounds the sum once: two lines of 10.5 show as 11 and 11,
  // while together they are 21.
  expect(roubles(sum.element().textContent.split('сумма')[1] ?? '')).toBeCloseTo(one + other, -1);
});

test('an article that is being made takes no further changes', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<StatementUploadView adminToken={TOKEN} />);
  await year.selectOptions(String(new Date().getFullYear() - 1));
  await page.getByRole('button', { name: 'Создать в справочнике' }).first().click();
  const dialog = page.getByRole('dialog');
  await expect.element(dialog.getByRole('button', { name: 'Создать' })).toBeEnabled();
  // Keeps the request on its way long enough to see that the fields are disabled.
  const arrive = holdAnswers('pnl-expense-categories');
  await dialog.getByRole('button', { name: 'Создать' }).click();
  await expect.element(dialog.getByLabelText('Комментарий')).toBeDisabled();
  arrive();
  await expect.element(dialog).not.toBeInTheDocument();
});
