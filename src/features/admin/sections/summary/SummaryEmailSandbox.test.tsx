/*
 * Drives the mailing section in a browser against a sample back end, finding the fields by their
 * visible labels. The tests follow a single letter from the choice of user and company through the
 * preview to the sending, and check what is remembered, refused or kept when loading fails. Two
 * helpers steer the back end: one holds an answer until the test lets it go, the other makes paths
 * fail.
 */
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { buildAdminSandboxAccount } from '../../sandboxAccount';
import { saveLastSummarySend, summaryLastSendKey } from './lastSummarySend';
import { SummaryMailingSection } from './SummaryMailingSection';

const { login, password } = SAMPLE_LOGINS.admin;
const ACCOUNT = buildAdminSandboxAccount(login, password);
/**
 * The two callbacks are mocks that no test looks at. Only the test without a password passes
 * another account.
 */
const open = (account = ACCOUNT) =>
  renderPart(<SummaryMailingSection activeAccount={account} carryOn={vi.fn()} onBack={vi.fn()} />);

/**
 * Without exact, a name would also match a button that merely contains it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * A pattern for the beginning, since the label goes on with a count once the directory is loaded.
 * These locators search the page at each use, so they can be made before anything is rendered.
 */
const user = page.getByLabelText(/^Пользователь/);
const company = page.getByLabelText(/^Контрагент/);
const from = page.getByLabelText('С', { exact: true });
const letter = page.getByTitle('Предпросмотр письма');

test('a letter is sent only as it was looked at, and remembered', async () => {
  await open();
  // Typed in capitals, while the address chosen below is in small letters: the search has to
  // ignore case.
  await page.getByLabelText('Поиск по email или компании').fill('HOLDING');
  await expect.element(page.getByText('Найдено: 3')).toBeVisible();
  await user.selectOptions('several@holding.example (ООО «Янтарный берег»)');
  // Nobody has touched the company field yet, so choosing the user must have filled it.
  await expect.element(company).toHaveValue('3906204178');
  await expect.element(button('Отправить')).toBeDisabled();
  await button('Предпросмотр').click();
  await expect.element(letter).toHaveAttribute('sandbox', '');
  // A new period makes the previewed letter a different one. It has to vanish at once, as query
  // does not wait, and sending has to be locked again.
  await from.fill('2026-03-02');
  expect(letter.query()).toBeNull();
  await expect.element(button('Отправить')).toBeDisabled();

  // An answer for what is no longer chosen counts for nothing.
  const arrive = holdAnswers('/api/invoices');
  // This preview stays unanswered while the company is changed, so its answer arrives for a choice
  // that no longer stands.
  await button('Предпросмотр').click();
  await company.selectOptions('ООО «Балтийская мебель» · 3907128530');
  arrive();
  // Loading the directory takes another trip to the back end. That gives the late answer time to
  // be handled before the test checks that no letter came of it.
  await button('Обновить справочники').click();
  await expect.element(user).toBeEnabled();
  expect(letter.query()).toBeNull();

  await button('Предпросмотр').click();
  await button('Отправить').click();
  await expect.element(page.getByText('Письмо отправлено на several@holding.example')).toBeVisible();
  // Saved under the login as it is and read with the login in capitals, so the key must not depend
  // on case.
  const stored = localStorage.getItem(summaryLastSendKey(login.toUpperCase()));
  expect(stored).toContain('3907128530');
  expect(stored).not.toContain('password');
});

test('a user who wants no letters gets none, and the refusal is red', async () => {
  await open();
  await user.selectOptions('vera@otdel.example (ООО «Янтарный берег»)');
  await button('Предпросмотр').click();
  await button('Отправить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Пользователь отключил это уведомление в профиле');
  // Only a letter that went out is remembered.
  expect(localStorage.getItem(summaryLastSendKey(login))).toBeNull();
});

test('what was sent last stands ready, but nobody who is gone', async () => {
  // The stored companyName is empty, so the name expected below has to come from the directory.
  const last = {
    targetLogin: 'Anna@otdel.example',
    inn: '3906204178',
    companyName: '',
    dateFrom: '2026-03-02',
    dateTo: '',
  };
  saveLastSummarySend(login, last);
  const section = await open();
  await expect.element(page.getByText('ООО «Янтарный берег» · 3906204178')).toBeInTheDocument();
  await expect.element(from).toHaveValue('2026-03-02');
  await section.unmount();

  // Only the user is gone. The field falls back to nothing chosen, while the stored period is
  // still taken over.
  saveLastSummarySend(login, { ...last, targetLogin: 'gone@otdel.example' });
  await open();
  await expect.element(user).toHaveValue('');
  await expect.element(button('Предпросмотр')).toBeDisabled();
  await expect.element(from).toHaveValue('2026-03-02');
});

test('without users nobody can be chosen, and without a password nothing is asked', async () => {
  useBackend({ failing: ['/api/'] });
  const section = await open();
  await expect.element(page.getByText('HTTP 503').first()).toBeVisible();
  await expect.element(user).toHaveTextContent('— выберите —');
  await section.unmount();
  // The back end still fails here, but the message expected is the one about missing credentials.
  await open({ ...ACCOUNT, password: '' });
  await expect.element(page.getByText('Нет данных для авторизации.')).toBeVisible();
});

test('the directory that cannot be loaded anew takes neither the company nor the letter', async () => {
  await open();
  await user.selectOptions('several@holding.example (ООО «Янтарный берег»)');
  await company.selectOptions('ООО «Балтийская мебель» · 3907128530');
  await button('Предпросмотр').click();
  await expect.element(letter).toBeInTheDocument();
  // The failure begins only after a letter was previewed, unlike in the test before, where nothing
  // ever loaded.
  useBackend({ failing: ['/api/'] });
  await button('Обновить справочники').click();
  await expect.element(page.getByText('HTTP 503').first()).toBeVisible();
  await expect.element(company).toHaveValue('3907128530');
  await expect.element(letter).toBeInTheDocument();
});

test('a refusal names its user when another one is chosen by then', async () => {
  await open();
  await user.selectOptions('vera@otdel.example (ООО «Янтарный берег»)');
  await button('Предпросмотр').click();
  await expect.element(letter).toBeInTheDocument();
  // The sending is held so that another user can be chosen before the refusal arrives. The message
  // must then begin with the user it was about.
  const answer = holdAnswers('/api/invoices');
  await button('Отправить').click();
  await user.selectOptions('several@holding.example (ООО «Янтарный берег»)');
  answer();
  await expect.element(page.getByRole('alert')).toHaveTextContent('vera@otdel.example: Пользователь отключил');
});
