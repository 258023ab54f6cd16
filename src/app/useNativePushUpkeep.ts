import { useEffect, useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import type { Account, AuthRecord } from '@/lib/accounts/types';
import { onAppForeground } from '@/lib/native/bridge';
import { isNativePushEnvironment, syncNativePushNotifications } from '@/lib/push/nativePush';

/** Keeps the device registered for the active account and its company, again each time the application comes forward. */
export function useNativePushUpkeep(auth: AuthRecord | null, account: Account | null, serviceMode: boolean): void {
  const [enabled] = useState(isNativePushEnvironment);
  const login = loginKey(account?.login ?? '');
  const inn = account ? pushCompanyInn(account) : '';
  const signedIn = auth !== null;

  useEffect(() => {
    if (!enabled || !signedIn || !login || (serviceMode && !inn)) return;
    const sync = () => void syncNativePushNotifications(login, inn || undefined);
    sync();
    return onAppForeground(sync);
  }, [enabled, signedIn, login, inn, serviceMode]);
}

function pushCompanyInn({ activeCustomerInn, customers = [] }: Account): string {
  return activeCustomerInn?.trim() || customers.map(({ inn }) => inn?.trim()).find(Boolean) || '';
}
