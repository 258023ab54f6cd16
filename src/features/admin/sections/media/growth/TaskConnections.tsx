/*
 * Draws a chosen task between the tasks it depends on and those that depend on it, each of them a
 * button that opens that task. Both sides are worked out from the `dependencies` ids during
 * render, so nothing is stored here. The button list is exported for use outside this section as
 * well.
 */
import { IconArrowRight } from '@tabler/icons-react';
import { dependenciesOf, dependentsOf, type GrowthTask, taskStatusLook } from './growthModel';
import { StatusDot, TaskStatusLabel } from './growthParts';
import styles from './TaskConnections.module.css';

interface TaskConnectionsProps {
  task: GrowthTask;
  /**
   * Needs the whole programme: ids are looked up in this list and missing ones are dropped. With
   * dependencies "a" and "b" but only "b" present, one button is shown.
   */
  tasks: readonly GrowthTask[];
  onOpenTask: (id: string) => void;
}

/** What comes before and after the chosen task. */
export function TaskConnections({ task, tasks, onOpenTask }: TaskConnectionsProps) {
  // The left side keeps the order of the task's own `dependencies`, the right side the order of
  // `tasks`.
  return (
    <section className={styles.connections} aria-label="Связи выбранной задачи">
      <h4>Связи выбранной задачи</h4>
      <div className={styles.steps}>
        <div>
          <p className={styles.caption}>СНАЧАЛА</p>
          <TaskButtons tasks={dependenciesOf(task, tasks)} none="Нет входящих зависимостей" onOpenTask={onOpenTask} />
        </div>
        <IconArrowRight size={20} stroke={1.75} aria-hidden="true" />
        <div>
          <p className={styles.caption}>ВЫБРАНО</p>
          <p className={styles.chosen}>
            {task.title}
            <TaskStatusLabel status={task.status} />
          </p>
        </div>
        <IconArrowRight size={20} stroke={1.75} aria-hidden="true" />
        <div>
          <p className={styles.caption}>ЗАТЕМ</p>
          <TaskButtons tasks={dependentsOf(task, tasks)} none="Нет следующих задач" onOpenTask={onOpenTask} />
        </div>
      </div>
    </section>
  );
}

interface TaskButtonsProps {
  /**
   * Ids have to be distinct, because they serve as React keys.
   */
  tasks: readonly GrowthTask[];
  /** Stands in place of an empty list. */
  none: string;
  onOpenTask: (id: string) => void;
}

export function TaskButtons({ tasks, none, onOpenTask }: TaskButtonsProps) {
  if (tasks.length === 0) return <p className={styles.none}>{none}</p>;
  // Colour and label both come from `taskStatusLook`, so a status unknown to the model still
  // shows, under its raw name.
  return (
    <ul className={styles.tasks}>
      {tasks.map(({ id, title, status }) => (
        <li key={id}>
          <button type="button" onClick={() => onOpenTask(id)}>
            <StatusDot color={taskStatusLook(status).color} />
            <span>
              {title}
              <small>{taskStatusLook(status).label}</small>
            </span>
            <IconArrowRight size={16} stroke={2} aria-hidden="true" />
          </button>
        </li>
      ))}
    </ul>
  );
}
