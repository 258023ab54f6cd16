/*
 * Tests of the rules behind the growth programme: progress, the order of what is next, the
 * restored view, filters, reading of answers, dates and the Markdown snapshot. Most cases build
 * their records with `task`, and the snapshot cases share one `program`. The last test sets the
 * sample programme of the back end against the two Markdown documents, so a changed title,
 * priority, dependency or acceptance there has to be carried into the documents as well.
 */
import { createGrowthProgram } from '@backend/sample/growth';
import { describe, expect, it, test } from 'vitest';
import context from '/docs/SEO_AEO_GEO.md?raw';
import plan from '/docs/seo-aeo-geo-content-factory-2026-09-30.md?raw';
import { readMediaProgramResponse } from './growthApi';
import { computeProgress, formatProgramDate, type GrowthProgramState, type GrowthTask, nextUp } from './growthModel';
import { growthSnapshot } from './growthSnapshot';
import { DEFAULT_GROWTH_UI_STATE, filterTasks, growthUiStateOf, NO_TASK_FILTERS } from './growthUiState';

/**
 * `fields` is spread last and so wins over the defaults; a test names just what matters to it. Two
 * calls without an `id` give tasks with the same one.
 */
const task = (fields: Partial<GrowthTask>): GrowthTask => ({
  id: 'T01',
  title: 'Аудит',
  description: 'Снимок Ответов сайта',
  acceptance: 'Отчёт готов',
  track: 'seo',
  phase: 1,
  priority: 'P1',
  status: 'planned',
  owner: '',
  notes: '',
  evidence: '',
  dependencies: [],
  files: [],
  links: [],
  updated_at: '',
  updated_by: '',
  ...fields,
});

// The percentage is rounded: 1 of 16 is 6.25 and becomes 6, 1 of 8 is 12.5 and becomes 13. No
// tasks at all must give 0, not the NaN of 0 / 0.
test.each([
  [0, 0, 0],
  [1, 16, 6],
  [1, 8, 13],
  [3, 3, 100],
])('%i done of %i are %i %%', (done, total, percent) => {
  // The tasks that aren't done are in review, which shows that review doesn't count towards
  // progress.
  const tasks = Array.from({ length: total }, (_, index) => task({ status: index < done ? 'done' : 'review' }));
  expect(computeProgress(tasks)).toEqual({ done, total, percent });
});

// Priority outweighs phase: `late` is P0 in phase 2 and still precedes the P1 tasks of phase 1.
// `blocked` leads despite P2 and phase 3. Of the five unfinished tasks four are returned, and
// between equals the one that stood earlier in the input stays.
test('blocked tasks are next, then the most urgent of the earliest phase', () => {
  const tasks = [
    task({ id: 'done', priority: 'P0', status: 'done' }),
    task({ id: 'late', priority: 'P0', phase: 2 }),
    task({ id: 'early', priority: 'P0' }),
    task({ id: 'first of two equals' }),
    task({ id: 'second of two equals' }),
    task({ id: 'blocked', priority: 'P2', phase: 3, status: 'blocked' }),
  ];
  expect(nextUp(tasks).map(({ id }) => id)).toEqual(['blocked', 'early', 'late', 'first of two equals']);
});

describe('what is looked at first', () => {
  // `lost` and `P9` are no known status and priority, so `kept` expects both to fall back to "all"
  // while the other fields survive.
  const stored = { view: 'activity', selected: 'T02', track: 'geo', status: 'lost', priority: 'P9', search: 'аудит' };
  const kept = { ...DEFAULT_GROWTH_UI_STATE, view: 'activity', selected: 'T02', track: 'geo', search: 'аудит' };

  // A link with a task and no view opens the task list. An unknown view isn't the same as a
  // missing one: with `x` in the address the stored `activity` stays, though the task of the link
  // is still selected.
  it.each([
    ['nothing stored', null, {}, DEFAULT_GROWTH_UI_STATE],
    ['a stored state with values that are gone', stored, {}, kept],
    ['a link to a task', stored, { task: 'T05' }, { ...kept, view: 'tasks', selected: 'T05' }],
    ['a link to a task on the map', stored, { view: 'map', task: 'T05' }, { ...kept, view: 'map', selected: 'T05' }],
    ['a link to an unknown view', stored, { view: 'x', task: 'T05' }, { ...kept, selected: 'T05' }],
    ['a stored view that is gone', { ...stored, view: 'x' }, {}, { ...kept, view: 'overview' }],
  ])('%s', (_, state, address, expected) => {
    // Null stands for a parameter that the address lacks; the row's own parameters are spread over
    // it.
    expect(growthUiStateOf(state, { view: null, task: null, ...address })).toEqual(expected);
  });
});

// The search isn't trimmed, and it runs over id, title, description and owner joined by spaces. So
// "аудит " matches at the seam before the description and " аудит" at the seam after the id, but
// "марина " finds nothing, because the owner comes last and no space follows.
test.each([
  [{ search: 'ОТВЕТОВ' }, 1],
  [{ search: 'аудит ' }, 1],
  [{ search: 'сайта ' }, 1],
  [{ search: ' аудит' }, 1],
  [{ search: 'марина ' }, 0],
  [{ track: 'seo', priority: 'P1' }, 1],
  [{ status: 'done' }, 0],
])('the filter %j lists %i of 1', (filters, count) => {
  expect(filterTasks([task({ owner: 'Марина' })], { ...NO_TASK_FILTERS, ...filters })).toHaveLength(count);
});

test('an answer that is no programme is refused', () => {
  // Empty lists make a valid answer; a missing list or a `storage_ready` that is text instead of a
  // boolean doesn't.
  const empty = { storage_ready: true, tasks: [], channels: [], activity: [], metrics: [] };
  expect(readMediaProgramResponse(empty)).toEqual(empty);
  // Taking the key out by destructuring tests a list that is absent, not one that is present and
  // undefined.
  const { metrics: _, ...withoutMetrics } = empty;
  for (const odd of [{}, { ...empty, storage_ready: 'true' }, withoutMetrics]) {
    expect(() => readMediaProgramResponse(odd)).toThrow('API программы вернул неожиданный ответ.');
  }
});

// Null becomes an empty text or an empty list, and a null row among the channels is dropped. Two
// nulls must survive: `updated_at`, and the `value` of a metric, where null means no data and must
// not turn into 0.
test('a record that lacks something is read all the same', () => {
  const program = readMediaProgramResponse({
    storage_ready: true,
    tasks: [
      { id: 'T01', priority: null, dependencies: null, links: [{ label: 'Отчёт', url: null }], updated_at: null },
    ],
    channels: [{ id: 'vk', url: null }, null],
    activity: [],
    metrics: [{ key: 'visits', value: null }],
  });
  expect(program).toMatchObject({
    tasks: [{ priority: '', dependencies: [], links: [{ label: 'Отчёт', url: '' }], updated_at: null }],
    channels: [{ id: 'vk', url: '' }],
    metrics: [{ key: 'visits', value: null }],
  });
});

test('dates are told without their year, and said to be missing or unreadable', () => {
  // A date and time without an offset is parsed as local time. The dot after the month is
  // optional, since the abbreviation depends on the locale data of the runtime.
  expect(formatProgramDate('2027-01-03T09:05:00')).toMatch(/^3 янв\.?, 09:05$/);
  expect(formatProgramDate('')).toBe('Ещё не обновлялось');
  expect(formatProgramDate('вчера')).toBe('Дата неизвестна');
});

describe('the snapshot', () => {
  // The two tasks complement each other: the first has evidence, dependencies and an author, the
  // second has notes and a link. The metrics set 0 against null, which must read differently.
  const program: GrowthProgramState = {
    storage_ready: true,
    tasks: [
      task({ status: 'done', evidence: 'Отчёт', dependencies: ['T00', 'T02'], updated_by: 'a@b' }),
      task({ id: 'T02', notes: 'Ждём', links: [{ label: 'План', url: 'https://a.example' }] }),
    ],
    channels: [
      {
        id: 'vk',
        name: 'VK',
        description: '',
        url: '',
        status: 'attention',
        notes: '',
        updated_at: '',
        updated_by: '',
      },
    ],
    metrics: [
      { key: 'a', label: 'Заявки', value: 0, note: 'За неделю' },
      { key: 'b', label: 'Переходы', value: null, note: '' },
    ],
    activity: [],
  };

  it('tells the whole programme', () => {
    // The text is compared whole, blank lines included. The channel's empty notes still take up a
    // line, hence two blank lines before the metrics. The `${''}` adds nothing to the text but
    // keeps the space after "нет данных." from standing at the end of a source line.
    expect(growthSnapshot(program, '2027-01-03T09:05:00.000Z')).toBe(`# SEO / AEO / GEO — состояние программы

Снимок: 2027-01-03T09:05:00.000Z
Контекст: docs/SEO_AEO_GEO.md
Хранилище: подключено

## Задачи

### [x] T01 · Аудит
Статус: Готово | Приоритет: P1 | Этап: 1
Снимок Ответов сайта
Ответственный: не назначен
Обновлено: не обновлялось | Автор: a@b
Критерий готовности: Отчёт готов
Зависимости: T00, T02
Файлы: нет
Подтверждение: Отчёт

### [ ] T02 · Аудит
Статус: Запланировано | Приоритет: P1 | Этап: 1
Снимок Ответов сайта
Ответственный: не назначен
Обновлено: не обновлялось | Автор: нет
Критерий готовности: Отчёт готов
Зависимости: нет
Файлы: нет
Заметки: Ждём
План: https://a.example

## Каналы — ручной реестр

### VK
Статус: Требует внимания
URL: не указан
Обновлено: не обновлялось | Автор: нет


## Метрики
- Заявки: 0. За неделю
- Переходы: нет данных. ${''}

## Последние изменения
Изменений ещё нет.`);
  });

  it('names changes as the server has sent them', () => {
    const change = {
      id: 1,
      entity_type: 'task',
      entity_id: 'T01',
      title: 'Аудит',
      from_status: '',
      to_status: 'review',
    };
    const made = { created_at: '2027-01-03T09:05:00Z', created_by: 'a@b' };
    const activity = [{ ...change, ...made, note: 'Проверить' }];
    // The statuses of a change appear as raw ids, not labels, and an empty `from_status` becomes a
    // dash. Without the `m` flag `$` is the end of the whole text, so the change must be its last
    // line.
    expect(growthSnapshot({ ...program, activity, storage_ready: false }, '')).toMatch(
      /Хранилище: только чтение[\s\S]*\n- 2027-01-03T09:05:00Z \| a@b \| T01 Аудит: — → review\. Проверить$/,
    );
  });
});

test('the documents list the tasks of the programme, and the first leads to the second', () => {
  const tasks = createGrowthProgram(new Date()).tasks.newestFirst().reverse();
  for (const { id, title, priority, dependencies, acceptance } of tasks) {
    expect(context).toContain(`| \`${id}\` | ${title} |`);
    // T00 has to be listed in the context document, but no row is asked of the plan.
    if (id === 'T00') continue;
    const before = dependencies.map((other) => `\`${other}\``).join(', ') || '—';
    expect(plan).toContain(`| \`${id}\` | ${priority} | ${title} | ${before} | ${acceptance} |`);
  }
  // The link is relative and must match the file name under which the plan is downloaded.
  expect(context).toContain('](seo-aeo-geo-content-factory-2026-09-30.md)');
});
