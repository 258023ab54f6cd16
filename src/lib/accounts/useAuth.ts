import { createContext, type Dispatch, type SetStateAction, useContext } from 'react';
import type { Account, AccountsState, AuthRecord } from './types';

export interface AuthValue {
  accounts: Account[];
  setAccounts: Dispatch<SetStateAction<Account[]>>;
  activeAccountId: string | null;
  setActiveAccountId: (id: string | null) => void;
  /** Accounts whose shipments the cargo list shows together. */
  selectedAccountIds: string[];
  setSelectedAccountIds: Dispatch<SetStateAction<string[]>>;
  /** Applies one of the changes of accountsState.ts to accounts, active account and selection in one step. */
  changeAccounts: (change: (state: AccountsState) => AccountsState) => void;
  auth: AuthRecord | null;
  activeAccount: Account | null;
  selectedAuths: AuthRecord[];
  updateActiveAccountCustomer: (name: string) => void;
}

export const AuthContext = createContext<AuthValue | null>(null);

export function useAuth(): AuthValue {
  const auth = useContext(AuthContext);
  if (!auth) throw new Error('useAuth must be used within AuthProvider');
  return auth;
}
