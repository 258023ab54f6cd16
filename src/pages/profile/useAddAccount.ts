import { useEffect, useRef, useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import { sendTelegramTwoFactorCode } from '@/lib/accounts/twoFactor';
import type { TwoFactorMethod } from '@/lib/accounts/types';
import { useLatest } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { acceptLegalSilently } from '@/lib/legal/legalClient';
import type { ProfileViewProps } from './viewTypes';

/** Adds a further login. In the middle of it the person may have to enter a code: the addition waits for them. */
export function useAddAccount(onAddAccount: ProfileViewProps['onAddAccount'], onAdded: () => void) {
  const { busyKey, error, run } = useAction();
  const [codeFrom, setCodeFrom] = useState<TwoFactorMethod | null>(null);
  const credentials = useRef({ login: '', password: '' });
  const answer = useRef<(code: string | null) => void>(() => undefined);
  const begin = useLatest();

  // Leaving the view in the middle gives the addition up.
  useEffect(() => () => answer.current(null), []);

  const requestCode = (method: TwoFactorMethod) =>
    new Promise<string | null>((resolve) => {
      answer.current = resolve;
      setCodeFrom(method);
    });

  return {
    busy: busyKey !== null,
    error,
    submit: (login: string, password: string) =>
      run('add', async () => {
        const isCurrent = begin();
        credentials.current = { login, password };
        const added = await onAddAccount(login, password, requestCode, isCurrent).finally(() => setCodeFrom(null));
        if (!added) return;
        acceptLegalSilently(login, password);
        onAdded();
      }),
    codeFrom,
    /** Has no end of its own: whatever comes of the code, the addition ends with it and takes its form away. */
    submitCode: (code: string) => new Promise<never>(() => answer.current(code)),
    resendCode: () => {
      const { login, password } = credentials.current;
      return sendTelegramTwoFactorCode(loginKey(login), password);
    },
    giveUp: () => answer.current(null),
  };
}
