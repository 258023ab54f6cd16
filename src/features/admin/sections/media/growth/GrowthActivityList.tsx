/*
 * Shows saved changes of tasks and channels as a list, in the order the entries arrive. The title
 * of an entry is a button only when the entry is about a task that is still among the given tasks.
 * An entry about a channel, or about a task that is not in the list, keeps its title as plain
 * text.
 */
import { IconArrowRight } from '@tabler/icons-react';
import { EmptyNote } from '@/ui/EmptyNote';
import styles from './GrowthActivityList.module.css';
import {
  channelStatusLook,
  formatProgramDate,
  GROWTH_TASK_STATUSES,
  type GrowthActivityEntry,
  type GrowthTask,
  taskStatusLook,
} from './growthModel';
import { StatusDot } from './growthParts';

interface GrowthActivityListProps {
  entries: readonly GrowthActivityEntry[];
  tasks: readonly GrowthTask[];
  onOpenTask: (id: string) => void;
}

export function GrowthActivityList({ entries, tasks, onOpenTask }: GrowthActivityListProps) {
  if (entries.length === 0) {
    return (
      <EmptyNote
        title="История начнётся с первого изменения"
        hint="Здесь будут сохранённые действия команды по задачам и каналам."
      />
    );
  }
  // The dot takes its colour from the task statuses even for a channel entry. A status that is not
  // among them gets the accent colour.
  return (
    <ol className={styles.list}>
      {entries.map((entry) => (
        <li key={entry.id}>
          <StatusDot color={GROWTH_TASK_STATUSES.get(entry.to_status)?.color ?? 'var(--q-accent)'} />
          <div>
            {entry.entity_type === 'task' && tasks.some(({ id }) => id === entry.entity_id) ? (
              <button type="button" className={styles.task} onClick={() => onOpenTask(entry.entity_id)}>
                {entry.title}
                <IconArrowRight size={16} stroke={2} aria-hidden="true" />
              </button>
            ) : (
              <b>{entry.title}</b>
            )}
            <p>{changeText(entry)}</p>
            {entry.note && <p>{entry.note}</p>}
            <small>
              {formatProgramDate(entry.created_at)} · {entry.created_by || 'Администратор'}
            </small>
          </div>
        </li>
      ))}
    </ol>
  );
}

/**
 * Any entity type other than "task" is read with the channel labels. Without a former status only
 * the new label is given, so the text is "A → B" for a change and "B" for a first status.
 */
function changeText({ entity_type, from_status, to_status }: GrowthActivityEntry): string {
  const look = entity_type === 'task' ? taskStatusLook : channelStatusLook;
  return `${from_status ? `${look(from_status).label} → ` : ''}${look(to_status).label}`;
}
