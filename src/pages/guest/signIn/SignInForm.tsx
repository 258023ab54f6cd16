/*
 * Renders the sign-in card and switches between three views: login and password, the second-factor
 * code, and password recovery. The fields and consents live here, while `useSignIn` does the
 * signing in and reports busy, error and whether a code is awaited. Recovery is tied to `forgot=1`
 * in the address, so browser history moves into and out of it.
 */
import { Button, PasswordInput, TextInput } from '@mantine/core';
import { IconArrowLeft } from '@tabler/icons-react';
import { type FormEvent, useState } from 'react';
import { readQuery, replaceAddress } from '@/lib/browser/address';
import { useWindowEvent } from '@/lib/browser/events';
import { navigateGuest } from '@/lib/guest/guestRoutes';
import { FormError } from '@/ui/forms/FormError';
import { TwoFactorCodeForm } from '@/ui/forms/TwoFactorCodeForm';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import { ConsentSwitches } from '@/ui/legal/ConsentSwitches';
import { type LegalText, LegalTextModal } from '@/ui/legal/LegalTextModal';
import { ForgotPasswordPage } from './ForgotPasswordPage';
import { QuarnBrandLogo } from './QuarnBrandLogo';
import styles from './signIn.module.css';
import { useSignIn } from './useSignIn';

interface SignInFormProps {
  /**
   * The bar with the back button and the hint appear only in 'sheet'; the recovery page replaces
   * the form only in 'fullscreen'.
   */
  variant?: 'fullscreen' | 'sheet';
  /** Says why one has to sign in; shown above the card. */
  hint?: string;
  onBack?: () => void;
  /**
   * When given, it takes over the "forgot password" button, and the address is left alone.
   */
  onOpenForgot?: () => void;
}

export function SignInForm({ variant = 'fullscreen', hint, onBack, onOpenForgot }: SignInFormProps) {
  const [login, setLogin] = useState('');
  const [password, setPassword] = useState('');
  // Both consents start switched on.
  const [consents, setConsents] = useState({ offer: true, consent: true });
  const [openText, setOpenText] = useState<LegalText | null>(null);
  // Passed as a function, so React reads the address only for the first render.
  const [recovering, setRecovering] = useState(isRecoveryAddress);
  const signIn = useSignIn();
  // After the first render this is the only place that can turn `recovering` on; `openRecovery`
  // changes the address and doesn't touch the state itself.
  useWindowEvent('popstate', () => setRecovering(isRecoveryAddress()));

  const submit = (event: FormEvent) => {
    event.preventDefault();
    // The result isn't needed: a failure shows through `signIn.error`, and a required code through
    // `signIn.codeMethod`.
    void signIn.submit(login, password, consents);
  };
  const openRecovery = () => {
    if (onOpenForgot) {
      onOpenForgot();
      return;
    }
    // Starting from the current address keeps its other parameters: '/login?hint=x' becomes
    // '/login?hint=x&forgot=1'.
    const address = new URL(window.location.href);
    address.searchParams.set('forgot', '1');
    navigateGuest(address.href);
  };
  const closeRecovery = () => {
    // The parameter has to go as well as the state, or a reload would open recovery again. The
    // browser fires no popstate when a script replaces the address, so the state is set by hand.
    replaceAddress((url) => url.searchParams.delete('forgot'));
    setRecovering(false);
  };

  if (recovering && variant === 'fullscreen') {
    // A login already typed is carried over as the e-mail. The fields belong to this component, so
    // they are still filled in when the visitor comes back.
    return <ForgotPasswordPage onBackToLogin={closeRecovery} initialEmail={login} />;
  }
  // The presence of `codeMethod` decides which form the card holds. Leaving the code step clears
  // it and brings the password form back with its values, because they are kept above both forms.
  return (
    <section className={styles.place}>
      {variant === 'sheet' && onBack && (
        <div className={styles.bar}>
          <IconButton title="Назад" onClick={onBack}>
            <IconArrowLeft size={20} stroke={1.75} />
          </IconButton>
          <h1>Вход</h1>
        </div>
      )}
      {variant === 'sheet' && hint && <p className={styles.hint}>{hint}</p>}
      <div className={styles.card}>
        <div className={`${styles.side} ${frame.side}`}>
          <QuarnBrandLogo />
          <p>Доставка грузов в Калининград и обратно</p>
        </div>
        {signIn.codeMethod ? (
          <div className={styles.form}>
            <TwoFactorCodeForm
              method={signIn.codeMethod}
              onSubmit={signIn.submitCode}
              onResend={signIn.resendCode}
              onBack={signIn.leaveCodeStep}
            />
          </div>
        ) : (
          <form className={styles.form} onSubmit={submit}>
            <TextInput
              aria-label="Логин (email)"
              placeholder="Логин (email)"
              autoComplete="username"
              autoCapitalize="none"
              spellCheck={false}
              value={login}
              onChange={(event) => setLogin(event.currentTarget.value)}
            />
            <PasswordInput
              aria-label="Пароль"
              placeholder="Пароль"
              autoComplete="current-password"
              visibilityToggleButtonProps={{ 'aria-label': 'Показать или скрыть пароль', tabIndex: 0 }}
              value={password}
              onChange={(event) => setPassword(event.currentTarget.value)}
            />
            <ConsentSwitches
              consents={consents}
              onChange={setConsents}
              onOpenText={setOpenText}
              purpose="обработку данных"
            />
            <Button type="submit" size="lg" loading={signIn.busy}>
              Подтвердить
            </Button>
            <Button variant="subtle" onClick={openRecovery}>
              Забыли пароль?
            </Button>
            <FormError>{signIn.error}</FormError>
          </form>
        )}
      </div>
      <LegalTextModal text={openText} onClose={() => setOpenText(null)} />
    </section>
  );
}

function isRecoveryAddress(): boolean {
  // Only the exact value '1' counts; 'forgot=true' or an empty 'forgot' leaves the sign-in form in
  // place.
  return readQuery('forgot') === '1';
}
