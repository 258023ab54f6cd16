import { afterEach, expect, test, vi } from 'vitest';
import { AppShellProvider } from '@/app/AppShellProvider';
import { type RequestCode, useAccountActions } from '@/lib/accounts/useAccountActions';
import { type AuthValue, useAuth } from '@/lib/accounts/useAuth';
import { CLAIM_PREFILL_CARGO_KEY } from '@/lib/claims/prefillCargoKey';
import { hasUnsavedForms, setUnsavedForm } from '@/lib/forms/unsavedForms';
import { askListAhead } from '@/lib/lists/useCachedList';
import { writePickupCache } from '@/lib/pickup/pickupCache';
import { renderPart } from '@/testing/render';
import { useLogout } from './useLogout';

interface Portal {
  store: AuthValue;
  actions: ReturnType<typeof useAccountActions>;
  logout: () => Promise<void>;
}

const setSearchText = () => undefined;

function Screen({ onDraw }: { onDraw: (portal: Portal) => void }) {
  onDraw({ store: useAuth(), actions: useAccountActions(), logout: useLogout(setSearchText) });
  return null;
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
  return () => {
    const last = drawn.at(-1);
    if (!last) throw new Error('The screen was never drawn');
    return last;
  };
}

afterEach(() => vi.restoreAllMocks());

const noCode: RequestCode = () => Promise.reject(new Error('This login needs no code'));
const loginsOf = ({ store }: Portal) => store.accounts.map((account) => account.login);

test('a further account is added after its code, and is then the only one shown', async () => {
  const portal = await openPortal();
  const add = (requestCode: RequestCode, login = 'telegram@client.example') =>
    portal().actions.handleAddAccount(login, 'telegram', requestCode);

  await expect(add(async () => '1')).rejects.toThrow('Неверный код');
  expect(await add(async () => null)).toBe(false);
  expect(loginsOf(portal())).toHaveLength(1);

  expect(await add(async (method) => (method === 'telegram' ? ' 2468 ' : null))).toBe(true);
  await expect.poll(() => loginsOf(portal())).toHaveLength(2);
  const { store } = portal();
  expect(store.selectedAccountIds).toEqual([store.activeAccountId]);
  expect(store.auth).toEqual({ login: 'telegram@client.example', password: 'telegram', inn: '3909273469' });

  await expect(add(noCode)).rejects.toThrow('Аккаунт с таким логином уже добавлен');
  await expect(add(noCode, 'Telegram@client.example')).rejects.toThrow('Компания уже в списке');
});

test('a customer whom only the shipments know gets the company from there; a wrong password is told', async () => {
  const portal = await openPortal();
  const { handleAddAccount } = portal().actions;
  await expect(handleAddAccount('list@client.example', 'wrong', noCode)).rejects.toThrow('Неверный логин или пароль');
  await handleAddAccount('list@client.example', 'list', noCode);
  await expect.poll(() => portal().store.activeAccount?.customer).toBe('АО «Рыбный причал»');
  expect(portal().store.auth?.inn).toBe('3905182644');
});

test("a login that the accounting system refuses is refused in that system's words", async () => {
  const portal = await openPortal();
  const reason = 'Логин заблокирован. Обратитесь к менеджеру.';
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ Error: reason }, { status: 500 }));
  await expect(portal().actions.handleAddAccount('blocked@client.example', 'p', noCode)).rejects.toThrow(reason);
});

test('signing out asks before work is lost, and leaves nothing behind', async () => {
  const portal = await openPortal();
  const login = 'two@client.example';
  await writePickupCache(`outbox:${login}`, [{}]);
  setUnsavedForm('order', login, {});
  localStorage.setItem(CLAIM_PREFILL_CARGO_KEY, '000117001');
  sessionStorage.setItem('quarn.adminToken', 'token');
  const shipments = vi.fn(async () => []);
  const showShipments = () => askListAhead(['shipments', login], shipments);
  showShipments();
  const confirm = vi.spyOn(window, 'confirm');

  confirm.mockReturnValueOnce(false);
  await portal().logout();
  confirm.mockReturnValueOnce(true).mockReturnValueOnce(false);
  await portal().logout();
  expect(confirm).toHaveBeenCalledTimes(3);
  expect(loginsOf(portal())).toEqual([login]);

  confirm.mockReturnValue(true);
  await portal().logout();
  expect(localStorage.getItem('quarn.accounts')).toBeNull();
  expect(localStorage.getItem(CLAIM_PREFILL_CARGO_KEY)).toBeNull();
  await expect.poll(() => portal().store.auth).toBeNull();
  expect(hasUnsavedForms()).toBe(false);
  expect(sessionStorage).toHaveLength(0);
  showShipments();
  expect(shipments).toHaveBeenCalledTimes(2);
});
