/*
 * Serves the media program: tasks, channels, a log of changes and a few metrics. A PATCH checks
 * that the sender saw the latest version, validates the fields, saves the record and adds an entry
 * to the log, in that order. Both routes answer with the whole program, so after saving the
 * console holds the new updated_at values it must send with its next edit.
 */
import { Hono } from 'hono';
import { safeExternalUrl } from '@/lib/download/storedFile';
import { asText } from '@/lib/wire/record';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import type { GrowthChangeRow } from '../../sample/growth';
import type { Sample } from '../../sample/sample';

const TASK_STATUSES = ['planned', 'in_progress', 'review', 'blocked', 'done'];
const CHANNEL_STATUSES = ['not_connected', 'configuring', 'connected', 'attention'];

/**
 * The part that tasks and channels have in common, enough for the version check and for the log.
 */
interface Saved {
  status: string;
  updated_at: string;
}

export default function mediaProgramRoutes({ growth, articles, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { tasks, channels, changes } = growth;

  routes.get('/admin-media-program', (c) => c.json(wholeProgram()));

  routes.patch('/admin-media-program', async (c) => {
    const body = await readBody(c);
    // Spread into the record and passed to the log as well, so both carry the same time and login.
    const author = { updated_at: clock().toISOString(), updated_by: c.get('administrator').login };
    const status = asText(body.status);
    const notes = asText(body.notes);
    // Any entity other than task is looked up among the channels.
    if (body.entity === 'task') {
      const task = requireCurrent(tasks.find(body.id), body.expected_updated_at);
      requireStatus(status, TASK_STATUSES);
      const evidence = asText(body.evidence);
      if (status === 'done' && !evidence) throw new ApiError(400, 'Готовой задаче нужно подтверждение результата');
      tasks.save({ ...task, status, notes, evidence, owner: asText(body.owner), ...author });
      // Gets the task as it was read before the save, because the log takes the former status from
      // it.
      noteChange('task', task, task.title, status, author);
    } else {
      const channel = requireCurrent(channels.find(body.id), body.expected_updated_at);
      requireStatus(status, CHANNEL_STATUSES);
      const url = asText(body.url);
      // An empty address is allowed and clears the stored one.
      if (url && !safeExternalUrl(url))
        throw new ApiError(400, 'Адрес канала должен начинаться с https:// или http://');
      channels.save({ ...channel, status, notes, url, ...author });
      noteChange('channel', channel, channel.name, status, author);
    }
    return c.json(wholeProgram());
  });

  function wholeProgram() {
    // Null sets a metric nobody has measured apart from a measured zero. A note written after the
    // spread replaces the empty one.
    const unmeasured = { value: null, note: '' };
    return {
      storage_ready: true,
      tasks: tasks.oldestFirst(),
      channels: channels.oldestFirst(),
      activity: changes.newestFirst(),
      metrics: [
        { key: 'materials', label: 'Материалы в блоге', value: articles.newestFirst().length, note: '' },
        { key: 'search', label: 'Переходы из поиска', ...unmeasured },
        { key: 'answers', label: 'Упоминания в ответах ИИ', ...unmeasured, note: 'После первого снимка ответов' },
        { key: 'orders', label: 'Заявки с сайта', ...unmeasured },
      ],
      updated_at: clock().toISOString(),
    };
  }

  function noteChange(
    entity_type: GrowthChangeRow['entity_type'],
    { id: entity_id, status: before }: Saved & { id: string },
    title: string,
    to_status: string,
    { updated_at, updated_by }: { updated_at: string; updated_by: string },
  ) {
    // Going from planned to review logs both statuses. Saving review over review logs an empty
    // from_status and a note that only details changed.
    const isSame = before === to_status;
    changes.save({
      id: changes.nextId(),
      entity_type,
      entity_id,
      title,
      from_status: isSame ? '' : before,
      to_status,
      ...(isSame && { note: 'Обновлены сведения' }),
      created_at: updated_at,
      created_by: updated_by,
    });
  }

  return routes;
}

/** Whoever saves has to have seen the latest version. */
function requireCurrent<T extends Saved>(record: T | undefined, expected: unknown): T {
  if (!record) throw new ApiError(404, 'Запись программы не найдена');
  // The time stamp acts as the version and must match exactly. If two administrators open the same
  // record, the first save changes updated_at and the second gets the 409; leaving the expected
  // value out is refused too.
  if (record.updated_at === expected) return record;
  throw new ApiError(409, 'Запись уже изменил другой администратор. Сверьте изменения и сохраните снова.');
}

function requireStatus(status: string, allowed: readonly string[]): void {
  if (!allowed.includes(status)) throw new ApiError(400, 'Неизвестный статус');
}
