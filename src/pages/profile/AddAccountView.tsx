/*
 * Lets a signed-in user add another login, in one card with two steps: the form for login and
 * password, then the form for a code if one is asked for. The typed values and consents live here,
 * while `useAddAccount` owns the request and gives back `busy`, `error` and `codeFrom`. Setting
 * `codeFrom` swaps the forms, and clearing it brings the first one back.
 */
import { Button, PasswordInput, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { FormError } from '@/ui/forms/FormError';
import { TwoFactorCodeForm } from '@/ui/forms/TwoFactorCodeForm';
import { ConsentSwitches } from '@/ui/legal/ConsentSwitches';
import styles from './profile.module.css';
import { useAddAccount } from './useAddAccount';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

type AddAccountViewProps = Pick<
  ProfileViewProps,
  'title' | 'onBack' | 'onAddAccount' | 'onOpenOffer' | 'onOpenPersonalConsent'
>;

/**
 * After the named props are taken out, `legal` holds just the two handlers that open the legal
 * texts.
 */
export function AddAccountView({ title, onBack, onAddAccount, ...legal }: AddAccountViewProps) {
  // Login and password belong to the view, not to the form, so they outlast the step in which the
  // code form takes its place.
  const [login, setLogin] = useState('');
  const [password, setPassword] = useState('');
  // Both must be switched on before the button works. They only gate the button and are not passed
  // on to `addition.submit`.
  const [consents, setConsents] = useState({ offer: false, consent: false });
  const addition = useAddAccount(onAddAccount, onBack);

  const submit = (event: FormEvent) => {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault();
    // The promise is not awaited; progress and failure come back through `addition`.
    void addition.submit(login, password);
  };
  return (
    <ViewFrame title={title} onBack={onBack}>
      <div className={`q-card ${styles.form}`}>
        {addition.codeFrom ? (
          <TwoFactorCodeForm
            method={addition.codeFrom}
            onSubmit={addition.submitCode}
            onResend={addition.resendCode}
            onBack={addition.giveUp}
          />
        ) : (
          <form onSubmit={submit}>
            <p>Грузы и документы этого логина появятся здесь же. Компанию можно менять в шапке.</p>
            <TextInput
              label="Логин"
              autoComplete="off"
              autoCapitalize="none"
              spellCheck={false}
              value={login}
              onChange={(event) => setLogin(event.currentTarget.value)}
            />
            <PasswordInput
              label="Пароль"
              autoComplete="new-password"
              visibilityToggleButtonProps={{ 'aria-label': 'Показать или скрыть пароль', tabIndex: 0 }}
              value={password}
              onChange={(event) => setPassword(event.currentTarget.value)}
            />
            <ConsentSwitches
              consents={consents}
              onChange={setConsents}
              onOpenText={(text) => (text === 'offer' ? legal.onOpenOffer() : legal.onOpenPersonalConsent())}
            />
            <Button
              type="submit"
              loading={addition.busy}
              disabled={!login || !password || !consents.offer || !consents.consent}
            >
              Добавить аккаунт
            </Button>
            <FormError>{addition.error}</FormError>
          </form>
        )}
      </div>
    </ViewFrame>
  );
}
