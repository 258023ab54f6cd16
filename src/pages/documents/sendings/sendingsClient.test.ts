/*
 * Runs the client's requests against a mocked `fetch`, so that the real code for headers, bodies
 * and error texts works and only the network is replaced. Each test sets an answer with `answer`,
 * calls the client and checks what comes back, what is thrown or what was sent. The tests share
 * the one mock and depend on its reset between them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  enqueuePlanDate,
  fetchPlanDateTasks,
  fetchSendingFerryMap,
  fetchSendingsEor,
  loadFerriesForSendings,
  resumePlanDateTask,
  saveSendingEor,
  saveSendingFerry,
} from './sendingsClient';

const send = vi.spyOn(globalThis, 'fetch');
// The reset also empties the recorded calls, so `send.mock.calls[0]` in the last test is that
// test's own first request.
afterEach(() => void send.mockReset());

/**
 * Builds a new Response for each call, because a body can be read only once and one mocked answer
 * often serves several requests.
 */
const answer = (status: number, body: unknown) => async () =>
  new Response(JSON.stringify(body), { status, headers: { 'content-type': 'application/json' } });
const auth = { login: 'anna', password: 'p', inn: ' 3906 ' };
const task = { cargo_number: '117001', target_date: '2026-03-05', state: 'error', updated_at: 't', last_error: '' };

test('a sending is shown also when its marks and ferries cannot be read', async () => {
  send.mockImplementation(answer(401, { error: 'Неверный логин' }));
  expect(await fetchSendingsEor(auth)).toBeNull();
  expect([await loadFerriesForSendings(), await fetchSendingFerryMap('anna', 'p')]).toEqual([[], {}]);
  // Marks outside `EOR_STATUSES` are dropped, and a value that is no array becomes an empty list
  // instead of failing the whole map.
  send.mockImplementation(answer(200, { map: { a: ['turnaround', 'unheard of'], b: null } }));
  expect(await fetchSendingsEor(auth)).toEqual({ a: ['turnaround'], b: [] });
});

test('a failed save says why', async () => {
  const eor = {
    login: 'a',
    password: 'p',
    inn: null,
    rowKey: 'r',
    statuses: [],
    sendingNumber: null,
    sendingDate: null,
  };
  const ferry = { login: 'a', password: 'p', rowKey: 'r', eta: null };
  // A ferry save replaces the text of a 401 with its own, while the other calls pass on the one
  // from the body.
  send.mockImplementation(answer(401, { error: 'Нет прав' }));
  await expect(saveSendingEor(eor)).rejects.toThrow('Нет прав');
  await expect(saveSendingFerry(ferry)).rejects.toThrow('Сохранение парома доступно только зарегистрированным');
  await expect(fetchPlanDateTasks(auth, ['1'])).rejects.toThrow('Нет прав');
  // With no `error` in the body, the ferry save falls back to the status and the queue to its
  // fixed text.
  send.mockImplementation(answer(409, {}));
  await expect(saveSendingFerry(ferry)).rejects.toThrow('HTTP 409');
  await expect(enqueuePlanDate('2026-03-05', ['1'], auth)).rejects.toThrow('Не удалось поставить дату в очередь');
});

test('a task of the queue is taken up again where the back end left it', async () => {
  send.mockImplementation(answer(200, { task: { ...task, state: 'pending' } }));
  expect(await resumePlanDateTask(auth, task)).toEqual({ ...task, state: 'pending' });
  const [, request] = send.mock.calls[0] ?? [];
  expect(JSON.parse(String(request?.body))).toEqual({
    action: 'resume',
    cargoNumber: '117001',
    date: '2026-03-05',
    updatedAt: 't',
  });
  expect(new Headers(request?.headers).get('x-inn')).toBe('3906');
  // A back end without a queue says nothing of tasks, which is not the same as none.
  expect((await enqueuePlanDate('2026-03-05', ['1'], auth)).tasks).toBeNull();
});
