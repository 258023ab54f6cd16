/*
 * Checks the path of a trial API request: an example is filled in, its address is built, and the
 * request is prepared for display or completed with credentials for sending. The password and the
 * key belong only in what is sent.
 */
import { expect, test } from 'vitest';
import {
  exampleFields,
  prepareRequest,
  requestSnippet,
  requestToSend,
  type TryRequest,
  tryAddress,
} from './tryRequest';

/**
 * The blanks around the login are there to show that it is trimmed when filled in.
 */
const AUTH = { login: ' petrov ', password: 'secret', inn: '77', isRegisteredUser: true };
const REQUEST: TryRequest = { method: 'POST', path: '/api/x', query: [], headers: '', body: '', bearer: '' };

// Only a value that is a placeholder as a whole is replaced, so "ИНН {{INN}}" stays, as do keys.
// The password placeholder also stays in the example. An `isRegisteredUser` that is already there
// keeps its value, here false.
test('an example is filled in wherever a value is a placeholder, and marked at every depth', () => {
  const body = {
    login: '{{LOGIN}}',
    password: '{{PASSWORD}}',
    note: 'ИНН {{INN}}',
    inner: [{ isRegisteredUser: false }],
    names: { '{{INN}}': '{{INN}}' },
  };
  expect(JSON.parse(exampleFields({ id: '1', label: '', body }, AUTH).body)).toEqual({
    login: 'petrov',
    password: '{{PASSWORD}}',
    note: 'ИНН {{INN}}',
    inner: [{ isRegisteredUser: false }],
    names: { '{{INN}}': '77', isRegisteredUser: true },
    isRegisteredUser: true,
  });
});

// Whatever the path begins with, it ends up behind a single slash on the given host. A query
// already in the path stays ahead of the enabled parameters, as in "b=1&a=…", and disabled ones
// are dropped.
test.each([
  ['api/x', '/api/x?a=%D0%B1'],
  ['//evil.test/x?b=1', '/evil.test/x?b=1&a=%D0%B1'],
  ['@evil.test', '/@evil.test?a=%D0%B1'],
  ['https://evil.test', '/https://evil.test?a=%D0%B1'],
  ['/\t\\evil.test', '/evil.test?a=%D0%B1'],
])('"%s" cannot lead to another host', (path, address) => {
  const query = [
    { name: 'a', value: 'б', enabled: true },
    { name: 'off', value: '1', enabled: false },
  ];
  expect(tryAddress('https://api.test', { path, query })).toBe(`https://api.test${address}`);
});

test('the password is in what is sent, wherever it stands, and in nothing that is shown', () => {
  const request = {
    ...REQUEST,
    query: [{ name: 'p', value: '{{PASSWORD}}', enabled: true }],
    body: '{"password":"{{PASSWORD}}","inner":{"login":"{{LOGIN}}","isRegisteredUser":false}}',
    headers: '{"x-password":"{{PASSWORD}}"}',
    bearer: 'key',
  };
  const { url, init } = requestToSend('', request, AUTH);
  expect([url, init.headers['x-password'], init.headers.Authorization]).toEqual([
    '/api/x?p=secret',
    'secret',
    'Bearer key',
  ]);
  // The outer object gains the mark even though the inner one carries its own false.
  expect(JSON.parse(init.body ?? '')).toEqual({
    password: 'secret',
    inner: { login: 'petrov', isRegisteredUser: false },
    isRegisteredUser: true,
  });
  // The snippet comes from the prepared request, which is built without `AUTH`; the typed bearer
  // key must appear as a placeholder.
  const shown = requestSnippet(prepareRequest('', request));
  expect(shown).not.toMatch(/secret|key\b/);
  expect(shown).toContain('Bearer {{API_KEY}}');
});

// "[1]" is valid JSON but no object, so it cannot serve as headers.
test.each([
  [{ headers: '[1]' }, 'Вкладка «Заголовки»: невалидный JSON объекта'],
  [{ body: '{' }, 'Вкладка «Тело»: невалидный JSON'],
])('%o is not sent', (fields, message) => {
  expect(() => prepareRequest('', { ...REQUEST, ...fields })).toThrow(message);
});
