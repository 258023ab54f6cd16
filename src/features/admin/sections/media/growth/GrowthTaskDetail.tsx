/*
 * Shows one task in full, with its form, its links to other tasks and its files, or a hint when
 * none is open. The saved task becomes a draft in the editor, which the form works on and which
 * also receives the message of a failed copy. Going to another task is left to the parent, which
 * passes the new task back. A visit counter, separate from the task, tells the panel when to
 * scroll to its beginning and perhaps take the focus.
 */
import { Button } from '@mantine/core';
import { IconArrowUpRight, IconCircleCheck } from '@tabler/icons-react';
import { useEffect, useRef } from 'react';
import { copyTextToClipboard } from '@/lib/browser/shareText';
import { safeExternalUrl } from '@/lib/download/storedFile';
import { EmptyNote } from '@/ui/EmptyNote';
import { scrollBoxOf } from '@/ui/layers/layers';
import styles from './GrowthTaskDetail.module.css';
import { GrowthTaskForm } from './GrowthTaskForm';
import { type DraftStore, type GrowthTaskDraft, taskDraft, useDraftEditor } from './growthDrafts';
import { dependenciesOf, dependentsOf, findTrack, type GrowthTask } from './growthModel';
import { CopyPathButton, PriorityBadge, trackColor } from './growthParts';
import { TaskButtons } from './TaskConnections';
import { usePassingState } from './usePassingState';

/** The parts of the media section that a task may lead to. */
export type MediaDestination = 'mediaplan' | 'checklist' | 'ads';

interface OpenTaskProps extends DraftStore<GrowthTaskDraft> {
  task: GrowthTask;
  /**
   * Has to be the whole programme, not a filtered list, because dependencies in both directions
   * are looked up in it.
   */
  tasks: readonly GrowthTask[];
  /** Grows with every opening of a task; 0 when the view was only returned to. */
  visit: number;
  readOnly: boolean;
  /** Something of the programme is being saved. */
  mutationPending: boolean;
  onSelect: (id: string) => void;
  onSave: (draft: GrowthTaskDraft) => Promise<void>;
  /**
   * Without this callback the block of working tools is not shown at all.
   */
  onNavigateMedia?: (section: MediaDestination) => void;
}

interface GrowthTaskDetailProps extends Omit<OpenTaskProps, 'task'> {
  task: GrowthTask | undefined;
}

/** Everything about one task, and the form that changes it. */
export function GrowthTaskDetail({ task, ...props }: GrowthTaskDetailProps) {
  // Hooks run only inside `OpenTask`, where a task is certain to exist. It has no key, so moving
  // from one task to another keeps the same instance with its refs and state, while closing the
  // task discards them.
  if (task) return <OpenTask task={task} {...props} />;
  return (
    <section className={`q-card ${styles.detail}`} aria-label="Детали задачи">
      <EmptyNote
        title="Откройте задачу"
        hint="Здесь появятся критерии готовности, зависимости, файлы и история работы."
      />
    </section>
  );
}

function OpenTask({
  task,
  tasks,
  visit,
  readOnly,
  mutationPending,
  onSelect,
  onNavigateMedia,
  ...saving
}: OpenTaskProps) {
  // `saving` holds what remains after the named props: the draft store and `onSave`. A prop added
  // to `OpenTaskProps` has to be named above, or it will be passed on to the editor as well.
  const editor = useDraftEditor(taskDraft(task), { ...saving, failureText: 'Не удалось сохранить задачу' });
  const { cardRef, titleRef } = useShownOnVisit(visit);
  // May be undefined for a track that is not in the list; the label is then left blank and the
  // rest of the card still renders.
  const track = findTrack(task.track);
  // Tasks that wait for this one. Their heading is left out when there are none, whereas a task
  // without dependencies of its own gets a sentence saying so.
  const dependents = dependentsOf(task, tasks);
  return (
    <section
      ref={cardRef}
      className={`q-card ${styles.detail}`}
      aria-label="Детали задачи"
      data-scroll-box=""
      style={trackColor(track)}
    >
      <div>
        <div className={styles.place}>
          <span>
            {track?.label} / Этап {task.phase}
          </span>
          <PriorityBadge priority={task.priority} />
        </div>
        <h3 ref={titleRef} tabIndex={-1}>
          {task.title}
        </h3>
        <code>{task.id}</code>
        <p>{task.description}</p>
      </div>
      <div className={styles.acceptance}>
        <IconCircleCheck size={20} stroke={1.75} aria-hidden="true" />
        <div>
          <h4>Критерий готовности</h4>
          <p>{task.acceptance}</p>
        </div>
      </div>
      <GrowthTaskForm editor={editor} saved={task} readOnly={readOnly} busy={mutationPending || editor.isSaving} />
      <div className={styles.part}>
        <h4>
          Зависимости <small>{dependenciesOf(task, tasks).length}</small>
        </h4>
        <TaskButtons
          tasks={dependenciesOf(task, tasks)}
          none="Можно начать независимо от других задач."
          onOpenTask={onSelect}
        />
        {dependents.length > 0 && (
          <>
            <h4>Открывает следующие задачи</h4>
            <TaskButtons tasks={dependents} none="" onOpenTask={onSelect} />
          </>
        )}
      </div>
      <TaskSources task={task} onCopyFailed={editor.fail} />
      {onNavigateMedia && (
        <div className={styles.part}>
          <h4>Рабочие инструменты</h4>
          <div className={styles.tools}>
            <Button variant="default" size="xs" onClick={() => onNavigateMedia('mediaplan')}>
              Медиаплан
            </Button>
            <Button variant="default" size="xs" onClick={() => onNavigateMedia('checklist')}>
              SEO чек-лист
            </Button>
            <Button variant="default" size="xs" onClick={() => onNavigateMedia('ads')}>
              Рекламные интеграции
            </Button>
          </div>
        </div>
      )}
    </section>
  );
}

interface TaskSourcesProps {
  task: GrowthTask;
  onCopyFailed: (text: string) => void;
}

function TaskSources({ task: { files, links }, onCopyFailed }: TaskSourcesProps) {
  // Holds the path and not just a flag, so that only the button of that file shows success.
  // Copying a second path takes the mark away from the first.
  const [copied, setCopied] = usePassingState<string | null>(null, 2200);
  const copy = async (path: string) => {
    // A failure goes to the editor of the task, so this block needs no error display of its own.
    // The path stays selectable for copying by hand.
    if (await copyTextToClipboard(path)) setCopied(path);
    else onCopyFailed('Буфер обмена недоступен. Выделите и скопируйте путь вручную.');
  };
  return (
    <div className={styles.part}>
      <h4>Файлы и контекст</h4>
      {files.length === 0 && <p className={styles.quiet}>Файлы пока не указаны.</p>}
      <ul>
        {files.map((path) => (
          <li key={path} className={styles.file}>
            <code className="allow-text-select">{path}</code>
            <CopyPathButton
              label={`Скопировать путь ${path}`}
              isCopied={copied === path}
              onCopy={() => void copy(path)}
            />
          </li>
        ))}
      </ul>
      {links.map(({ label, url }) => {
        // A link whose address is turned down is printed as text with its address, so the reader
        // still sees what was recorded but cannot follow it.
        const address = safeExternalUrl(url);
        return address ? (
          <a key={label + url} className={styles.link} href={address} target="_blank" rel="noopener noreferrer">
            {label}
            <IconArrowUpRight size={16} stroke={2} aria-hidden="true" />
          </a>
        ) : (
          <p key={label + url} className={styles.quiet}>
            {label}: {url}
          </p>
        );
      })}
    </div>
  );
}

/**
 * Shows a task that was just opened from its beginning: on narrow screens the page moves to it. When the pressed button
 * has gone with the former view, the title takes the focus.
 */
function useShownOnVisit(visit: number) {
  const cardRef = useRef<HTMLElement>(null);
  const titleRef = useRef<HTMLHeadingElement>(null);
  // The last visit already dealt with. It starts at 0, so a panel mounted with visit 3 is shown
  // from its beginning, while one mounted with 0 stays where it is.
  const shownVisit = useRef(0);

  useEffect(() => {
    const card = cardRef.current;
    // The search starts at the parent because the card is marked as a scroll box too, and it is
    // the box around it that has to be measured.
    const box = scrollBoxOf(card?.parentElement);
    if (!card || !box) return;
    // Beside a list the card stays in view, so it must not be higher than what is seen of the page.
    const sizes = new ResizeObserver(() => card.style.setProperty('--room', `${box.clientHeight}px`));
    // Observing also reports the size once at the start, so `--room` is set without waiting for a
    // resize.
    sizes.observe(box);
    // Ends the observation when the panel goes away; otherwise the observer would go on writing to
    // a card that has left the page.
    return () => sizes.disconnect();
  }, []);

  useEffect(() => {
    // The panel was only returned to from another part of the section.
    if (visit === shownVisit.current) return;
    // Recorded even when the visit is 0. After 3 and then 0, a later visit 3 is thus seen as new
    // and not skipped.
    shownVisit.current = visit;
    if (visit === 0) return;
    // The focus falls back to the body when the focused element is removed. If it is still on some
    // control, it is left there. The title can take it because of its `tabIndex` of −1, and
    // `preventScroll` leaves the movement to the steps below.
    if (document.activeElement === document.body) titleRef.current?.focus({ preventScroll: true });
    // Scrolling waits for the next frame. The card's own content goes back to the top at any
    // width; the page moves only up to 820 px, and without animation for readers who prefer
    // reduced motion.
    const frame = requestAnimationFrame(() => {
      cardRef.current?.scrollTo(0, 0);
      if (!window.matchMedia('(max-width: 820px)').matches) return;
      const still = window.matchMedia('(prefers-reduced-motion: reduce)').matches;
      cardRef.current?.scrollIntoView({ block: 'start', behavior: still ? 'auto' : 'smooth' });
    });
    // A newer visit or an unmount before that frame cancels the scroll, so an outdated one does
    // not run.
    return () => cancelAnimationFrame(frame);
  }, [visit]);

  return { cardRef, titleRef };
}
