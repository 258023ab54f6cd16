/*
 * Checks the loading and action hooks in rendered components, with promises that are mostly
 * settled by hand so that the states in between can be seen. The first tests change the inputs of
 * useLatestLoad and look at which data and errors survive. The next ones watch useAction with jobs
 * that fail or succeed. The last two join both hooks through a data name: an action ends, the
 * views of that name load again, and the tests check when the action becomes free.
 */
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { later } from '@/testing/later';
import { useLatestLoad } from './latest';
import { useAction } from './useAction';

interface Props {
  login?: string;
  page?: number;
}

interface PendingRequest {
  resolve: (answer: string) => void;
  reject: (failure: Error) => void;
}

/** A paged list of a login, whose answers the test gives by hand. */
async function renderPagedList(initialProps: Props) {
  // Holds one entry per started load, in order of start, so an index tells which load is answered.
  const requests: PendingRequest[] = [];
  const load = () => new Promise<string>((resolve, reject) => requests.push({ resolve, reject }));
  // The page is an input but not part of the subject, so data stays while another page loads and
  // goes when the login changes. An empty login means no load.
  const hook = await renderHook(
    ({ login = '', page = 1 }: Props = {}) => useLatestLoad(login ? load : null, [login, page], [login]),
    { initialProps },
  );
  return { ...hook, requests };
}

test('a load keeps its data for the same subject only', async () => {
  const { result, rerender, requests } = await renderPagedList({ login: 'anna' });
  expect(result.current).toMatchObject({ data: null, loading: true });
  requests[0]?.resolve('Анна, 1');
  await expect.poll(() => result.current).toMatchObject({ data: 'Анна, 1', loading: false });

  await rerender({ login: 'anna', page: 2 });
  expect(result.current).toMatchObject({ data: 'Анна, 1', loading: true });
  requests[1]?.reject(new Error('Нет связи'));
  // A failure of the same subject keeps the old data beside the error.
  await expect.poll(() => result.current).toMatchObject({ data: 'Анна, 1', error: 'Нет связи', loading: false });

  result.current.reload();
  await expect.poll(() => result.current).toMatchObject({ error: null, loading: true });
  await rerender({ login: 'boris' });
  expect(result.current).toMatchObject({ data: null, error: null, loading: true });
  // Index 3, because page 1, page 2 and the reload took 0 to 2.
  requests[3]?.reject(new Error('Нет доступа'));
  await expect.poll(() => result.current).toMatchObject({ data: null, error: 'Нет доступа', loading: false });

  // Without a login there is no load, so the hook is idle and hides the last failure.
  await rerender({});
  expect(result.current).toMatchObject({ data: null, error: null, loading: false });
});

test.each([
  ['an answer', (request?: PendingRequest) => request?.resolve('Анна, 2')],
  ['a failure', (request?: PendingRequest) => request?.reject(new Error('Нет связи'))],
])('%s that comes late changes nothing', async (_what, comeLate) => {
  const { result, rerender, requests } = await renderPagedList({ login: 'anna' });
  requests[0]?.resolve('Анна, 1');
  await expect.poll(() => result.current.loading).toBe(false);
  const first = { login: 'anna', page: 1 };
  await rerender({ ...first, page: 2 });
  // Going back to page 1 starts a third load; its inputs equal those of the first, but an answer
  // to page 2 must not end it.
  await rerender(first);
  comeLate(requests[1]);
  // Renders once more, so that a late answer taken by mistake would show.
  await rerender(first);
  expect(result.current).toMatchObject({ data: 'Анна, 1', loading: true });

  await rerender({ ...first, page: 3 });
  requests[3]?.resolve('Анна, 3');
  await expect.poll(() => result.current.loading).toBe(false);
  // Request 2 was replaced by page 3, whose answer is already shown and must stay.
  comeLate(requests[2]);
  await rerender({ ...first, page: 3 });
  expect(result.current).toMatchObject({ data: 'Анна, 3', error: null, loading: false });
});

test('an action runs alone, and tells why it failed', async () => {
  const { result } = await renderHook(() => useAction());
  // Replaced once the job starts, so the test decides when it fails.
  let refuse = (_reason: Error) => {};
  const job = vi.fn(
    () =>
      new Promise((_resolve, reject) => {
        refuse = reject;
      }),
  );
  // Both start from the same render, before busyKey can show the first, so the lock must not
  // depend on a new render.
  const runs = [result.current.run('first', job), result.current.run('second', job)];
  await expect.poll(() => result.current.busyKey).toBe('first');
  refuse(new Error('Уже согласовано'));
  // The first is false because its job failed, the second because it was turned away: the job ran
  // once.
  expect(await Promise.all(runs)).toEqual([false, false]);
  expect(job).toHaveBeenCalledTimes(1);
  await expect.poll(() => result.current).toMatchObject({ busyKey: null, error: 'Уже согласовано' });
  expect(await result.current.run('second', () => Promise.resolve())).toBe(true);
  await expect.poll(() => result.current.error).toBeNull();
});

test('a screen with one line for all errors is told them', async () => {
  const report = vi.fn();
  const { result } = await renderHook(() => useAction(report));
  // The error has no text of its own, so the fallback is expected.
  await result.current.run('import', () => Promise.reject(new Error('')), 'Не удалось загрузить файл');
  expect(report).toHaveBeenCalledExactlyOnceWith('Не удалось загрузить файл');
  expect(result.current.error).toBeNull();
});

test('what does harm when it is done twice can be done again once its views know what has become of it', async () => {
  const { answer, arrive } = later<string>();
  // The first load answers at once; later ones share a promise that stays open until arrive is
  // called.
  const load = vi.fn(() => answer).mockResolvedValueOnce('90 дней к выплате');
  const view = await renderHook(() => useLatestLoad(load, [], undefined, 'payouts'));
  await expect.poll(() => view.result.current.data).toBe('90 дней к выплате');
  const { result } = await renderHook(() => useAction());
  const press = () => result.current.run('pay', () => Promise.reject(new TypeError('Failed to fetch')), '', 'payouts');
  const run = press();
  // A lost connection leaves open whether the payment was made, and the text says so.
  await expect.poll(() => result.current.error).toBe('Ответ не получен. Проверьте, выполнено ли действие.');
  // The error already shows, yet the views are still loading, so a second press is refused.
  expect(await press()).toBe(false);
  expect(result.current.busyKey).toBe('pay');
  arrive('Выплачено');
  // Fresh data ends the wait but does not turn the failed job into a success.
  expect(await run).toBe(false);
  expect(view.result.current.data).toBe('Выплачено');
  await expect.poll(() => result.current.busyKey).toBeNull();

  // Neither a view that has been left nor one that cannot load keeps anybody waiting.
  const other = await renderHook(() => useLatestLoad(() => new Promise(() => {}), [], undefined, 'payouts'));
  // Makes the first view's next reload fail; the other view never gets an answer, and only its
  // unmounting ends the wait for it.
  load.mockRejectedValueOnce(new Error('Нет связи'));
  const next = press();
  await expect.poll(() => result.current.error).not.toBeNull();
  await other.unmount();
  expect(await next).toBe(false);
});

test('a form that its success has emptied is free while the views load, what is still on offer is not', async () => {
  const { answer, arrive } = later<string>();
  const load = vi.fn(() => answer).mockResolvedValueOnce('Нет платежей');
  const view = await renderHook(() => useLatestLoad(load, [], undefined, 'payments'));
  await expect.poll(() => view.result.current.data).toBe('Нет платежей');
  const { result } = await renderHook(() => useAction());
  const job = vi.fn(() => Promise.resolve());
  // Without the last argument the run ends while the view is still loading, as the next check
  // shows.
  expect(await result.current.run('add', job, '', 'payments')).toBe(true);
  await expect.poll(() => [result.current.busyKey, view.result.current.loading]).toEqual([null, true]);

  // With "shown" a successful run stays busy until the views have loaded, so the repeated press
  // below is refused.
  const payout = result.current.run('pay', job, '', 'payments', 'shown');
  await expect.poll(() => job.mock.calls.length).toBe(2);
  expect(await result.current.run('pay', job, '', 'payments', 'shown')).toBe(false);
  arrive('Платёж');
  expect(await payout).toBe(true);
  expect(view.result.current.data).toBe('Платёж');
  // One call came from "add" and one from the first "pay"; the refused press made none.
  expect(job).toHaveBeenCalledTimes(2);
});
