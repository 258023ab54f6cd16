/*
 * Small presentational pieces for growth tasks and their tracks: a titled card, status and
 * priority marks, two bars and a copy button. They hold no state, so whatever changes, such as
 * `isCopied`, comes in through props and presses go back through callbacks. Labels, colours and
 * counts of statuses are taken from growthModel, which keeps the segments of the bar and the words
 * beside them in agreement.
 */
import { IconCheck, IconCopy } from '@tabler/icons-react';
import type { CSSProperties, ReactNode } from 'react';
import { AppBadge } from '@/ui/AppBadge';
import { IconButton } from '@/ui/IconButton';
import {
  computeProgress,
  countStatus,
  GROWTH_STATUS_ORDER,
  type GrowthTask,
  type GrowthTrack,
  taskStatusLook,
} from './growthModel';
import styles from './growthParts.module.css';

interface GrowthCardProps {
  /** A small caption above the title. */
  eyebrow: string;
  title: string;
  text?: ReactNode;
  aside?: ReactNode;
  children?: ReactNode;
}

export function GrowthCard({ eyebrow, title, text, aside, children }: GrowthCardProps) {
  return (
    <section className={`q-card ${styles.card}`} aria-label={title}>
      <div className={styles.head}>
        <div>
          <p className={styles.eyebrow}>{eyebrow}</p>
          <h3>{title}</h3>
          {text && <p className={styles.text}>{text}</p>}
        </div>
        {aside}
      </div>
      {children}
    </section>
  );
}

export function StatusDot({ color }: { color: string }) {
  return <span className={styles.dot} style={{ background: color }} aria-hidden="true" />;
}

export function TaskStatusLabel({ status }: { status: string }) {
  const { label, color } = taskStatusLook(status);
  return (
    <span className={styles.status} style={{ color }}>
      {label}
    </span>
  );
}

export function PriorityBadge({ priority }: { priority: string }) {
  // P0 alone gets the warning tone; an unknown or empty priority is shown as neutral.
  return <AppBadge tone={priority === 'P0' ? 'warning' : 'neutral'}>{priority}</AppBadge>;
}

/** The figures stand beside it, so screen readers pass it over. */
export function ProgressBar({ percent }: { percent: number }) {
  return (
    <span className={styles.bar} aria-hidden="true">
      <span style={{ width: `${percent}%` }} />
    </span>
  );
}

interface StatusBarProps {
  label: string;
  tasks: readonly GrowthTask[];
}

/** How the tasks of a track are spread over the statuses. */
export function StatusBar({ label, tasks }: StatusBarProps) {
  // `total` is the divisor for the widths below, so a task whose status isn't in
  // `GROWTH_STATUS_ORDER` would leave a gap at the end of the bar.
  const { done, total } = computeProgress(tasks);
  return (
    <span className={styles.bar} role="img" aria-label={`${label}: ${done} из ${total} задач готово`}>
      {GROWTH_STATUS_ORDER.map((status) => {
        // With 3 planned tasks of 8 the segment is 37.5% wide. A status without tasks yields
        // `false`, which React doesn't draw; an empty list therefore never reaches the division by
        // zero.
        const count = countStatus(tasks, status);
        const look = taskStatusLook(status);
        return (
          count > 0 && (
            <span
              key={status}
              title={`${look.label}: ${count}`}
              style={{ width: `${(count * 100) / total}%`, background: look.color }}
            />
          )
        );
      })}
    </span>
  );
}

/** The track's colour for the styles below, which darken it for words. */
export function trackColor(track: GrowthTrack | undefined): CSSProperties & { '--track'?: string } {
  // Without a track the property is left out, not set to undefined, so the stylesheet's own value
  // or an inherited one applies.
  return track ? { '--track': track.color } : {};
}

interface CopyPathButtonProps {
  label: string;
  isCopied: boolean;
  onCopy: () => void;
}

export function CopyPathButton({ label, isCopied, onCopy }: CopyPathButtonProps) {
  const Icon = isCopied ? IconCheck : IconCopy;
  return (
    <IconButton title="Скопировать путь" aria-label={label} onClick={onCopy}>
      <Icon size={16} stroke={2} color={isCopied ? 'var(--q-growth-done)' : undefined} />
    </IconButton>
  );
}
