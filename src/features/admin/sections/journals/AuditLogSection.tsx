/*
 * Shows the console's journal of changes with its filters and a CSV export. useJournal loads the
 * entries and keeps the filters, JournalCard draws both, and the columns here take their texts
 * from auditRowTexts, as the export does. The export covers just the entries loaded at the moment,
 * so it follows the last load and not filters changed since, and it is disabled while there are
 * none.
 */
import { Button } from '@mantine/core';
import { useMemo } from 'react';
import type { Column } from '@/ui/tables/columns';
import { type AuditLogEntry, fetchAuditLog } from '../../auditLog';
import { saveCsv } from '../../saveCsv';
import { ACTION_CHOICES, auditCsv, auditRowTexts, TARGET_CHOICES } from './auditRows';
import { highlightMatches } from './highlightMatches';
import { JournalCard } from './JournalCard';
import styles from './journals.module.css';
import { useJournal } from './useJournal';

interface AuditLogSectionProps {
  adminToken: string;
}

/**
 * An empty string narrows nothing. The names here are the ones that the selects below may refer
 * to.
 */
const NO_FILTERS = { q: '', action: '', target_type: '', from: '', to: '' };

/** Who changed what in the console. */
export function AuditLogSection({ adminToken }: AuditLogSectionProps) {
  const journal = useJournal(adminToken, fetchAuditLog, NO_FILTERS);
  const { entries } = journal;
  const { q } = journal.filters;
  // The search text as it is typed now, not as last sent, so marks change before the journal is
  // loaded again. The columns are built anew only when that text changes.
  const columns = useMemo(() => auditColumns(q), [q]);
  return (
    <JournalCard
      title="Журнал действий"
      note={[
        'Регистрации и изменения прав пользователей, вход в админку, настройки почты, пресеты',
        'Поиск по действию, типу объекта, id, логину и деталям. Затем нажмите «Обновить».',
      ]}
      journal={journal}
      search={{
        label: 'Поиск по журналу: действие, объект, логин, детали',
        placeholder: 'Поиск: действие, объект, логин, детали...',
      }}
      selects={[
        { filter: 'action', label: 'Фильтр по действию', all: 'Все действия', choices: ACTION_CHOICES },
        { filter: 'target_type', label: 'Фильтр по типу объекта', all: 'Все типы', choices: TARGET_CHOICES },
      ]}
      days={{ from: 'Дата начала периода', to: 'Дата окончания периода' }}
      columns={columns}
      emptyText="Нет записей или таблица журнала ещё не создана (миграция 017)"
    >
      <Button variant="default" disabled={entries.length === 0} onClick={() => saveCsv('audit_log', auditCsv(entries))}>
        Экспорт CSV
      </Button>
    </JournalCard>
  );
}

function auditColumns(search: string): Column<AuditLogEntry>[] {
  // Makes the cell renderer of one column. With the search "изм" the action "Изменение" is shown
  // with "Изм" marked; the column name also keeps the keys of the marks apart.
  const marked = (column: keyof ReturnType<typeof auditRowTexts>) => (entry: AuditLogEntry) =>
    highlightMatches(auditRowTexts(entry)[column], search, column);
  return [
    { key: 'time', title: 'Время', width: 9, grow: 0, cell: marked('time') },
    { key: 'action', title: 'Действие', width: 10, cell: marked('action') },
    { key: 'target', title: 'Объект', width: 14, cell: marked('target') },
    {
      key: 'details',
      title: 'Детали',
      width: 20,
      cell: marked('details'),
      cellProps: () => ({ className: styles.remark }),
    },
  ];
}
