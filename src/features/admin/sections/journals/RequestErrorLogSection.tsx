/*
 * Shows the API requests that ended in an error or a refusal, with filters by text, status and
 * dates. useJournal loads the entries and holds the filters, JournalCard draws them, and
 * errorColumns decides how each field is shown. Unlike the journal of changes it has no export.
 */
import { useMemo } from 'react';
import { formatShortDateTime } from '@/lib/dates/format';
import type { Column } from '@/ui/tables/columns';
import { highlightMatches } from './highlightMatches';
import { JournalCard } from './JournalCard';
import styles from './journals.module.css';
import { errorDetailsText, fetchRequestErrorLog, type RequestErrorLogEntry } from './requestErrors';
import { useJournal } from './useJournal';

interface RequestErrorLogSectionProps {
  adminToken: string;
}

/**
 * Empty strings narrow nothing; status is a string because it is the value of a select.
 */
const NO_FILTERS = { q: '', status: '', from: '', to: '' };

/**
 * Only the common codes can be picked. Entries with another one, such as 409, are still found
 * under the choice of all codes.
 */
const STATUS_CHOICES = [
  ['400', '400 — Неверный запрос'],
  ['401', '401 — Не авторизован'],
  ['403', '403 — Доступ запрещён'],
  ['404', '404 — Не найдено'],
  ['429', '429 — Слишком много запросов'],
  ['500', '500 — Ошибка сервера'],
  ['502', '502 — Ошибка шлюза'],
  ['503', '503 — Сервис недоступен'],
] as const;

/** Which requests were refused or failed, and why. */
export function RequestErrorLogSection({ adminToken }: RequestErrorLogSectionProps) {
  const journal = useJournal(adminToken, fetchRequestErrorLog, NO_FILTERS);
  const { q } = journal.filters;
  // Built anew when the typed search text changes, so the marks follow the typing without a
  // request.
  const columns = useMemo(() => errorColumns(q), [q]);
  return (
    <JournalCard
      title="Журнал логов"
      note={[
        'Запросы к API, завершившиеся ошибкой или отказом (4xx, 5xx)',
        'Поиск по пути, тексту ошибки и деталям. Затем нажмите «Обновить».',
      ]}
      journal={journal}
      search={{ label: 'Поиск по журналу логов', placeholder: 'Поиск: путь, ошибка, детали...' }}
      selects={[{ filter: 'status', label: 'Фильтр по коду ответа', all: 'Все коды', choices: STATUS_CHOICES }]}
      days={{ from: 'Дата начала', to: 'Дата окончания' }}
      columns={columns}
      emptyText="Нет записей или таблица журнала ещё не создана (миграция 023)"
    />
  );
}

function errorColumns(search: string): Column<RequestErrorLogEntry>[] {
  return [
    {
      key: 'time',
      title: 'Время',
      width: 9,
      grow: 0,
      // Matches are sought in the formatted time, as the reader sees it, not in the stored value.
      cell: ({ created_at }) => highlightMatches(formatShortDateTime(created_at), search, 'time'),
    },
    { key: 'method', title: 'Метод', width: 4.5, grow: 0, cell: ({ method }) => method },
    {
      key: 'status',
      title: 'Код',
      width: 3.5,
      grow: 0,
      cell: ({ status_code }) => status_code,
      // Sets server failures apart from refusals: 500 and 503 get the style, 404 and 429 do not.
      cellProps: ({ status_code }) => ({ className: status_code >= 500 ? styles.failure : undefined }),
    },
    {
      key: 'path',
      title: 'Путь',
      width: 12,
      cell: ({ path }) => highlightMatches(path, search, 'path'),
      cellProps: () => ({ className: styles.path }),
    },
    {
      key: 'error',
      title: 'Ошибка',
      width: 12,
      // The dash works because highlightMatches gives an empty text back as it is, and that is
      // falsy; any other result is a text or a list of pieces.
      cell: ({ error_message }) => highlightMatches(error_message, search, 'error') || '—',
      cellProps: () => ({ className: styles.remark }),
    },
    {
      key: 'details',
      title: 'Детали',
      width: 12,
      grow: 0,
      // Marks only what is in the shortened text. An entry may be found by something past the cut
      // and then shows no mark here.
      cell: ({ details }) => highlightMatches(errorDetailsText(details), search, 'details'),
      // The title repeats the same shortened text, for when the cell is too narrow to show it.
      cellProps: ({ details }) => ({ className: styles.details, title: errorDetailsText(details) }),
    },
  ];
}
