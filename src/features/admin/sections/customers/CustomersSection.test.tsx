/*
 * Runs the customers section in a real browser page against the sample back end, from the search
 * field to the texts that appear. Customers supplies the users as a parent would, and the token it
 * gets decides the role. The tests steer the back end through useBackend, holdAnswers or a spy on
 * fetch, which lets them check failures and requests that overtake each other. Errors reach the
 * parent through onError, so many checks look at its last call.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { useAdminUsersData } from '../../users/useAdminUsersData';
import { CustomersSection } from './CustomersSection';

/**
 * Customers compares its token with this very value to decide on isSuperAdmin, so another token,
 * even of an administrator, would render the ordinary view.
 */
const SUPER = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const ORDINARY = issueConsoleToken(SAMPLE_LOGINS.manager.login);
const onError = vi.fn();
const onLogout = vi.fn();

/**
 * The users come from the real hook, not from a fixture, so a customer who was just registered can
 * turn up among them.
 */
function Customers({ token = SUPER }) {
  const { users, usersKnown, fetchUsers } = useAdminUsersData({ adminToken: token, enabled: false, onLogout, onError });
  return (
    <CustomersSection
      adminToken={token}
      isSuperAdmin={token === SUPER}
      users={users}
      usersKnown={usersKnown}
      onUsersRefresh={fetchUsers}
      onError={onError}
    />
  );
}

const button = (name: string | RegExp) => page.getByRole('button', { name });
const search = page.getByRole('searchbox');
/**
 * Looks inside the directory table alone, because the same customer may also have a row in the
 * table of candidates.
 */
const customer = (name: string) =>
  page.getByRole('table', { name: 'Заказчики' }).getByRole('row').filter({ hasText: name });

// The mock is shared by the whole module. A last call left over from an earlier test would satisfy
// a poll before anything has happened.
beforeEach(() => onError.mockClear());

test('a user is registered for a customer, or the refusal is reported', async () => {
  await renderPart(<Customers token={ORDINARY} />);
  await search.fill('Азимут-Снаб');
  await button('Зарегистрировать АО «Азимут-Снаб»').click();
  await expect.element(customer('Азимут-Снаб')).toHaveTextContent('В списке пользователей');
  // The search has to leave one button that matches the pattern, since a click on several matches
  // fails.
  await search.fill('Берег Снаб');
  await button(/^Зарегистрировать/).click();
  await expect.poll(() => onError.mock.lastCall).toEqual(['Некорректный email']);
  // The three checks from here on belong to the role: an ordinary token gets no refresh from 1С,
  // no export and no batch.
  expect(button('Обновить из 1С').query()).toBeNull();
  expect(button('Выгрузить заказчиков в CSV').query()).toBeNull();
  expect(button('Авто-режим: запустить партию').query()).toBeNull();
});

test('a batch registers candidates, and its result stays while others are looked at', async () => {
  await renderPart(<Customers />);
  await page.getByLabelText('Размер партии авто-регистрации').selectOptions('Партия: 10');
  // The question is declined first, which must leave no result behind; the same spy then agrees.
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await button('Авто-режим: запустить партию').click();
  expect(question).toHaveBeenCalledWith('Зарегистрировать заказчиков (10) и отправить им пароли на почту?');
  expect(page.getByText(/^Результат партии/).query()).toBeNull();
  question.mockReturnValue(true);
  await button('Авто-режим: запустить партию').click();
  // Ten created with one failed letter: a user counts as created even when the mail with the
  // password could not be sent.
  const result = page.getByText(/^Результат партии: обработано 10, создано 10, .* ошибок email 1,/);
  await expect.element(result).toBeVisible();
  // This customer already has a user, so the search empties the candidates while the directory
  // still finds the row.
  await search.fill('Рыбный причал');
  await expect.element(page.getByText('Кандидатов нет.')).toBeVisible();
  await expect.element(customer('Рыбный причал')).toHaveTextContent('В списке пользователей');
  await expect.element(result).toBeVisible();
  // A batch takes whoever is next, not whoever was found.
  await search.fill('снаб');
  // Waiting for the rows matters: without candidates the button would be missing anyway, and the
  // next check would prove nothing about the search.
  await expect.element(page.getByRole('table', { name: 'Кандидаты' })).toBeVisible();
  expect(button('Авто-режим: запустить партию').query()).toBeNull();
});

test('as long as the users are not known, nobody is offered to be registered', async () => {
  // With the users failing, usersKnown stays false. The customer's row is awaited first, so that
  // the missing button is not just a list that has not arrived.
  useBackend({ failing: ['/api/admin-users'] });
  await renderPart(<Customers />);
  await search.fill('Азимут-Снаб');
  await expect.element(customer('Азимут-Снаб')).toBeVisible();
  await expect.poll(() => onError.mock.lastCall).toEqual(['Ошибка загрузки']);
  expect(button(/^Зарегистрировать/).query()).toBeNull();
});

test('somebody who is being registered cannot be registered again after another search', async () => {
  await renderPart(<Customers token={ORDINARY} />);
  await search.fill('Азимут-Снаб');
  const register = button('Зарегистрировать АО «Азимут-Снаб»');
  await expect.element(register).toBeVisible();
  // Keeps the answer to the registration back until answer() is called, so the request is still
  // under way during both searches.
  const answer = holdAnswers('admin-register-user');
  await register.click();
  await search.fill('Рыбный причал');
  // The button has to be gone before the second search; otherwise the check below could still see
  // the old row and not a newly drawn one.
  await expect.poll(() => register.query()).toBeNull();
  await search.fill('Азимут-Снаб');
  await expect.element(register).toBeDisabled();
  answer();
  await expect.element(customer('Азимут-Снаб')).toHaveTextContent('В списке пользователей');
});

test('a test run tells the answer and leaves the list alone, also when it is refused', async () => {
  await renderPart(<Customers />);
  await expect.element(page.getByText('Записей: 240')).toBeVisible();
  // Installed after the first load and without a replacement, so requests still go through. The
  // two calls expected at the end are the two test runs, which shows that the list was not fetched
  // again.
  const requests = vi.spyOn(window, 'fetch');
  await button('Тест Getcustomers').click();
  await expect.element(page.getByText('Getcustomers (dry-run): 240 записей, кэш не изменён')).toBeVisible();
  useBackend({ failing: ['/api/admin-refresh'] });
  await button('Тест Getcustomers').click();
  await expect.element(page.getByText('Не удалось выполнить Getcustomers')).toBeVisible();
  expect(document.body.textContent).toContain('HTTP 503');
  expect(document.body.textContent).toContain(`-H "Authorization: Bearer <adminToken>"`);
  expect(document.body.textContent).toContain(`-d '{"dryRun":true}'`);
  expect(requests).toHaveBeenCalledTimes(2);
});

test('candidates that could not be loaded are not taken for none', async () => {
  // Response.json answers with status 200, so the refusal is visible in the body alone. A new
  // response is made for each call because a body can be read only once.
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ error: 'Справочник занят' }));
  await renderPart(<Customers />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Справочник занят');
  expect(page.getByText('Кандидатов нет.').query()).toBeNull();
  await expect.poll(() => onError.mock.lastCall).toEqual(['Справочник занят']);
  await expect.element(page.getByText('Auto-mode: —')).toBeVisible();
  // Brings the real fetch back, so that the retry can succeed.
  vi.restoreAllMocks();
  await button('Повторить').click();
  await expect.element(page.getByRole('table', { name: 'Кандидаты' })).toBeVisible();
});

test('a refusal is not wiped away by another customer who was registered after it', async () => {
  await renderPart(<Customers token={ORDINARY} />);
  await search.fill('снаб');
  const register = button('Зарегистрировать АО «Азимут-Снаб»');
  await expect.element(register).toBeVisible();
  const answer = holdAnswers('admin-register-user');
  await register.click();
  // Later requests match no held name and are answered at once, while the first registration goes
  // on waiting. That lets the refusal of the second customer arrive before the success of the
  // first.
  holdAnswers('nothing');
  await button(/^Зарегистрировать .*Берег Снаб/).click();
  await expect.poll(() => onError.mock.lastCall).toEqual(['Некорректный email']);
  answer();
  await expect.element(customer('Азимут-Снаб')).toHaveTextContent('В списке пользователей');
  // Clearing the error on success would have been a later call of onError and would show up here.
  expect(onError.mock.lastCall).toEqual(['Некорректный email']);
});
