/*
 * Gives three sign-in lookups a network's HTML page in place of data and checks how each one
 * reports it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findInCargoList, findInCustomerList } from './customerLogin';
import { registeredLogin } from './signInClient';

afterEach(() => vi.unstubAllGlobals());

test('behind the start page of a network nobody is signed in, and no password is called wrong', async () => {
  // A Response made without options has status 200, so checking the status alone would let this
  // page through.
  vi.stubGlobal('fetch', async () => new Response('<!doctype html><title>Войдите в сеть</title>'));
  const unexplained = 'Не удалось выполнить запрос. Попробуйте позже.';
  expect(await registeredLogin({ email: 'anna', password: 'p' })).toEqual({ user: null, error: unexplained });
  expect(await findInCustomerList('anna', 'p')).toBeNull();
  await expect(findInCargoList('anna', 'p')).rejects.toThrow(unexplained);
});
