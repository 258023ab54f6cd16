/*
 * Shows the journal of push subscriptions and settings as a table that can be narrowed by login
 * and by INN. The two filters are local state and go into the request, so the rows are chosen by
 * the server and not in the browser. `useReportedLoad` runs the request and gives back answer,
 * error and busy state, from which the card decides between a state line and the table.
 */
import { TextInput } from '@mantine/core';
import { useState } from 'react';
import { formatShortDateTime } from '@/lib/dates/format';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import journal from './journal.module.css';
import { journalDetails, type PushControlJournalEntry, pushJournalActionLabel } from './journalEntries';
import styles from './push.module.css';
import { fetchPushControlJournal } from './pushAdminApi';
import { type PushCardProps, useReportedLoad } from './useReportedLoad';

/**
 * Sent as the limit of each request. Nothing here asks for a further page, so other entries are
 * reached by a narrower filter.
 */
const MOST_ENTRIES = 150;

/**
 * Kept outside the component, so the table gets the same array at each render.
 */
const COLUMNS: readonly Column<PushControlJournalEntry>[] = [
  {
    key: 'createdAt',
    title: 'Когда',
    width: 9.5,
    grow: 0,
    // With seconds, so that entries of the same minute can be told apart.
    cell: ({ createdAt }) => formatShortDateTime(createdAt, { seconds: true }),
  },
  { key: 'login', title: 'Логин', width: 14, cell: ({ login }) => login },
  { key: 'inn', title: 'ИНН', width: 7, grow: 0, cell: ({ inn }) => inn || '—' },
  { key: 'action', title: 'Действие', width: 7.5, grow: 0, cell: ({ action }) => pushJournalActionLabel(action) },
  {
    key: 'device',
    title: 'Устройство',
    width: 6,
    grow: 0,
    // A suffix of 'ab12' is shown as '…ab12', and a missing or empty one as a dash. The platform
    // gets its own line only when it is known.
    cell: ({ deviceTokenSuffix, platform }) => (
      <>
        {deviceTokenSuffix ? `…${deviceTokenSuffix}` : '—'}
        {platform && <div className={styles.second}>{platform}</div>}
      </>
    ),
  },
  { key: 'details', title: 'Детали', width: 11, cell: journalDetails },
];
const keyOf = ({ id }: PushControlJournalEntry) => id;

/** What happened to subscriptions and to the choices of their owners. */
export function PushControlJournal({ adminToken, onError }: PushCardProps) {
  const [login, setLogin] = useState('');
  const [inn, setInn] = useState('');
  // The filters are listed as typed, so each letter starts a new load.
  const { answer, error, loading, reload } = useReportedLoad(
    {
      // Blanks around a filter are not part of it: ' anna@ ' is asked for as 'anna@'. An empty
      // field is sent as an empty string.
      load: () => fetchPushControlJournal(adminToken, { login: login.trim(), inn: inn.trim(), limit: MOST_ENTRIES }),
      failure: 'Не удалось загрузить журнал push',
      onError,
    },
    [login, inn],
  );
  // Before the first answer there are no entries, which must not be read as an empty journal;
  // `loading` and `error` go to the state line for that reason.
  const entries = answer?.entries ?? [];
  // The loading text appears only while there are no rows. With rows on the screen a new load
  // shows just in the button, and the table stays until the next answer. The filters stand among
  // the card's actions, apart from the rows, and so keep their focus meanwhile.
  return (
    <ConsoleCard
      title="Журнал контроля push"
      note="История: пользователь / ИНН заказчика / устройство (суффикс токена) / действие / типы событий. Реестр активаций обновляется при подписке FCM и сохранении настроек уведомлений."
      actions={
        <>
          <TextInput
            className={journal.filter}
            placeholder="Логин"
            aria-label="Логин"
            autoComplete="off"
            value={login}
            onChange={(event) => setLogin(event.currentTarget.value)}
          />
          <TextInput
            className={journal.filter}
            placeholder="ИНН"
            aria-label="ИНН"
            inputMode="numeric"
            autoComplete="off"
            value={inn}
            onChange={(event) => setInn(event.currentTarget.value)}
          />
          <BusyButton variant="default" busy={loading} busyText="Загрузка…" onClick={reload}>
            Обновить
          </BusyButton>
        </>
      }
    >
      {answer?.notice && <p className="q-warning">{answer.notice}</p>}
      <ListStateView
        loading={loading && entries.length === 0}
        loadingText="Загрузка журнала…"
        error={error}
        emptyText="Записей пока нет. Они появятся после подписки устройства или сохранения настроек push."
        onRetry={reload}
        hasRows={entries.length > 0}
      />
      {entries.length > 0 && (
        <DataTable label="Журнал контроля push" columns={COLUMNS} rows={entries} keyOf={keyOf} box="60vh" />
      )}
    </ConsoleCard>
  );
}
