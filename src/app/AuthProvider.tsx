import { type ReactNode, type SetStateAction, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { authOfAccount } from '@/lib/accounts/accountRules';
import { authsOfSelected, removeAccount, settleAccounts, updateAccount } from '@/lib/accounts/accountsState';
import { accountsRemovedElsewhere, loadAccountsState, saveAccountsState } from '@/lib/accounts/accountsStorage';
import type { Account, AccountsState, AuthRecord } from '@/lib/accounts/types';
import { AuthContext, type AuthValue } from '@/lib/accounts/useAuth';
import { watchSignOut } from '@/lib/browser/storage';
import { pruneUnsavedWork } from '@/lib/forms/unsavedWork';
import { isConsoleAddress } from '@/lib/shell/paths';
import { UntilSignOut } from './UntilSignOut';

/** The saved accounts: restored at start, written back on every change, with the credentials that follow from them. */
export function AuthProvider({ children }: { children: ReactNode }) {
  const [state, setState] = useState(() => settleAccounts(loadAccountsState()));
  const { accounts, selectedAccountIds } = state;
  const activeAccount = accounts.find((account) => account.id === state.activeAccountId) ?? null;
  const activeAccountId = activeAccount?.id ?? null;
  const auth = useSteadyAuth(activeAccount);

  // Before anything else happens: a screen that comes with a new account may find its bundle gone and reload the page.
  useLayoutEffect(() => saveAccountsState(state), [state]);
  useEffect(() => watchSignOut(() => setState((now) => accountsRemovedElsewhere().reduce(removeAccount, now))), []);
  useEffect(() => pruneUnsavedWork(accounts.map((account) => account.login)), [accounts]);

  const changes = useMemo(() => accountChanges(setState), []);
  const value = useMemo<AuthValue>(() => {
    const selectedAuths = authsOfSelected({ accounts, selectedAccountIds });
    return { accounts, activeAccountId, selectedAccountIds, auth, activeAccount, selectedAuths, ...changes };
  }, [accounts, activeAccountId, selectedAccountIds, auth, activeAccount, changes]);

  return (
    <AuthContext value={value}>
      <UntilSignOut signedIn={accounts.length > 0 || isConsoleAddress()} login={activeAccount?.login ?? ''}>
        {children}
      </UntilSignOut>
    </AuthContext>
  );
}

/** Credentials that stay the same object while they say the same, so that a refreshed account does not reload every screen. */
function useSteadyAuth(account: Account | null): AuthRecord | null {
  const text = account && JSON.stringify(authOfAccount(account));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text stands for the account
  return useMemo(() => account && authOfAccount(account), [text]);
}

/** All of them keep their identity for the life of the provider. */
function accountChanges(setState: (change: (state: AccountsState) => AccountsState) => void) {
  const changeAccounts: AuthValue['changeAccounts'] = (change) => setState((state) => settleAccounts(change(state)));
  return {
    changeAccounts,
    setAccounts: (next: SetStateAction<Account[]>) =>
      changeAccounts((state) => {
        const accounts = resolve(next, state.accounts);
        return accounts === state.accounts ? state : { ...state, accounts };
      }),
    setActiveAccountId: (activeAccountId: string | null) => changeAccounts((state) => ({ ...state, activeAccountId })),
    setSelectedAccountIds: (next: SetStateAction<string[]>) =>
      changeAccounts((state) => ({ ...state, selectedAccountIds: resolve(next, state.selectedAccountIds) })),
    updateActiveAccountCustomer: (customer: string) => {
      if (!customer) return;
      changeAccounts((state) => {
        const { accounts, activeAccountId } = state;
        if (!activeAccountId) return state;
        // Whoever sees all companies has chosen none by looking at somebody's shipments.
        const renamed = updateAccount(accounts, activeAccountId, (account) =>
          account.accessAllInns ? account : { ...account, customer },
        );
        return renamed === accounts ? state : { ...state, accounts: renamed };
      });
    },
  };
}

function resolve<T>(next: SetStateAction<T[]>, old: T[]): T[] {
  return typeof next === 'function' ? next(old) : next;
}
