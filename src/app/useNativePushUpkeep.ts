import { useEffect, useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import type { Account, AuthRecord } from '@/lib/accounts/types';
import { isNativeShell } from '@/lib/http/origins';
import { onAppForeground } from '@/lib/native/bridge';

/** Keeps the device registered for the active account and its company, again each time the application comes forward. */
export function useNativePushUpkeep(auth: AuthRecord | null, account: Account | null, serviceMode: boolean): void {
  const [enabled] = useState(isNativeShell);
  const login = loginKey(account?.login ?? '');
  const inn = account ? pushCompanyInn(account) : '';
  const signedIn = auth !== null;

  useEffect(() => {
    if (!enabled || !signedIn || !login || (serviceMode && !inn)) return;
    const sync = () => {
      // Browsers never need it, and don't load it. When it can't be had, the next return to the application tries again.
      import('@/lib/push/nativePush')
        .then(({ syncNativePushNotifications }) => syncNativePushNotifications(login, inn || undefined))
        .catch(() => undefined);
    };
    sync();
    return onAppForeground(sync);
  }, [enabled, signedIn, login, inn, serviceMode]);
}

function pushCompanyInn({ activeCustomerInn, customers = [] }: Account): string {
  return activeCustomerInn?.trim() || customers.map(({ inn }) => inn?.trim()).find(Boolean) || '';
}
