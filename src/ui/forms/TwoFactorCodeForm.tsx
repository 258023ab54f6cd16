import { Button, TextInput } from '@mantine/core';
import { type FormEvent, type MouseEvent, useState } from 'react';
import type { TwoFactorMethod } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { isDoublePress } from '../layers/layers';
import { FormError } from './FormError';
import styles from './TwoFactorCodeForm.module.css';

interface TwoFactorCodeFormProps {
  method: TwoFactorMethod;
  /** Fails with the reason when the code is refused. */
  onSubmit: (code: string) => Promise<void>;
  /** Sends the Telegram code again. */
  onResend: () => Promise<void>;
  onBack: () => void;
}

const CODE_LENGTH = 6;

/** Asks for the code from the authenticator or from Telegram. */
export function TwoFactorCodeForm({ method, onSubmit, onResend, onBack }: TwoFactorCodeFormProps) {
  const [code, setCode] = useState('');
  const [appearedAt] = useState(() => performance.now());
  const { busyKey, error, run } = useAction();
  const fromApp = method === 'google';

  const checkCode = async () => {
    if (!code.trim()) throw new Error(fromApp ? 'Введите код из приложения.' : 'Введите код из Telegram.');
    await onSubmit(code);
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    void run('check', checkCode, 'Неверный код');
  };
  /** The second half of a double press on the form before is meant for none of the buttons that stand there now. */
  const dropStrayPress = (event: MouseEvent) => {
    if (code || !isDoublePress(event, appearedAt)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  return (
    // The press itself would take the focus out of the field.
    <form className={styles.form} onSubmit={submit} onMouseDownCapture={dropStrayPress} onClickCapture={dropStrayPress}>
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
          setCode(fromApp ? typed.replace(/\D/g, '').slice(0, CODE_LENGTH) : typed);
        }}
      />
      <Button type="submit" size="lg" loading={busyKey === 'check'} disabled={busyKey === 'resend'}>
        Подтвердить код
      </Button>
      {!fromApp && (
        <Button
          variant="subtle"
          disabled={busyKey === 'check'}
          loading={busyKey === 'resend'}
          data-one-press
          onClick={() => run('resend', onResend, 'Не удалось отправить код')}
        >
          Отправить код еще раз
        </Button>
      )}
      <Button variant="subtle" disabled={busyKey === 'check'} onClick={onBack}>
        Назад
      </Button>
      <FormError>{error}</FormError>
    </form>
  );
}
