/*
 * Browser tests that drive the whole AdminPage through its users section, with a back end that can
 * be told to fail or to answer late. openUser brings a test to the point where a user's editor is
 * open; from there it works as a person would, by names and roles on the screen. Much of it is
 * about order in time: holdAnswers keeps answers back until the function it returned is called, so
 * another user can be opened in between. Holds and spies therefore have to be in place before the
 * press that sends the request.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { AdminPage } from '../../AdminPage';
import type { AdminUser } from '../../users/usersApi';

/**
 * Exact, because a name otherwise matches as a part of a longer one, and a short name such as
 * 'Счета' could then hit several buttons.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const row = (name: string) => button(`Права пользователя ${name}@otdel.example`);
const editorOf = (name: string) => page.getByRole('region', { name: `Редактор пользователя ${name}@otdel.example` });
/**
 * These locators look the element up anew at each use, so they can be shared by tests that render
 * different pages.
 */
const failure = page.getByRole('alert');
const loading = page.getByText('Загрузка...');
const byMail = page.getByRole('checkbox', { name: 'Новый пароль отправить на почту' });

// Several tests replace window.fetch; left in place, the replacement would also answer the tests
// after them.
afterEach(() => vi.restoreAllMocks());

async function openUser(name: string, login: string = SAMPLE_LOGINS.admin.login) {
  history.replaceState(null, '', '?admin=users');
  const session = { adminToken: issueConsoleToken(login), sandboxSession: null };
  await renderPart(<AdminPage {...session} onBack={vi.fn()} onLogout={vi.fn()} />);
  await expect.element(page.getByText('Выбрать:')).toBeVisible();
  await page.getByPlaceholder('Логин, ИНН').fill('@otdel');
  await row(name).click();
  await expect.element(editorOf(name)).toBeVisible();
}

test('a right is given after a look at what changes, and the keyboard goes on from the user', async () => {
  await openUser('anna');
  await expect.element(page.getByText('Изменений нет')).toBeVisible();
  await button('Счета').click();
  // The review shows old and new state: the right was off when the editor opened, and one press
  // turns it on.
  await expect.element(page.getByText('Права: Счета: выкл -> вкл')).toBeVisible();
  // Without customers this right can't be saved. The refusal leaves the editor open with the draft
  // in it, so the next save needs only a customer added.
  await button('Очистить').click();
  await button('Сохранить').click();
  await expect.element(failure).toHaveTextContent('Конфликт: нет заказчиков');
  await button('Выбрать заказчика').click();
  await page.getByRole('dialog').getByText('Янтарный берег').click();
  // The customer dialog has to be gone before the save button below it can be pressed.
  await userEvent.keyboard('{Escape}');
  await button('Сохранить').click();
  // The editor closes by itself only after the save has succeeded; its closing hands the focus to
  // Anna's row.
  await expect.poll(() => editorOf('anna').query()).toBeNull();
  await expect.element(row('anna')).toHaveFocus();

  await userEvent.keyboard('{Enter}');
  await expect.element(button('Счета')).toHaveAttribute('aria-pressed', 'true');
  await expect.element(page.getByText('Изменений нет')).toBeVisible();
  // The save has left its entry in the journal shown by the reopened editor.
  await expect.element(page.getByText('user_update').first()).toBeVisible();
  // Focused without a click, so that the close is done by the keyboard alone.
  button('Отмена редактирования прав').element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(row('anna')).toHaveFocus();
});

test('a new password waits for its own user, whoever is open when it comes', async () => {
  await openUser('anna');
  await byMail.click();
  // Held before the press, so that the answer can't come while Anna is still open.
  const answer = holdAnswers();
  await button('Сбросить пароль').click();
  await row('dmitry').click();
  // Anna's reset is still on its way, yet it does not block the same button for Dmitry.
  await expect.element(button('Сбросить пароль')).toBeEnabled();
  answer();
  // Waits for Dmitry's empty journal, so that the check below looks after the held answers were
  // let go. That check looks just once and would otherwise pass too early.
  await expect.element(page.getByText('Пока нет записей')).toBeVisible();
  expect(page.getByText('Новый временный пароль').query()).toBeNull();
  await row('anna').click();
  await expect.element(page.getByText(/Новый временный пароль: quarn\d+/)).toBeVisible();
  // The password is shown for one opening: going to Dmitry and back again removes it.
  await row('dmitry').click();
  await row('anna').click();
  expect(page.getByText('Новый временный пароль').query()).toBeNull();

  // Here the reset succeeds but the mail does not, so the password has to be on the screen
  // together with the reason.
  await row('galina').click();
  await byMail.click();
  await button('Сбросить пароль').click();
  await expect
    .element(page.getByText(/Новый временный пароль: .* Ошибка отправки: Почтовый ящик не принимает письма/))
    .toBeVisible();
});

test('a new password that comes after its screen was left is not lost in silence', async () => {
  await openUser('anna');
  await byMail.click();
  const answer = holdAnswers();
  await button('Сбросить пароль').click();
  // Leaves the users section altogether, so there is no editor left to show the password in. The
  // message names the user, so that the reset can be repeated.
  await button('Справочник паромов').click();
  answer();
  await expect.element(failure).toHaveTextContent('Новый пароль создан, но не показан: anna@otdel.example');
});

test('a save that ends late leaves the next user open, and its failure is said all the same', async () => {
  await openUser('anna');
  await button('Счета').click();
  const requests = vi.spyOn(window, 'fetch');
  // Counts list loads since the spy was set. Matching the end of the address leaves out requests
  // for a save or for the journal.
  const reloads = () => requests.mock.calls.filter(([address]) => String(address).endsWith('/api/admin-users'));
  let answer = holdAnswers();
  await button('Сохранить').click();
  await row('boris').click();
  await button('УПД').click();
  answer();
  // One list load means that Anna's save has ended. Only then does it tell something that Boris is
  // still open with his unsaved change.
  await expect.poll(() => reloads().length).toBe(1);
  await expect.element(page.getByText('Права: УПД: выкл -> вкл')).toBeVisible();
  await row('anna').click();
  await expect.element(button('Счета')).toHaveAttribute('aria-pressed', 'true');

  await row('boris').click();
  // The second half is a refusal: Boris's save fails when Dmitry is already open. The message has
  // to carry Boris's login, since the editor in view belongs to somebody else.
  answer = holdAnswers();
  await button('Сохранить').click();
  await row('dmitry').click();
  answer();
  await expect.element(failure).toHaveTextContent('boris@otdel.example: Пользователь заблокирован обменом с 1С');
  await expect.element(editorOf('dmitry')).toBeVisible();
});

test('the next user stays under the pointer when the editor above closes', async () => {
  await openUser('anna');
  // The full list is needed again, as the search from openUser leaves too few rows to scroll.
  await page.getByPlaceholder('Логин, ИНН').clear();
  // Counted from 0, so this is the 31st row. The name is only a beginning here and matches the
  // button of any user.
  const next = page.getByRole('button', { name: 'Права пользователя' }).nth(30);
  await expect.element(next).toBeInTheDocument();
  // Scrolled before it is measured; a scroll made by the click itself would count as a jump.
  next.element().scrollIntoView({ block: 'center' });
  const before = next.element().getBoundingClientRect().top;
  await next.click();
  await expect.element(next).toHaveAttribute('aria-expanded', 'true');
  // Anna's editor closes above in the same press that opens this one. The row may move by less
  // than 2 pixels: from 400 to 401 passes, to 402 does not.
  expect(Math.abs(next.element().getBoundingClientRect().top - before)).toBeLessThan(2);
});

test('a refused archiving says so in its question; a failed journal is no empty one', async () => {
  // Set before the editor opens, because the journal loads with it.
  useBackend({ failing: ['/api/admin-audit-log'] });
  await openUser('boris');
  await expect.element(failure).toHaveTextContent('Не удалось загрузить журнал действий');
  useBackend({});
  await button('Повторить').click();
  await expect.poll(() => failure.query()).toBeNull();

  await button('В архив').click();
  await button('Архивировать').click();
  // The alert is looked for inside the dialog, so a message elsewhere on the page would not do.
  const question = page.getByRole('dialog', { name: 'Архивировать профиль?' });
  await expect.element(question.getByRole('alert')).toHaveTextContent('Пользователь заблокирован обменом с 1С');
});

test('an ordinary administrator changes a login, but no reserved right', async () => {
  await openUser('anna', SAMPLE_LOGINS.manager.login);
  // openUser has waited for the editor, so a button that is absent now is really not offered.
  expect(button('В архив').query()).toBeNull();
  expect(button('Служебный режим').query()).toBeNull();
  // The new login would not be found by it.
  const search = page.getByPlaceholder('Логин, ИНН');
  await search.fill('anna@');
  await button('Изменить логин').click();
  const login = page.getByRole('textbox', { name: 'Новый логин (email)' });
  await expect.element(login).toHaveFocus();
  // This login is taken. The refusal keeps the field open, and the next attempt types over it.
  await login.fill('boris@otdel.example');
  await userEvent.keyboard('{Enter}');
  await expect.element(failure).toHaveTextContent('Пользователь с таким email уже существует');
  await login.fill('Nina@Otdel.example');
  await userEvent.keyboard('{Enter}');
  await expect.element(editorOf('nina')).toBeVisible();
  await expect.element(row('nina')).toHaveFocus();
  await expect.element(search).toHaveValue('nina@otdel.example');
});

test('the work on the next user goes on while the list loads after a save', async () => {
  await openUser('anna');
  await button('Счета').click();
  // Given a part of an address, holdAnswers holds just those requests, so the save and the list
  // load after it can be let go one by one.
  const save = holdAnswers('admin-user-update');
  await button('Сохранить').click();
  await row('dmitry').click();
  await button('Изменить логин').click();
  const login = page.getByRole('textbox', { name: 'Новый логин (email)' });
  await login.fill('dima');
  const list = holdAnswers('/api/admin-users');
  save();
  await expect.element(loading).toBeVisible();
  await userEvent.keyboard('@otdel.example');
  await expect.element(login).toHaveValue('dima@otdel.example');
  // Asked while the list is still on its way; once it has arrived, the question must still be
  // there and be about Dmitry.
  await button('В архив').click();
  list();
  await expect.poll(() => loading.query()).toBeNull();
  const question = page.getByRole('dialog', { name: 'Архивировать профиль?' });
  await expect.element(question).toHaveTextContent('dmitry@otdel.example');
});

test('what was saved is in the list also when that fails to load anew', async () => {
  await openUser('anna');
  await button('Счета').click();
  const requests = vi.spyOn(window, 'fetch');
  const save = holdAnswers('admin-user-update');
  await button('Сохранить').click();
  // Waits until the save has gone out, so that the failing back end set next meets only the list
  // load that follows it.
  await expect.poll(() => requests.mock.calls.some(([, init]) => init?.method === 'PATCH')).toBe(true);
  useBackend({ failing: ['/api/admin-users'] });
  save();
  await expect.poll(() => editorOf('anna').query()).toBeNull();
  await row('anna').click();
  // The reload failed, so the right can be seen here only if the saved user was put into the list
  // itself.
  await expect.element(button('Счета')).toHaveAttribute('aria-pressed', 'true');
});

test('a refused save of somebody whom a colleague has removed meanwhile is told', async () => {
  await openUser('boris');
  await button('Счета').click();
  // Kept before the spy is set: a call to window.fetch from within the mock would call the mock
  // again without end.
  const answers = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (address, init) => {
    const response = await answers(address, init);
    if (!String(address).endsWith('/api/admin-users')) return response;
    const { users, ...rest } = await response.json();
    // Takes Boris out of each list answer and keeps its other fields, as if he had been removed
    // elsewhere.
    return Response.json({ ...rest, users: users.filter(({ login }: AdminUser) => !login.startsWith('boris')) });
  });
  await button('Сохранить').click();
  await expect.element(failure).toHaveTextContent('boris@otdel.example: Пользователь заблокирован обменом с 1С');
  // dispatchEvent gives false when a listener cancels the event. True means that nothing asks to
  // stay on the page, so no unsaved change is left behind for the vanished user.
  expect(window.dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(true);
});

test('a user who is switched off while the list is on its way stays off', async () => {
  await openUser('anna');
  // Anna's save is held so that the list load after it starts at a chosen moment, with Dmitry's
  // question already open.
  const save = holdAnswers('admin-user-update');
  await button('Сохранить').click();
  const active = page.getByRole('switch', { name: 'Активность пользователя dmitry@otdel.example' });
  await active.click();
  await expect.element(button('Деактивировать пользователя')).toBeVisible();

  // What the back end knew when it was asked, on a slow road.
  const answers = window.fetch;
  const list = later();
  vi.spyOn(window, 'fetch').mockImplementation(async (address, init) => {
    const response = await answers(address, init);
    // The answer is fetched first and delayed afterwards. It was made before the switch below, so
    // it still has Dmitry as active.
    if (String(address).endsWith('/api/admin-users')) await list.answer;
    return response;
  });
  save();
  await expect.element(loading).toBeInTheDocument();
  await button('Деактивировать пользователя').click();
  await expect.poll(() => page.getByRole('dialog').query()).toBeNull();
  list.arrive();
  await expect.poll(() => loading.query()).toBeNull();
  // The old list arrives last and must not undo the newer change.
  await expect.element(active).not.toBeChecked();
});
