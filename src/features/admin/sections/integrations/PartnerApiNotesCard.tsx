/*
 * Sets fixed notes on the partner API above the latest answer of its health check. The answer
 * arrives as ready text and is shown unchanged, so the card neither asks for it nor interprets it.
 * The base address comes from the settings, whereas the paths and variable names are written out
 * by hand and must be kept in step with the server.
 */
import { API_ORIGIN } from '@/lib/settings';
import { ConsoleCard } from '../../controls/ConsoleCard';
import styles from './integrations.module.css';
import { RawAnswer } from './RawAnswer';

/** How partners reach the API, and how it answers them now. */
export function PartnerApiNotesCard({ partnerApiHealthJson }: { partnerApiHealthJson: string }) {
  // The header example is a string in braces because bare angle brackets would be read as a tag.
  // Each {' '} keeps a space that JSX would drop at the line break.
  return (
    <ConsoleCard title="Partner API и webhooks (v1)">
      <p className={`allow-text-select ${styles.notes}`}>
        Внешний REST v1: заголовок <code>{'Authorization: Bearer <полный ключ quarn_… из ЛК пользователя>'}</code>, тело
        как у кэшированных методов (без логина/пароля в теле). Базовый URL: <code>{API_ORIGIN}</code>. Документация:{' '}
        <code>docs/PARTNER_API.md</code>. Эндпоинты: <code>/api/partner/v1/cargo</code>,{' '}
        <code>/api/partner/v1/sendings</code>, <code>/api/partner/v1/orders</code> (все POST). Мониторинг: поле{' '}
        <code>last_used_at</code> в таблице <code>user_api_keys</code> (Профиль → API). Исходящие webhooks:{' '}
        <code>QUARN_PARTNER_WEBHOOK_URL</code> или <code>QUARN_PARTNER_WEBHOOK_URLS</code> + секрет{' '}
        <code>QUARN_PARTNER_WEBHOOK_SECRET</code> (подпись HMAC-SHA256 заголовка <code>X-Quarn-Signature</code> для тела
        с timestamp). Событие пример: <code>cargo.plan_date_batch_updated</code> после массовой записи плановой даты
        прибытия на терминал.
      </p>
      <RawAnswer label="Ответ Partner API" placeholder="GET /api/partner/v1/health ..." value={partnerApiHealthJson} />
    </ConsoleCard>
  );
}
