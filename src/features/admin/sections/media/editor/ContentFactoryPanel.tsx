/*
 * Lets an editor choose the facts behind a material, queue a check or a generation, and run the
 * next job of the shared queue. The settings, facts and jobs come from one load. Each action goes
 * through act, which has the parent lock the draft, sends the change, then reloads the queue and
 * reports it with onChanged. The chosen facts are tied to the saved revision and no longer count
 * when that changes.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../../controls/BusyButton';
import type { RecordId } from '../mediaRequest';
import { ContentJobs } from './ContentJobs';
import { changeContentFactory, type FactoryAction, fetchContentFactory } from './contentFactoryApi';
import styles from './editor.module.css';
import { FactChoice } from './FactChoice';

interface ContentFactoryPanelProps {
  adminToken: string;
  /** Of the plan. */
  id: RecordId;
  /** The plan's saved version, to which everything here refers. */
  revision: number;
  /** The editor holds text that is not saved. */
  dirty: boolean;
  /**
   * Called after an action has succeeded, not when it fails.
   */
  onChanged: () => void;
  /** Runs an action while nobody can type into the draft that it may replace. */
  onWork: (job: () => Promise<void>) => Promise<void>;
}

/** Ties a material to confirmed facts, and works on the queue of checks and drafts. */
export function ContentFactoryPanel(props: ContentFactoryPanelProps) {
  const { adminToken, id, revision, dirty, onChanged, onWork } = props;
  const { data, loading, error, reload } = useLatestLoad(
    () => fetchContentFactory(adminToken, id),
    [id, revision],
    [id],
  );
  // The revision is stored beside the facts to tell later which text they were chosen for. Facts
  // ticked at revision 3 are ignored once revision is 4, without an effect to clear them.
  const [choice, setChoice] = useState({ revision, factIds: NO_FACTS });
  // Called without a place for its messages, so the error of an action is shown in this panel,
  // ahead of a load error.
  const { busyKey, error: actionError, run } = useAction();
  const busy = busyKey !== null;

  // Chosen for another text, the facts would say nothing about this one.
  const factIds = choice.revision === revision ? choice.factIds : NO_FACTS;
  // key tells which button shows itself as busy, while any key at all blocks the others.
  const act = (key: string, action: FactoryAction) =>
    run(key, async () => {
      // A failure here skips the reload and onChanged. The wait also covers whatever the parent
      // does around the job, so the queue is loaded again only after that.
      await onWork(() => changeContentFactory(adminToken, action));
      reload();
      onChanged();
    });
  // Sends the material's id and the saved revision, not its text. That is why queueing is blocked
  // while the editor is dirty: the job would refer to a text other than the one on the screen.
  const enqueue = (kind: 'check' | 'generate') =>
    act(kind, { action: 'enqueue', kind, id, expected_revision: revision, fact_ids: factIds });

  // Until the queue shows what the last press did, another one would do it twice.
  const blocked = busy || loading || dirty;
  // Kept apart because both branches below use it. When the first load fails there is no data, and
  // this button is then the way to try again. It is not blocked by unsaved text, since it only
  // reads.
  const refresh = (
    <BusyButton variant="default" busy={loading} disabled={busy} onClick={reload}>
      Обновить очередь
    </BusyButton>
  );
  return (
    <section className={styles.part} aria-label="Источники и очередь">
      <h3>Источники и очередь</h3>
      <p className={styles.note}>
        Выберите факты, на которые опирается материал. Проверка сверяет актуальность и версии источников, ищет
        рискованные обещания и точные дубли. Смысл текста и полноту фактов проверяет редактор перед публикацией.
      </p>
      <FormError>{busy ? null : (actionError ?? error)}</FormError>
      {data ? (
        <>
          <p>
            {data.settings.generation_enabled
              ? `Лимит генерации: $${data.settings.daily_budget_usd} в сутки (UTC).`
              : 'Платная генерация выключена. Проверка источников доступна бесплатно.'}
          </p>
          <FactChoice
            facts={data.facts}
            chosen={factIds}
            disabled={busy}
            onChange={(chosen) => setChoice({ revision, factIds: chosen })}
          />
          <div className={styles.buttons}>
            <BusyButton
              variant="default"
              busy={busyKey === 'check'}
              disabled={blocked || factIds.length === 0}
              onClick={() => void enqueue('check')}
            >
              Поставить проверку в очередь
            </BusyButton>
            <BusyButton
              variant="default"
              busy={busyKey === 'generate'}
              disabled={blocked || factIds.length === 0 || !data.settings.generation_enabled}
              onClick={() => void enqueue('generate')}
            >
              Поставить генерацию в очередь
            </BusyButton>
            <BusyButton
              variant="default"
              busy={busyKey === 'run'}
              disabled={blocked}
              onClick={() => void act('run', { action: 'run' })}
            >
              Обработать следующее задание
            </BusyButton>
            {refresh}
          </div>
          <p className={styles.note}>
            Одновременно обрабатывается одно задание общей очереди. Готовая генерация сохраняется только в черновик;
            затем нужна отдельная проверка новой версии.
          </p>
          <ContentJobs
            {...data}
            revision={revision}
            disabled={blocked}
            onRetry={(job) => void act('retry', { action: 'retry', job_id: job.id })}
          />
        </>
      ) : (
        <div className={styles.buttons}>{refresh}</div>
      )}
    </section>
  );
}

/**
 * One shared array, so that an empty choice is the same value on each render. It may stand below
 * the component because it is read when the component renders, after the module has been
 * evaluated.
 */
const NO_FACTS: readonly string[] = [];
