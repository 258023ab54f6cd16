import { useCallback, useRef, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { scrollBoxOf, topOfBox } from '@/ui/layers';
import { Spinner } from '@/ui/Spinner';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { ContentEditorPanel } from './editor/ContentEditorPanel';
import { fetchContentPlan } from './editor/contentEditorApi';
import styles from './MediaPlan.module.css';
import { MediaStatus } from './MediaStatus';
import { fetchContentPlans, type PlannedMaterial } from './mediaApi';
import type { RecordId } from './mediaRequest';
import { NewPlanForm } from './NewPlanForm';
import { useMediaList } from './useMediaList';

const CONTENT_PLAN_STATUSES = new Map([
  ['planned', 'Запланировано'],
  ['draft', 'Черновик (GPT)'],
  ['ready', 'Готово к публикации'],
  ['published', 'Опубликовано'],
  ['cancelled', 'Отменено'],
]);

interface MediaPlanProps {
  adminToken: string;
}

/** The materials on the left; the chosen one is written and published on the right. */
export function MediaPlan({ adminToken }: MediaPlanProps) {
  const list = useMediaList(adminToken, fetchContentPlans);
  const [selected, select] = useState<RecordId | null>(null);
  // A new token must not begin the editor anew: there may be text in it.
  const record = useLatestLoad(selected === null ? null : () => fetchContentPlan(adminToken, selected), [selected]);
  const editorRef = useRef<HTMLDivElement>(null);
  const opened = useRef<RecordId | null>(null);
  const isWriting = useRef(false);
  const noteWriting = useCallback((dirty: boolean) => {
    isWriting.current = dirty;
  }, []);

  const open = (id: RecordId) => {
    list.say(undefined);
    opened.current = id;
    if (id === selected) {
      if (!record.data) record.reload();
    } else {
      // The former text is gone, even when this plan cannot be loaded.
      isWriting.current = false;
      select(id);
    }
    showTop(editorRef.current);
  };
  /** Unless another plan was opened since the form was sent (`selected` is from then), or one holds unsaved text. */
  const openNew = (id: RecordId) => {
    if (opened.current === selected && !isWriting.current) open(id);
  };
  const reloadList = () => {
    list.say(undefined);
    list.reload();
  };
  return (
    <div className={styles.plan}>
      <MediaStatus
        loading={list.loading}
        error={list.error ?? record.error}
        onRetry={list.error ? list.onRetry : record.reload}
      />
      <div className={styles.materials}>
        <NewPlanForm adminToken={adminToken} list={list} onCreated={openNew} />
        <ConsoleCard title="Запланированные материалы">
          {list.data?.length === 0 && <p>Материалов пока нет.</p>}
          <ul className={styles.list}>
            {list.data?.map((material) => (
              <li key={material.id}>
                <button
                  type="button"
                  aria-current={material.id === selected || undefined}
                  onClick={() => open(material.id)}
                >
                  <MaterialFacts {...material} />
                </button>
              </li>
            ))}
          </ul>
        </ConsoleCard>
      </div>
      <div ref={editorRef} className={styles.editor}>
        {record.data ? (
          <ConsoleCard key={record.data.plan.id} title={record.data.plan.title}>
            <ContentEditorPanel
              adminToken={adminToken}
              id={record.data.plan.id}
              onChanged={reloadList}
              onDirty={noteWriting}
            />
          </ConsoleCard>
        ) : record.loading ? (
          <Spinner label="Загружаем редактор…" />
        ) : (
          <p className={styles.hint}>Выберите материал из списка или создайте новый.</p>
        )}
      </div>
    </div>
  );
}

function MaterialFacts({ planned_date, title, status, site_revision, article_slug }: PlannedMaterial) {
  const facts = [
    CONTENT_PLAN_STATUSES.get(status) ?? status,
    site_revision ? `На сайте версия ${site_revision}` : 'На сайте не опубликован',
    article_slug && `/blog/${article_slug}`,
  ];
  return (
    <>
      <b>
        {planned_date.slice(0, 10)} · {title}
      </b>
      <span>{facts.filter(Boolean).join(' · ')}</span>
    </>
  );
}

/** On a phone the editor lies below the whole list, and beside a long list its head may be far above. */
function showTop(part: HTMLElement | null): void {
  const box = scrollBoxOf(part);
  if (!part || !box) return;
  const top = part.getBoundingClientRect().top - topOfBox(box);
  if (top < 0 || top > box.clientHeight / 2) part.scrollIntoView({ block: 'start' });
}
