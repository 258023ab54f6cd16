import { beforeEach, expect, test } from 'vitest';
import { inTransaction, openObjectDb, resultOf } from '@/lib/browser/objectDb';
import { leavePage } from '@/lib/browser/reload';
import { NO_ACCOUNTS, upsertAccount } from './accountsState';
import { clearStoredPasswords, openPasswordVault } from './passwordVault';
import type { AccountsState } from './types';

const ANNA = { id: 'acc_1', login: 'Anna ', password: 'пароль 1', customer: 'Янтарный берег' };
const BORIS = { id: 'acc_2', login: 'boris', password: '', roleSender: false };
const CLARA = { id: 'acc_3', login: 'clara', password: 'пароль 3' };
const BOTH: AccountsState = {
  accounts: [ANNA, BORIS],
  activeAccountId: 'acc_2',
  selectedAccountIds: ['acc_2', 'acc_1'],
};

let pages = 0;

/** The storage module as a newly loaded page has it. */
async function openPage(): Promise<typeof import('./accountsStorage')> {
  pages += 1;
  await openPasswordVault();
  return import(/* @vite-ignore */ `${import.meta.url.replace(/[^/]*$/, '')}accountsStorage.ts?page=${pages}`);
}

/** Passwords are written in the background, so the first reload may come too early. */
const expectAfterReload = (state: AccountsState) =>
  expect.poll(async () => (await openPage()).loadAccountsState()).toEqual(state);

const savedText = () => localStorage.getItem('quarn.accounts') ?? '';
const editVault = (edit: (store: IDBObjectStore) => IDBRequest) =>
  openObjectDb('quarn-vault', 'vault').then(async (db) => {
    await inTransaction(db, 'readwrite', (store) => resultOf<unknown>(edit(store)));
    db.close();
  });

beforeEach(async () => {
  await clearStoredPasswords();
});

test('accounts survive a reload, their passwords outside of the readable storage', async () => {
  (await openPage()).saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  expect(savedText()).toContain('Anna');
  expect(savedText()).not.toContain('пароль');

  (await openPage()).saveAccountsState(NO_ACCOUNTS);
  await expectAfterReload(NO_ACCOUNTS);
  expect(localStorage).toHaveLength(0);
});

test('a reload that the application starts itself waits for the passwords', async () => {
  (await openPage()).saveAccountsState(BOTH);
  await leavePage(() => {});
  expect((await openPage()).loadAccountsState()).toEqual(BOTH);
});

test('a tab that saves its accounts after another one has signed out keeps their passwords, too', async () => {
  const page = await openPage();
  page.saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  await editVault((store) => store.delete('sealed'));
  page.saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
});

test('a second window brings nobody back who has signed out, and leaves alone who has signed in since', async () => {
  const [one, other] = [await openPage(), await openPage()];
  one.saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  other.loadAccountsState();
  other.saveAccountsState(NO_ACCOUNTS);
  const clara = { accounts: [CLARA], activeAccountId: CLARA.id, selectedAccountIds: [CLARA.id] };
  other.saveAccountsState(clara);
  await expectAfterReload(clara);

  const changed = { ...BOTH, accounts: [{ ...ANNA, customer: 'Балтийская мебель' }, BORIS] };
  one.saveAccountsState(changed);
  await leavePage(() => {});
  await expectAfterReload(clara);
  one.saveAccountsState(NO_ACCOUNTS);
  await leavePage(() => {});
  await expectAfterReload(clara);
});

test('a login that signs in on two windows is one account, and gone when either signs out', async () => {
  const windows = [await openPage(), await openPage()];
  for (const { loadAccountsState } of windows) expect(loadAccountsState()).toEqual(NO_ACCOUNTS);
  for (const { saveAccountsState } of windows) {
    saveAccountsState(
      upsertAccount(
        NO_ACCOUNTS,
        CLARA.login,
        (saved) => saved,
        () => ({ password: CLARA.password }),
      ),
    );
  }
  await leavePage(() => {});
  expect((await openPage()).loadAccountsState().accounts).toMatchObject([{ login: CLARA.login }]);

  windows[0]?.saveAccountsState(NO_ACCOUNTS);
  await leavePage(() => {});
  await expectAfterReload(NO_ACCOUNTS);
});

test('a stored choice that names nobody falls back to the first account', async () => {
  (await openPage()).saveAccountsState(BOTH);
  localStorage.setItem('quarn.activeAccountId', 'gone');
  localStorage.setItem('quarn.selectedAccountIds', '["gone"]');
  await expectAfterReload({ accounts: [ANNA, BORIS], activeAccountId: 'acc_1', selectedAccountIds: ['acc_1'] });
});

test('the account of an older build moves over, and its readable password goes once the vault has it', async () => {
  localStorage.setItem('quarn.auth', JSON.stringify({ id: 'old', login: 'anna', password: 'secret' }));
  const page = await openPage();
  const state = page.loadAccountsState();
  expect(state).toEqual({
    accounts: [{ id: 'old', login: 'anna', password: 'secret' }],
    activeAccountId: 'old',
    selectedAccountIds: ['old'],
  });
  page.saveAccountsState(state);
  expect(localStorage.getItem('quarn.auth')).toBeNull();
  expect(savedText()).toContain('secret');
  await expect.poll(savedText).not.toContain('secret');
  expect((await openPage()).loadAccountsState()).toEqual(state);
});

test('passwords that cannot be read leave the saved accounts untouched until somebody signs in', async () => {
  (await openPage()).saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  const before = savedText();
  await editVault((store) => store.put({ damaged: true }, 'sealed'));

  const page = await openPage();
  expect(page.loadAccountsState()).toEqual(NO_ACCOUNTS);
  page.saveAccountsState(NO_ACCOUNTS);
  expect(savedText()).toBe(before);

  const signedIn = { accounts: [ANNA], activeAccountId: 'acc_1', selectedAccountIds: ['acc_1'] };
  page.saveAccountsState(signedIn);
  await expectAfterReload(signedIn);
});
