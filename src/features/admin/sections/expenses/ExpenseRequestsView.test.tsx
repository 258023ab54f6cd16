import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { expenseRequestsStorageKey } from '../../expenseCopies';
import { useEmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { deleteAdminExpenseRequest, fetchAdminExpenseRequests, saveAdminExpenseRequest } from './adminExpenseApi';
import { ExpenseRequestsView } from './ExpenseRequestsView';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const PATH = '/api/admin-expense-requests';
const onError = vi.fn();
const onLogout = vi.fn();
const onPnlPrefill = vi.fn();
const onNavigateToPnl = vi.fn();

afterEach(() => {
  vi.restoreAllMocks();
  vi.clearAllMocks();
});

type Mode = 'standalone' | 'accounting_expenses' | 'accounting_sverki';

function Console({ mode }: { mode: Mode }) {
  const employeeDir = useEmployeeDirectory(TOKEN, true, { onLogout, onError });
  return (
    <ExpenseRequestsView
      adminToken={TOKEN}
      isSuperAdmin
      employeeDir={employeeDir}
      {...{ mode, onError, onPnlPrefill, onNavigateToPnl }}
    />
  );
}

const openDesk = (mode: Mode = 'standalone') => renderPart(<Console mode={mode} />);
const row = (text: string) => page.getByRole('row').filter({ hasText: text });
const press = (text: string, button: string) => row(text).getByRole('button', { name: button, exact: true }).click();
const dialog = page.getByRole('dialog');
const inDialog = (name: string) => dialog.getByRole('button', { name, exact: true });

async function choose(text: string, item: string): Promise<void> {
  await press(text, 'Ещё');
  await page.getByRole('menuitem', { name: item }).click();
}

test('one request is approved and another refused, each waiting for its own answer', async () => {
  await openDesk();
  await expect.element(row('КМТП-5120')).toHaveTextContent('Дроздова Елена Павловна');
  const arrive = holdAnswers(PATH);
  await press('КМТП-5120', 'Согласовать');
  await expect.element(row('КМТП-5120').getByRole('button', { name: 'Отказать' })).toBeDisabled();
  await press('Рации', 'Отказать');
  await expect.element(dialog).toHaveTextContent(/night\.shift@quarn\.example, 12\s900\s₽/);
  await userEvent.keyboard('   ');
  await expect.element(inDialog('Отказать')).toBeDisabled();
  await userEvent.keyboard('Купим летом ');
  await inDialog('Отказать').click();
  await expect.element(dialog).not.toBeInTheDocument();
  arrive();
  await expect.element(row('КМТП-5120')).toHaveTextContent('Согласовано');
  await expect.element(row('Рации')).toHaveTextContent(/Отклонено.*Причина: Купим летом/);
  await expect.element(row('Рации').getByRole('button', { name: 'Согласовать' })).not.toBeInTheDocument();
});

test('a request that the back end has lost is filed again with the decision', async () => {
  await openDesk();
  await expect.element(row('АЗС-204')).toBeVisible();
  const requests = vi.spyOn(window, 'fetch');
  await press('АЗС-204', 'Согласовать');
  await expect.element(row('АЗС-204')).toHaveTextContent('Согласовано');
  const sent = requests.mock.calls.map(([, init]) => init?.method ?? 'GET');
  expect(sent).toEqual(['GET', 'PATCH', 'POST', 'PATCH', 'GET']);
  expect(JSON.parse(String(requests.mock.calls[1]?.[1]?.body))).toEqual({ uid: 'expense-staff-7', status: 'approved' });
  expect(onError.mock.lastCall).toEqual([null]);
});

test('a decision on a request that a colleague has deleted files nothing, nor does one on a list that nobody can read', async () => {
  await openDesk();
  await expect.element(row('Рации')).toBeVisible();
  const requests = await fetchAdminExpenseRequests(TOKEN);
  const remove = (text: string) => {
    const found = requests.find((request) => JSON.stringify(request).includes(text));
    return deleteAdminExpenseRequest(TOKEN, found?.id ?? '');
  };
  await remove('КМТП-5120');
  await press('КМТП-5120', 'Согласовать');
  await expect.element(row('КМТП-5120')).not.toBeInTheDocument();
  expect(onError).toHaveBeenLastCalledWith('Заявка не найдена');

  await remove('Рации');
  const { fetch } = window;
  const send = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    return init?.method === 'GET' ? new Response('', { status: 503 }) : fetch(input, init);
  });
  await press('Рации', 'Согласовать');
  await expect.element(row('Рации')).not.toBeInTheDocument();
  expect(onError).toHaveBeenLastCalledWith('Ошибка обновления статуса заявки');
  send.mockRestore();
  expect(JSON.stringify(await fetchAdminExpenseRequests(TOKEN))).not.toMatch(/КМТП-5120|Рации/);
});

test.each([
  ['standalone', 'КМТП-5120', 'Согласовать', 'Согласовано'],
  ['accounting_expenses', 'А-1182', 'Оплачено', 'Оплачено'],
] as const)('nobody decides on another sum than the list shows: %s', async (mode, number, decision, badge) => {
  await openDesk(mode);
  await expect.element(row(number)).toBeVisible();
  const request = (await fetchAdminExpenseRequests(TOKEN)).find(({ docNumber }) => docNumber === number);
  if (!request) throw new Error(`no ${number}`);
  const { id, login, createdAt, status } = request;
  const copies = expenseRequestsStorageKey(login);
  localStorage.setItem(copies, JSON.stringify([{ id, createdAt, status }]));
  await saveAdminExpenseRequest(TOKEN, { ...request, uid: id, amount: 99_000 });

  await press(number, decision);
  await expect.element(row(number)).toHaveTextContent(/99\s000/);
  expect(onError).toHaveBeenLastCalledWith(expect.stringMatching(/было .*, стало 99\s000/));
  expect(await fetchAdminExpenseRequests(TOKEN)).toContainEqual(expect.objectContaining({ id, status }));
  expect(localStorage.getItem(copies)).toContain(status);

  await press(number, decision);
  await expect.element(row(number).getByText(badge, { exact: true })).toBeVisible();
});

test('accounting hands approved requests to the bank and marks them as paid', async () => {
  await openDesk('accounting_expenses');
  await expect.element(row('А-1182')).toHaveTextContent('В банк');
  await expect.element(row('КМТП-5120')).not.toBeInTheDocument();
  row('А-1182').getByRole('button', { name: 'Ожидает оплату' }).element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(row('А-1182')).toHaveTextContent(/Ожидает оплату.*Оплачено/);
  await expect.element(row('А-1182').getByRole('button', { name: 'Ещё' })).toHaveFocus();
  await press('А-1182', 'Оплачено');
  await expect.element(row('А-1182').getByRole('button', { name: 'Оплачено' })).not.toBeInTheDocument();

  await press('ПП-77', 'Добавить в PnL');
  const prefill = { expenseCategoryId: 'agent', subdivision: 'warehouse_kgd', type: 'OPEX' };
  expect(onPnlPrefill.mock.lastCall?.[0]).toMatchObject(prefill);
  expect(onPnlPrefill.mock.invocationCallOrder[0]).toBeLessThan(onNavigateToPnl.mock.invocationCallOrder[0] ?? 0);
});

test.each(['standalone', 'accounting_expenses'] as const)(
  'the state of a request is in sight on a small desktop: %s',
  async (mode) => {
    // What a window of 1280 leaves to the table.
    await page.viewport(1146, 800);
    await openDesk(mode);
    const state = row('А-1182').getByText(mode === 'standalone' ? 'Согласовано' : 'В банк', { exact: true });
    await expect.element(state).toBeVisible();
    // Down to the row, but not to the side.
    row('А-1182').element().scrollIntoView({ block: 'center', inline: 'start' });
    const { left, top, width, height } = state.element().getBoundingClientRect();
    expect(document.elementFromPoint(left + width / 2, top + height / 2)).toBe(state.element());
    await page.viewport(1280, 800);
  },
);

test('a correction follows the categories of its transport, and stays open until somebody has taken it', async () => {
  await openDesk();
  await choose('КМТП-5120', 'Изменить');
  const category = dialog.getByLabelText('Статья расхода');
  await expect.element(category).toHaveTextContent('Услуги парома');
  await expect.element(category).toHaveValue('port');
  await dialog.getByLabelText('Тип ТС').selectOptions('Авто');
  await expect.element(category).toHaveValue('fuel');
  const amount = dialog.getByLabelText('Сумма (₽)');
  await amount.fill('12.500,50');
  await inDialog('Сохранить').click();
  await expect.element(amount).toHaveFocus();
  await expect.element(amount).toHaveAccessibleDescription('Укажите сумму больше нуля');
  await amount.fill('12 500,50');

  useBackend({ failing: [PATH] });
  await inDialog('Сохранить').click();
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('Ошибка сохранения заявки');
  useBackend({});
  const { answer: listArrives, arrive } = later();
  const { fetch } = window;
  let isSaved = false;
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    if (init?.method === 'GET' && isSaved) await listArrives;
    isSaved ||= init?.method === 'PUT';
    return fetch(input, init);
  });
  await inDialog('Сохранить').click();
  await expect.element(dialog).not.toBeInTheDocument();
  // Whoever corrected the old values now would store them again.
  await press('КМТП-5120', 'Ещё');
  await expect.element(page.getByRole('menuitem', { name: 'Изменить' })).toBeDisabled();
  arrive();
  await expect.element(row('КМТП-5120')).toHaveTextContent(/Топливо.*12\s500,5 ₽/);
  await expect.element(page.getByRole('menuitem', { name: 'Изменить' })).toBeEnabled();
});

test('copies in the browser stand in for the back end, and take what it refuses', async () => {
  const key = expenseRequestsStorageKey('anna@quarn.example');
  const copy = { id: 'x', createdAt: '2026-03-01T10:00', docNumber: 'К-1', categoryId: 'fuel', status: 'draft' };
  localStorage.setItem(key, JSON.stringify([copy]));
  useBackend({ failing: [PATH] });
  await openDesk();
  await expect.element(row('К-1')).toHaveTextContent('anna@quarn.example');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки заявок на расходы');
  await press('К-1', 'Согласовать');
  await expect.element(row('К-1')).toHaveTextContent('Согласовано');
  await expect.poll(() => onError.mock.lastCall?.[0]).toBe('Ошибка обновления статуса заявки');

  await choose('К-1', 'Изменить');
  await dialog.getByLabelText('Комментарий').fill('Заправка');
  await inDialog('Сохранить').click();
  await expect.element(row('К-1')).toHaveTextContent('Заправка');
  expect(onError.mock.lastCall?.[0]).toBe('Ошибка сохранения заявки');

  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await choose('К-1', 'Удалить');
  await expect.element(row('К-1')).not.toBeInTheDocument();
  expect(localStorage.getItem(key)).toBe('[]');
});

test('a file that could be a page of the portal is saved, and a lost one is named', async () => {
  await openDesk('accounting_expenses');
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {});
  await press('РС-142', 'счёт порта.pdf');
  await expect.poll(() => open.mock.calls.length).toBe(1);
  await press('А-1182', 'счёт.html');
  await expect.poll(() => save.mock.calls.length).toBe(1);
  expect(open).toHaveBeenCalledTimes(1);
  await press('ПП-77', 'договор фрахта.pdf');
  await expect.poll(() => onError.mock.lastCall?.[0]).toBe('Файл не найден в хранилище');
});

test('an ordered act is marked and deleted in place; the filters of the expenses wait meanwhile', async () => {
  const { rerender } = await openDesk('accounting_expenses');
  await page.getByRole('button', { name: 'Статья: Все' }).click();
  await page.getByRole('menuitemradio', { name: 'Командировка' }).click();
  await expect.element(page.getByRole('heading', { name: 'согласованные заявки (1)' })).toBeVisible();

  await rerender(<Console mode="accounting_sverki" />);
  const acts = page.getByRole('table', { name: /^Акты сверок/ }).getByRole('row');
  const act = acts.filter({ hasText: 'parcels@client.example' });
  await expect.element(act).toHaveTextContent('Ожидает формирования');
  const requests = vi.spyOn(window, 'fetch');
  await act.getByRole('button', { name: 'Сформировано' }).click();
  await expect.element(act).toHaveTextContent('Отправлена в ЭДО');
  await expect.element(act.getByRole('button', { name: 'Сформировано' })).not.toBeInTheDocument();
  expect(requests).toHaveBeenCalledTimes(1);

  vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  await act.getByRole('button', { name: 'Удалить' }).click();
  expect(requests).toHaveBeenCalledTimes(1);
  useBackend({ failing: ['/api/admin-sverki'] });
  await act.getByRole('button', { name: 'Удалить' }).click();
  await expect.poll(() => onError.mock.lastCall?.[0]).toBe('Ошибка удаления заявки');
  useBackend({});
  await act.getByRole('button', { name: 'Удалить' }).click();
  await expect.element(act).not.toBeInTheDocument();

  await rerender(<Console mode="accounting_expenses" />);
  await expect.element(page.getByRole('heading', { name: 'согласованные заявки (1)' })).toBeVisible();
});

test('a correction that a failed list has hidden neither slips into the next one nor closes it', async () => {
  const copy = { id: 'x', createdAt: '2026-03-01T10:00', docNumber: 'К-1', categoryId: 'fuel', status: 'draft' };
  localStorage.setItem(expenseRequestsStorageKey('anna@quarn.example'), JSON.stringify([copy]));
  await openDesk();
  await expect.element(row('Рации')).toBeVisible();
  const decision = later();
  const correction = later();
  const { fetch } = window;
  let isListLost = false;
  const requests = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    if (String(input) !== PATH) return fetch(input, init);
    if (init?.method === 'PATCH') await decision.answer;
    if (init?.method === 'PUT') await correction.answer;
    return init?.method === 'GET' && isListLost ? new Response('', { status: 503 }) : fetch(input, init);
  });
  const sent = (method: string) =>
    requests.mock.calls.filter(([input, init]) => input === PATH && init?.method === method);
  await press('Рации', 'Согласовать');
  await choose('КМТП-5120', 'Изменить');
  await inDialog('Сохранить').click();
  // It would be lost with the success.
  await expect.element(dialog.getByLabelText('Комментарий')).toBeDisabled();
  await expect.poll(() => sent('PUT')).toHaveLength(1);
  isListLost = true;
  decision.arrive();
  await expect.element(dialog).not.toBeInTheDocument();

  await choose('К-1', 'Изменить');
  await expect.element(dialog.getByLabelText('№ документа')).toHaveValue('К-1');
  await dialog.getByLabelText('Комментарий').fill('Заправка');
  correction.arrive();
  await expect.poll(() => sent('GET')).toHaveLength(3);
  await expect.element(dialog.getByLabelText('Комментарий')).toHaveValue('Заправка');
});

test('a correction waits for the categories of its transport, and a look at another one changes nothing', async () => {
  await openDesk();
  await choose('А-1182', 'Изменить');
  const category = dialog.getByLabelText('Статья расхода');
  await expect.element(category).toHaveDisplayValue('Шины и ремонт');
  for (const [transport, article] of [
    ['Паром', 'Портовые сборы'],
    ['Авто', 'Шины и ремонт'],
  ] as const) {
    const arrive = holdAnswers('/api/expense-request-categories');
    await dialog.getByLabelText('Тип ТС').selectOptions(transport);
    await expect.element(inDialog('Сохранить')).toBeDisabled();
    arrive();
    await expect.element(category).toHaveDisplayValue(article);
    await expect.element(inDialog('Сохранить')).toBeEnabled();
  }
});

test('the reason of a refusal waits while the list is not there', async () => {
  await openDesk();
  await expect.element(row('Рации')).toBeVisible();
  useBackend({ failing: [PATH] });
  const arrive = holdAnswers(PATH);
  await press('Рации', 'Согласовать');
  await press('КМТП-5120', 'Отказать');
  await userEvent.keyboard('Нет договора');
  arrive();
  await expect.element(dialog).not.toBeInTheDocument();
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(dialog.getByLabelText('Причина отказа')).toHaveValue('Нет договора');
});
