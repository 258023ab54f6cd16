/*
 * Runs the account storage against localStorage and the IndexedDB password vault, with several
 * windows and reloads played by separate instances of the storage module. Each instance has its
 * own memory of the accounts and of the ids it has seen, while the stored data is common to all of
 * them. Saving writes the records at once but the passwords later, so a test has to poll or go
 * through leavePage before it relies on them.
 */
import { beforeEach, expect, test } from 'vitest';
import { inTransaction, openObjectDb, resultOf } from '@/lib/browser/objectDb';
import { leavePage } from '@/lib/browser/reload';
import { NO_ACCOUNTS, upsertAccount } from './accountsState';
import { clearStoredPasswords, openPasswordVault, storedPassword } from './passwordVault';
import type { AccountsState } from './types';

/**
 * The trailing space has to survive, since logins are matched exactly.
 */
const ANNA = { id: 'acc_1', login: 'Anna ', password: 'пароль 1', customer: 'Янтарный берег' };
/**
 * An empty password and a false flag are values too: reading has to test for undefined and for the
 * type, because a truthiness check would lose them.
 */
const BORIS = { id: 'acc_2', login: 'boris', password: '', roleSender: false };
const BOTH: AccountsState = {
  accounts: [ANNA, BORIS],
  activeAccountId: 'acc_2',
  selectedAccountIds: ['acc_2', 'acc_1'],
};

/**
 * Never reset: a number used twice would give back the cached module together with its old state.
 */
let pages = 0;

/** The storage module as a newly loaded page has it. */
async function openPage(): Promise<typeof import('./accountsStorage')> {
  pages += 1;
  // Has to come first, because loadAccountsState takes the passwords from the vault synchronously.
  await openPasswordVault();
  return import(/* @vite-ignore */ `${import.meta.url.replace(/[^/]*$/, '')}accountsStorage.ts?page=${pages}`);
}

/** Passwords are written in the background, so the first reload may come too early. */
const expectAfterReload = (state: AccountsState) =>
  expect.poll(async () => (await openPage()).loadAccountsState()).toEqual(state);

const savedText = () => localStorage.getItem('quarn.accounts') ?? '';
const editVault = (edit: (store: IDBObjectStore) => IDBRequest) =>
  openObjectDb('quarn-vault', 'vault').then(async (db) => {
    // The write is awaited before the connection is closed, so a test goes on with the edit in
    // place.
    await inTransaction(db, 'readwrite', (store) => resultOf<unknown>(edit(store)));
    db.close();
  });

beforeEach(async () => {
  // The vault outlives a test just as it outlives a page, and the same ids return in the next one.
  await clearStoredPasswords();
});

test('accounts survive a reload, their passwords outside of the readable storage', async () => {
  (await openPage()).saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  expect(savedText()).toContain('Anna');
  expect(savedText()).not.toContain('пароль');
});

test('a sign-out ends all accounts, also one that another window has added, and forgets where people were', async () => {
  const one = await openPage();
  one.saveAccountsState({ accounts: [ANNA], activeAccountId: 'acc_1', selectedAccountIds: ['acc_1'] });
  (await openPage()).saveAccountsState(BOTH);
  localStorage.setItem('quarn.docs.orders.newFormOpen', '1');
  // The first window has only Anna in memory; boris comes from reading the storage again.
  expect(one.savedLogins()).toEqual(['Anna ', 'boris']);
  one.forgetStoredAccounts();
  // With an empty callback this serves to wait for the vault work still under way.
  await leavePage(() => {});
  // The key of the open order form is gone as well, and the mark stays to tell other windows of
  // the sign-out.
  expect(Object.keys(localStorage)).toEqual(['quarn.signOutMark']);
  await openPage();
  expect([storedPassword('acc_1'), storedPassword('acc_2')]).toEqual([undefined, undefined]);
});

test.each([
  ['a sign-out in another one', { 'quarn.signOutMark': 'other window' }],
  ["the browser's data were cleared", {}],
])('a window that still holds the accounts brings nobody back after %s', async (_, left) => {
  const page = await openPage();
  page.saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  // An empty storage makes every account count as new, so the save below would write them all
  // back. In both cases it is the isSignedOut check that has to stop it first.
  localStorage.clear();
  Object.assign(localStorage, left);
  await clearStoredPasswords();
  page.saveAccountsState({ ...BOTH, accounts: [{ ...ANNA, customer: 'Балтийская мебель' }, BORIS] });
  await leavePage(() => {});
  expect({ ...localStorage }).toEqual(left);
  await openPage();
  expect(storedPassword('acc_1')).toBeUndefined();
});

test('a reload that the application starts itself waits for the passwords', async () => {
  (await openPage()).saveAccountsState(BOTH);
  // One read is enough afterwards, without polling, because leavePage lets the pending password
  // write finish.
  await leavePage(() => {});
  expect((await openPage()).loadAccountsState()).toEqual(BOTH);
});

test('windows that sign in one after the other keep all their logins, each of them once', async () => {
  const signIn = ({ saveAccountsState }: Awaited<ReturnType<typeof openPage>>, login: string) =>
    saveAccountsState(
      upsertAccount(
        NO_ACCOUNTS,
        login,
        (saved) => saved,
        () => ({ password: `пароль ${login}` }),
      ),
    );
  // All three are open before anybody signs in, so none has the others' logins in memory. The
  // third still finds the id of 'clara', because accountIdOf looks in storage, and its record
  // replaces the first one in place.
  const [one, other, third] = [await openPage(), await openPage(), await openPage()];
  signIn(one, 'clara');
  signIn(other, 'vera');
  signIn(third, 'clara');
  await leavePage(() => {});
  expect((await openPage()).loadAccountsState().accounts).toMatchObject([
    { login: 'clara', password: 'пароль clara' },
    { login: 'vera', password: 'пароль vera' },
  ]);
});

test('a window that saves its choices leaves what another one has changed, and learns of an account that it has removed', async () => {
  const page = await openPage();
  page.saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  const other = await openPage();
  // Gives this window a former state to compare with; without it, every account it saves would
  // count as new.
  other.loadAccountsState();
  const vera = { id: 'acc_3', login: 'vera', password: 'пароль 3' };
  const boris = { ...BORIS, customer: 'Северный ткач' };
  const three = { accounts: [ANNA, boris, vera], activeAccountId: 'acc_3', selectedAccountIds: ['acc_3'] };
  other.saveAccountsState(three);
  await expectAfterReload(three);
  const anna = { ...ANNA, customer: 'Балтийская мебель' };
  // Compared with its own former state, this window has changed only Anna, so only her record is
  // written. Its old copy of Boris does not overwrite the new customer, and its unchanged choice
  // of acc_2 leaves acc_3 active.
  page.saveAccountsState({ ...BOTH, accounts: [anna, BORIS] });
  await expectAfterReload({ ...three, accounts: [anna, boris, vera] });

  expect(page.accountsRemovedElsewhere()).toEqual([]);
  other.saveAccountsState({ ...three, accounts: [anna, vera] });
  expect(page.accountsRemovedElsewhere()).toEqual(['acc_2']);
  // The account dropped here is already gone from storage, so the save returns before writing
  // anything, the choice of acc_1 included.
  page.saveAccountsState({ ...BOTH, accounts: [anna], activeAccountId: 'acc_1', selectedAccountIds: ['acc_1'] });
  await leavePage(() => {});
  expect((await openPage()).loadAccountsState().accounts).toEqual([anna, vera]);
});

test('when two windows have removed the last accounts at once, everybody is signed out', async () => {
  const [one, other] = [await openPage(), await openPage()];
  one.saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  other.loadAccountsState();
  one.saveAccountsState({ accounts: [ANNA], activeAccountId: 'acc_1', selectedAccountIds: ['acc_1'] });
  // This window still remembers both accounts and removes Anna, the last one stored. Boris is
  // unchanged for it and is not written back, so the list ends up empty and the save turns into a
  // sign-out.
  other.saveAccountsState({ accounts: [BORIS], activeAccountId: 'acc_2', selectedAccountIds: ['acc_2'] });
  expect(Object.keys(localStorage)).toEqual(['quarn.signOutMark']);
});

test('a stored choice that names nobody falls back to the first account', async () => {
  (await openPage()).saveAccountsState(BOTH);
  // Neither id matches an account, so the first account becomes active and the emptied selection
  // falls back to it.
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
  // Nothing has changed since loading, yet the account is written, because one with a readable
  // password counts as new until the vault has confirmed it.
  page.saveAccountsState(state);
  expect(localStorage.getItem('quarn.auth')).toBeNull();
  // Read in the same turn as the save, before the vault can have answered: until then this is the
  // one lasting copy of the password.
  expect(savedText()).toContain('secret');
  await expect.poll(savedText).not.toContain('secret');
  expect((await openPage()).loadAccountsState()).toEqual(state);
});

test('passwords that cannot be read leave the saved accounts untouched until somebody signs in', async () => {
  (await openPage()).saveAccountsState(BOTH);
  await expectAfterReload(BOTH);
  const before = savedText();
  // Without a password from the vault or the record, an account is left out on reading, so the
  // page below sees none at all.
  await editVault((store) => store.put({ damaged: true }, 'sealed'));

  const page = await openPage();
  expect(page.loadAccountsState()).toEqual(NO_ACCOUNTS);
  // No accounts before and none now: the save returns early, where writing the empty list would
  // have lost the stored records.
  page.saveAccountsState(NO_ACCOUNTS);
  expect(savedText()).toBe(before);

  const signedIn = { accounts: [ANNA], activeAccountId: 'acc_1', selectedAccountIds: ['acc_1'] };
  page.saveAccountsState(signedIn);
  // The record of Boris remains in storage but has no password any more, so only Anna is loaded.
  await expectAfterReload(signedIn);
});
