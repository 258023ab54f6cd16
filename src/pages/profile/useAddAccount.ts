import { useEffect, useRef, useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import { sendTelegramTwoFactorCode } from '@/lib/accounts/twoFactor';
import type { TwoFactorMethod } from '@/lib/accounts/types';
import { useLatest } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { acceptLegalSilently } from '@/lib/legal/legalClient';
import type { ProfileViewProps } from './viewTypes';

interface Credentials {
  login: string;
  password: string;
}

/** Adds a further login. In the middle of it the person may have to enter a code: the addition waits for them. */
export function useAddAccount(onAddAccount: ProfileViewProps['onAddAccount'], onAdded: () => void) {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');
  const [codeFrom, setCodeFrom] = useState<TwoFactorMethod | null>(null);
  const [codeError, setCodeError] = useState('');
  const credentials = useRef<Credentials>({ login: '', password: '' });
  const answer = useRef<(code: string | null) => void>(() => undefined);
  const begin = useLatest();

  // Leaving the view in the middle gives the addition up.
  useEffect(() => () => answer.current(null), []);

  const requestCode = (method: TwoFactorMethod) =>
    new Promise<string | null>((resolve) => {
      answer.current = resolve;
      setCodeFrom(method);
      setBusy(false);
    });

  const submit = async (login: string, password: string) => {
    const isCurrent = begin();
    credentials.current = { login, password };
    setError('');
    setCodeError('');
    setBusy(true);
    let added = false;
    let refusal = '';
    try {
      added = await onAddAccount(login, password, requestCode);
    } catch (failure) {
      refusal = failureText(failure);
    }
    if (added) acceptLegalSilently(login, password);
    if (!isCurrent()) return;
    setError(refusal);
    setCodeFrom(null);
    setBusy(false);
    if (added) onAdded();
  };

  return {
    busy,
    error,
    submit,
    codeFrom,
    codeError,
    submitCode: (code: string) => {
      setCodeError(code.trim() ? '' : 'Введите код');
      if (!code.trim()) return;
      setBusy(true);
      answer.current(code);
    },
    resendCode: async () => {
      setCodeError('');
      try {
        await sendTelegramTwoFactorCode(loginKey(credentials.current.login), credentials.current.password);
      } catch (failure) {
        setCodeError(failureText(failure, 'Не удалось отправить код'));
      }
    },
    giveUp: () => answer.current(null),
  };
}
