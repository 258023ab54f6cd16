import { useLayoutEffect, useState } from 'react';
import { readQuery, replaceAddress } from '@/lib/browser/address';
import { readStoredJson, writeStored } from '@/lib/browser/storage';
import { isRecord } from '@/lib/wire/record';
import { GROWTH_PRIORITIES, GROWTH_TASK_STATUSES, GROWTH_TRACKS, type GrowthTask } from './growthModel';

const STORAGE_KEY = 'quarn.mediaProgram.ui.v1';

export const GROWTH_VIEWS = [
  { id: 'overview', label: 'Обзор' },
  { id: 'map', label: 'Карта программы' },
  { id: 'tasks', label: 'Задачи' },
  { id: 'channels', label: 'Каналы' },
  { id: 'activity', label: 'История' },
] as const;

export type GrowthView = (typeof GROWTH_VIEWS)[number]['id'];

/** What the administrator looks at. */
export interface GrowthProgramUiState {
  view: GrowthView;
  /** The id of the opened task. */
  selected: string | null;
  /** "all" or an id; so the next two. */
  track: string;
  status: string;
  priority: string;
  search: string;
}

export const NO_TASK_FILTERS = { track: 'all', status: 'all', priority: 'all', search: '' } as const;

export const DEFAULT_GROWTH_UI_STATE: GrowthProgramUiState = { view: 'overview', selected: null, ...NO_TASK_FILTERS };

const TRACK_FILTERS = ['all', ...GROWTH_TRACKS.map(({ id }) => id)];
const STATUS_FILTERS = ['all', ...GROWTH_TASK_STATUSES.keys()];
const PRIORITY_FILTERS = ['all', ...GROWTH_PRIORITIES];

/** The stored view, of which the address may name another page and task. What isn't allowed gives way to the default. */
export function growthUiStateOf(
  stored: unknown,
  address: { view: string | null; task: string | null },
): GrowthProgramUiState {
  const kept = isRecord(stored) ? stored : {};
  const initial = DEFAULT_GROWTH_UI_STATE;
  const allowed = (values: readonly string[], value: unknown) => values.find((known) => known === value) ?? 'all';
  const view = viewOf(address.view) ?? (address.task && !address.view ? 'tasks' : viewOf(kept.view));
  return {
    view: view ?? initial.view,
    selected: address.task || (typeof kept.selected === 'string' ? kept.selected : initial.selected),
    track: allowed(TRACK_FILTERS, kept.track),
    status: allowed(STATUS_FILTERS, kept.status),
    priority: allowed(PRIORITY_FILTERS, kept.priority),
    search: typeof kept.search === 'string' ? kept.search : initial.search,
  };
}

const viewOf = (value: unknown) => GROWTH_VIEWS.find(({ id }) => id === value)?.id;

export function readGrowthProgramUiState(): GrowthProgramUiState {
  return growthUiStateOf(readStoredJson(STORAGE_KEY), {
    view: readQuery('media_view'),
    task: readQuery('program_task'),
  });
}

/** Outlives a reload, and stands in the address for others to open. */
export function useGrowthUiState() {
  const [ui, setUi] = useState(readGrowthProgramUiState);
  // A link to a task is a visit too; a view that is only returned to is none.
  const [visit, setVisit] = useState(() => (readQuery('program_task') ? 1 : 0));

  // Before the next press: later, it would write over the address of the part that was opened by then.
  useLayoutEffect(() => {
    writeStored(STORAGE_KEY, JSON.stringify(ui));
    replaceAddress(({ searchParams }) => {
      searchParams.set('media_view', ui.view);
      if (ui.selected) searchParams.set('program_task', ui.selected);
      else searchParams.delete('program_task');
    }, window.history.state);
  }, [ui]);

  return {
    ui,
    /** Counts the tasks opened in this view, so that each is brought before the reader's eyes; 0 when none was. */
    visit,
    change: (part: Partial<GrowthProgramUiState>) => {
      setUi((old) => ({ ...old, ...part }));
      if (part.view) setVisit(0);
    },
    openTask: (selected: string) => {
      setUi((old) => ({ ...old, selected, view: old.view === 'map' ? 'map' : 'tasks' }));
      setVisit((count) => count + 1);
    },
  };
}

export type TaskFilters = Omit<GrowthProgramUiState, 'view' | 'selected'>;

export function filterTasks(tasks: readonly GrowthTask[], filters: TaskFilters): GrowthTask[] {
  const { track, status, priority } = filters;
  const search = filters.search.toLowerCase();
  const fits = (filter: string, value: string) => filter === 'all' || filter === value;
  return tasks.filter(
    (task) =>
      fits(track, task.track) &&
      fits(status, task.status) &&
      fits(priority, task.priority) &&
      [task.id, task.title, task.description, task.owner].join(' ').toLowerCase().includes(search),
  );
}
