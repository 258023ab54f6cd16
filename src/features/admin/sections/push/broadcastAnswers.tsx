/*
 * Words the two answers of the server about a broadcast: who the audience is, and what a check or
 * a real sending came to. Both components only format what they are given and leave out the parts
 * that have nothing to say.
 */
import { Textarea } from '@mantine/core';
import { formatWhole } from '@/lib/format/numbers';
import styles from './broadcast.module.css';
import type { PushAudiencePreview, PushSendResult } from './pushAdminApi';

/**
 * The warning needs an explicit false, so a server that does not report the setting causes none.
 * The dots mean that more people have a token than are named: 3 sample logins out of 10 get them,
 * 3 out of 3 do not.
 */
export function AudiencePreview({ preview }: { preview: PushAudiencePreview }) {
  const { recipientsTotal, withToken, withoutToken, fcmConfigured, sampleLogins } = preview;
  return (
    <section className={styles.answer}>
      <h3>Предпросмотр аудитории</h3>
      <p>
        Всего в выборке: {formatWhole(recipientsTotal)}. С FCM-токеном: {formatWhole(withToken)}. Без токена (не
        получат): {formatWhole(withoutToken)}.
      </p>
      {fcmConfigured === false && <p className={styles.warning}>FCM на сервере не настроен — отправка не сработает.</p>}
      {sampleLogins.length > 0 && (
        <p>
          Примеры: {sampleLogins.join(', ')}
          {withToken > sampleLogins.length && ' …'}
        </p>
      )}
    </section>
  );
}

/**
 * Failures go into a read-only field, one "login: error" per line, with the word "error" where the
 * reason is empty.
 */
export function SendResult({ result }: { result: PushSendResult }) {
  const { dryRun, truncated, failures } = result;
  return (
    <section className={styles.answer}>
      <h3>{dryRun ? 'Результат проверки' : 'Результат отправки'}</h3>
      <p>
        {figures(result)}
        {truncated && ' Достигнут лимит получателей.'}
      </p>
      {failures.length > 0 && (
        <Textarea
          aria-label="Ошибки отправки"
          readOnly
          rows={4}
          value={failures.map(({ login, error }) => `${login}: ${error || 'error'}`).join('\n')}
        />
      )}
    </section>
  );
}

/**
 * A dry run has sent nothing, so it reports the number selected: 12 selected and 3 without a token
 * read "Будет отправлено: 12. Без токена: 3."
 */
function figures({ dryRun, selected, sent, failed, devicesSent, skippedNoToken }: PushSendResult): string {
  const done = dryRun
    ? `Будет отправлено: ${formatWhole(selected)}`
    : `Отправлено пользователям: ${formatWhole(sent)}, ошибок: ${formatWhole(failed)}, устройств: ${formatWhole(devicesSent)}`;
  return `${done}. Без токена: ${formatWhole(skippedNoToken)}.`;
}
