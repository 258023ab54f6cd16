import { Button, PasswordInput, TextInput } from '@mantine/core';
import { IconArrowLeft } from '@tabler/icons-react';
import { type FormEvent, useState } from 'react';
import { readQuery, replaceAddress } from '@/lib/browser/address';
import { useLegalTexts } from '@/lib/legal/useLegalTexts';
import { FormError } from '@/ui/FormError';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import { LegalDocModal } from '@/ui/legal/LegalDocModal';
import { QuarnBrandLogo } from '@/ui/QuarnBrandLogo';
import { TapSwitch } from '@/ui/TapSwitch';
import { TwoFactorCodeForm } from '@/ui/TwoFactorCodeForm';
import { ForgotPasswordPage } from './ForgotPasswordPage';
import styles from './signIn.module.css';
import { useSignIn } from './useSignIn';

interface SignInFormProps {
  variant?: 'fullscreen' | 'sheet';
  /** Says why one has to sign in; shown above the card. */
  hint?: string;
  onBack?: () => void;
  onOpenForgot?: () => void;
}

export function SignInForm({ variant = 'fullscreen', hint, onBack, onOpenForgot }: SignInFormProps) {
  const [login, setLogin] = useState('');
  const [password, setPassword] = useState('');
  const [offer, setOffer] = useState(true);
  const [consent, setConsent] = useState(true);
  const [openText, setOpenText] = useState<'offer' | 'consent' | null>(null);
  const [recovering, setRecovering] = useState(() => readQuery('forgot') === '1');
  const { offerText, consentText } = useLegalTexts();
  const signIn = useSignIn();

  const submit = (event: FormEvent) => {
    event.preventDefault();
    void signIn.submit(login, password, { offer, consent });
  };
  const openRecovery = () => {
    if (onOpenForgot) {
      onOpenForgot();
      return;
    }
    const address = new URL(window.location.href);
    address.searchParams.set('forgot', '1');
    window.history.pushState(null, '', address);
    setRecovering(true);
  };
  const closeRecovery = () => {
    replaceAddress((url) => url.searchParams.delete('forgot'));
    setRecovering(false);
  };

  if (recovering && variant === 'fullscreen') {
    return <ForgotPasswordPage onBackToLogin={closeRecovery} initialEmail={login} />;
  }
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
              busy={signIn.busy}
              error={signIn.codeError}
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
            <div>
              <div className={styles.consent}>
                <span>
                  Согласие с{' '}
                  <button type="button" className={styles.link} onClick={() => setOpenText('offer')}>
                    публичной офертой
                  </button>
                </span>
                <TapSwitch label="Согласие с публичной офертой" checked={offer} onToggle={() => setOffer(!offer)} />
              </div>
              <div className={styles.consent}>
                <span>
                  Согласие на{' '}
                  <button type="button" className={styles.link} onClick={() => setOpenText('consent')}>
                    обработку данных
                  </button>
                </span>
                <TapSwitch
                  label="Согласие на обработку данных"
                  checked={consent}
                  onToggle={() => setConsent(!consent)}
                />
              </div>
            </div>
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
      <LegalDocModal isOpen={openText === 'offer'} onClose={() => setOpenText(null)} title="Публичная оферта">
        {offerText}
      </LegalDocModal>
      <LegalDocModal
        isOpen={openText === 'consent'}
        onClose={() => setOpenText(null)}
        title="Согласие на обработку персональных данных"
      >
        {consentText}
      </LegalDocModal>
    </section>
  );
}
