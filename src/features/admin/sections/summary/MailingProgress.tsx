/*
 * Draws a mailing on its way from one job: its counts, a bar and the control handed in as
 * children. It holds no state and loads nothing, so the figures move only when the caller renders
 * it with a newer job.
 */
import type { ReactNode } from 'react';
import { Hint } from '../../controls/Hint';
import { MAILING_REPORT_EMAIL } from '../../deployment';
import styles from './summary.module.css';
import type { SummarySendJob } from './summaryModel';

interface MailingProgressProps {
  job: SummarySendJob;
  /** What stops it. */
  children: ReactNode;
}

export function MailingProgress({ job, children }: MailingProgressProps) {
  // The same progressPct feeds the bar's width and what a screen reader is told: 30 gives "30%"
  // and 30 of 100. It is not clamped here.
  const { trigger, sent, failed, skippedUnsubscribed, cursor, total, progressPct } = job;
  return (
    <section className={styles.progress} aria-label="Рассылка в процессе">
      <h3>Рассылка в процессе ({trigger === 'manual' ? 'ручная' : 'авто'})</h3>
      <p>
        {sent} отправлено · {failed} ошибок · {skippedUnsubscribed} отписок · {cursor} / {total}
      </p>
      <div
        className={styles.bar}
        role="progressbar"
        aria-label="Обработано получателей"
        aria-valuenow={progressPct}
        aria-valuemin={0}
        aria-valuemax={100}
      >
        <div style={{ width: `${progressPct}%` }} />
      </div>
      <Hint>
        Обновление каждые 4 с, отправка — каждые 20 с. Отчёт на {MAILING_REPORT_EMAIL} — после завершения или остановки.
      </Hint>
      <div>{children}</div>
    </section>
  );
}
