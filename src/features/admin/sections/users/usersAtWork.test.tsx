/*
 * Drives the whole admin page in a browser against the sample back end and checks the users
 * section by what a reader sees and by what goes out through fetch. Most of the scenarios turn on
 * timing: holdAnswers keeps a request waiting, the test then switches tabs, edits or searches, and
 * calling the returned function lets the answer through. Registration, rights given to several
 * users at once, and switching off are covered, with refusals among them. Spies on window are
 * taken back after each test, so the order of the tests does not matter to them.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { AdminPage } from '../../AdminPage';

/**
 * Exact, because one name can begin another: «Деактивировать выбранных» would also find the
 * dialog's «Деактивировать выбранных пользователей».
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * Locators look the element up at each use, so they can be made here before any page is rendered.
 */
const add = page.getByRole('button', { name: 'Добавить пользователя' });
const search = page.getByPlaceholder('Логин, ИНН');
const email = page.getByRole('textbox', { name: 'Email' });
const failure = page.getByRole('alert');

// Without this a fetch or confirm replaced in one test would still be in place in the next.
afterEach(() => vi.restoreAllMocks());

async function openUsers(login: string = SAMPLE_LOGINS.admin.login) {
  // The section is chosen in the address before rendering, so the page can open there at once.
  history.replaceState(null, '', '?admin=users');
  const session = { adminToken: issueConsoleToken(login), sandboxSession: null };
  await renderPart(<AdminPage {...session} onBack={vi.fn()} onLogout={vi.fn()} />);
  await expect.element(page.getByText('Выбрать:')).toBeVisible();
}

/** What was sent to register users, in its order. */
function watchRegistrations() {
  // A method that is already spied on may bring its earlier calls along; clearing starts the count
  // here. Requests still go through, and the returned function reads the calls anew each time, so
  // it can be polled.
  const requests = vi.spyOn(window, 'fetch').mockClear();
  return () =>
    requests.mock.calls
      .filter(([address]) => String(address).endsWith('/api/admin-register-user'))
      .map(([, init]) => JSON.parse(String(init?.body)));
}

/** What was sent to change users, in its order. */
function watchChanges() {
  const requests = vi.spyOn(window, 'fetch').mockClear();
  return () =>
    requests.mock.calls
      .filter(([, init]) => init?.method === 'PATCH')
      .map(([address, init]) => ({ address: String(address), body: JSON.parse(String(init?.body)) }));
}

test('whoever was searched for in vain is registered, and the typed password is shown once more', async () => {
  await openUsers();
  await search.fill(' Olga@Novy.example ');
  await expect.element(page.getByText('Нет пользователей по запросу')).toBeVisible();
  await add.click();
  await expect.element(email).toHaveValue('olga@novy.example');
  // An empty address is complained about at the field, which also gets the focus back.
  await email.clear();
  await button('Зарегистрировать').click();
  await expect.element(page.getByText('Введите корректный email')).toBeVisible();
  await expect.element(email).toHaveFocus();
  await email.fill('olga@novy.example');
  await button('Зарегистрировать').click();
  // With the address in place the check gets as far as the missing customer, which is told in the
  // alert instead.
  await expect.element(failure).toHaveTextContent('Выберите заказчика из справочника');

  await button('Выбрать заказчика').click();
  await page.getByRole('dialog').getByText('Янтарный берег').click();
  await userEvent.keyboard('{Escape}');
  // The same customer is picked a second time; a single remove button afterwards proves that it
  // was not added twice.
  await button('Выбрать заказчика').click();
  await page.getByRole('dialog').getByText('Янтарный берег').click();
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => button('Удалить заказчика').elements().length).toBe(1);

  await page.getByLabelText('Отправить пароль на email').click();
  await page.getByLabelText('Пароль', { exact: true }).fill('gruz2027');
  // The first attempt is made to fail, to see that the form stays open with its address for
  // another try.
  useBackend({ failing: ['/api/admin-register-user'] });
  await button('Зарегистрировать').click();
  await expect.element(failure).toHaveTextContent('Ошибка регистрации');
  await expect.element(email).toHaveValue('olga@novy.example');

  useBackend({});
  // The second attempt is sent with Enter from the address field, so the form has to work without
  // its button.
  email.element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('olga@novy.example')).toBeVisible();
  expect(email.query()).toBeNull();
  // The search still holds Olga's address, but she is in the list by now, so the reopened form
  // does not take it over and stays empty.
  await add.click();
  await expect.element(page.getByText('Пароль: gruz2027 — сохраните, email не отправлен')).toBeVisible();
  await expect.element(email).toHaveValue('');
  await expect.element(page.getByText('Не выбран')).toBeVisible();
});

test('nobody is registered with the rights of somebody else', async () => {
  await openUsers();
  const sent = watchRegistrations();
  // Works for logins that nobody has yet: only those are carried from the search into the form.
  const begin = async (login: string) => {
    await search.fill(login);
    await add.click();
    await expect.element(email).toHaveValue(login);
  };
  const isCustomer = { permissions: { cms_access: false, service_mode: false }, access_all_inns: false };

  await begin('first@novy.example');
  await button('Доступ в CMS').click();
  await button('Служебный режим').click();
  // Closing keeps the draft with both rights set for the first address; it is the second address
  // that has to clear them.
  await button('Закрыть форму регистрации').click();
  await begin('second@novy.example');
  await expect.element(button('Доступ в CMS')).toHaveAttribute('aria-pressed', 'false');
  await button('Доступ в CMS').click();
  // Service mode lets this user be registered without choosing a customer.
  await button('Служебный режим').click();
  await page.getByLabelText('Отправить пароль на email').click();
  await page.getByLabelText('Пароль', { exact: true }).fill('gruz2027');
  await button('Зарегистрировать').click();
  await expect.poll(() => email.query()).toBeNull();

  await begin('third@novy.example');
  // The e-mail switch is not clicked again: it is the one setting that passes on to the next user,
  // so the password field is already there.
  await page.getByLabelText('Пароль', { exact: true }).fill('gruz2028');
  await button('Выбрать заказчика').click();
  await page.getByRole('dialog').getByText('Янтарный берег').click();
  await userEvent.keyboard('{Escape}');
  await button('Зарегистрировать').click();
  // The array must match in length as well, so exactly two requests went out and the first address
  // was never registered. The third user has neither of the rights that the second got.
  await expect.poll(sent).toMatchObject([{ permissions: { cms_access: true }, access_all_inns: true }, isCustomer]);
});

test('a registration asks before another tab takes its place, and a new address takes the old complaint away', async () => {
  await openUsers();
  await add.click();
  await button('Зарегистрировать').click();
  await expect.element(page.getByText('Введите корректный email')).toBeVisible();
  await button('Закрыть форму регистрации').click();
  await search.fill('olga@novy.example');
  await expect.element(page.getByText('Нет пользователей по запросу')).toBeVisible();
  // Taking the searched address over is a change of the address like typing it, so the complaint
  // from the empty form has to go.
  await add.click();
  await expect.element(email).toHaveValue('olga@novy.example');
  expect(page.getByText('Введите корректный email').query()).toBeNull();

  // Answering no must keep the tab and the draft where they are.
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await button('Справочник паромов').click();
  expect(question).toHaveBeenCalledWith('Несохранённые изменения пропадут. Продолжить?');
  await expect.element(email).toHaveValue('olga@novy.example');
  // Forgets the question just asked, so that the check below counts only what happens while the
  // request is under way.
  question.mockClear();
  await button('Служебный режим').click();
  const answer = holdAnswers('admin-register-user');
  await button('Зарегистрировать').click();
  // A running registration is not lost with the tab, so this switch goes through without a
  // question.
  await button('Справочник паромов').click();
  await expect.element(email).not.toBeInTheDocument();
  expect(question).not.toHaveBeenCalled();
  // dispatchEvent returns false when a listener has prevented the default: closing the page is
  // still held up while the request runs, though switching tabs is not.
  expect(window.dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(false);
  answer();
});

test('all who were found get the same rights one after another; who is refused stays named', async () => {
  await openUsers();
  const sent = watchChanges();
  await search.fill('@otdel');
  await expect.poll(() => page.getByRole('checkbox').elements().length).toBe(5);
  await button('Все по фильтру').click();
  await button('Аналитика').click();
  const answer = holdAnswers('admin-user-update');
  await button('Применить к выбранным').click();
  await expect.element(page.getByText('0 из 5')).toBeVisible();
  // Five are chosen but one request is out: the next one waits for the answer to the one before.
  expect(sent()).toHaveLength(1);
  // The run has to outlive its tab: the progress is still there on coming back, and the remaining
  // requests go out while another tab is open.
  await button('Справочник паромов').click();
  expect(window.dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(false);
  await button('Справочник пользователей').click();
  await expect.element(page.getByText('0 из 5')).toBeVisible();
  await button('Справочник паромов').click();
  answer();
  // All five are sent although two are refused, so a refusal does not stop the run.
  await expect.poll(() => sent().length).toBe(5);
  await button('Справочник пользователей').click();

  await expect.element(failure).toHaveTextContent(/Не удалось применить к 2: \d+, \d+/);
  await expect.element(failure).toHaveTextContent('boris@otdel.example: Пользователь заблокирован обменом с 1С');
  await expect.element(page.getByText('Выбрано: 5')).toBeVisible();
  // The default keeps the destructuring from throwing when nothing was sent; the match below then
  // fails with a readable message.
  const [{ body } = { body: null }] = sent();
  expect(body).toMatchObject({
    permissions: { home: true, analytics: false, dashboard: false },
    financial_access: false,
    access_all_inns: false,
  });
  // Rights given to several users at once leave the customers of each alone, so the request must
  // not mention them.
  expect(body).not.toHaveProperty('customers');
});

// The choice can end in two ways: by itself when everybody got the rights, or by hand after a
// refusal. After either, the next user chosen must start with CMS access off.
test.each(['Применить к выбранным', 'Снять выделение'])(
  'rights that some have got are not given to the next ones: %s',
  async (end) => {
    await openUsers();
    await search.fill('@otdel');
    const chosen = (name: string) => page.getByRole('checkbox', { name: `Выбрать ${name}@otdel.example` });
    await chosen('anna').click();
    // The second is refused: the panel stays until the choice is taken back.
    if (end === 'Снять выделение') await chosen('boris').click();
    await button('Доступ в CMS').click();
    await button('Применить к выбранным').click();
    if (end === 'Снять выделение') {
      await expect.element(failure).toHaveTextContent('Не удалось применить к 1');
      await button(end).first().click();
    }
    await expect.poll(() => page.getByText('Выбрано:').query()).toBeNull();
    await chosen('dmitry').click();
    await expect.element(button('Доступ в CMS')).toHaveAttribute('aria-pressed', 'false');
    // The refusal belonged to the former choice and must not stay beside the new one.
    expect(failure.query()).toBeNull();
  },
);

test('a refusal can be read also when the choice was taken back meanwhile', async () => {
  await openUsers();
  await search.fill('boris@otdel');
  await expect.poll(() => page.getByRole('checkbox').elements().length).toBe(1);
  await page.getByRole('checkbox').click();
  const answer = holdAnswers();
  await button('Применить к выбранным').click();
  // The second click unticks the user while the request is still held, so the refusal arrives when
  // nothing is chosen any more.
  await page.getByRole('checkbox').click();
  await expect.poll(() => page.getByText('Выбрано:').query()).toBeNull();
  answer();
  await expect.element(failure).toHaveTextContent('boris@otdel.example: Пользователь заблокирован');
});

test('an ordinary administrator changes no reserved right of the chosen', async () => {
  await openUsers(SAMPLE_LOGINS.manager.login);
  const sent = watchChanges();
  await search.fill('everybody@office');
  await expect.poll(() => page.getByRole('checkbox').elements().length).toBe(1);
  await page.getByRole('checkbox').click();
  expect(button('Служебный режим').query()).toBeNull();
  await button('Применить к выбранным').click();
  await expect.poll(() => button('Применить к выбранным').query()).toBeNull();
  // The manager sees no switch for service mode, yet the request carries access to all customers
  // as true: the reserved rights go back as the user already had them.
  expect(sent()).toMatchObject([{ body: { access_all_inns: true, permissions: { service_mode: false, home: true } } }]);
});

test('somebody whom a colleague has archived meanwhile keeps the reserved rights too', async () => {
  await openUsers(SAMPLE_LOGINS.manager.login);
  await search.fill('everybody@office');
  await expect.poll(() => page.getByRole('checkbox').elements().length).toBe(1);
  await page.getByRole('checkbox').click();
  // Taken before the spy is set, so that every address but the user list still reaches the sample
  // back end.
  const answers = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (address, init) =>
    String(address).endsWith('/api/admin-users') ? Response.json({ users: [] }) : answers(address, init),
  );
  const sent = watchChanges();
  await button('Применить к выбранным').click();
  // The list is answered as empty from here on, so the value cannot come from a fresh copy of the
  // user; it has to be kept from the one that was ticked.
  await expect.poll(sent).toMatchObject([{ body: { access_all_inns: true } }]);
});

test('the chosen are switched off after a question', async () => {
  await openUsers();
  await search.fill('holding.example');
  await expect.poll(() => page.getByRole('switch').elements().length).toBe(3);
  await button('Все на странице').click();
  // Others are in sight by then.
  await search.fill('anna@otdel.example');
  const names = 'nameless@holding.example, own@holding.example, several@holding.example';
  await expect.element(page.getByRole('group', { name: 'Выбранные пользователи' })).toHaveTextContent(names);
  // The three must be in sight again, since the inactive marks are counted on the page further
  // down.
  await search.fill('holding.example');
  await button('Деактивировать выбранных').click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Пользователи (3) не смогут входить в приложение.');
  await expect.element(page.getByRole('dialog').getByRole('group')).toHaveTextContent(names);
  await button('Деактивировать выбранных пользователей').click();
  await expect.poll(() => page.getByText('Неактивен').elements().length).toBe(3);
  expect(page.getByText('Выбрано:').query()).toBeNull();
});

test('a long run goes on with the renewed session, also while another tab is open', async () => {
  // Does not use openUsers, because the same page has to be rendered again with another token.
  history.replaceState(null, '', '?admin=users');
  const consoleWith = (adminToken: string) => (
    <AdminPage adminToken={adminToken} sandboxSession={null} onBack={vi.fn()} onLogout={vi.fn()} />
  );
  const { login } = SAMPLE_LOGINS.admin;
  const { rerender } = await renderPart(consoleWith(issueConsoleToken(login)));
  await search.fill('holding.example');
  await expect.poll(() => page.getByRole('switch').elements().length).toBe(3);
  await button('Все по фильтру').click();
  const requests = vi.spyOn(window, 'fetch').mockClear();
  const answer = holdAnswers('admin-user-update');
  await button('Применить к выбранным').click();
  // The first request must be out with the old token before the session is renewed; otherwise the
  // test would prove nothing about the switch.
  await expect.poll(() => requests.mock.calls.some(([, init]) => init?.method === 'PATCH')).toBe(true);
  await button('Справочник паромов').click();
  const renewed = issueConsoleToken(login, 3_600_000);
  await rerender(consoleWith(renewed));
  answer();
  const tokens = () =>
    requests.mock.calls
      .filter(([, init]) => init?.method === 'PATCH')
      .map(([, init]) => new Headers(init?.headers).get('Authorization'));
  // Three users make three requests. The first left with the old token and is cut off; the other
  // two must carry the renewed one.
  await expect.poll(() => tokens().slice(1)).toEqual([`Bearer ${renewed}`, `Bearer ${renewed}`]);
});

test('whoever was chosen while others got their rights stays chosen', async () => {
  await openUsers();
  await search.fill('@otdel');
  await expect.poll(() => page.getByRole('checkbox').elements().length).toBe(5);
  await page.getByRole('checkbox', { name: 'Выбрать anna@otdel.example' }).click();
  const answer = holdAnswers('admin-user-update');
  await button('Применить к выбранным').click();
  // Ticked while the request for anna is held: two are chosen now, and her answer may take only
  // her out.
  await page.getByRole('checkbox', { name: 'Выбрать dmitry@otdel.example' }).click();
  await expect.element(page.getByText('Выбрано: 2')).toBeVisible();
  answer();
  await expect.element(page.getByText('Выбрано: 1')).toBeVisible();
  await expect.element(page.getByRole('checkbox', { name: 'Выбрать dmitry@otdel.example' })).toBeChecked();
});

test('an editor that was opened before others changed the same user does not take their change back', async () => {
  await openUsers();
  await search.fill('anna@otdel');
  await expect.poll(() => page.getByRole('checkbox').elements().length).toBe(1);
  await page.getByRole('checkbox').click();
  const answer = holdAnswers('admin-user-update');
  await button('Применить к выбранным').click();
  await button('Права пользователя anna@otdel.example').click();
  const editor = page.getByRole('region', { name: 'Редактор пользователя anna@otdel.example' });
  const invoices = editor.getByRole('button', { name: 'Счета', exact: true });
  await expect.element(invoices).toHaveAttribute('aria-pressed', 'false');
  // Edited while the other change is still unanswered, so the editor holds a user that is about to
  // become outdated.
  await editor.getByRole('button', { name: 'EOR' }).click();
  answer();
  await expect.element(invoices).toHaveAttribute('aria-pressed', 'true');
  // Invoices now show as switched on, yet the exact text lists EOR alone: the edit is measured
  // against the updated user, so saving it would not take the other change back.
  await expect.element(editor.getByText('Права: EOR: выкл -> вкл', { exact: true })).toBeVisible();
});

test('the address in the form stays that of the user who is being registered', async () => {
  await openUsers();
  await search.fill('olga@novy.example');
  await add.click();
  await expect.element(email).toHaveValue('olga@novy.example');
  await button('Служебный режим').click();
  useBackend({ failing: ['/api/admin-register-user'] });
  const answer = holdAnswers('admin-register-user');
  await button('Зарегистрировать').click();
  await search.fill('petr@novy.example');
  // Opening the form during a registration must not bring petr's address in; after the failure a
  // retry would otherwise go to the wrong person.
  await add.click();
  answer();
  await expect.element(failure).toHaveTextContent('Ошибка регистрации');
  await expect.element(email).toHaveValue('olga@novy.example');
});
