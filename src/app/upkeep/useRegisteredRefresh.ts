import { useEffect, useRef, useState } from 'react';
import { updateAccount } from '@/lib/accounts/accountsState';
import { loginKey } from '@/lib/accounts/loginKey';
import { type RegisteredUser, registeredLogin } from '@/lib/accounts/signInClient';
import type { Account } from '@/lib/accounts/types';
import { useAuth } from '@/lib/accounts/useAuth';
import { useAsyncEffect } from '@/lib/async/latest';
import { useAppShell } from '@/lib/shell/useAppShell';
import { mergeRegisteredUser, withRights } from './mergeRegisteredUser';

/** Brings every saved portal account up to date once after each start, one after another, the active one first. */
export function useRegisteredRefresh(): void {
  const { accounts, activeAccount, setAccounts } = useAuth();
  const asked = useRef(new Set<string>());
  const isRunning = useRef(false);
  const [finished, setFinished] = useState(0);

  // Looks again after each answer. Each answer is merged into its account as that is by then, so none is lost to a
  // change that was made meanwhile; a refused account counts as asked.
  // biome-ignore lint/correctness/useExhaustiveDependencies: `finished` starts the next one
  useEffect(() => {
    if (isRunning.current) return;
    const next = [activeAccount, ...accounts].find(
      (account) => account && canAsk(account) && !asked.current.has(account.id),
    );
    if (!next) return;
    asked.current.add(next.id);
    isRunning.current = true;
    void silentLogin(next).then((user) => {
      isRunning.current = false;
      if (user) setAccounts((old) => updateAccount(old, next.id, (account) => mergeRegisteredUser(account, user)));
      setFinished((count) => count + 1);
    });
  }, [accounts, activeAccount, setAccounts, finished]);
}

/** Asks for the rights again each time the profile opens: people look there when something is missing. */
export function useRightsRefreshOnProfile(): void {
  const { activeAccount, setAccounts } = useAuth();
  const { activeTab } = useAppShell();
  const isOpen = activeTab === 'profile';
  const isRunning = useRef(false);
  useAsyncEffect(async () => {
    if (!isOpen || !activeAccount || !canAsk(activeAccount) || isRunning.current) return;
    isRunning.current = true;
    const user = await silentLogin(activeAccount);
    isRunning.current = false;
    if (user) setAccounts((old) => updateAccount(old, activeAccount.id, (account) => withRights(account, user)));
  }, [isOpen, activeAccount?.id]);
}

function canAsk({ isRegisteredUser, login, password }: Account): boolean {
  return isRegisteredUser === true && login !== '' && password !== '';
}

async function silentLogin({ login, password }: Account): Promise<RegisteredUser | null> {
  try {
    return (await registeredLogin({ email: loginKey(login), password, activity: 'silent' })).user;
  } catch {
    return null;
  }
}
