/** The whole programme, as every answer brings it. */
export interface GrowthProgramState {
  /** False: a preview of the starting plan, which nobody can change. */
  storage_ready: boolean;
  tasks: GrowthTask[];
  channels: GrowthChannel[];
  /** Saved changes, the newest first. */
  activity: GrowthActivityEntry[];
  metrics: GrowthMetric[];
  updated_at?: string;
  /** Why the storage is not ready. */
  setup_message?: string;
}

interface SavedRecord {
  id: string;
  notes: string;
  /** As it came; empty or null when nobody has saved the record. */
  updated_at: string | null;
  updated_by: string;
}

export interface GrowthTask extends SavedRecord {
  title: string;
  description: string;
  /** When the task counts as done. */
  acceptance: string;
  /** An id of `GROWTH_TRACKS`. */
  track: string;
  phase: number;
  /** "P0" to "P3", the most urgent first. */
  priority: string;
  /** A key of `GROWTH_TASK_STATUSES`. */
  status: string;
  owner: string;
  /** What proves the result; a task that is done has some. */
  evidence: string;
  /** Ids of the tasks that come first. */
  dependencies: string[];
  /** Paths in the repository. */
  files: string[];
  links: { label: string; url: string }[];
}

export interface GrowthChannel extends SavedRecord {
  name: string;
  description: string;
  url: string;
  /** A key of `GROWTH_CHANNEL_STATUSES`: what the team says of the channel. It connects nothing. */
  status: string;
}

export interface GrowthActivityEntry {
  id: string | number;
  /** "task"; anything else is a channel. */
  entity_type: string;
  entity_id: string;
  title: string;
  from_status: string;
  to_status: string;
  note?: string;
  created_at: string;
  created_by: string;
}

export interface GrowthMetric {
  key: string;
  label: string;
  /** Null while nothing is measured. */
  value: number | null;
  note: string;
}

export interface GrowthTrack {
  id: string;
  label: string;
  short: string;
  description: string;
  color: string;
}

export const GROWTH_TRACKS: readonly GrowthTrack[] = [
  {
    id: 'foundation',
    label: 'Фундамент',
    short: 'BASE',
    description: 'Данные, доступы и измерения',
    color: '#7b8cff',
  },
  { id: 'seo', label: 'SEO', short: 'SEO', description: 'Видимость в поиске', color: '#38bdf8' },
  { id: 'aeo', label: 'AEO', short: 'AEO', description: 'Ответы на вопросы клиентов', color: '#2dd4bf' },
  { id: 'geo', label: 'GEO', short: 'GEO', description: 'Присутствие в ответах ИИ', color: '#c084fc' },
  {
    id: 'factory',
    label: 'Контент-завод',
    short: 'CONTENT',
    description: 'От идеи до проверенной публикации',
    color: '#fb923c',
  },
  {
    id: 'distribution',
    label: 'Дистрибуция',
    short: 'REACH',
    description: 'Сайт, Telegram, YouTube и VK',
    color: '#f472b6',
  },
];

interface StatusLook {
  label: string;
  color: string;
}

/** In the order of the choices. */
export const GROWTH_TASK_STATUSES: ReadonlyMap<string, StatusLook> = new Map([
  ['planned', { label: 'Запланировано', color: 'var(--q-growth-planned)' }],
  ['in_progress', { label: 'В работе', color: 'var(--q-growth-in-progress)' }],
  ['review', { label: 'На проверке', color: 'var(--q-growth-review)' }],
  ['blocked', { label: 'Заблокировано', color: 'var(--q-growth-blocked)' }],
  ['done', { label: 'Готово', color: 'var(--q-growth-done)' }],
]);

/** The order of the parts of a bar and of their legend. */
export const GROWTH_STATUS_ORDER = ['done', 'in_progress', 'review', 'blocked', 'planned'] as const;

export const GROWTH_CHANNEL_STATUSES: ReadonlyMap<string, StatusLook> = new Map([
  ['not_connected', { label: 'Не подключён', color: 'var(--q-text-2)' }],
  ['configuring', { label: 'Настройка', color: 'var(--q-text-2)' }],
  ['connected', { label: 'Готов к работе', color: 'var(--q-growth-done)' }],
  ['attention', { label: 'Требует внимания', color: 'var(--q-growth-attention)' }],
]);

export const GROWTH_PRIORITIES = ['P0', 'P1', 'P2', 'P3'] as const;

/** A status that the console does not know shows its own name. */
export function taskStatusLook(status: string): StatusLook {
  return GROWTH_TASK_STATUSES.get(status) ?? { label: status, color: 'var(--q-growth-planned)' };
}

export function channelStatusLook(status: string): StatusLook {
  return GROWTH_CHANNEL_STATUSES.get(status) ?? { label: status, color: 'var(--q-text-2)' };
}

export function findTrack(id: string): GrowthTrack | undefined {
  return GROWTH_TRACKS.find((track) => track.id === id);
}

export interface Progress {
  done: number;
  total: number;
  percent: number;
}

export function computeProgress(tasks: readonly GrowthTask[]): Progress {
  const total = tasks.length;
  const done = countStatus(tasks, 'done');
  return { done, total, percent: total === 0 ? 0 : Math.round((done * 100) / total) };
}

export function countStatus(records: readonly { status: string }[], ...statuses: readonly string[]): number {
  return records.filter(({ status }) => statuses.includes(status)).length;
}

export function phasesOf(tasks: readonly GrowthTask[]): number[] {
  return [...new Set(tasks.map(({ phase }) => phase))].sort((one, other) => one - other);
}

const NEXT_UP = 4;

/** The open tasks to look at first: what is blocked, then the most urgent of the earliest phase. */
export function nextUp(tasks: readonly GrowthTask[]): GrowthTask[] {
  const isBlocked = ({ status }: GrowthTask) => Number(status === 'blocked');
  return tasks
    .filter(({ status }) => status !== 'done')
    .sort(
      (one, other) =>
        isBlocked(other) - isBlocked(one) || one.priority.localeCompare(other.priority) || one.phase - other.phase,
    )
    .slice(0, NEXT_UP);
}

/** The tasks that come before this one and exist, in its own order. */
export function dependenciesOf(task: GrowthTask, tasks: readonly GrowthTask[]): GrowthTask[] {
  return task.dependencies.flatMap((id) => tasks.find((other) => other.id === id) ?? []);
}

export function dependentsOf(task: GrowthTask, tasks: readonly GrowthTask[]): GrowthTask[] {
  return tasks.filter(({ dependencies }) => dependencies.includes(task.id));
}

const SHORT_TIME = new Intl.DateTimeFormat('ru-RU', {
  day: 'numeric',
  month: 'short',
  hour: '2-digit',
  minute: '2-digit',
});

/** "3 янв., 09:05" in local time. */
export function formatProgramDate(value: string | null | undefined): string {
  if (!value) return 'Ещё не обновлялось';
  const moment = new Date(value);
  return Number.isNaN(moment.getTime()) ? 'Дата неизвестна' : SHORT_TIME.format(moment);
}
