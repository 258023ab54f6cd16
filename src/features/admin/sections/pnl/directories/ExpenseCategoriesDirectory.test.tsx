/*
 * Drives the category directories in a browser against the test back end, finding fields by the
 * labels and roles a user meets. The order of answers matters in several cases: holdAnswers keeps
 * back the answers to matching requests and returns a function that lets them go. A hold has to be
 * set before the action whose request it should catch. What is on the screen is checked while
 * answers are held as well as after.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { fetchPnlExpenseCategories } from '../../../pnl/pnlClient';
import { ExpenseCategoriesDirectory } from './ExpenseCategoriesDirectory';
import { IncomeCategoriesDirectory } from './IncomeCategoriesDirectory';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/**
 * A locator is looked up anew at each use, so it also finds the form of the income directory after
 * the rerender in the last case.
 */
const form = page.getByRole('region', { name: 'Добавить категорию' });
const salesRow = () =>
  page.getByRole('table', { name: 'Отдел продаж' }).getByRole('row').filter({ hasText: 'Хозяйственные расходы' });

test('a category asked for elsewhere is added to its subdivision, changed and deleted', async () => {
  // A question put through window.confirm is answered with yes, so deletions go on.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  // The name is in lower case, yet it has to find the article whose option value is office.
  const prefill = {
    requestId: '7',
    categoryName: 'хозяйственные расходы',
    subdivision: 'sales',
    type: 'OPEX',
  } as const;
  await renderPart(<ExpenseCategoriesDirectory adminToken={TOKEN} initialPrefill={prefill} />);
  await expect.element(form.getByLabelText('Статья расхода')).toHaveValue('office');
  await expect.element(form.getByLabelText('Тип')).toHaveValue('OPEX');
  await form.getByRole('button', { name: 'Добавить' }).click();
  await expect.element(salesRow().getByLabelText('Тип: Хозяйственные расходы')).toHaveValue('OPEX');
  // The form is back at its own default, while the row just added keeps OPEX.
  await expect.element(form.getByLabelText('Тип')).toHaveValue('COGS');
  await salesRow().getByLabelText('Тип: Хозяйственные расходы').selectOptions('CAPEX');
  await expect.element(salesRow().getByLabelText('Тип: Хозяйственные расходы')).toHaveValue('CAPEX');
  // This category already has costs, so the deletion is refused and the reason is shown.
  await page.getByRole('button', { name: 'Удалить Реклама' }).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('уже есть затраты');
  // Narrows the list to one name, so that the deletion below leaves it empty with the filter still
  // set.
  await page.getByLabelText('Наименование').selectOptions('Хозяйственные расходы');
  await salesRow().getByRole('button', { name: 'Удалить Хозяйственные расходы' }).click();
  await expect.element(salesRow()).not.toBeInTheDocument();
  // It says why nothing is left.
  await expect.element(page.getByLabelText('Наименование')).toHaveValue('Хозяйственные расходы');
});

test('changes that follow each other quickly are all shown and saved', async () => {
  await renderPart(<ExpenseCategoriesDirectory adminToken={TOKEN} initialPrefill={null} />);
  const typeOf = (name: string) => page.getByLabelText(`Тип: ${name}`, { exact: true });
  await expect.element(typeOf('Реклама')).toHaveValue('OPEX');
  // Held before the first choice, so the second one is made while the first is still unanswered.
  const answer = holdAnswers('pnl-expense-categories');
  await typeOf('Реклама').selectOptions('CAPEX');
  await typeOf('Упаковка').selectOptions('OPEX');
  // Both choices have to show before any answer has come.
  await expect.element(typeOf('Реклама')).toHaveValue('CAPEX');
  await expect.element(typeOf('Упаковка')).toHaveValue('OPEX');
  answer();
  // Asks the back end itself, since the screen would show the choices even if they were not
  // stored. It is polled because saving goes on after the answers are let go.
  const saved = async () => {
    const categories = await fetchPnlExpenseCategories(TOKEN);
    return ['Реклама', 'Упаковка'].map((name) => categories.find((category) => category.name === name)?.type);
  };
  await expect.poll(saved).toEqual(['CAPEX', 'OPEX']);
});

test('a list that was asked for before a change does not bring back the old choice', async () => {
  await renderPart(<ExpenseCategoriesDirectory adminToken={TOKEN} initialPrefill={null} />);
  const typeOf = (name: string) => page.getByLabelText(`Тип: ${name}`, { exact: true });
  await expect.element(typeOf('Упаковка')).toHaveValue('COGS');
  // Watched only after the first load, so the calls counted below are those that follow the
  // change.
  const requests = vi.spyOn(window, 'fetch');
  const change = holdAnswers('pnl-expense-categories');
  await typeOf('Реклама').selectOptions('CAPEX');
  // Set once the change is under way, so this hold catches the list that is loaded after it.
  const list = holdAnswers('pnl-expense-categories');
  change();
  // The first request is the change, the second the list. Only when the list has been asked for
  // may the next choice be made, or the list would not be older than it.
  await expect.poll(() => requests.mock.results.length).toBe(2);
  const nextChange = holdAnswers('pnl-expense-categories');
  await typeOf('Упаковка').selectOptions('OPEX');
  // This list was asked for while Упаковка was still COGS, and it arrives while the change to OPEX
  // is unanswered.
  list();
  await requests.mock.results[1]?.value;
  // The exact label leaves out the selects of the rows, whose labels go on with a category name.
  await page.getByLabelText('Тип', { exact: true }).last().selectOptions('OPEX');
  await expect.element(typeOf('Упаковка')).toHaveValue('OPEX');
  nextChange();
});

test('lists that could not be loaded say so, and nothing can be added meanwhile', async () => {
  // With both lists failing, the form reports the missing articles and the page shows the error
  // 503.
  useBackend({ failing: ['/api/expense-request-categories', '/api/pnl-expense-categories'] });
  await renderPart(<ExpenseCategoriesDirectory adminToken={TOKEN} initialPrefill={null} />);
  await expect.element(form.getByRole('alert')).toHaveTextContent('Не удалось загрузить статьи расходов');
  await expect.element(page.getByText('Ошибка 503')).toBeVisible();
  await expect.element(form.getByRole('button', { name: 'Добавить' })).toBeDisabled();
});

test('a list that comes late fills in only what nobody has chosen since', async () => {
  // The subdivisions are kept back while the articles arrive, so the prefill can be applied only
  // in part at first.
  const arrive = holdAnswers('pnl-subdivisions');
  const prefill = { requestId: '7', categoryName: 'командировка', subdivision: 'sales', type: 'OPEX' } as const;
  await renderPart(<ExpenseCategoriesDirectory adminToken={TOKEN} initialPrefill={prefill} />);
  await expect.element(form.getByLabelText('Статья расхода')).toHaveValue('trip');
  // Chosen by hand before the late list comes. The subdivision is then filled in from the prefill,
  // but its OPEX must not replace this CAPEX.
  await form.getByLabelText('Тип').selectOptions('CAPEX');
  arrive();
  await expect.element(form.getByLabelText('Подразделение')).toHaveDisplayValue('Отдел продаж');
  await expect.element(form.getByLabelText('Тип')).toHaveValue('CAPEX');
  await expect.element(form.getByLabelText('Статья расхода')).toHaveValue('trip');
});

test('the next category cannot be typed into a form that is about to be emptied', async () => {
  const { rerender } = await renderPart(<ExpenseCategoriesDirectory adminToken={TOKEN} initialPrefill={null} />);
  await form.getByLabelText('Статья расхода').selectOptions('Командировка');
  const arrive = holdAnswers('-categories');
  await form.getByRole('button', { name: 'Добавить' }).click();
  // While the answer is outstanding the field is locked. Otherwise a choice made now would be lost
  // when the form is emptied.
  await expect.element(form.getByLabelText('Статья расхода')).toBeDisabled();
  arrive();
  await expect.element(form.getByLabelText('Статья расхода')).toHaveValue('');

  // The same rule for the income directory, where the name is typed instead of chosen.
  await rerender(<IncomeCategoriesDirectory adminToken={TOKEN} />);
  await form.getByLabelText('Название').fill('Хранение');
  const arriveAgain = holdAnswers('-categories');
  await form.getByRole('button', { name: 'Добавить' }).click();
  await expect.element(form.getByLabelText('Название')).toBeDisabled();
  arriveAgain();
  await expect.element(form.getByLabelText('Название')).toHaveValue('');
});
