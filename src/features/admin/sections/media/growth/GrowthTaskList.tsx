/*
 * Shows the programme's tasks as a filterable list of buttons, one of which can be marked as open.
 * Filters and selection belong to the parent: the fields report changes through `onFilter`, the
 * parent passes new `filters` down, and the list is derived from them again. Pressing a row only
 * reports the task's id, so the details are drawn elsewhere.
 */
import { Button, NativeSelect } from '@mantine/core';
import { IconCheck, IconChevronRight } from '@tabler/icons-react';
import { useMemo } from 'react';
import { EmptyNote } from '@/ui/EmptyNote';
import { SearchInput } from '@/ui/forms/SearchInput';
import styles from './GrowthTaskList.module.css';
import {
  findTrack,
  GROWTH_PRIORITIES,
  GROWTH_TASK_STATUSES,
  GROWTH_TRACKS,
  type GrowthTask,
  taskStatusLook,
} from './growthModel';
import { GrowthCard, PriorityBadge, TaskStatusLabel } from './growthParts';
import { filterTasks, NO_TASK_FILTERS, type TaskFilters } from './growthUiState';

interface GrowthTaskListProps {
  /**
   * The full list, not a filtered one: the heading counts the matches against it, as in "3 из 12
   * задач".
   */
  tasks: readonly GrowthTask[];
  filters: TaskFilters;
  selected: string | null;
  readOnly: boolean;
  /**
   * Receives only the fields that change, so the receiver has to merge them into the filters it
   * holds.
   */
  onFilter: (change: Partial<TaskFilters>) => void;
  onOpenTask: (id: string) => void;
}

export function GrowthTaskList(props: GrowthTaskListProps) {
  const { tasks, filters, selected, readOnly, onFilter, onOpenTask } = props;
  // Filters again when either reference changes. `GrowthViews` passes its whole `ui` object as
  // `filters`, so a new `ui` object triggers this even if no filter differs.
  const listed = useMemo(() => filterTasks(tasks, filters), [tasks, filters]);
  const saving = readOnly ? 'доступен просмотр' : 'изменения сохраняются на сервере';
  // The empty note stands both for filters that match nothing and for a programme without tasks. A
  // selected task that the filters hide leaves no row pressed; the list does not clear the
  // selection itself.
  return (
    <GrowthCard
      eyebrow="WORKSPACE"
      title="Чек-лист программы"
      text={`${listed.length} из ${tasks.length} задач · ${saving}`}
    >
      <TaskFilterFields filters={filters} onFilter={onFilter} />
      {listed.length === 0 ? (
        <EmptyNote title="Задачи не найдены" hint="Попробуйте изменить поиск или фильтры.">
          <Button variant="default" onClick={() => onFilter(NO_TASK_FILTERS)}>
            Сбросить фильтры
          </Button>
        </EmptyNote>
      ) : (
        <ul className={styles.rows}>
          {listed.map((task) => (
            <li key={task.id}>
              <TaskRow task={task} isOpen={task.id === selected} onOpen={() => onOpenTask(task.id)} />
            </li>
          ))}
        </ul>
      )}
    </GrowthCard>
  );
}

function TaskFilterFields({ filters, onFilter }: Pick<GrowthTaskListProps, 'filters' | 'onFilter'>) {
  // "all" is added by hand to each select because the model's lists hold real values only. The
  // statuses are a Map and have to be spread into key and look pairs before `map`, while the
  // priorities are plain strings that serve as both value and label.
  return (
    <div className={styles.filters}>
      <SearchInput
        label="Поиск задач"
        placeholder="Найти задачу или ответственного"
        value={filters.search}
        onChange={(search) => onFilter({ search })}
      />
      <NativeSelect
        label="Направление"
        value={filters.track}
        data={[
          { value: 'all', label: 'Все направления' },
          ...GROWTH_TRACKS.map(({ id, label }) => ({ value: id, label })),
        ]}
        onChange={(event) => onFilter({ track: event.currentTarget.value })}
      />
      <NativeSelect
        label="Статус"
        value={filters.status}
        data={[
          { value: 'all', label: 'Все статусы' },
          ...[...GROWTH_TASK_STATUSES].map(([value, { label }]) => ({ value, label })),
        ]}
        onChange={(event) => onFilter({ status: event.currentTarget.value })}
      />
      <NativeSelect
        label="Приоритет"
        value={filters.priority}
        data={[{ value: 'all', label: 'Все' }, ...GROWTH_PRIORITIES]}
        onChange={(event) => onFilter({ priority: event.currentTarget.value })}
      />
    </div>
  );
}

interface TaskRowProps {
  task: GrowthTask;
  isOpen: boolean;
  onOpen: () => void;
}

function TaskRow({ task, isOpen, onOpen }: TaskRowProps) {
  const { id, title, track, phase, owner, status, priority } = task;
  // `|| undefined` removes `data-done` for open tasks; a plain false would be rendered as the text
  // "false", and a selector for the bare attribute would still match. A track id missing from
  // `GROWTH_TRACKS` leaves its place blank, and an empty owner gets a fallback text.
  return (
    <button type="button" className={styles.row} aria-pressed={isOpen} onClick={onOpen}>
      <span
        className={styles.box}
        data-done={status === 'done' || undefined}
        style={{ color: taskStatusLook(status).color }}
        aria-hidden="true"
      >
        {status === 'done' && <IconCheck size={16} stroke={2.5} />}
        {status === 'blocked' && '!'}
      </span>
      <span className={styles.what}>
        <span>
          <code>{id}</code> {title}
        </span>
        <small>
          <span>{findTrack(track)?.label}</span>
          <span>Этап {phase}</span>
          <span>{owner || 'Без ответственного'}</span>
        </small>
      </span>
      <TaskStatusLabel status={status} />
      <PriorityBadge priority={priority} />
      <IconChevronRight size={16} stroke={2} aria-hidden="true" />
    </button>
  );
}
