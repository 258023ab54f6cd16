/*
 * Takes the request console through one long session with window.fetch replaced, so no request
 * leaves the page. The steps build on each other: a failed connection, a body that is not JSON,
 * then a long answer with an error status.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { ApiTryConsole } from './ApiTryConsole';

// Gives window.fetch back after the test.
afterEach(() => vi.restoreAllMocks());

/**
 * The names in braces stay visible in the body field; the real values take their place only in
 * what is sent.
 */
const LOGIN = { login: '{{LOGIN}}', password: '{{PASSWORD}}' };
const ITEM = {
  method: 'POST/GET',
  path: '/api/getcustomers',
  navLabel: 'Заказчики',
  examples: [
    { id: 'one', label: 'Один', body: { ...LOGIN, inn: '{{INN}}' } },
    { id: 'all', label: 'Все', body: LOGIN },
  ],
};
/**
 * The spaces around the login are there to be trimmed on sending.
 */
const AUTH = { login: ' two@client.example ', password: 'hidden-word', isRegisteredUser: true };

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('the password is sent and never seen; what cannot be read or sent is said in place of an answer', async () => {
  const fetch = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await renderPart(<ApiTryConsole item={ITEM} tryAuth={AUTH} autoTestPrefill />);
  await expect.element(page.getByText(/подставлены из текущей сессии/)).toBeVisible();
  const body = page.getByRole('textbox', { name: 'Body' });
  await expect.element(body).toHaveValue(expect.stringContaining('"inn": "{{INN}}"'));

  // Even a complete address counts as a path: it is put after the page's own origin, and it
  // outlives the change of example.
  await page.getByLabelText('Путь').fill('https://evil.test/x');
  await page.getByLabelText('Пример').selectOptions('Все');
  await expect.element(page.getByLabelText('URL')).toHaveValue(`${location.origin}/https://evil.test/x`);
  await button('Send').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Нет связи с сервером');
  const [address, init] = fetch.mock.lastCall ?? [];
  expect(address).toBe(`${location.origin}/https://evil.test/x`);
  expect(JSON.parse(String(init?.body))).toEqual({
    login: 'two@client.example',
    password: 'hidden-word',
    isRegisteredUser: true,
  });
  expect(document.body.innerHTML).not.toContain('hidden-word');

  await body.fill('{');
  await button('Send').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Вкладка «Тело»: невалидный JSON');
  // Still the one call from before: the broken body stopped the request before fetch was reached.
  expect(fetch).toHaveBeenCalledOnce();

  // A request without a body does not care what stands there.
  await page.getByLabelText('Метод запроса').selectOptions('GET');
  fetch.mockResolvedValue(new Response('x'.repeat(60_000), { status: 502 }));
  await button('Send').click();
  await expect.element(page.getByText(/^502 · \d+ мс$/)).toBeVisible();
  await expect.element(page.getByText('Показано начало ответа: 50000 из 60000 знаков.')).toBeVisible();
  // The "{" is still in the field, but a GET carries no body, so it is neither read nor sent.
  expect(fetch.mock.lastCall?.[1]?.body).toBeUndefined();
});
