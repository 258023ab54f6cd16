import { Activity, useCallback, useRef, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { scrollBoxOf, topOfBox } from '@/ui/layers/layers';
import { Spinner } from '@/ui/Spinner';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { ContentEditorPanel } from './editor/ContentEditorPanel';
import { fetchContentPlan } from './editor/contentEditorApi';
import type { HeldWork } from './editor/useContentEditor';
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

interface OpenPlan {
  id: RecordId;
  title: string;
}

/** The materials on the left; the chosen one is written and published on the right. */
export function MediaPlan({ adminToken }: MediaPlanProps) {
  const list = useMediaList(adminToken, fetchContentPlans);
  const [selected, select] = useState<RecordId | null>(null);
  /** Those with an editor: what is unsaved or being saved in one waits out of sight while others are looked at. */
  const [plans, setPlans] = useState<readonly OpenPlan[]>([]);
  const [shown, show] = useState<RecordId | null>(null);
  const { held, isHeld, noteHeld } = useHeldPlans();
  const isOpen = plans.some(({ id }) => id === selected);
  // A new token must not begin the editor anew: there may be text in it.
  const record = useLatestLoad(selected === null || isOpen ? null : () => fetchContentPlan(adminToken, selected), [
    selected,
  ]);
  if (record.data && selected !== null) {
    setPlans([...plans.filter(({ id }) => held.has(id)), { id: selected, title: record.data.plan.title }]);
  }
  if (isOpen && shown !== selected) show(selected);
  const editorRef = useRef<HTMLDivElement>(null);
  const opened = useRef<RecordId | null>(null);

  const open = (id: RecordId) => {
    list.say(undefined);
    opened.current = id;
    if (id !== selected) {
      // One that holds nothing is loaded anew when it is next opened: a colleague may have changed it.
      if (plans.some((plan) => plan.id === id)) setPlans(plans.filter((plan) => plan.id === id || isHeld(plan.id)));
      select(id);
    } else if (!isOpen) record.reload();
    showTop(editorRef.current);
  };
  /** Unless another plan was opened since the form was sent (`selected` is from then), or somebody is writing. */
  const openNew = (id: RecordId) => {
    if (opened.current === selected && !isHeld(shown)) open(id);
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
                  aria-current={material.id === (record.loading ? selected : shown) || undefined}
                  onClick={() => open(material.id)}
                >
                  <MaterialFacts material={material} unsaved={held.get(material.id) === 'unsaved'} />
                </button>
              </li>
            ))}
          </ul>
        </ConsoleCard>
      </div>
      <div ref={editorRef} className={styles.editor}>
        {record.loading ? (
          <Spinner label="Загружаем редактор…" />
        ) : (
          shown === null && <p className={styles.hint}>Выберите материал из списка или создайте новый.</p>
        )}
        {plans.map(({ id, title }) => (
          <Activity key={id} mode={id === shown && !record.loading ? 'visible' : 'hidden'}>
            <ConsoleCard title={title}>
              <ContentEditorPanel
                adminToken={adminToken}
                id={id}
                onChanged={() => {
                  list.say(undefined);
                  list.reload();
                }}
                onHeld={noteHeld}
                onRefused={(reason) => {
                  if (opened.current !== id) list.say(`«${title}»: ${reason}`);
                }}
              />
            </ConsoleCard>
          </Activity>
        ))}
      </div>
    </div>
  );
}

/** The plans whose editors must not go, and why. */
function useHeldPlans() {
  const [held, setHeld] = useState<ReadonlyMap<RecordId, HeldWork>>(new Map());
  const present = useRef(held);
  const noteHeld = useCallback((id: RecordId, work: HeldWork) => {
    if ((present.current.get(id) ?? null) === work) return;
    const others = [...present.current].filter(([other]) => other !== id);
    present.current = new Map(work ? [...others, [id, work]] : others);
    setHeld(present.current);
  }, []);
  /** At the time of asking. */
  const isHeld = (id: RecordId | null) => id !== null && present.current.has(id);
  return { held, isHeld, noteHeld };
}

function MaterialFacts({ material, unsaved }: { material: PlannedMaterial; unsaved: boolean }) {
  const { planned_date, title, status, site_revision, article_slug } = material;
  const facts = [
    CONTENT_PLAN_STATUSES.get(status) ?? status,
    site_revision ? `На сайте версия ${site_revision}` : 'На сайте не опубликован',
    article_slug && `/blog/${article_slug}`,
    unsaved && 'Есть несохранённые правки',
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
