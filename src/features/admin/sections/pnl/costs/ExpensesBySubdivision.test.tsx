/*
 * Drives the costs screen in a browser through its roles and Russian labels and checks both what
 * it shows and what was stored. Most tests go through openCosts, which renders the part and waits
 * for a known row of the chosen saved month, and then open the entry form or edit a row of the
 * list. The form and the list have separate months, so a test that needs them equal chooses both.
 * Requests are observed, held or broken by replacing window.fetch after the first load; confirm is
 * stubbed where an answer matters. Sums in the expectations build on the sample costs, so they
 * depend on the order of the steps within a test.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { monthBefore, monthText, ODD_MONTHS } from '@backend/sample/pnl/months';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { holdAnswers, loseAnswer, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { expenseRequestsStorageKey } from '../../../expenseCopies';
import { fetchSavedCosts, postCosts } from './costsApi';
import { ExpensesBySubdivision } from './ExpensesBySubdivision';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/**
 * Counted back from the current month. Neither of the two months that raise a question further
 * down, -1 and 12, so entering costs here needs no stub for confirm.
 */
const USUAL_MONTH = 2;
const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * Narrows the rows by one text after another: row('Шины и ремонт', 'МСК → КГД авто') matches rows
 * that contain both. A locator looks the page up anew at each use, so it may be kept across
 * reloads.
 */
const row = (...texts: string[]) => texts.reduce((rows, text) => rows.filter({ hasText: text }), page.getByRole('row'));
const total = () => page.getByText(/^Сумма по фильтрам:/);
/**
 * A negative count goes forward: -1 is next month.
 */
const monthsAgo = (ago: number) => monthBefore(monthText(new Date()), ago);

// Puts window.fetch and window.confirm back, so that a stub left by one test does not answer in
// the next.
afterEach(() => vi.restoreAllMocks());

/**
 * The kind is the end of the label: 'затрат' is the month costs are entered in and is on the page
 * only while the form is unfolded, 'сохранённых затрат' is the month of the list.
 */
async function chooseMonth(kind: 'затрат' | 'сохранённых затрат', month: string) {
  const [year = '', number] = month.split('-');
  await page.getByLabelText(`Год ${kind}`, { exact: true }).selectOptions(year);
  // The number loses its leading zero on the way: '03' becomes 3 and then the option value '3'.
  await page.getByLabelText(`Месяц ${kind}`, { exact: true }).selectOptions(String(Number(number)));
}

/** The saved costs of a month, once they are there. */
async function openCosts(ago: number) {
  // The entry button appears once the subdivisions have loaded, as a state card takes the place of
  // the whole screen until then.
  await renderPart(<ExpensesBySubdivision adminToken={TOKEN} />);
  await expect.element(button('Ввод затрат')).toBeVisible();
  await chooseMonth('сохранённых затрат', monthsAgo(ago));
  // Waiting for a known sum keeps the later steps from acting on a list that is still loading. The
  // chosen month must therefore have this cost with exactly this amount.
  await expect.element(row('Платные дороги')).toHaveTextContent('184 000');
}

async function edit(category: string) {
  await row(category).getByRole('button', { name: 'Изменить' }).click();
  // Callers type with the bare keyboard straight after this, so the focus has to be in the amount
  // field by then. What they type replaces the old amount: '1' leaves '1' there.
  await expect.element(page.getByRole('table').getByLabelText('Сумма')).toHaveFocus();
}

test('equal lines are entered as one cost, and a refusal keeps what was typed', async () => {
  await openCosts(USUAL_MONTH);
  await button('Ввод затрат').click();
  // The filter of the list has the same label. The form stands above the list, so the first match
  // is the one in the form.
  await page.getByLabelText('Подразделение').first().selectOptions('Магистраль');
  await chooseMonth('затрат', monthsAgo(USUAL_MONTH));
  // No line has both a category and an amount yet.
  await expect.element(button('Сохранить')).toBeDisabled();
  const lines = page.getByRole('listitem');
  await lines.getByLabelText('Статья').selectOptions('Шины и ремонт');
  await lines.getByLabelText('Сумма').fill('1 000,5');
  await button('Добавить строку').click();
  await lines.last().getByLabelText('Статья').selectOptions('Шины и ремонт');
  await lines.last().getByLabelText('Сумма').fill('2000');
  // Enter in a field of the form submits it just as the button does.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Сохранено', { exact: true })).toBeVisible();
  // Both lines have the same category and way, so they make one row: 1 000,5 + 2000 = 3000,5,
  // shown rounded as 3 001.
  await expect.element(row('Шины и ремонт', 'МСК → КГД авто')).toHaveTextContent('3 001');

  // After the save a single fresh line is left, so the locator for the lines matches one item
  // again.
  await lines.getByLabelText('Статья').selectOptions('Шины и ремонт');
  await lines.getByLabelText('Сумма').fill('2 000 000 000');
  // Typing alone has taken the note away, before anything is sent. Otherwise it would seem to
  // speak of the new line.
  expect(page.getByText('Сохранено', { exact: true }).query()).toBeNull();
  await button('Сохранить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Сумма больше миллиарда');
  // A refused save throws before the lines are reset, so the text stays exactly as typed, spaces
  // included.
  await expect.element(lines.last().getByLabelText('Сумма')).toHaveValue('2 000 000 000');
  expect(page.getByText('Сохранено', { exact: true }).query()).toBeNull();

  // The chosen category belongs to another subdivision now, and is still the one that would be sent.
  await page.getByLabelText('Подразделение').first().selectOptions('Склад Москва');
  // The select gets an extra option for it, with the subdivision in brackets, as the categories on
  // offer are now those of the warehouse.
  await expect.element(lines.first().getByLabelText('Статья')).toHaveDisplayValue('Шины и ремонт (Магистраль)');
});

test('a second bill comes on top of the first, once, also when its answer gets lost', async () => {
  await openCosts(USUAL_MONTH);
  await button('Ввод затрат').click();
  await page.getByLabelText('Подразделение').first().selectOptions('Отдел продаж');
  await chooseMonth('затрат', monthsAgo(USUAL_MONTH));
  const line = page.getByRole('listitem');
  const enter = async (amount: string) => {
    await line.getByLabelText('Статья').selectOptions('Реклама');
    await line.getByLabelText('Сумма').fill(amount);
    await userEvent.keyboard('{Enter}');
  };
  await enter('12 000');
  // The note gives what the month has now, not what was typed: 35 000 were there, and 12 000 more
  // make 47 000.
  await expect
    .element(page.getByRole('status').filter({ hasText: 'Сохранено' }))
    .toHaveTextContent('Реклама: 47 000 ₽');
  // Cell texts follow each other without a gap, so this also checks that the comment of the first
  // bill has survived the second one.
  await expect.element(row('Реклама')).toHaveTextContent(/47 000 ₽Каталог выставки/);
  await expect.element(line.getByLabelText('Сумма')).toHaveValue('');
  // The next bill begins there.
  await expect.element(line.getByLabelText('Статья')).toHaveFocus();
  // The fresh line has no category and amount, so there is nothing left to lose.
  expect(hasUnsavedWork()).toBe(false);

  // The month itself tells that it has the cost.
  loseAnswer('pnl-manual-entry');
  // 47 000 + 1 000 = 48 000. Sending the cost a second time after the lost answer would give 49
  // 000.
  await enter('1 000');
  await expect.element(page.getByText('Реклама: 48 000 ₽')).toBeVisible();
  await enter('500');
  await expect.element(page.getByText('Реклама: 48 500 ₽')).toBeVisible();

  // Kept before the spy takes its place, so that the stub can still pass requests on.
  const connected = window.fetch;
  let isOffline = false;
  const network = vi.spyOn(window, 'fetch').mockImplementation(async (address, request) => {
    // Requests go through up to and including the first POST. That one reaches the backend, then
    // the flag turns true and its answer is dropped. Later requests find the flag set, get the
    // value true instead of an answer and fail without being sent, so the month cannot be asked
    // about the cost either.
    const answer = isOffline || (await connected(address, request));
    // Once true, the flag stays true; requests without a POST before them leave it false.
    isOffline ||= request?.method === 'POST';
    if (answer === true || isOffline) throw new TypeError('Failed to fetch');
    return answer;
  });
  await enter('100');
  await expect.element(page.getByText(/^Ответ не получен/)).toBeVisible();
  network.mockRestore();
  // The same line is sent again with the connection back. 48 500 + 100 = 48 600 shows that the 100
  // count once although both attempts reached the backend.
  await button('Сохранить').click();
  await expect.element(page.getByText('Реклама: 48 600 ₽')).toBeVisible();
});

// Each case gives the words for the title, the months to go back and a part of the question that
// confirm must be asked with.
test.each([
  ['has not begun', -1, 'ещё не начался'],
  ['was a year ago', 12, 'давно прошёл'],
])('a month that %s is asked about before costs go there', async (_what, ago, reason) => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await openCosts(USUAL_MONTH);
  await button('Ввод затрат').click();
  await chooseMonth('затрат', monthsAgo(ago));
  const line = page.getByRole('listitem');
  await line.getByLabelText('Статья').selectOptions('Наёмный транспорт');
  await line.getByLabelText('Сумма').fill('700');
  // Set up after the loading is done, so that calls counted here come from the click. Without a
  // stubbed answer the spy passes requests on, which the second attempt needs.
  const requests = vi.spyOn(window, 'fetch');
  await button('Сохранить').click();
  expect(ask).toHaveBeenCalledWith(expect.stringContaining(reason));
  expect(requests).not.toHaveBeenCalled();
  // The refusal has kept the typed line, so the same press now sends it.
  ask.mockReturnValue(true);
  await button('Сохранить').click();
  await expect.element(page.getByText('Сохранено', { exact: true })).toBeVisible();
});

test('costs count as saved once they were accepted, while the list still loads', async () => {
  const answered = window.fetch;
  await openCosts(USUAL_MONTH);
  await button('Ввод затрат').click();
  const line = page.getByRole('listitem');
  await page.getByLabelText('Подразделение').first().selectOptions('Магистраль');
  await line.getByLabelText('Статья').selectOptions('Шины и ремонт');
  await line.getByLabelText('Сумма').fill('700');
  expect(hasUnsavedWork()).toBe(true);
  let isSent = false;
  // Lets everything pass up to the POST and leaves later requests pending for good. The list can
  // then not finish reloading, and the note and the unsaved mark must do without it.
  vi.spyOn(window, 'fetch').mockImplementation((address, request) => {
    if (isSent) return new Promise(() => {});
    isSent = request?.method === 'POST';
    return answered(address, request);
  });
  await button('Сохранить').click();
  await expect.element(page.getByText('Сохранено', { exact: true })).toBeVisible();
  expect(hasUnsavedWork()).toBe(false);
});

test('a longer session leaves what is typed', async () => {
  const { rerender } = await renderPart(<ExpensesBySubdivision adminToken={TOKEN} />);
  await button('Ввод затрат').click();
  const amount = page.getByRole('listitem').getByLabelText('Сумма');
  await amount.fill('700');
  // A new token is a changed dependency of the loads, so they run again. The amount survives only
  // if the form stays mounted meanwhile, as its lines live in its own state.
  await rerender(<ExpensesBySubdivision adminToken={issueConsoleToken(SAMPLE_LOGINS.admin.login, 3_600_000)} />);
  await expect.element(amount).toHaveValue('700');
});

test('a cost that is moved onto another one is added to it, and a refused change names its row', async () => {
  await openCosts(USUAL_MONTH);
  // The sum under the filters before the move. Moving a cost between categories must neither add
  // to it nor take from it.
  const before = total().element().textContent;
  await edit('Упаковка');
  await page.getByRole('table').getByLabelText('Статья').selectOptions('Уборка и вывоз тары');
  // The entry form is folded here, so the button in the edited row is the only one with this name.
  await button('Сохранить').click();
  await expect.element(row('Уборка и вывоз тары')).toHaveTextContent('90 900');
  expect(row('Упаковка').query()).toBeNull();
  // The row that was moved is gone and its amount is within the 90 900 of the other one, hence the
  // same total.
  expect(total().element().textContent).toBe(before);

  await edit('Платные дороги');
  await userEvent.keyboard('3000000000{Enter}');
  // The alert stands apart from the row, so it has to name the cost before it gives the reason.
  await expect.element(page.getByRole('alert')).toHaveTextContent(/«Платные дороги», .+\. Сумма больше миллиарда/);
  // As it was typed, for another try.
  await expect.element(page.getByRole('table').getByLabelText('Сумма')).toHaveValue('3000000000');
  await row('Платные дороги').getByRole('button', { name: 'Отмена' }).click();
  await expect.element(row('Платные дороги')).toHaveTextContent('184 000');
});

test('a new comment changes no sum, also none that a colleague has saved meanwhile, and brings no deleted cost back', async () => {
  const month = monthsAgo(USUAL_MONTH);
  // Reads the backend past the screen, so it tells what was really stored, unrounded.
  const stored = async () =>
    (await fetchSavedCosts(TOKEN, month)).find(({ categoryName }) => categoryName === 'Платные дороги');
  // Posts the stored cost with another amount and everything else as it was. The amount replaces
  // the old one and is not added; 0 deletes the cost.
  const saveAsColleague = async (amount: number) => {
    const { categoryId = '', direction = '', transportType = '', comment = '' } = (await stored()) ?? {};
    await postCosts(TOKEN, month, [{ categoryId, direction, transportType, comment, amount }]);
  };
  // The list shows 184 000 for this. If saving a comment sent the shown amount along, the 0.4
  // would be lost.
  await saveAsColleague(184_000.4);
  await openCosts(USUAL_MONTH);
  // Leaves the row open with the text unsaved, so that a colleague can save in between.
  const comment = async (text: string) => {
    await edit('Платные дороги');
    await page.getByRole('table').getByLabelText('Комментарий').fill(text);
  };
  const save = () => row('Платные дороги').getByRole('button', { name: 'Сохранить' }).click();
  await comment('Мост');
  await save();
  await expect.poll(stored).toMatchObject({ amount: 184_000.4, comment: 'Мост' });

  await comment('Мост и трасса');
  // The row was opened with 184 000.4. Saving just the comment must keep the 190 000 that came
  // afterwards.
  await saveAsColleague(190_000);
  await save();
  await expect.poll(stored).toMatchObject({ amount: 190_000, comment: 'Мост и трасса' });

  await comment('Паром');
  // Deletes the cost while its row is open. The save must then be refused, since writing the
  // comment would bring the cost back.
  await saveAsColleague(0);
  await save();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Запись удалили, пока вы правили');
  expect(await stored()).toBeUndefined();
});

test('a text that is no amount neither deletes a cost nor is entered as another one', async () => {
  await openCosts(USUAL_MONTH);
  const requests = vi.spyOn(window, 'fetch');
  await edit('Платные дороги');
  const amount = page.getByRole('table').getByLabelText('Сумма');
  // '190 00' has its space in the wrong place: simply dropping spaces would turn it into 19 000.
  for (const typed of ['₽ 190 000', '~5', '190 00']) {
    await amount.fill(typed);
    await row('Платные дороги').getByRole('button', { name: 'Сохранить' }).click();
    await expect.element(amount).toHaveAccessibleDescription('Нужно число от 0');
  }
  await row('Платные дороги').getByRole('button', { name: 'Отмена' }).click();

  await button('Ввод затрат').click();
  const lines = page.getByRole('listitem');
  await page.getByLabelText('Подразделение').first().selectOptions('Магистраль');
  await lines.getByLabelText('Статья').selectOptions('Шины и ремонт');
  await lines.getByLabelText('Сумма').fill('1.500.000');
  // Pressing the button is possible, as there is a category and some text; the text is refused at
  // the field, which gets the focus.
  await page.getByRole('button', { name: 'Сохранить', exact: true }).first().click();
  await expect.element(lines.getByLabelText('Сумма')).toHaveFocus();
  // Loading may go on as it likes; what must not happen in either place is a POST.
  expect(requests.mock.calls.filter(([, init]) => init?.method === 'POST')).toEqual([]);
  await expect.element(row('Платные дороги')).toHaveTextContent('184 000');
});

test('an edit belongs to its month, and a failed load is no month without costs', async () => {
  await openCosts(USUAL_MONTH);
  await edit('Реклама');
  // Typed and not saved: this draft of 1 has to be found again at the end.
  await userEvent.keyboard('1');
  // Holds the answers back until the returned function is called, which makes the loading state
  // last long enough to look at.
  const answer = holdAnswers('pnl-manual-entry');
  await chooseMonth('сохранённых затрат', monthsAgo(1));
  // While the month is unknown its sum is a dash, and rows of the month before it are not shown
  // under the new one.
  await expect.element(total()).toHaveTextContent('—');
  expect(row('Реклама').query()).toBeNull();
  answer();
  // The saved amount, not the draft: the edit of the other month does not carry over.
  await expect.element(row('Реклама')).toHaveTextContent('35 000');

  useBackend({ failing: ['/api/pnl-manual-entry'] });
  await chooseMonth('сохранённых затрат', monthsAgo(USUAL_MONTH));
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка 503');
  // A failed load knows nothing about the month, so it must not claim that there are no costs.
  expect(page.getByText('Нет сохранённых затрат за этот период.').query()).toBeNull();
  await expect.element(total()).toHaveTextContent('—');
  useBackend({});
  await button('Повторить').click();
  await expect.element(page.getByRole('table').getByLabelText('Сумма')).toHaveValue('1');
});

test('requests that lie in this browser can be changed and removed, also those without an id', async () => {
  const month = monthsAgo(ODD_MONTHS.withoutRequests);
  const key = expenseRequestsStorageKey('vera@quarn.example');
  // The capital letter and the trailing space in the status belong to the test: such a request
  // still counts as approved.
  const copy = { status: 'Approved ', period: month, department: 'Склад Москва' };
  // None of the four has an id. The first has its amount as text and an extra field that must
  // survive an edit, the third is a draft, and the fourth has a period that differs from the month
  // of its document date.
  localStorage.setItem(
    key,
    JSON.stringify([
      { ...copy, categoryName: 'Паллеты', amount: '12 500,50', approvedBy: 7 },
      { ...copy, categoryName: 'Плёнка', amount: -300 },
      { ...copy, categoryName: 'Черновик', amount: 5, status: 'draft' },
      { ...copy, categoryName: 'Соль', amount: 9, period: monthsAgo(1), docDate: `${month}-28` },
    ]),
  );
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await openCosts(ODD_MONTHS.withoutRequests);
  // With the entry form folded, this label belongs to the filter of the list.
  await page.getByLabelText('Подразделение', { exact: true }).selectOptions('Склад Москва');
  // 12 500,50 is read from text and shown rounded.
  await expect.element(row('Паллеты')).toHaveTextContent('12 501');
  await expect.element(row('Плёнка')).toHaveTextContent('(Согласовано)');
  expect(row('Черновик').query()).toBeNull();
  // The period decides about the month, not the document date, which lies in the month shown.
  expect(row('Соль').query()).toBeNull();
  await edit('Паллеты');
  await userEvent.keyboard('700{Enter}');
  await expect.element(row('Паллеты')).toHaveTextContent('700 ₽');
  await row('Плёнка').getByRole('button', { name: 'Удалить' }).click();
  await expect.element(row('Плёнка')).not.toBeInTheDocument();
  // The edit turns the amount into a number, adds an empty comment and keeps approvedBy. The
  // deleted request is gone, and the two that were not listed are still there unchanged and in
  // order.
  expect(JSON.parse(localStorage.getItem(key) ?? '')).toEqual([
    { ...copy, categoryName: 'Паллеты', amount: 700, comment: '', approvedBy: 7 },
    { ...copy, categoryName: 'Черновик', amount: 5, status: 'draft' },
    { ...copy, categoryName: 'Соль', amount: 9, period: monthsAgo(1), docDate: `${month}-28` },
  ]);
});

test('a salary shows who earned it, and is changed and hidden only in this browser', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await openCosts(USUAL_MONTH);
  await page.getByLabelText('Подразделение', { exact: true }).selectOptions('Последняя миля Калининград');
  const salary = row('Зарплата по табелю');
  await salary.getByRole('button', { name: 'Зарплата по табелю', exact: true }).click();
  const employee = page.getByRole('button', { name: 'Ершов Павел Андреевич' });
  await employee.click();
  // Unfolding goes in two steps: the salary row shows its employees, and an employee the shifts
  // that were counted.
  await expect.element(page.getByRole('table', { name: 'Учитываемые смены' })).toHaveTextContent('3 400');
  await employee.click();
  expect(page.getByRole('table', { name: 'Учитываемые смены' }).query()).toBeNull();

  await edit('Зарплата по табелю');
  await userEvent.keyboard('15{Enter}');
  await expect.element(salary.first()).toHaveTextContent('15 ₽');
  await salary.first().getByRole('button', { name: 'Удалить' }).click();
  await expect.element(salary).not.toBeInTheDocument();
  // The deletion holds for one month, so the salary is still in the next one.
  await chooseMonth('сохранённых затрат', monthsAgo(1));
  await expect.element(salary).toBeVisible();
  await chooseMonth('сохранённых затрат', monthsAgo(USUAL_MONTH));
  // Waits until the list of the first month is back. Without it the check below could pass merely
  // because nothing has loaded.
  await expect.element(row('Топливо')).toBeVisible();
  expect(salary.query()).toBeNull();
});
