import type { ReactNode } from 'react';
import { SWRConfig } from 'swr';
import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { useCachedRows } from './useCachedList';

const wrapper = ({ children }: { children: ReactNode }) => (
  <SWRConfig value={{ provider: () => new Map() }}>{children}</SWRConfig>
);

interface Props {
  month?: string;
  live?: boolean;
}

/** A list whose answers the test gives by hand, newest request last. */
async function renderList(initialProps: Props) {
  const requests: { resolve: (rows: string[]) => void; reject: (failure: Error) => void }[] = [];
  const load = () => new Promise<string[]>((resolve, reject) => requests.push({ resolve, reject }));
  const hook = await renderHook(
    ({ month, live }: Props = {}) => {
      const key = month ? ['test', month] : null;
      // A second place that shows the same list causes no further request.
      useCachedRows(key, load, live);
      return useCachedRows(key, load, live);
    },
    { initialProps, wrapper },
  );
  return { ...hook, requests };
}

afterEach(() => vi.useRealTimers());

test('rows stay until the next key has an answer; without a key there are none', async () => {
  const { result, rerender, requests } = await renderList({ month: 'март' });
  expect(result.current).toMatchObject({ items: [], loading: true, error: null });
  requests[0]?.resolve(['a']);
  await expect.poll(() => result.current).toMatchObject({ items: ['a'], loading: false });

  await rerender({ month: 'апрель' });
  expect(result.current).toMatchObject({ items: ['a'], loading: true });
  requests[1]?.reject(new Error('Ошибка сервера. Попробуйте позже.'));
  await expect.poll(() => result.current.error).toBe('Ошибка сервера. Попробуйте позже.');
  expect(result.current).toMatchObject({ items: ['a'], loading: false });

  await rerender({});
  expect(result.current).toMatchObject({ items: [], loading: false, error: null });
});

test('a live list is asked for again every minute, also after a failure; others are not', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const { result, rerender, requests } = await renderList({ month: 'март', live: true });
  requests[0]?.resolve(['a']);
  await expect.poll(() => result.current.items).toEqual(['a']);

  vi.advanceTimersByTime(60_000);
  expect(requests).toHaveLength(2);
  requests[1]?.reject(new Error('Нет связи с сервером.'));
  await expect.poll(() => result.current.error).toBe('Нет связи с сервером.');

  vi.advanceTimersByTime(60_000);
  expect(requests).toHaveLength(3);
  requests[2]?.resolve(['b']);
  await expect.poll(() => result.current).toMatchObject({ items: ['b'], error: null });

  await rerender({ month: 'март', live: false });
  vi.advanceTimersByTime(180_000);
  expect(requests).toHaveLength(3);
});
