/*
 * Collects a confirmation code and hands it to `onSubmit`; checking it, and reporting through
 * `busy` and `error`, is left to the parent. The method `google` means a numeric code from an app,
 * and any other value is treated as Telegram, which also brings the button for sending the code
 * again. The typed code and the resend spinner are the only state kept here.
 */
import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import type { TwoFactorMethod } from '@/lib/accounts/types';
import { FormError } from './FormError';
import styles from './TwoFactorCodeForm.module.css';

interface TwoFactorCodeFormProps {
  method: TwoFactorMethod;
  busy: boolean;
  error: string;
  onSubmit: (code: string) => void;
  /** Sends the Telegram code again. Never rejects: a failure comes as `error`. */
  onResend: () => Promise<void>;
  onBack: () => void;
}

const CODE_LENGTH = 6;

/** Asks for the code from the authenticator or from Telegram. */
export function TwoFactorCodeForm({ method, busy, error, onSubmit, onResend, onBack }: TwoFactorCodeFormProps) {
  const [code, setCode] = useState('');
  const [resending, setResending] = useState(false);
  const fromApp = method === 'google';
  // Without `preventDefault` the browser would submit the form itself and reload the page.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    onSubmit(code);
  };
  // The flag is cleared only after a fulfilled promise; a rejection would leave the button
  // loading.
  const resend = async () => {
    setResending(true);
    await onResend();
    setResending(false);
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <p>{fromApp ? 'Введите 6-значный код из приложения' : 'Введите код из Telegram'}</p>
      <TextInput
        aria-label="Код подтверждения"
        placeholder={fromApp ? '000000' : 'Код подтверждения'}
        inputMode={fromApp ? 'numeric' : undefined}
        autoComplete="one-time-code"
        autoFocus
        value={code}
        onChange={(event) => {
          const typed = event.currentTarget.value;
          // For an app code "12 34-567" becomes "123456": non-digits go first, so separators don't
          // use up the six places. A Telegram code is kept as typed.
          setCode(fromApp ? typed.replace(/\D/g, '').slice(0, CODE_LENGTH) : typed);
        }}
      />
      <Button type="submit" size="lg" loading={busy}>
        Подтвердить код
      </Button>
      {!fromApp && (
        <Button variant="subtle" disabled={busy} loading={resending} onClick={resend}>
          Отправить код еще раз
        </Button>
      )}
      <Button variant="subtle" disabled={busy} onClick={onBack}>
        Назад
      </Button>
      <FormError>{error}</FormError>
    </form>
  );
}
