/*
 * Runs the hook with three tokens in turn, each with an answer that the test releases by hand, so
 * that a newer load can end before an older one.
 */
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { later } from '@/testing/later';
import { useAdminUsersData } from './useAdminUsersData';

test('of two loads the later one counts, and only the token in use ends the session', async () => {
  const answers = new Map(['first', 'second', 'third'].map((token) => [`Bearer ${token}`, later<Response>()]));
  // The answer is picked by the token in the header; other paths, such as the customer names, get
  // an empty object at once.
  vi.spyOn(window, 'fetch').mockImplementation(async (path, init) => {
    const answer = answers.get(new Headers(init?.headers).get('authorization') ?? '');
    return path === '/api/admin-users' && answer ? answer.answer : Response.json({});
  });
  const arrive = (token: string, status: number, login = '') =>
    answers.get(`Bearer ${token}`)?.arrive(Response.json({ users: [{ id: 1, login }] }, { status }));
  const onLogout = vi.fn();
  const { result, rerender } = await renderHook((adminToken: string = 'first') =>
    useAdminUsersData({ adminToken, onLogout, onError: () => {} }),
  );
  const logins = () => result.current.users.map(({ login }) => login);

  await rerender('second');
  arrive('second', 200, 'new');
  await expect.poll(logins).toEqual(['new']);
  // The load of `first` is no longer the latest, so its refusal is dropped unread.
  arrive('first', 401);
  await rerender('third');
  expect(onLogout).not.toHaveBeenCalled();
  arrive('third', 401);
  await expect.poll(() => onLogout.mock.lastCall).toEqual(['expired']);
  expect(logins()).toEqual(['new']);
});
