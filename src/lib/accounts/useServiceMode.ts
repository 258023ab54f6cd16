/*
 * Keeps an on/off flag per login in browser storage and in React state, and lets it take effect
 * only together with the user's right. The key ties both copies to the login, so a change of
 * account switches to the other flag.
 */
import { type SetStateAction, useCallback, useEffect, useState } from 'react';
import { readStored, writeStored } from '@/lib/browser/storage';
import { loginKey } from './loginKey';
import type { Account } from './types';

/**
 * No login gives an empty key, which readServiceModeFlag reports as off without reading storage.
 */
const storageKey = (account: Account | null): string =>
  account?.login ? `quarn.serviceMode:${encodeURIComponent(loginKey(account.login))}` : '';

const mayUseServiceMode = (account: Account | null): boolean =>
  Boolean(account?.login && account.isRegisteredUser && account.permissions?.service_mode);

export function startsInServiceMode(account: Account): boolean {
  return mayUseServiceMode(account) && readServiceModeFlag(storageKey(account));
}

/** Service mode of the active login: on only while its user has the right, remembered for each login. */
export function useServiceMode(account: Account | null) {
  const key = storageKey(account);
  const serviceModeUnlocked = mayUseServiceMode(account);
  const [stored, setStored] = useState(() => ({ key, on: readServiceModeFlag(key) }));
  const { on } = stored.key === key ? stored : { on: readServiceModeFlag(key) };
  // Another login is active: its own flag counts from this very render on.
  if (stored.key !== key) setStored({ key, on });

  // Without the right nothing is written, so a flag saved earlier stays as it was.
  useEffect(() => {
    if (serviceModeUnlocked) writeStored(key, on ? '1' : '0');
  }, [serviceModeUnlocked, key, on]);

  const setServiceMode = useCallback(
    (next: SetStateAction<boolean>) => {
      if (!serviceModeUnlocked) return;
      setStored((old) => ({ ...old, on: typeof next === 'function' ? next(old.on) : next }));
    },
    [serviceModeUnlocked],
  );
  // The flag may be on in storage while the right is missing, hence the second condition.
  return { serviceMode: on && serviceModeUnlocked, setServiceMode, serviceModeUnlocked };
}

export function readServiceModeFlag(key: string): boolean {
  return key !== '' && readStored(key) === '1';
}
