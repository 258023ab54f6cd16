/*
 * Drives the proxy sandbox in a browser: picks a method and an example, sends it, and compares the
 * body of the request with the expected one. The body on screen must keep its {{PASSWORD}}
 * placeholder while the request carries the real password. Requests are watched through a spy that
 * still lets them go out.
 */
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { buildAdminSandboxAccount } from '../../sandboxAccount';
import { ProxySandboxSection } from './ProxySandboxSection';

const { login, password } = SAMPLE_LOGINS.admin;
const CREDENTIALS = { login, password };

afterEach(() => void vi.restoreAllMocks());

test.each([
  [
    '/api/invoices',
    'Период и ИНН',
    { dateFrom: '2026-01-01', dateTo: '2026-01-31', inn: '{{INN}}', serviceMode: false, isRegisteredUser: true },
  ],
  ['/api/getcustomers', 'Прямой запрос 1С (учётка Trimo)', { isRegisteredUser: false }],
  [
    '/api/customer-balances',
    'Несколько компаний',
    { isRegisteredUser: true, inns: ['{{INN}}'], namesByInn: { '{{INN}}': 'Компания', isRegisteredUser: true } },
  ],
])('%s, "%s": goes out with the administrator\'s password, which is not shown', async (path, example, fields) => {
  const requests = vi.spyOn(window, 'fetch');
  await renderPart(<ProxySandboxSection activeAccount={buildAdminSandboxAccount(login, password)} onBack={vi.fn()} />);
  const method = page.getByLabelText('Метод', { exact: true });
  await page.getByRole('textbox', { name: 'Body' }).fill('{}');
  // The detour by another method makes the next choice a real change for /api/invoices too, which
  // is selected from the start.
  await method.selectOptions('/api/getcustomer');
  await method.selectOptions(path);
  await page.getByLabelText('Пример').selectOptions(example);
  await expect
    .element(page.getByRole('textbox', { name: 'Body' }))
    .toHaveValue(expect.stringContaining('{{PASSWORD}}'));
  await page.getByRole('button', { name: 'Send' }).click();
  // Waits for the status and the time taken, so that the request has been made before the spy is
  // read.
  await expect.element(page.getByText(/^\d{3} · \d+ мс$/)).toBeVisible();
  const [address, init] = requests.mock.lastCall ?? [];
  expect(String(address)).toMatch(new RegExp(`${path}$`));
  expect(JSON.parse(String(init?.body))).toEqual({ ...CREDENTIALS, ...fields });
});
