/*
 * Shows the form for a forgotten password and sends the request behind it. A submit goes through
 * `run`, which supplies the busy state and the error text, to a function that throws unless the
 * back end confirms that the mail was sent. Only then does the success message appear.
 */
import { Button, TextInput } from '@mantine/core';
import { IconArrowLeft } from '@tabler/icons-react';
import { type FormEvent, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { requestJson } from '@/lib/http/request';
import { isRecord } from '@/lib/wire/record';
import { FormError } from '@/ui/forms/FormError';
import { IconButton } from '@/ui/IconButton';
import styles from './signIn.module.css';

interface ForgotPasswordPageProps {
  onBackToLogin: () => void;
  initialEmail?: string;
}

/** Asks the back end to send a new password by e-mail. */
export function ForgotPasswordPage({ onBackToLogin, initialEmail = '' }: ForgotPasswordPageProps) {
  const [email, setEmail] = useState(initialEmail.trim());
  const [sent, setSent] = useState(false);
  const { busyKey, error, run } = useAction();
  const busy = busyKey !== null;

  const submit = async (event: FormEvent) => {
    event.preventDefault();
    // Takes away the message of an earlier success, so it can't stand beside the error of a new
    // attempt.
    setSent(false);
    if (!(await run('send', () => requestNewPassword(email.trim())))) return;
    setSent(true);
    // Emptying the field means that another press right after a success stops at the check for an
    // empty login and sends no second request.
    setEmail('');
  };

  return (
    <section className={styles.place}>
      <div className={styles.bar}>
        <IconButton title="Вернуться к входу" onClick={onBackToLogin}>
          <IconArrowLeft size={20} stroke={1.75} />
        </IconButton>
        <h1>Забыли пароль?</h1>
      </div>
      <form className={`${styles.card} ${styles.form}`} onSubmit={submit} noValidate>
        <p>Введите email, указанный при регистрации — мы отправим на него новый пароль.</p>
        <TextInput
          type="email"
          aria-label="Email"
          placeholder="Введите email..."
          autoComplete="username"
          disabled={busy}
          value={email}
          onChange={(event) => setEmail(event.currentTarget.value)}
        />
        <Button type="submit" size="lg" loading={busy}>
          Запросить сброс пароля
        </Button>
        <p className={styles.remembered}>
          Помните пароль?{' '}
          <button type="button" className={styles.link} onClick={onBackToLogin}>
            Войти
          </button>
        </p>
        <div>
          <p role="status" className={styles.sent}>
            {sent && 'Пароль сброшен. Новый пароль отправлен на указанный email.'}
          </p>
          <FormError>{error}</FormError>
        </div>
      </form>
    </section>
  );
}

/** A refusal may come with a good status: only `ok` and `emailSent` count. */
async function requestNewPassword(login: string): Promise<void> {
  // The form is `noValidate`, so the browser checks nothing. Emptiness is the one thing checked
  // here before the request.
  if (!login) throw new Error('Введите логин (email)');
  const request = requestJson('/api/forgot-password', { json: { login }, anyStatus: true, failure: '' });
  // Whatever made the request reject, the visitor reads the same network error. Refusals that
  // arrive as an answer are handled below with their own text.
  const answer = await request.catch(() => {
    throw new Error('Ошибка сети');
  });
  // Both flags must be exactly true: { ok: true, emailSent: false } counts as a refusal.
  if (isRecord(answer) && answer.ok === true && answer.emailSent === true) return;
  throw new Error(errorTextFromBody(answer, 'Ошибка сброса пароля'));
}
