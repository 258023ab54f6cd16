/*
 * Draws the programme as a hub with its tracks around it, and under it the tasks of the picked
 * track. The picked track and the opened task are both held by the parent: pressing a node or a
 * task only reports an id, and the new props redraw the map. The two choices are independent, so
 * the connections of an opened task stay visible even when its track is not the picked one.
 */
import { IconArrowRight, IconCheck } from '@tabler/icons-react';
import { useMediaQuery } from '@/lib/browser/media';
import { AppBadge } from '@/ui/AppBadge';
import styles from './GrowthProgramMap.module.css';
import { computeProgress, findTrack, GROWTH_TRACKS, type GrowthTask, taskStatusLook } from './growthModel';
import { GrowthCard, ProgressBar, StatusDot, trackColor } from './growthParts';
import { TaskConnections } from './TaskConnections';

interface GrowthProgramMapProps {
  tasks: readonly GrowthTask[];
  /**
   * Undefined when no task is open; then no row is marked and the connections are left out.
   */
  selected: GrowthTask | undefined;
  /** "all" or an id. */
  track: string;
  onPickTrack: (track: string) => void;
  onOpenTask: (id: string) => void;
}

export function GrowthProgramMap({ tasks, selected, track, onPickTrack, onOpenTask }: GrowthProgramMapProps) {
  // The round layout is given up in two cases: on a page of at most 560 px, and between 821 and
  // 1100 px while a task is open. At 900 px the map is therefore round until a task is opened.
  const isNarrow = useMediaQuery('(max-width: 560px)');
  // Then an opened task beside the map leaves it half of the page.
  const isShared = useMediaQuery('(min-width: 821px) and (max-width: 1100px)') && selected !== undefined;
  // Narrows only the list below the map. The hub's count and the connections use all tasks, since
  // a task may depend on one from another track.
  const listed = tasks.filter((task) => track === 'all' || task.track === track);
  // `|| undefined` drops the `data-round` attribute altogether. A plain false would be written out
  // as "false", and a style that only asks whether the attribute exists would still apply.
  return (
    <GrowthCard
      eyebrow="PROGRAM MAP"
      title="Из стратегии — в действие"
      text="Выберите направление, затем задачу. Карта ниже покажет её зависимости."
      aside={<AppBadge>6 направлений</AppBadge>}
    >
      <div className={styles.map} data-round={!(isNarrow || isShared) || undefined}>
        <Connectors side="left" />
        <Connectors side="right" />
        <button type="button" className={styles.hub} aria-pressed={track === 'all'} onClick={() => onPickTrack('all')}>
          <b>SEO / AEO / GEO</b>
          <span>Система роста QUARN</span>
          <small>{tasks.length} задач в программе</small>
        </button>
        {GROWTH_TRACKS.map((node) => {
          // Counted from all tasks, not from the listed ones, so the figures of a node stay the
          // same whichever track is picked.
          const { done, total, percent } = computeProgress(tasks.filter((task) => task.track === node.id));
          return (
            <button
              key={node.id}
              type="button"
              className={styles.node}
              style={trackColor(node)}
              aria-pressed={track === node.id}
              onClick={() => onPickTrack(node.id)}
            >
              <b>{node.label}</b>
              <span>{node.description}</span>
              <small>
                {done}/{total} готово <b>{percent}%</b>
              </small>
              <ProgressBar percent={percent} />
            </button>
          );
        })}
      </div>
      <h4 className={styles.listHead}>
        {findTrack(track)?.label ?? 'Все задачи программы'}
        <small>{listed.length} задач · нажмите, чтобы открыть</small>
      </h4>
      <ul className={styles.tasks}>
        {listed.map(({ id, priority, phase, title, status }) => {
          // The mark only tells finished tasks apart; they open in the same way as the others.
          const Mark = status === 'done' ? IconCheck : IconArrowRight;
          return (
            <li key={id}>
              <button type="button" aria-pressed={id === selected?.id} onClick={() => onOpenTask(id)}>
                <StatusDot color={taskStatusLook(status).color} />
                <span>
                  <small>
                    {id} · {priority} · Этап {phase}
                  </small>
                  {title}
                </span>
                <Mark size={16} stroke={2} aria-hidden="true" />
              </button>
            </li>
          );
        })}
      </ul>
      {selected && <TaskConnections task={selected} tasks={tasks} onOpenTask={onOpenTask} />}
    </GrowthCard>
  );
}

/** From the middles of three nodes to the hub. */
function Connectors({ side }: { side: 'left' | 'right' }) {
  // The heights 10, 30 and 50 are the middles of three equal rows in a box 60 high, and each curve
  // ends at 60, 30, halfway down the opposite edge. The box is stretched to whatever size it gets,
  // so the stroke is kept from scaling with it. Both sides use the same paths and differ only in
  // `data-side`.
  return (
    <svg
      className={styles.connectors}
      data-side={side}
      viewBox="0 0 60 60"
      preserveAspectRatio="none"
      aria-hidden="true"
    >
      {[10, 30, 50].map((height) => (
        <path key={height} d={`M0 ${height} C40 ${height} 20 30 60 30`} vectorEffect="non-scaling-stroke" />
      ))}
    </svg>
  );
}
