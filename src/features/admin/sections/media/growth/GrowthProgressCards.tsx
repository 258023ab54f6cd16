/*
 * Shows how far the work has come, by track and by phase, and what it has brought in measured
 * results. Tracks and phases work alike: the tasks are filtered for each group and the progress is
 * computed from that part. Metrics do not depend on the tasks and come with their values ready.
 * None of the cards keeps state.
 */
import { IconCheck } from '@tabler/icons-react';
import { ruNumber } from '@/lib/format/numbers';
import styles from './GrowthProgressCards.module.css';
import {
  computeProgress,
  GROWTH_STATUS_ORDER,
  GROWTH_TRACKS,
  type GrowthMetric,
  type GrowthTask,
  phasesOf,
  taskStatusLook,
} from './growthModel';
import { GrowthCard, ProgressBar, StatusBar, StatusDot, trackColor } from './growthParts';

interface TrackRowsProps {
  tasks: readonly GrowthTask[];
  onShowTrack: (track: string) => void;
}

export function TrackRows({ tasks, onShowTrack }: TrackRowsProps) {
  return (
    <>
      <ul className={styles.tracks}>
        {GROWTH_TRACKS.map((track) => {
          // The percentage, the count and the status bar are all taken from this one selection, so
          // they cannot disagree. The tracks come from the fixed list, so a track without tasks
          // still has its row.
          const own = tasks.filter((task) => task.track === track.id);
          const { done, total, percent } = computeProgress(own);
          return (
            <li key={track.id}>
              <button type="button" style={trackColor(track)} onClick={() => onShowTrack(track.id)}>
                <span className={styles.code}>{track.short.slice(0, 3)}</span>
                <span className={styles.name}>
                  <b>{track.label}</b>
                  <small>{track.description}</small>
                </span>
                <b>{percent}%</b>
                <span className={styles.spread}>
                  <StatusBar label={track.label} tasks={own} />
                  <small>
                    {done} / {total} задач выполнено
                  </small>
                </span>
              </button>
            </li>
          );
        })}
      </ul>
      <ul className={styles.legend}>
        {GROWTH_STATUS_ORDER.map((status) => {
          // The legend takes labels and colours from the same lookup as the rest of the programme,
          // in the fixed status order, whether or not a task has that status now.
          const { label, color } = taskStatusLook(status);
          return (
            <li key={status}>
              <StatusDot color={color} />
              {label}
            </li>
          );
        })}
      </ul>
    </>
  );
}

/**
 * The phases are read from the tasks themselves, so a new phase number on a task adds a row
 * without a change here.
 */
export function PhasesCard({ tasks }: { tasks: readonly GrowthTask[] }) {
  return (
    <GrowthCard
      eyebrow="ROADMAP"
      title="Последовательность запуска"
      text="Этапы показывают готовность работ, а не прогноз сроков"
    >
      <ol className={styles.phases}>
        {phasesOf(tasks).map((phase) => {
          // The tick replaces the phase number only at exactly 100 percent. `computeProgress` must
          // therefore not round an unfinished phase up to 100, or 199 of 200 would look complete.
          const { done, total, percent } = computeProgress(tasks.filter((task) => task.phase === phase));
          return (
            <li key={phase}>
              <span className={styles.marker} data-done={percent === 100 || undefined}>
                {percent === 100 ? <IconCheck size={16} stroke={2.5} aria-label="Завершён" /> : phase}
              </span>
              <span>
                <b>Этап {phase}</b>
                <small>
                  {done} из {total} задач
                </small>
              </span>
              <ProgressBar percent={percent} />
            </li>
          );
        })}
      </ol>
    </GrowthCard>
  );
}

export function MetricsCard({ metrics }: { metrics: readonly GrowthMetric[] }) {
  // A null value means not measured and is shown as a dash, while 0 is a real result and is
  // printed as a number. A note of the metric takes precedence over both standard remarks. The
  // closing paragraph appears when no metric has a value; `every` is also true for an empty list,
  // so it then stands alone, without the list above it.
  return (
    <GrowthCard
      eyebrow="MEASUREMENT"
      title="Результаты продвижения"
      text="Материалы — из медиаплана; внешние метрики — после подключения источников"
    >
      {metrics.length > 0 && (
        <dl className={styles.metrics}>
          {metrics.map(({ key, label, value, note }) => (
            <div key={key}>
              <dt>{label}</dt>
              <dd>
                <b>{value === null ? '—' : ruNumber(value, 3)}</b>
                <small>{note || (value === null ? 'Нет данных' : 'Данные источника')}</small>
              </dd>
            </div>
          ))}
        </dl>
      )}
      {metrics.every(({ value }) => value === null) && (
        <p className={styles.remark}>
          Трафик, упоминания ИИ и конверсии пока не измеряются. Прогресс работ показан выше.
        </p>
      )}
    </GrowthCard>
  );
}
