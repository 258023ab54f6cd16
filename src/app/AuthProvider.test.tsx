/*
 * Exercises adding, removing and signing out of accounts on a rendered portal, including what
 * happens when another window does it. Tests call the actions that the last draw handed out, then
 * poll, because the new state shows only after a further draw. Another window is imitated by
 * writing to localStorage directly and dispatching the event by hand, since a browser sends no
 * storage event to the window that wrote. Page reloads are replaced by a counted stub.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { AppShellProvider } from '@/app/AppShellProvider';
import { type RequestCode, useAccountActions } from '@/lib/accounts/useAccountActions';
import { type AuthValue, useAuth } from '@/lib/accounts/useAuth';
import { reloadPage } from '@/lib/browser/reload';
import { readStored, writeStored } from '@/lib/browser/storage';
import { setUnsavedForm } from '@/lib/forms/unsavedForms';
import { writePickupCache } from '@/lib/pickup/pickupCache';
import { renderPart } from '@/testing/render';
import { App } from './App';
import { GuestAuthShell } from './lazyScreens';
import { useLogout } from './useLogout';

// The spy option keeps the module's real code and makes its exports observable. The hook below
// then swaps the reload for a stub, as a real one would end the test page.
vi.mock('@/lib/browser/reload', { spy: true });

interface Portal {
  store: AuthValue;
  actions: ReturnType<typeof useAccountActions>;
  logout: () => void;
}

function Screen({ onDraw }: { onDraw: (portal: Portal) => void }) {
  onDraw({ store: useAuth(), actions: useAccountActions(), logout: useLogout() });
  return <p>Портал</p>;
}

/** Signs a customer with two companies in and gives a look at the saved accounts as screens see them now. */
async function openPortal(): Promise<() => Portal> {
  const drawn: Portal[] = [];
  await renderPart(
    <AppShellProvider>
      <Screen onDraw={(portal) => drawn.push(portal)} />
    </AppShellProvider>,
    { as: 'twoCompanies' },
  );
  // Hands back a function rather than a portal: every draw adds an entry, and a Portal kept from
  // earlier still shows the accounts of its own draw.
  return () => {
    const last = drawn.at(-1);
    if (!last) throw new Error('The screen was never drawn');
    return last;
  };
}

const reloads = vi.mocked(reloadPage);

// void matters here: Vitest takes a function returned from beforeEach for a cleanup, and the mock
// is itself a function that would then be called after the test.
beforeEach(() => void reloads.mockReset().mockReturnValue());
afterEach(() => vi.restoreAllMocks());

/**
 * For logins that should pass without a code: if one is asked for after all, the test fails with
 * this message.
 */
const noCode: RequestCode = () => Promise.reject(new Error('This login needs no code'));
const loginsOf = ({ store }: Portal) => store.accounts.map((account) => account.login);

test('a further account is added after its code, and is then the only one shown', async () => {
  const portal = await openPortal();
  const add = (requestCode: RequestCode, login = 'telegram@client.example') =>
    portal().actions.handleAddAccount(login, 'telegram', requestCode);

  // A wrong code rejects, whereas null, meaning no code was given, resolves to false. Neither adds
  // an account.
  await expect(add(async () => '1')).rejects.toThrow('Неверный код');
  expect(await add(async () => null)).toBe(false);
  expect(loginsOf(portal())).toHaveLength(1);

  // The blanks around the code are deliberate: it has to be accepted with them.
  expect(await add(async (method) => (method === 'telegram' ? ' 2468 ' : null))).toBe(true);
  await expect.poll(() => loginsOf(portal())).toHaveLength(2);
  const { store } = portal();
  expect(store.selectedAccountIds).toEqual([store.activeAccountId]);
  expect(store.auth).toEqual({ login: 'telegram@client.example', password: 'telegram', inn: '3909273469' });

  // Both refusals come before a code is requested, or noCode's message would appear. The same
  // login is caught as a login; with a capital letter it gets past that check and is caught by its
  // company.
  await expect(add(noCode)).rejects.toThrow('Аккаунт с таким логином уже добавлен');
  await expect(add(noCode, 'Telegram@client.example')).rejects.toThrow('Компания уже в списке');
});

test('a customer whom only the shipments know gets the company from there; a wrong password is told', async () => {
  const portal = await openPortal();
  const { handleAddAccount } = portal().actions;
  await expect(handleAddAccount('list@client.example', 'wrong', noCode)).rejects.toThrow('Неверный логин или пароль');
  await handleAddAccount('list@client.example', 'list', noCode);
  // The action can finish before the screen is redrawn, so the first look is polled; the
  // credentials come from the same draw and need no wait.
  await expect.poll(() => portal().store.activeAccount?.customer).toBe('АО «Рыбный причал»');
  expect(portal().store.auth?.inn).toBe('3905182644');
});

test("a login that the accounting system refuses is refused in that system's words", async () => {
  const portal = await openPortal();
  const reason = 'Логин заблокирован. Обратитесь к менеджеру.';
  // Set after the portal is open, so that only the adding meets this answer.
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ Error: reason }, { status: 500 }));
  await expect(portal().actions.handleAddAccount('blocked@client.example', 'p', noCode)).rejects.toThrow(reason);
});

/**
 * dispatchEvent returns false once a listener has called preventDefault, so true means the page
 * may close without a question.
 */
const mayClose = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

test('signing out asks before work is lost, and nobody afterwards', async () => {
  const portal = await openPortal();
  const login = 'two@client.example';
  // Two kinds of work are at stake, both under the customer's login: an unsent pickup in the
  // outbox and an unsaved order form.
  await writePickupCache(`outbox:${login}`, [{}]);
  setUnsavedForm('order', login, {});
  const confirm = vi.spyOn(window, 'confirm');
  // Polled, because the questions come some time after the call that leads to them.
  const expectQuestions = (count: number) => expect.poll(() => confirm.mock.calls.length).toBe(count);

  confirm.mockReturnValueOnce(false);
  portal().logout();
  await expectQuestions(1);
  // The removal asks twice, and the second answer is no. With the one question from signing out
  // that makes 1 + 2 = 3.
  confirm.mockReturnValueOnce(true).mockReturnValueOnce(false);
  await portal().actions.handleRemoveAccount(portal().store.accounts[0]?.id ?? '');
  await expectQuestions(3);
  // After both refusals nothing has changed: the account is still stored, closing the page is
  // still held up and no reload was made.
  expect([readStored('quarn.accounts'), mayClose(), reloads.mock.calls.length]).toEqual([
    expect.stringContaining(login),
    false,
    0,
  ]);

  confirm.mockReturnValue(true);
  history.replaceState(null, '', '/?tab=docs&newOrder=1&search=117');
  portal().logout();
  await expect.poll(() => reloads.mock.calls.length).toBeGreaterThan(0);
  // The query is emptied too, so the tab, the new order and the search do not carry over to
  // whoever signs in next.
  expect([readStored('quarn.accounts'), mayClose(), window.location.search]).toEqual([null, true, '']);
});

/** What a page hears when somebody has signed out in another window. One that the browser had put aside hears of it late. */
const SIGNS: [string, () => void][] = [
  ['hears of it', () => window.dispatchEvent(new StorageEvent('storage'))],
  ['is brought back', () => window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))],
  ['is looked at again', () => document.dispatchEvent(new Event('visibilitychange'))],
];

test.each(SIGNS)(
  'a portal whose people have signed out elsewhere is gone as soon as it %s, and comes anew when in reach',
  async (_, hear) => {
    await openPortal();
    // With the network failing the page cannot be fetched anew, so the notice must stand in its
    // place without a reload.
    const fetching = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
    localStorage.setItem('quarn.signOutMark', 'other window');
    hear();
    await expect.element(page.getByRole('alert')).toHaveTextContent('Вы вышли');
    expect(page.getByText('Портал').query()).toBeNull();
    expect(reloads).not.toHaveBeenCalled();
    // The site can be reached again, and the button now leads to exactly one reload.
    fetching.mockRestore();
    await page.getByRole('button', { name: 'Обновить страницу' }).click();
    await expect.poll(() => reloads.mock.calls.length).toBe(1);
  },
);

test('an account that another window removes is gone here, too, and with the last one the page', async () => {
  const portal = await openPortal();
  await portal().actions.handleAddAccount('one@client.example', 'one', noCode);
  await expect.poll(() => loginsOf(portal())).toHaveLength(2);
  const [first, second] = JSON.parse(readStored('quarn.accounts') ?? '');
  // Leaves the given account as the only one in storage, as another window would after removing
  // the rest.
  const leave = (account: object) => {
    localStorage.setItem('quarn.accounts', JSON.stringify([account]));
    window.dispatchEvent(new StorageEvent('storage'));
  };
  leave(first);
  await expect.poll(() => loginsOf(portal())).toEqual([first.login]);
  expect(reloads).not.toHaveBeenCalled();
  // Storage now names only the second account, which this page has already dropped. The first is
  // missing from it, so no account remains here and the page reloads.
  leave(second);
  await expect.poll(() => reloads.mock.calls.length).toBe(1);
  expect(page.getByText('Портал').query()).toBeNull();
});

test('the public site ends the console that an administrator has left by "Back"', async () => {
  // Loads the lazy guest screen beforehand, so that drawing it does not wait for its bundle.
  await GuestAuthShell.preload();
  await renderPart(
    <AppShellProvider>
      <App />
    </AppShellProvider>,
  );
  await expect.element(page.getByRole('heading', { level: 1 })).toBeVisible();
  sessionStorage.setItem('quarn.adminToken', 'token');
  localStorage.setItem('quarn.signOutMark', 'other window');
  window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  // Checked without polling: the token must be gone by the time the event has been dispatched.
  expect(sessionStorage.getItem('quarn.adminToken')).toBeNull();
});

test('a page that nobody has signed in to outlives the sign-out of others, with what was typed in it', async () => {
  await renderPart(<p>Калькулятор</p>);
  sessionStorage.setItem('quarn.calc.form', '{}');
  localStorage.setItem('quarn.signOutMark', 'other window');
  window.dispatchEvent(new StorageEvent('storage'));
  // Storage has to go on accepting writes after the foreign sign-out, which reading 'dark' back
  // shows.
  writeStored('quarn.theme', 'dark');
  expect([reloads.mock.calls.length, readStored('quarn.theme'), sessionStorage.getItem('quarn.calc.form')]).toEqual([
    0,
    'dark',
    '{}',
  ]);
});
