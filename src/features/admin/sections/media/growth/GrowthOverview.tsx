/*
 * Puts the programme's main facts on one page: progress, phases and metrics in one column, next
 * tasks, context document and recent changes in the other. All of it is derived from a single
 * programme state. Pressing a track, a task or a "show more" control calls the parent, which
 * decides what opens. Only the document downloads are started from here directly.
 */
import { Button } from '@mantine/core';
import { IconMap } from '@tabler/icons-react';
import { IconButton } from '@/ui/IconButton';
import { GrowthActivityList } from './GrowthActivityList';
import styles from './GrowthOverview.module.css';
import { MetricsCard, PhasesCard, TrackRows } from './GrowthProgressCards';
import { type GrowthProgramState, type GrowthTask, nextUp, taskStatusLook } from './growthModel';
import { CopyPathButton, GrowthCard } from './growthParts';
import { downloadProgramDocument, GROWTH_CONTEXT_PATH } from './programDocuments';

/**
 * How many entries the activity card shows. With 4 entries there is no button for the full
 * history; with 5 the first four are shown and the button appears.
 */
const LATEST = 4;

interface GrowthOverviewProps {
  program: GrowthProgramState;
  /**
   * The parent does the copying and keeps this flag, so the context card has no state of its own.
   */
  isPathCopied: boolean;
  onCopyPath: () => void;
  onOpenTask: (id: string) => void;
  onShowTrack: (track: string) => void;
  onShowMap: () => void;
  onShowActivity: () => void;
}

/**
 * The entries are cut from the front, so `activity` has to come newest first for the card to show
 * the latest changes. The activity list gets the full set of tasks, not just those in focus;
 * otherwise entries about the other tasks would lose their buttons.
 */
export function GrowthOverview({ program, onOpenTask, onShowTrack, ...props }: GrowthOverviewProps) {
  const { tasks, metrics, activity } = program;
  return (
    <div className={styles.columns}>
      <div>
        <GrowthCard
          eyebrow="EXECUTION"
          title="Прогресс по направлениям"
          text="Фактическое состояние задач программы"
          aside={
            <IconButton title="Открыть карту программы" onClick={props.onShowMap}>
              <IconMap size={20} stroke={1.75} />
            </IconButton>
          }
        >
          <TrackRows tasks={tasks} onShowTrack={onShowTrack} />
        </GrowthCard>
        <PhasesCard tasks={tasks} />
        <MetricsCard metrics={metrics} />
      </div>
      <div>
        <GrowthCard eyebrow="NEXT ACTIONS" title="В фокусе команды">
          <NextUp tasks={nextUp(tasks)} onOpenTask={onOpenTask} />
        </GrowthCard>
        <ContextCard isPathCopied={props.isPathCopied} onCopyPath={props.onCopyPath} />
        <GrowthCard eyebrow="ACTIVITY" title="Последние изменения">
          <GrowthActivityList entries={activity.slice(0, LATEST)} tasks={tasks} onOpenTask={onOpenTask} />
          {activity.length > LATEST && (
            <Button variant="default" onClick={props.onShowActivity}>
              Вся история
            </Button>
          )}
        </GrowthCard>
      </div>
    </div>
  );
}

/**
 * Takes a list that is already chosen and ordered by `nextUp`. An empty one is announced as a
 * finished programme, so `nextUp` must return nothing only when no task is left open.
 */
function NextUp({ tasks, onOpenTask }: { tasks: readonly GrowthTask[]; onOpenTask: (id: string) => void }) {
  if (tasks.length === 0) return <p className={styles.quiet}>Все задачи программы завершены</p>;
  // The place is counted from the order of the list and padded to two digits: index 0 gives "01",
  // index 9 gives "10". It is not part of the task, so it changes when the order does.
  return (
    <ol className={styles.next}>
      {tasks.map(({ id, priority, status, title, owner }, index) => (
        <li key={id}>
          <button type="button" onClick={() => onOpenTask(id)}>
            <span className={styles.place}>{String(index + 1).padStart(2, '0')}</span>
            <span>
              <small>
                {id} · {priority} · {taskStatusLook(status).label}
              </small>
              <b>{title}</b>
              <small>{owner || 'Ответственный не назначен'}</small>
            </span>
          </button>
        </li>
      ))}
    </ol>
  );
}

/**
 * The flag passed to the download picks the document: false for the context, true for the full
 * plan. The path is also shown as selectable text, so it can be taken by hand.
 */
function ContextCard({ isPathCopied, onCopyPath }: Pick<GrowthOverviewProps, 'isPathCopied' | 'onCopyPath'>) {
  return (
    <GrowthCard
      eyebrow="LONG-TERM CONTEXT"
      title="Контекст программы"
      text="Стратегия, принятые решения и правила продолжения работы — в одном документе."
    >
      <div className={styles.path}>
        <code className="allow-text-select">{GROWTH_CONTEXT_PATH}</code>
        <CopyPathButton label="Скопировать путь к контексту" isCopied={isPathCopied} onCopy={onCopyPath} />
      </div>
      <div className={styles.downloads}>
        <Button variant="default" onClick={() => downloadProgramDocument(false)}>
          Скачать контекст
        </Button>
        <Button variant="default" onClick={() => downloadProgramDocument(true)}>
          Полный план программы
        </Button>
      </div>
      <p className={styles.quiet}>Текущее состояние задач и каналов выгружается кнопкой «Экспорт состояния».</p>
    </GrowthCard>
  );
}
