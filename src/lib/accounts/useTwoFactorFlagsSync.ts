/*
 * Reads the second-factor settings whenever the active account's id, login or password changes,
 * and merges the flags into the saved account.
 */
import { useAsyncEffect } from '@/lib/async/latest';
import { updateAccount } from './accountsState';
import { readTwoFactorSettings, twoFactorFlags } from './twoFactor';
import { useAuth } from './useAuth';

/** Keeps the copy of the second-factor settings in the active account up to date. */
export function useTwoFactorFlagsSync(): void {
  const { activeAccount, setAccounts } = useAuth();
  const { id, login, password } = activeAccount ?? {};
  useAsyncEffect(
    async (isCurrent) => {
      // Only an absent password stops the request; an empty one is passed on.
      if (!id || !login || password === undefined) return;
      const settings = await readTwoFactorSettings(login, password).catch(() => null);
      // After a failed read the saved flags stay untouched.
      if (!settings || !isCurrent()) return;
      setAccounts((accounts) =>
        updateAccount(accounts, id, (account) => ({ ...account, ...twoFactorFlags(settings) })),
      );
    },
    [id, login, password],
  );
}
