/*
 * Shows the stored requests to the accounting system for one pickup, each with its error, its cURL
 * text and the answer. It works from the attempts it is given and sends nothing itself, so opening
 * it has no effect on the invoice.
 */
import { formatCityDateTime } from '@/lib/pickup/cityTime';
import { FormError } from '@/ui/forms/FormError';
import { FieldHint } from '../editor/fields';
import { BillingPanel } from './BillingPanel';
import styles from './billing.module.css';
import type { BillingAttempt } from './matching';

interface BillingDiagnosticsPanelProps {
  jobNumber: string;
  /**
   * Shown in the order given, without sorting. The id serves as the React key and has to be unique
   * in the list.
   */
  attempts: readonly BillingAttempt[];
  /**
   * Handed on to the panel around the content; the attempts look the same either way.
   */
  busy: boolean;
  onClose: () => void;
}

/** What was asked of the accounting system for a pickup, and what it said. */
export function BillingDiagnosticsPanel({ jobNumber, attempts, busy, onClose }: BillingDiagnosticsPanelProps) {
  // Missing parts are told apart: an attempt without diagnostics gets one sentence, while one with
  // diagnostics but no status says that no answer came. An elapsed time of 0 is shown as 0,
  // because ?? replaces just null and undefined; an empty response gets the substitute text,
  // because || replaces that too.
  return (
    <BillingPanel label="Диагностика 1С" title={`Диагностика 1С · ${jobNumber}`} busy={busy} onClose={onClose}>
      <FieldHint>
        История фактических запросов. Пароли заменены переменными окружения. Открытие этого окна не отправляет запросы.
      </FieldHint>
      {attempts.length === 0 && <p>Сохранённых ответов 1С пока нет.</p>}
      {attempts.map(({ id, method, createdAt, error, diagnostics }) => (
        <section key={id} className={styles.attempt}>
          <h3>
            {method || 'Метод не сохранён'} · {formatCityDateTime(createdAt, undefined, true)}
          </h3>
          <FormError>{error}</FormError>
          {diagnostics ? (
            <>
              <p>
                HTTP: {diagnostics.status ?? 'ответ не получен'} · {diagnostics.elapsedMs ?? '—'} мс
              </p>
              <h4>Наш запрос cURL</h4>
              <pre className="allow-text-select">{diagnostics.curl}</pre>
              <h4>Ответ 1С</h4>
              <pre className="allow-text-select">{diagnostics.response || 'Тело ответа отсутствует'}</pre>
            </>
          ) : (
            <p>Для этой попытки cURL и ответ 1С не были сохранены.</p>
          )}
        </section>
      ))}
    </BillingPanel>
  );
}
