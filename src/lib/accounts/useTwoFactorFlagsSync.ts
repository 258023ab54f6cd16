import { useAsyncEffect } from '@/lib/async/latest';
import { updateAccount } from './accountsState';
import { readTwoFactorSettings } from './twoFactor';
import { useAuth } from './useAuth';

/** Copies the active login's second-factor settings into its account, so that screens can show them without asking. */
export function useTwoFactorFlagsSync(): void {
  const { activeAccount, setAccounts } = useAuth();
  const { id, login, password } = activeAccount ?? {};
  useAsyncEffect(
    async (isCurrent) => {
      if (!id || !login || password === undefined) return;
      const settings = await readTwoFactorSettings(login, password).catch(() => null);
      if (!settings || !isCurrent()) return;
      setAccounts((accounts) =>
        updateAccount(accounts, id, (account) => ({
          ...account,
          twoFactorEnabled: settings.enabled,
          twoFactorMethod: settings.method,
          twoFactorTelegramLinked: settings.telegramLinked,
          twoFactorGoogleSecretSet: settings.googleSecretSet,
        })),
      );
    },
    [id, login, password],
  );
}
