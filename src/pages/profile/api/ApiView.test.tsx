/*
 * Takes the API view through the life of a key in a real browser with a fake backend: issuing,
 * trying, switching off and revoking. Besides the visible list, the tests watch over the full key,
 * which may be seen right after issuing and not again. They also cover typing during a pending
 * request, a declined revocation and a failed load.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAccount } from '@/testing/render';
import { ApiView } from './ApiView';

// Puts window.confirm back, so one test's replaced answer does not reach the next.
afterEach(() => vi.restoreAllMocks());

const openView = () =>
  renderPart(<ApiView title="API" account={sampleAccount('twoCompanies')} onBack={() => undefined} />);
/**
 * Exact makes a plain name match in full and not as a part of a longer one; for a pattern it
 * changes nothing.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
/**
 * The console's answer is told from other status regions by its duration in milliseconds.
 */
const answer = page.getByRole('status').filter({ hasText: /\d+ мс/ });
const key = (name: string) => page.getByRole('listitem').filter({ hasText: name });

test('a new key is shown once, opens what it was made for, and nothing once it is off', async () => {
  await openView();
  await page.getByLabelText('Название').fill('Касса');
  // The rights start out ticked, so this click takes 'Заявки' away; the 403 further down depends
  // on it.
  await page.getByRole('checkbox', { name: 'Заявки' }).click();
  // The companies start out unticked, so this one narrows the key to a single company.
  await page.getByRole('checkbox', { name: 'Балтийская мебель' }).click();
  await button('Выпустить ключ').click();
  await expect.element(key('Касса')).toHaveTextContent('Отправки (только чтение)Балтийская мебельЕщё не использован');

  // Anchored at both ends, so it finds the full key but not the list's short prefix, which ends in
  // an ellipsis.
  const fullKey = page.getByText(/^quarn_\w{32}$/);
  await expect.element(fullKey).toBeVisible();
  await button(/v1\/cargo/).click();
  await button('Send').click();
  await expect.element(answer).toHaveTextContent(/^200.*ООО «Балтийская мебель»/);
  // The account has a second company, whose cargo must not come back for a key limited to the
  // first.
  expect(answer.element().textContent).not.toContain('Янтарный берег');
  // The sample request keeps a placeholder where the key would stand.
  await expect.element(page.getByText('Authorization: Bearer {{API_KEY}}')).toBeVisible();

  await button(/v1\/orders/).click();
  await button('Send').click();
  // The key itself is valid here and lacks the right, hence 403; after the switch-off below the
  // same request gives 401.
  await expect.element(answer).toHaveTextContent(/^403.*нет права orders:read/);
  await page.getByRole('switch', { name: 'Ключ Касса включён' }).click();
  await expect.element(page.getByRole('switch', { name: 'Ключ Касса включён' })).not.toBeChecked();
  await button('Send').click();
  await expect.element(answer).toHaveTextContent(/^401/);

  // Answers the question in advance, as a real dialog would hold up the test.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await key('Склад').getByRole('button', { name: 'Отозвать' }).click();
  await expect.element(key('Склад')).not.toBeInTheDocument();
  // Revoking another key leaves the new one on display; it goes when its own key is revoked.
  await expect.element(fullKey).toBeVisible();
  await key('Касса').getByRole('button', { name: 'Отозвать' }).click();
  await expect.element(key('Касса')).not.toBeInTheDocument();
  expect(fullKey.query()).toBeNull();
});

test('nobody can ask for a key again', async () => {
  const view = await openView();
  await page.getByLabelText('Название').fill('Касса');
  await button('Выпустить ключ').click();
  const fullKey = page.getByText(/^quarn_\w{32}$/);
  await expect.element(fullKey).toBeVisible();
  // Remembered before unmounting, to search the reopened page for exactly this text.
  const text = fullKey.element().textContent;
  await view.unmount();
  await openView();
  // Waits for the list to load, since the check below would pass trivially on a page still empty.
  await expect.element(key('Касса')).toBeVisible();
  expect(document.body.textContent).not.toContain(text);
});

test('the name of the next key may be begun while the first is being issued', async () => {
  await openView();
  // The first load must be over before answers are held back, or it would be held as well.
  await expect.element(key('Склад')).toBeVisible();
  const name = page.getByLabelText('Название');
  await name.fill('Касса');
  const answerNow = holdAnswers('my-api-keys');
  await button('Выпустить ключ').click();
  await expect.element(button('Выпускаем…')).toBeVisible();
  // Edits the draft while the first request is still pending, after the button has shown that it
  // is.
  await name.fill('Сайт');
  answerNow();
  await expect.element(key('Касса')).toBeVisible();
  // The first key is in the list by now, and its success has not cleared the newer name.
  await expect.element(name).toHaveValue('Сайт');
});

test('a key is revoked after a question, and without an answer nothing is said about the keys', async () => {
  // Starts with a refusal: the key has to survive it, and the same spy agrees on the second try.
  const confirm = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const view = await openView();
  await key('Склад').getByRole('button', { name: 'Отозвать' }).click();
  expect(confirm).toHaveBeenCalledWith('Отозвать этот ключ? Запросы с ним перестанут работать.');
  await expect.element(key('Склад')).toBeVisible();
  confirm.mockReturnValue(true);
  await key('Склад').getByRole('button', { name: 'Отозвать' }).click();
  await expect.element(key('Склад')).not.toBeInTheDocument();

  await view.unmount();
  // Both requests fail, and each has to report on its own.
  useBackend({ failing: ['/api/my-api-keys', '/api/companies'] });
  await openView();
  await expect.element(page.getByRole('alert').filter({ hasText: 'Не удалось загрузить ключи' })).toBeVisible();
  await expect.element(page.getByRole('alert').filter({ hasText: 'Не удалось загрузить компании' })).toBeVisible();
  // An empty list would be a false statement here, as the keys are unknown rather than absent.
  await expect.element(page.getByText('Ключей пока нет')).not.toBeInTheDocument();
});
