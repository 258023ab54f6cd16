/*
 * Shows the planned date of a sending and, beside it, how many of its cargoes have had that date
 * written. The cargo numbers of the row are looked up in the map that the queue's context holds,
 * and the tasks found go to a bar that counts them by state and, once opened, to a list of them.
 * The list sends a failed or doubtful task back through the context's resume, and the result
 * returns by the same map. Tasks and queue errors are therefore kept by the provider; here live
 * only the open state and the running press.
 */
import { Button } from '@mantine/core';
import { IconRefresh } from '@tabler/icons-react';
import { type CSSProperties, type ReactNode, type SyntheticEvent, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import type { WireRecord } from '@/lib/wire/record';
import { FormError } from '@/ui/forms/FormError';
import type { PlanDateTask } from '../sendingsClient';
import styles from './PlanDateProgress.module.css';
import { usePlanDateQueue } from './PlanDateQueueProvider';
import { needsAttention, PLAN_DATE_STATE_LABELS, sendingCargoKeys } from './planDateTasks';

interface PlanDateProgressProps {
  row: WireRecord;
  /** The planned date, or that there is none. */
  children: ReactNode;
}

/** The planned date of a sending, and how far the one that was set has been written into the accounting system. */
export function PlanDateProgress({ row, children }: PlanDateProgressProps) {
  // Outside a provider the context gives an empty map and no error, so the children stand alone.
  const { byNumber, error } = usePlanDateQueue();
  // A cargo without a task adds nothing, so the total counts tasks found and not cargoes: three
  // cargoes with two tasks are shown out of 2.
  const tasks = sendingCargoKeys(row).flatMap((key) => byNumber.get(key) ?? []);
  return (
    <>
      {children}
      {tasks.length > 0 ? (
        <Progress tasks={tasks} queueError={error} />
      ) : (
        error && <span title={error}> · Очередь недоступна</span>
      )}
    </>
  );
}

const TITLE = 'Установка плановых дат';

/**
 * Stops the event on its way up but leaves its default action, so the details still open while
 * handlers further up hear nothing of it.
 */
const ownOnly = (event: SyntheticEvent) => event.stopPropagation();

/**
 * Expects at least one task: the share of the bar is divided by their number.
 */
function Progress({ tasks, queueError }: { tasks: readonly PlanDateTask[]; queueError: string }) {
  const [isOpen, setIsOpen] = useState(false);
  const countOf = (state: string) => tasks.filter((task) => task.state === state).length;
  const done = countOf('done');
  const attention = tasks.filter(needsAttention).length;
  // Parts that are false or empty drop out: one done and one failed give "Записано 1 из 2; требуют
  // внимания: 1".
  const summary = [`Записано ${done} из ${tasks.length}`, attention > 0 && `требуют внимания: ${attention}`, queueError]
    .filter(Boolean)
    .join('; ');
  // Done and failed tasks are left out, as the bar and the note tell of them; a step with no tasks
  // is not named.
  const steps = [
    ['Отправка', countOf('sending')],
    ['В очереди', countOf('pending')],
    ['Ожидают подтверждения', countOf('verifying')],
  ]
    .filter(([, count]) => count !== 0)
    .map(([step, count]) => `${step}: ${count}`);
  // A failed look comes before the failed tasks, since the counts may then be out of date.
  const note = queueError ? 'Нет обновления' : attention > 0 ? `Требуют внимания: ${attention}` : '';
  // The width of the bar comes from the share done: 1 of 4 gives 25%. The list is mounted only
  // while the details are open, so closing them also drops the error of a failed press.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: what is pressed in here is none of the row's business
    <div className={styles.progress} onClick={ownOnly} onKeyDown={ownOnly} onMouseDown={ownOnly}>
      <details onToggle={(event) => setIsOpen(event.currentTarget.open)}>
        <summary aria-label={`${TITLE}: ${summary}. Подробности`} title={summary}>
          <span
            role="progressbar"
            aria-label={TITLE}
            aria-valuemin={0}
            aria-valuemax={tasks.length}
            aria-valuenow={done}
            aria-valuetext={summary}
            aria-busy={!queueError && countOf('sending') > 0}
            className={styles.bar}
            data-attention={note !== ''}
            style={{ '--done': `${(100 * done) / tasks.length}%` } as CSSProperties}
          >
            {done}/{tasks.length}
          </span>
        </summary>
        {isOpen && <Tasks tasks={tasks} queueError={queueError} />}
      </details>
      {!queueError && steps.length > 0 && <small>{steps.join(' · ')}</small>}
      {note && <small className={styles.attention}>{note}</small>}
    </div>
  );
}

/**
 * Turns 2026-05-20 into 20.05.2026; text of another form passes unchanged, as the pattern is tied
 * to both ends.
 */
const shownDay = (date: string): string => date.replace(/^(\d{4})-(\d{2})-(\d{2})$/, '$3.$2.$1');

function Tasks({ tasks, queueError }: { tasks: readonly PlanDateTask[]; queueError: string }) {
  // Undefined for those who may only look, and then no button is drawn.
  const { resume } = usePlanDateQueue();
  // One busy key serves the whole list: while one task is being resumed its button shows the
  // loading and the others are disabled too.
  const { busyKey, error, run } = useAction();
  return (
    <>
      <FormError>{error}</FormError>
      <FormError>{queueError || null}</FormError>
      <ul className={styles.tasks}>
        {tasks.map((task) => {
          const { cargo_number: number, target_date, state, last_error } = task;
          // A state without a label is shown as it came, and an empty error leaves no dash behind.
          const outcome = [PLAN_DATE_STATE_LABELS[state] ?? state, last_error].filter(Boolean).join(' — ');
          return (
            <li key={number} data-state={state}>
              <span>
                {number} · {shownDay(target_date)}
              </span>
              <small>{outcome}</small>
              {resume && needsAttention(task) && (
                <Button
                  variant="default"
                  size="compact-sm"
                  loading={busyKey === number}
                  disabled={busyKey !== null}
                  aria-label={`Продолжить отправку ${number}`}
                  title="Продолжить: повторно поставить эту дату в очередь 1С"
                  leftSection={<IconRefresh size={16} stroke={2} aria-hidden="true" />}
                  data-one-press
                  onClick={() => void run(number, () => resume(task))}
                >
                  Продолжить
                </Button>
              )}
            </li>
          );
        })}
      </ul>
    </>
  );
}
