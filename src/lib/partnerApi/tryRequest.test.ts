import { expect, test } from 'vitest';
import { exampleBody, prepareRequest, requestSnippet, type TryRequest, tryAddress, withPassword } from './tryRequest';

const AUTH = { login: ' petrov ', password: 'secret', inn: '77', isRegisteredUser: true };
const REQUEST: TryRequest = { method: 'POST', path: '/api/x', query: [], headers: '', body: '', bearer: '' };

test('an example is filled in wherever a value is a placeholder, and marked at every depth', () => {
  const body = {
    login: '{{LOGIN}}',
    password: '{{PASSWORD}}',
    note: 'ИНН {{INN}}',
    inner: [{ isRegisteredUser: false }],
    names: { '{{INN}}': '{{INN}}' },
  };
  expect(JSON.parse(exampleBody({ id: '1', label: '', body }, AUTH))).toEqual({
    login: 'petrov',
    password: '{{PASSWORD}}',
    note: 'ИНН {{INN}}',
    inner: [{ isRegisteredUser: false }],
    names: { '{{INN}}': '77', isRegisteredUser: true },
    isRegisteredUser: true,
  });
});

test.each(['api/x', '//evil.test/x', 'https://evil.test', '\\\\evil.test'])(
  '"%s" cannot lead to another host',
  (path) => {
    const url = new URL(tryAddress('https://api.test', { path, query: [{ name: 'a', value: 'б', enabled: true }] }));
    expect([url.host, url.searchParams.get('a')]).toEqual(['api.test', 'б']);
  },
);

test('the password is in what is sent, and in nothing that is shown', () => {
  const request = {
    ...REQUEST,
    body: '{"password":"{{PASSWORD}}"}',
    headers: '{"x-password":"{{PASSWORD}}"}',
    bearer: 'key',
  };
  const sent = withPassword('', request, AUTH);
  expect([sent.init.headers['x-password'], sent.init.headers.Authorization]).toEqual(['secret', 'Bearer key']);
  expect(JSON.parse(sent.init.body ?? '')).toEqual({ password: 'secret' });
  const shown = requestSnippet(prepareRequest('', request));
  expect(shown).not.toMatch(/secret|key\b/);
  expect(shown).toContain('Bearer {{API_KEY}}');
});

test.each([
  [{ headers: '[1]' }, 'Вкладка «Заголовки»: невалидный JSON объекта'],
  [{ body: '{' }, 'Вкладка «Тело»: невалидный JSON'],
])('%o is not sent', (fields, message) => {
  expect(() => prepareRequest('', { ...REQUEST, ...fields })).toThrow(message);
});
