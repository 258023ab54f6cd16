/*
 * Runs the employee directory in a browser against the test back end: creating, editing, switching
 * and deleting employees, and correcting their rate history. A small host component mounts the
 * section with the real directory hook and shows the reported error in a line of its own. Several
 * tests decide when an answer arrives, or whether it does, to check that typed text, focus and
 * rates survive a slow, failed or lost request. The confirm dialog is replaced where a step would
 * ask, and its calls are often counted.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { useEffect, useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { isoDate } from '@/lib/dates/calendar';
import { moscowToday } from '@/lib/dates/periods';
import { hasUnsavedWork, mayLeaveScreen } from '@/lib/forms/unsavedWork';
import { holdAnswers, loseAnswer, useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { fetchEmployeeDirectory, fetchEmployeeRateHistory, updateRateHistoryEntry } from '../../staff/staffApi';
import { useEmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { EmployeeDirectorySection } from './EmployeeDirectorySection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const PATH = '/api/admin-employee-directory';
/**
 * Stands outside of the component so that the hook gets the same function on each render.
 */
const onLogout = () => undefined;

/** As the console's shell mounts it. */
function Directory() {
  const [error, onError] = useState<string | null>(null);
  const employeeDir = useEmployeeDirectory(TOKEN, true, { onLogout, onError });
  const { fetch, fetchDepartments } = employeeDir;
  // The section is handed its directory, so the host starts both loads once it is mounted.
  useEffect(() => {
    void fetch();
    void fetchDepartments();
  }, [fetch, fetchDepartments]);
  return (
    <>
      <p data-testid="line">{error}</p>
      <EmployeeDirectorySection adminToken={TOKEN} onError={onError} employeeDir={employeeDir} />
    </>
  );
}

const line = page.getByTestId('line');
/**
 * Exact, since some names begin with others: «Сохранить» and «Сохранить атрибуты», «Повторить» and
 * «Повторить загрузку».
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const card = (name: string) => page.getByRole('article').filter({ hasText: name });
const open = (name: string) => button(`Редактировать сотрудника ${name}`).click();
/**
 * Its rows include the heading, so a length of 3 below means two entries.
 */
const history = page.getByRole('table', { name: 'История ставок' });
const COURIER = 'Ершов Павел Андреевич';

// Gives confirm and fetch back, so that no prepared answer leaks into the next test.
afterEach(() => vi.restoreAllMocks());

test('a refused new employee stays in the form, an accepted one comes into the list', async () => {
  await renderPart(<Directory />);
  const form = page.getByRole('region', { name: 'Справочник сотрудников QUARN' });
  // A chosen department shows that the list has arrived, so the form is not filled in before that.
  await expect.element(form.getByLabelText('Подразделение')).not.toHaveValue('');
  await form.getByLabelText('ФИО').fill('Отказов Пётр');
  await form.getByLabelText('Начисление').selectOptions('Начисление по сменам');
  await form.getByLabelText('Ставка за смену').fill('-5');
  await expect.element(button('Сохранить атрибуты')).toBeDisabled();
  // A space between thousands and a decimal comma are accepted: the text is read as 2500.5. The
  // expected total is 21 times that, 52510.5, rounded to 52511. The dots in the pattern stand for
  // whatever kind of space is printed.
  await form.getByLabelText('Ставка за смену').fill('2 500,5');
  await expect.element(form.getByText(/^За смену/)).toHaveTextContent(/2.500,5.₽ · .*: 52.511.₽/);
  await button('Сохранить атрибуты').click();
  await expect.element(line).toHaveTextContent('Сервер отказал');
  await expect.element(form.getByLabelText('Ставка за смену')).toHaveValue('2 500,5');

  // Only the name differs from the refused attempt, so the rate typed before is sent as it stood.
  await form.getByLabelText('ФИО').fill('Яковлев Пётр');
  // The name field still has the focus, so this submits the form by key instead of by the button.
  await userEvent.keyboard('{Enter}');
  await expect.element(form.getByLabelText('ФИО')).toHaveValue('');
  await expect.element(line).toBeEmptyDOMElement();
  await expect.element(form.getByLabelText('Подразделение')).toHaveDisplayValue('Подразделение');
  // Asks the back end itself, because the list on the page would not prove that the rate was
  // stored as a number.
  const answer = await fetch(PATH, { headers: { Authorization: `Bearer ${TOKEN}` } });
  expect((await answer.json()).items.at(-1)).toMatchObject({ full_name: 'Яковлев Пётр', accrual_rate: 2500.5 });
});

test('a new employee whose answer got lost is in the list before he can be sent again', async () => {
  await renderPart(<Directory />);
  await expect.element(card(COURIER)).toBeVisible();
  // Reads the size that the list declares instead of counting elements, which works even if only
  // some of the cards are in the page.
  const size = () => Number(page.getByRole('listitem').first().element().getAttribute('aria-setsize'));
  const before = size();
  await page.getByLabelText('ФИО').fill('Яковлев Пётр');
  loseAnswer(PATH);
  await button('Сохранить атрибуты').click();
  await expect.element(line).toHaveTextContent('Ответ не получен. Проверьте, выполнено ли действие.');
  // Read once, without waiting: by the time the message is shown, the list must already have been
  // loaded anew. The employee was created although the answer got lost, hence one more.
  expect(size()).toBe(before + 1);
  await expect.element(page.getByLabelText('ФИО')).toHaveValue('Яковлев Пётр');
});

test('a rate from a later day enters the history, and the card keeps the present one', async () => {
  await renderPart(<Directory />);
  await open(COURIER);
  const editor = card(COURIER);
  await expect.element(history.getByRole('row')).toHaveLength(3);
  await editor.getByLabelText('Ставка за смену').fill('3600');
  await editor.getByLabelText('Ставка с даты').fill('2099-02-01');
  await button('Сохранить').click();
  await expect.element(history).not.toBeInTheDocument();
  await expect.element(editor).toHaveTextContent('Ставка: 3400');
  // The closed editor gives the focus back to the button that opened it, and the Enter below
  // relies on that to open it again.
  await expect.element(button(`Редактировать сотрудника ${COURIER}`)).toHaveFocus();

  await userEvent.keyboard('{Enter}');
  const planned = history.getByRole('row').filter({ hasText: '2099-02-01' });
  await expect.element(planned).toHaveTextContent(/3.600.₽/);

  // Brought forward, it is the present one.
  await planned.getByRole('button', { name: 'Изменить запись истории ставки' }).click();
  // A rate that starts today already counts as the present one, so both the card and the untouched
  // rate field turn to 3700.
  await history.getByLabelText('Ставка действует с даты').fill(moscowToday());
  await history.getByLabelText('Ставка в истории').fill('3700');
  await button('OK').click();
  await expect.element(editor.getByLabelText('Ставка за смену')).toHaveValue('3700');
  await expect.element(editor).toHaveTextContent('Ставка: 3700');

  // The first question is refused and later ones are accepted, so the same button is pressed
  // twice: four rows stay after the first press, three after the second.
  const asked = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  // Row 0 is the heading, so this is the topmost entry, the one of 3700. With it gone, the card
  // falls back to 3400.
  const remove = history.getByRole('row').nth(1).getByRole('button', { name: 'Удалить запись истории ставки' });
  await remove.click();
  await expect.element(history.getByRole('row')).toHaveLength(4);
  await remove.click();
  await expect.element(history.getByRole('row')).toHaveLength(3);
  await expect.element(editor).toHaveTextContent('Ставка: 3400');
  expect(asked).toHaveBeenCalledTimes(2);
});

test('the day of a rate that a colleague has moved stays, also when the history was loaded anew meanwhile', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<Directory />);
  await open(COURIER);
  await history.getByRole('button', { name: 'Изменить запись истории ставки' }).first().click();
  await history.getByLabelText('Ставка в истории').fill('3450');
  const { id = 0 } = (await fetchEmployeeDirectory(TOKEN)).find(({ full_name }) => full_name === COURIER) ?? {};
  const [entry] = await fetchEmployeeRateHistory(TOKEN, id);
  // Plays the colleague: the same entry gets another day behind the page's back, while its row is
  // open for editing with the old one.
  await updateRateHistoryEntry(TOKEN, entry?.id ?? 0, { accrual_rate: 3400, effective_from: '2025-07-07' });
  // Deleting the other entry makes the history load anew while the first one is still being
  // edited.
  await history.getByRole('button', { name: 'Удалить запись истории ставки' }).last().click();
  await expect.element(history.getByRole('row')).toHaveLength(2);
  await button('OK').click();
  // The new rate arrives together with the colleague's day: saving must not write back a day that
  // was not touched here.
  await expect.element(history.getByRole('row').last()).toHaveTextContent(/2025-07-07.*3.450.₽/);
});

test('what was typed about one employee is not dropped by a press on another one', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  await renderPart(<Directory />);
  await open(COURIER);
  const position = card(COURIER).getByLabelText('Должность');
  await position.fill('Старший курьер');
  // Pressing the button of the open editor would close it. The refused question keeps both the
  // editor and the text.
  await open(COURIER);
  await expect.element(position).toHaveValue('Старший курьер');
  await open('Белов Кирилл Олегович');
  await expect.element(position).not.toBeInTheDocument();
  // Nothing was typed here.
  await open(COURIER);
  await expect.element(position).toBeVisible();
  // One question for the press on the same employee and one for the press on another. The last
  // opening adds none, as nothing was typed there.
  expect(ask).toHaveBeenCalledTimes(2);
});

test('the page asks about what is typed, a change of tab does not, and it goes with its employee', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await renderPart(<Directory />);
  // Limited to the region of the new employee's form, because an open editor shows the same set of
  // fields.
  const name = page.getByRole('region', { name: 'Справочник сотрудников QUARN' }).getByLabelText('ФИО');
  await name.fill('Яковлев Пётр');
  // The two answers belong together: there is unsaved work, yet the screen may be left. Confirm
  // would return false here, so a question would have turned the second into a refusal.
  expect([hasUnsavedWork(), mayLeaveScreen()]).toEqual([true, true]);
  await name.fill('');
  expect(hasUnsavedWork()).toBe(false);

  await open(COURIER);
  await card(COURIER).getByLabelText('Должность').fill('Старший курьер');
  expect([hasUnsavedWork(), mayLeaveScreen()]).toEqual([true, true]);
  expect(ask).not.toHaveBeenCalled();
  ask.mockReturnValueOnce(true);
  await card(COURIER).getByRole('button', { name: 'Удалить сотрудника' }).click();
  await expect.element(card(COURIER)).not.toBeInTheDocument();
  expect(hasUnsavedWork()).toBe(false);
  await open('Белов Кирилл Олегович');
  await expect.element(history).toBeVisible();
  // The one question is that of the deletion. Opening the next employee asks nothing, since the
  // draft went with the deleted one.
  expect(ask).toHaveBeenCalledOnce();
});

test("nobody's rates stand under another name", async () => {
  await renderPart(<Directory />);
  await open(COURIER);
  await expect.element(history).toHaveTextContent(/3.400.₽/);
  // Set before the next editor is opened, so that its history stays on the way and the table can
  // be looked at in between.
  const letThrough = holdAnswers('rate_history_for');
  await open('Белов Кирилл Олегович');
  await expect.element(history).toHaveTextContent('Загрузка...');
  await expect.element(history).not.toHaveTextContent('₽');
  letThrough();
  await expect.element(history).toHaveTextContent(/3.100.₽/);
});

test('hours are exchanged for other pay in a month that has begun, and employees deleted, only after a question', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await renderPart(<Directory />);
  await open(COURIER);
  const courier = card(COURIER);
  await courier.getByLabelText('Начисление').selectOptions('Начисление по часам');
  await courier.getByLabelText('Ставка за час').fill('420');
  // The month counts from 1 here but from 0 in Date. In May it is 5, so month - 1 gives May and
  // month gives June; in December, 12 rolls over to January of the next year.
  const [year = 0, month = 0] = moscowToday().split('-').map(Number);
  const saveFrom = async (date: Date) => {
    await courier.getByLabelText('Ставка с даты').fill(isoDate(date));
    await button('Сохранить').click();
  };
  // Both a day in the middle and the very first day of the current month must lead to the
  // question.
  for (const day of [15, 1]) {
    await saveFrom(new Date(year, month - 1, day));
    await expect.poll(() => ask.mock.lastCall?.[0]).toMatch(/станет 0 ₽/);
    // Forgets the call but keeps the refusal, so the next round can't pass on the question of this
    // one.
    ask.mockClear();
  }
  await expect.element(courier.getByLabelText('Ставка за час')).toHaveValue('420');
  // From the first day of the next month no begun month is touched: it is saved without a question
  // and the editor closes.
  await saveFrom(new Date(year, month, 1));
  await expect.element(courier.getByLabelText('Ставка за час')).not.toBeInTheDocument();
  expect(ask).not.toHaveBeenCalled();

  await courier.getByRole('button', { name: 'Удалить сотрудника' }).click();
  expect(ask.mock.lastCall?.[0]).toMatch(/исчезнут из всех месяцев/);
  // The refusal is checked at the back end, where the employee must still exist.
  expect((await fetchEmployeeDirectory(TOKEN)).map(({ full_name }) => full_name)).toContain(COURIER);
});

test('a switch and a deletion follow the back end', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<Directory />);
  const courier = card(COURIER);
  await courier.getByRole('switch').click();
  await expect.element(courier).toHaveTextContent('Выкл');
  useBackend({ failing: [PATH] });
  await courier.getByRole('switch').click();
  await expect.element(line).toHaveTextContent('Ошибка обновления');
  // A refused change leaves the switch at what the back end holds, which is the result of the
  // first press.
  await expect.element(courier).toHaveTextContent('Выкл');
  await courier.getByRole('button', { name: 'Удалить сотрудника' }).click();
  await expect.element(line).toHaveTextContent('Ошибка удаления');
  useBackend({});
  await courier.getByRole('button', { name: 'Удалить сотрудника' }).click();
  await expect.element(courier).not.toBeInTheDocument();
  // With the card gone, the focus must land on the edit button of some other employee instead of
  // being lost. It may move a little later, hence the polling.
  await expect.poll(() => document.activeElement?.getAttribute('aria-label')).toMatch(/^Редактировать сотрудника/);
});

test('staff and departments that could not be loaded are not taken for none', async () => {
  useBackend({ failing: [PATH, '/api/pnl-subdivisions'] });
  await renderPart(<Directory />);
  await expect.element(line).toHaveTextContent('Ошибка загрузки справочника сотрудников');
  // Looked up at once, while the failure is on screen: a failed load must not claim that there are
  // no employees.
  expect(page.getByText('Сотрудники пока не заведены.').query()).toBeNull();
  await expect.element(page.getByText(/^Список подразделений не загрузился/)).toHaveTextContent('Ошибка 503');
  useBackend({});
  await button('Повторить загрузку').click();
  await expect.element(page.getByLabelText('Подразделение')).not.toHaveValue('');
  await button('Повторить').click();
  await expect.element(card(COURIER)).toBeVisible();
  await expect.element(line).toBeEmptyDOMElement();
});

test('a rate that is typed while the history is being saved stays', async () => {
  await renderPart(<Directory />);
  await open(COURIER);
  const rate = card(COURIER).getByLabelText('Ставка за смену');
  await history.getByRole('button', { name: 'Изменить запись истории ставки' }).first().click();
  await history.getByLabelText('Ставка в истории').fill('3450');
  // Held only from here on, as the editor and its history had to load first.
  const arrive = holdAnswers(PATH);
  await button('OK').click();
  await rate.fill('3900');
  arrive();
  await expect.element(history).toHaveTextContent(/3.450.₽/);
  // Saving the present rate in the history otherwise refreshes this field, but what was typed in
  // the meantime wins.
  await expect.element(rate).toHaveValue('3900');
});

test('an editor stays under the hand while the list loads anew', async () => {
  await renderPart(<Directory />);
  await open(COURIER);
  await expect.element(history).toHaveTextContent(/3.400.₽/);
  const form = page.getByRole('region', { name: 'Справочник сотрудников QUARN' });
  await form.getByLabelText('ФИО').fill('Яковлев Пётр');
  const creation = holdAnswers(PATH);
  await button('Сохранить атрибуты').click();
  // Put in place before the creation is let through, since its answer sets off the loading of the
  // list that has to be held next.
  const list = holdAnswers(PATH);
  creation();
  await expect.element(page.getByText('Загрузка...')).toBeVisible();
  const rate = card(COURIER).getByLabelText('Ставка за смену');
  await rate.fill('3900');
  list();
  await expect.element(page.getByText('Загрузка...')).not.toBeInTheDocument();
  // Focus and text together show that the same input lived through the reload: a newly mounted one
  // would have lost the focus.
  await expect.element(rate).toHaveFocus();
  await expect.element(rate).toHaveValue('3900');
});

test('a switch that is pressed while the list loads anew is not taken back by it', async () => {
  await renderPart(<Directory />);
  const courier = card(COURIER);
  await expect.element(courier).toHaveTextContent('Вкл');
  const { answer: listArrives, arrive } = later();
  const { fetch } = window;
  // The first request, the creation, goes straight through. The second one, the list, is prepared
  // below.
  const requests = vi.spyOn(window, 'fetch').mockImplementationOnce(fetch);
  // The back end is asked at once and only its answer is kept waiting, so the list still holds the
  // state from before the switch was pressed.
  requests.mockImplementationOnce(async (...list) => {
    const answer = await fetch(...list);
    await listArrives;
    return answer;
  });
  await page.getByLabelText('ФИО').fill('Яковлев Пётр');
  await button('Сохранить атрибуты').click();
  await expect.element(page.getByText('Загрузка...')).toBeVisible();
  await courier.getByRole('switch').click();
  await expect.element(courier).toHaveTextContent('Выкл');
  arrive();
  // Waits for the held list itself (index 1, the second request), so the check below is not made
  // before the outdated answer is in.
  await requests.mock.results[1]?.value;
  await expect.element(page.getByText('Загрузка...')).not.toBeInTheDocument();
  await expect.element(courier).toHaveTextContent('Выкл');
  requests.mockRestore();
});
