/*
 * Collects a login and a password and hands them to `onSignIn`, which answers with null or with
 * the text of a refusal. The form's submit event and the Enter key both end in the same `submit`,
 * which lets one attempt run at a time. What was typed stays in the fields after a refusal, while
 * the next change of either field takes the messages away.
 */
import { Button, PasswordInput, TextInput } from '@mantine/core';
import { type SyntheticEvent, useState } from 'react';
import { FormError } from '@/ui/forms/FormError';
import frame from '@/ui/frame.module.css';
import styles from './console.module.css';
import { recoveryAddress } from './consoleAddress';
import { BusyButton } from './controls/BusyButton';

interface AdminSignInFormProps {
  /** The last session ended by itself. */
  expired: boolean;
  /** Gives the text of what went wrong. */
  onSignIn: (login: string, password: string) => Promise<string | null>;
  onBack: () => void;
}

export function AdminSignInForm({ expired, onSignIn, onBack }: AdminSignInFormProps) {
  const [login, setLogin] = useState('');
  const [password, setPassword] = useState('');
  const [error, setError] = useState<string | null>(null);
  // Copied from the prop when the form mounts, so that typing can hide the notice although the
  // prop stays true.
  const [saysExpired, setSaysExpired] = useState(expired);
  const [busy, setBusy] = useState(false);

  // Takes the setter as a callback, so that both fields share the clearing of old messages.
  const type = (change: () => void) => {
    change();
    setError(null);
    setSaysExpired(false);
  };
  const submit = async (event: SyntheticEvent) => {
    // Stops the browser's own submission. For an Enter key press it also stops the submit event
    // that would follow, so one press makes one attempt.
    event.preventDefault();
    // Blank fields are not stopped here: the button is disabled for them, but Enter still goes
    // through, and `onSignIn` words the answer.
    if (busy) return;
    setBusy(true);
    setError(null);
    // Failures must come back as text and not as a rejection, since the line below is what frees
    // the form again. Null leaves no message.
    setError(await onSignIn(login, password));
    setBusy(false);
  };

  // Enter counts only from an input, so on a button or the recovery link the key keeps its usual
  // effect. The login is trimmed for the check but the password is not: a login of two spaces
  // disables the button, a password of two spaces does not.
  return (
    <main className={styles.signIn}>
      <div className={styles.signInCard}>
        <div className={`app-header ${styles.signInHead} ${frame.side}`}>
          <h1>CMS</h1>
          <button type="button" className={styles.headerButton} onClick={onBack}>
            ← В приложение
          </button>
        </div>
        <form
          className={styles.signInForm}
          onSubmit={submit}
          onKeyDown={(event) => {
            // While the button is disabled, the key alone would do nothing and say nothing.
            if (event.key === 'Enter' && event.target instanceof HTMLInputElement) void submit(event);
          }}
        >
          {saysExpired && <FormError>Сессия истекла или доступ недействителен. Войдите снова.</FormError>}
          <p className={styles.hint}>Введите логин и пароль администратора.</p>
          <TextInput
            aria-label="Логин"
            // Whoever was typing when the session ended must not press a button with it.
            autoFocus={expired}
            placeholder="Логин"
            autoComplete="username"
            autoCapitalize="none"
            spellCheck={false}
            value={login}
            onChange={({ currentTarget }) => type(() => setLogin(currentTarget.value))}
          />
          <PasswordInput
            aria-label="Пароль"
            placeholder="Пароль"
            autoComplete="current-password"
            visibilityToggleButtonProps={{ 'aria-label': 'Показать или скрыть пароль', tabIndex: 0 }}
            value={password}
            onChange={({ currentTarget }) => type(() => setPassword(currentTarget.value))}
          />
          <FormError>{error}</FormError>
          <BusyButton type="submit" size="lg" busy={busy} busyText="Проверка…" disabled={!login.trim() || !password}>
            Войти
          </BusyButton>
          <Button component="a" variant="subtle" href={recoveryAddress(window.location.pathname)}>
            Забыли пароль?
          </Button>
        </form>
      </div>
    </main>
  );
}
