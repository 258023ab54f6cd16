/*
 * Shows one reachability check: a verdict in words, a button to run it, its error and the raw
 * report. The card holds no state, so a click calls the function it was given, and the outcome
 * comes back through the props.
 */
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { verdictOfReport } from './connectivity';
import styles from './integrations.module.css';
import { RawAnswer } from './RawAnswer';
import type { ConnectivityCheck } from './useConnectivityCheck';

export function ConnectivitySandboxCard(check: ConnectivityCheck) {
  const { connectivityLoading, connectivityError, connectivityResult, runConnectivityCheck } = check;
  // The verdict is worked out from the report on every render and not stored, so the sentence and
  // the raw text below cannot disagree. Its ok also goes into data-ok for the styles.
  const { ok, text } = verdictOfReport(connectivityResult);
  return (
    <ConsoleCard
      title="Песочница доступности (фронт / API / БД)"
      note="Диагностика для случаев «нет компаний» и пустых грузов: проверяет, доходит ли браузер до API и может ли API подключиться к Postgres."
    >
      <p role="status" className={styles.verdict} data-ok={ok}>
        {text}
      </p>
      <div className={styles.row}>
        <BusyButton
          className={styles.steady}
          busy={connectivityLoading}
          busyText="Проверка..."
          onClick={() => void runConnectivityCheck()}
        >
          Проверить
        </BusyButton>
      </div>
      <FormError>{connectivityError}</FormError>
      <RawAnswer label="Отчёт о доступности" placeholder="JSON-отчёт появится здесь..." value={connectivityResult} />
    </ConsoleCard>
  );
}
