import { Button, TextInput } from '@mantine/core';
import { IconArrowLeft } from '@tabler/icons-react';
import { type FormEvent, useState } from 'react';
import { jsonPost } from '@/lib/http/jsonPost';
import { fetchJson } from '@/lib/http/request';
import { asText, isRecord } from '@/lib/wire/record';
import { FormError } from '@/ui/FormError';
import { IconButton } from '@/ui/IconButton';
import styles from './signIn.module.css';

interface ForgotPasswordPageProps {
  onBackToLogin: () => void;
  initialEmail?: string;
}

type Outcome = { sent: boolean; error: string };

/** Asks the back end to send a new password by e-mail. */
export function ForgotPasswordPage({ onBackToLogin, initialEmail = '' }: ForgotPasswordPageProps) {
  const [email, setEmail] = useState(initialEmail.trim());
  const [busy, setBusy] = useState(false);
  const [outcome, setOutcome] = useState<Outcome>({ sent: false, error: '' });

  const submit = async (event: FormEvent) => {
    event.preventDefault();
    const login = email.trim();
    if (!login) {
      setOutcome({ sent: false, error: 'Введите логин (email)' });
      return;
    }
    setBusy(true);
    setOutcome({ sent: false, error: '' });
    const result = await requestNewPassword(login);
    setOutcome(result);
    if (result.sent) setEmail('');
    setBusy(false);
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
        <div role="status">
          {outcome.sent && <p className={styles.sent}>Пароль сброшен. Новый пароль отправлен на указанный email.</p>}
        </div>
        <FormError>{outcome.error}</FormError>
        <Button type="submit" size="lg" loading={busy}>
          Запросить сброс пароля
        </Button>
        <p className={styles.remembered}>
          Помните пароль?{' '}
          <button type="button" className={styles.link} onClick={onBackToLogin}>
            Войти
          </button>
        </p>
      </form>
    </section>
  );
}

async function requestNewPassword(login: string): Promise<Outcome> {
  try {
    const { data } = await fetchJson('/api/forgot-password', jsonPost({ login }));
    const answer = isRecord(data) ? data : {};
    if (answer.ok === true && answer.emailSent === true) return { sent: true, error: '' };
    return { sent: false, error: asText(answer.error) || 'Ошибка сброса пароля' };
  } catch {
    return { sent: false, error: 'Ошибка сети' };
  }
}
