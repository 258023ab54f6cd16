/*
 * Turns the loaded programme into one Markdown text and hands it to the browser as a download. The
 * text is built apart from the clock and the download, so the same programme and instant give the
 * same result. Each section is a list of lines, and the helpers return lines that are spread into
 * one array and joined at the end.
 */
import {
  channelStatusLook,
  type GrowthActivityEntry,
  type GrowthChannel,
  type GrowthProgramState,
  type GrowthTask,
  taskStatusLook,
} from './growthModel';
import { downloadMarkdownFile, GROWTH_CONTEXT_PATH } from './programDocuments';

export function exportGrowthProgramSnapshot(program: GrowthProgramState): void {
  // One instant serves both the text and the file name. The first ten characters are the UTC date,
  // such as 2027-01-03, which near midnight may differ from the local one.
  const now = new Date().toISOString();
  downloadMarkdownFile(growthSnapshot(program, now), `seo-aeo-geo-${now.slice(0, 10)}.md`);
}

/** The programme as Markdown, to be handed over. `now` is an ISO instant. */
export function growthSnapshot(program: GrowthProgramState, now: string): string {
  // A metric of 0 is printed as 0, because `??` replaces just null and undefined.
  const { storage_ready, tasks, channels, metrics, activity } = program;
  return [
    '# SEO / AEO / GEO — состояние программы',
    '',
    `Снимок: ${now}`,
    `Контекст: ${GROWTH_CONTEXT_PATH}`,
    `Хранилище: ${storage_ready ? 'подключено' : 'только чтение'}`,
    '',
    '## Задачи',
    ...tasks.flatMap(taskLines),
    '',
    '## Каналы — ручной реестр',
    ...channels.flatMap(channelLines),
    '',
    '## Метрики',
    ...metrics.map(({ label, value, note }) => `- ${label}: ${value ?? 'нет данных'}. ${note}`),
    '',
    '## Последние изменения',
    ...(activity.length > 0 ? activity.map(activityLine) : ['Изменений ещё нет.']),
  ].join('\n');
}

function taskLines(task: GrowthTask): string[] {
  const { id, title, status, priority, phase, notes, evidence } = task;
  // Notes and evidence add no line when empty, whereas an empty description leaves a blank one.
  return [
    '',
    `### ${status === 'done' ? '[x]' : '[ ]'} ${id} · ${title}`,
    `Статус: ${taskStatusLook(status).label} | Приоритет: ${priority} | Этап: ${phase}`,
    task.description,
    `Ответственный: ${task.owner || 'не назначен'}`,
    savedLine(task),
    `Критерий готовности: ${task.acceptance}`,
    `Зависимости: ${task.dependencies.join(', ') || 'нет'}`,
    `Файлы: ${task.files.join(', ') || 'нет'}`,
    ...(notes ? [`Заметки: ${notes}`] : []),
    ...(evidence ? [`Подтверждение: ${evidence}`] : []),
    ...task.links.map(({ label, url }) => `${label}: ${url}`),
  ];
}

function channelLines(channel: GrowthChannel): string[] {
  return [
    '',
    `### ${channel.name}`,
    `Статус: ${channelStatusLook(channel.status).label}`,
    `URL: ${channel.url || 'не указан'}`,
    savedLine(channel),
    channel.notes,
  ];
}

function savedLine({ updated_at, updated_by }: GrowthTask | GrowthChannel): string {
  // `||` covers the empty text as well as null, both of which can stand for a record not yet
  // saved.
  return `Обновлено: ${updated_at || 'не обновлялось'} | Автор: ${updated_by || 'нет'}`;
}

function activityLine(entry: GrowthActivityEntry): string {
  const { created_at, created_by, entity_id, title, from_status, to_status, note } = entry;
  // An empty `from_status` with `to_status` "review" and the note "Проверить" gives "— → review.
  // Проверить".
  const change = `${from_status || '—'} → ${to_status}${note ? `. ${note}` : ''}`;
  return `- ${created_at} | ${created_by} | ${entity_id} ${title}: ${change}`;
}
