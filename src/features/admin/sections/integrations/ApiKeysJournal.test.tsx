/*
 * Runs the journal of API keys in a browser against the sample back end. The first test reads
 * whole rows to check what each kind of key shows; the second changes the search while answers are
 * late or failing, and checks that rows of another search do not stay.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { ApiKeysJournal } from './ApiKeysJournal';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.manager.login);
const key = (name: string) => page.getByRole('row').filter({ hasText: name });
const search = page.getByRole('searchbox');

afterEach(() => vi.restoreAllMocks());

test('the journal says whose a key is, what it opens and what became of it', async () => {
  const requests = vi.spyOn(window, 'fetch');
  await renderPart(<ApiKeysJournal adminToken={TOKEN} />);
  await expect.element(key('Учётная система')).toHaveTextContent('ИНН: все доступные');
  // Exactly one request at the start, for all statuses and at most 300 keys.
  expect(requests.mock.calls.map(([path]) => path)).toEqual(['/api/admin-user-api-keys?status=all&limit=300']);
  await expect.element(key('Учётная система')).toHaveTextContent('Отправки (только чтение)');
  // The end of the pattern matters: a key that is not revoked has no date after its status, while
  // a revoked one has.
  await expect.element(key('Склад')).toHaveTextContent(/ИНН ключа: 3906204178.*—Активен$/);
  await expect.element(key('Проба')).toHaveTextContent(/Отозван\d\d\.\d\d\.\d{4}, \d\d:\d\d$/);
  await page.getByLabelText('Статус ключа').selectOptions('Отключённые');
  await expect.element(key('Касса')).toHaveTextContent(/stock:read—Отключён$/);
  await expect.element(key('Проба')).not.toBeInTheDocument();
});

test('the last search counts, and a failure leaves no keys but the counts', async () => {
  await renderPart(<ApiKeysJournal adminToken={TOKEN} />);
  await expect.element(key('Склад')).toBeVisible();
  const { answer, arrive } = later<Response>();
  // Holds the next request only; those after it reach the back end.
  vi.spyOn(window, 'fetch').mockReturnValueOnce(answer);
  await search.fill('к');
  await search.fill('касса');
  await expect.element(key('Склад')).not.toBeInTheDocument();
  // The late answer arrives just before the search changes again. The keys of the new search must
  // still appear.
  arrive(Response.json({ keys: [{ id: 1, label: 'Опоздавший' }] }));
  await search.fill('parcels@');
  await expect.element(key('Обмен с постаматами')).toBeVisible();
  await expect.element(search).toHaveFocus();

  useBackend({ failing: ['/api/admin-user-api-keys'] });
  await search.fill('parcels@c');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не удалось загрузить журнал API-ключей');
  // Those of another search.
  expect(key('Обмен с постаматами').query()).toBeNull();
  // The counts outlast the failure, although the rows are gone. Label and number are read as one
  // text.
  await expect.element(page.getByText('Активных4')).toBeVisible();
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(key('Обмен с постаматами')).toBeVisible();
});
