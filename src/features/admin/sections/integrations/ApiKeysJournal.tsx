/*
 * Shows the issued keys of the partner API, with counts above, a search and a status filter, and
 * the table below. The hook useApiKeysJournal supplies the keys, the counts and the filter values;
 * this component passes changes of the filters back to it and draws what it returns. The table
 * appears only when there are keys, and the words for loading show only when there are none, so
 * rows that are still held are not covered during a load.
 */
import { NativeSelect } from '@mantine/core';
import type { ReactNode } from 'react';
import { formatShortDateTime, localDay } from '@/lib/dates/format';
import { partnerApiScopeTitle } from '@/lib/partnerApi/scopes';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { SearchInput } from '@/ui/forms/SearchInput';
import { ListStateView } from '@/ui/lists/ListStateView';
import { StatTile } from '@/ui/StatTile';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import styles from './integrations.module.css';
import { useApiKeysJournal } from './useApiKeysJournal';
import { type AdminApiKeyEntry, API_KEY_STATUS_COLORS, API_KEY_STATUS_LABELS } from './userApiKeys';

/**
 * The first of each pair is the field of the summary to read, and "as const" keeps these names as
 * literal types for that. A missing summary shows as a dash, but a count of 0 stays 0.
 */
const COUNTS = [
  ['active', 'Активных'],
  ['disabled', 'Отключено'],
  ['revoked', 'Отозвано'],
  ['used_last_7_days', 'За 7 дней'],
  ['never_used', 'Не использ.'],
] as const;

/**
 * The values are what the filter hands to the hook; "all" is the one for no restriction.
 */
const STATUSES = [
  { value: 'all', label: 'Все статусы' },
  { value: 'active', label: 'Только активные' },
  { value: 'disabled', label: 'Отключённые' },
  { value: 'revoked', label: 'Отозванные' },
];

/**
 * The cells need nothing but their row, so the columns can be made once, outside the component.
 */
const COLUMNS: readonly Column<AdminApiKeyEntry>[] = [
  {
    key: 'created',
    title: 'Выдан',
    width: 8,
    cell: ({ created_at }) => <DateWithWeekday value={localDay(created_at)} />,
  },
  {
    key: 'login',
    title: 'Логин',
    width: 12,
    cell: ({ user_login, user_full_name }) => <TwoLines first={<b>{user_login}</b>} second={user_full_name} />,
  },
  {
    key: 'companies',
    title: 'Компании',
    width: 15,
    // A key can be bound to certain INNs, which are then listed with commas. An empty list means
    // no such limit, hence the words for all available ones rather than a dash.
    cell: ({ companies, allowed_inns }) => (
      <TwoLines
        first={companies || '—'}
        second={allowed_inns.length > 0 ? `ИНН ключа: ${allowed_inns.join(', ')}` : 'ИНН: все доступные'}
      />
    ),
  },
  {
    key: 'key',
    title: 'Ключ',
    width: 10,
    cell: ({ label, key_prefix }) => <TwoLines first={<b>{label}</b>} second={<code>{key_prefix}</code>} />,
  },
  {
    key: 'scopes',
    title: 'Права',
    width: 13,
    // Without scopes the joined text is empty, not null, so it takes || to get the dash.
    cell: ({ scopes }) => scopes.map(partnerApiScopeTitle).join(' · ') || '—',
  },
  {
    key: 'used',
    title: 'Последнее использ.',
    width: 9,
    cell: ({ last_used_at }) => formatShortDateTime(last_used_at),
  },
  {
    key: 'status',
    title: 'Статус',
    width: 9,
    // A status that has no label is shown by its raw name. The second line, with the time, appears
    // only for a key that has a revocation date.
    cell: ({ status, revoked_at }) => (
      <TwoLines
        first={<b style={{ color: API_KEY_STATUS_COLORS[status] }}>{API_KEY_STATUS_LABELS[status] ?? status}</b>}
        second={revoked_at && formatShortDateTime(revoked_at)}
      />
    ),
  },
];
const keyOf = ({ id }: AdminApiKeyEntry) => id;

/** Whose programs may ask the partner API, and which of them do. */
export function ApiKeysJournal({ adminToken }: { adminToken: string }) {
  // The same reload serves the button beside the filters and the retry after a failure.
  const journal = useApiKeysJournal(adminToken);
  const { keys, summary, loading, error, reload } = journal;
  return (
    <ConsoleCard
      title="Журнал API-ключей (Partner API)"
      note="Выданные ключи quarn_… с привязкой к логину и компаниям. Активность — по полю last_used_at при успешном вызове Partner API."
    >
      <div className={styles.counts}>
        {COUNTS.map(([key, label]) => (
          <StatTile key={key} label={label} value={summary?.[key] ?? '—'} />
        ))}
      </div>
      <div className={styles.row}>
        <SearchInput
          className={styles.search}
          label="Поиск ключей"
          placeholder="Поиск: логин, название, public_id"
          value={journal.search}
          onChange={journal.setSearch}
        />
        <NativeSelect
          aria-label="Статус ключа"
          data={STATUSES}
          value={journal.status}
          onChange={(event) => journal.setStatus(event.currentTarget.value)}
        />
        <BusyButton className={styles.steady} variant="default" busy={loading} busyText="Загрузка…" onClick={reload}>
          Обновить
        </BusyButton>
      </div>
      <ListStateView
        loading={loading && keys.length === 0}
        loadingText="Загрузка журнала…"
        error={error}
        emptyText="Записей не найдено."
        onRetry={reload}
        hasRows={keys.length > 0}
      />
      {keys.length > 0 && <DataTable label="API-ключи" columns={COLUMNS} rows={keys} keyOf={keyOf} box="22rem" />}
    </ConsoleCard>
  );
}

/**
 * Stacks a main value and a smaller one in a cell. With an empty text or null as the second, the
 * small line is left out altogether, as for a user without a full name.
 */
function TwoLines({ first, second }: { first: ReactNode; second: ReactNode }) {
  return (
    <span className={styles.twoLines}>
      {first}
      {second && <small>{second}</small>}
    </span>
  );
}
