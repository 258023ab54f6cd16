/*
 * Lists the jobs of one material in the order given, each with its reasons, the draft it wrote,
 * its sources and its attempts. The attempts come as one flat list and are matched to their job by
 * `job_id`. No state is kept here: `canRetryJob` decides whether a retry is offered, and a press
 * only hands the job to `onRetry`.
 */
import { Button } from '@mantine/core';
import type { ContentJob, ContentJobAttempt } from './contentFactoryApi';
import { attemptText, canRetryJob } from './contentFactoryRules';
import styles from './editor.module.css';

/**
 * A state without an entry is shown as the server sent it: "paused" would read "paused" until it
 * gets a label here.
 */
const CONTENT_JOB_STATE_LABELS = new Map([
  ['queued', 'В очереди'],
  ['running', 'В работе'],
  ['held', 'Удержано'],
  ['done', 'Готово'],
]);

interface ContentJobsProps {
  jobs: readonly ContentJob[];
  attempts: readonly ContentJobAttempt[];
  /** The version that the editor shows. */
  revision: number;
  /**
   * Blocks the retry buttons only; the jobs and their folds stay readable.
   */
  disabled: boolean;
  onRetry: (job: ContentJob) => void;
}

export function ContentJobs({ jobs, attempts, revision, disabled, onRetry }: ContentJobsProps) {
  if (jobs.length === 0) return <p>Заданий пока нет.</p>;
  return (
    <ul className={styles.jobs}>
      {jobs.map((job) => (
        <li key={job.id}>
          <b>
            №{job.id} · {job.kind === 'check' ? 'Проверка' : 'Генерация'} · версия {job.revision} ·{' '}
            {CONTENT_JOB_STATE_LABELS.get(job.state) ?? job.state}
          </b>
          {job.reasons.map((reason) => (
            <p key={reason}>{reason}</p>
          ))}
          {job.result_revision && (
            <p>Сохранено в черновик версии {job.result_revision}. Обновите материал с сервера.</p>
          )}
          <details className={styles.fold}>
            <summary>Источники и попытки</summary>
            {job.sources.map(({ reference, state }) => (
              <p key={reference}>
                {reference}: {state}
              </p>
            ))}
            {attempts
              .filter(({ job_id }) => job_id === job.id)
              .map((attempt) => (
                <p key={attempt.id}>{attemptText(attempt)}</p>
              ))}
          </details>
          {canRetryJob(job, attempts, revision) && (
            <Button variant="default" size="xs" disabled={disabled} data-one-press onClick={() => onRetry(job)}>
              Повторить после исправления причины
            </Button>
          )}
        </li>
      ))}
    </ul>
  );
}
