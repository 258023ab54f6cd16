/*
 * Lays out a loaded activity report: the period, the tiles with totals, a table with a row per
 * user and the latest events of the journal. It fetches and sorts nothing; the order of users, of
 * their sections and of events is the one the report arrives with. Empty users and empty events
 * each have a text of their own, so the headings stay in place.
 */
import { formatWhole } from '@/lib/format/numbers';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { StatTile } from '@/ui/StatTile';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { useScrollBox } from '@/ui/useScrollBox';
import styles from './activity.module.css';
import { appSectionLabel, dayOf, eventText, type UserActivity, type UserActivityReport } from './userActivity';

/**
 * Held outside the component, so the table gets the same columns on every render. The counters
 * have grow: 0, unlike the columns with text.
 */
const COLUMNS: readonly Column<UserActivity>[] = [
  { key: 'login', title: 'Логин', width: 13, cell: ({ login }) => <strong>{login}</strong> },
  {
    key: 'name',
    title: 'Имя / компания',
    width: 15,
    // Empty parts are dropped before joining, so a user with only a company shows no stray
    // separator. With neither part the joined text is empty and becomes a dash.
    cell: ({ full_name, company_name }) => [full_name, company_name].filter(Boolean).join(' · ') || '—',
  },
  { key: 'logins', title: 'Входы', width: 4.5, grow: 0, figures: true, cell: ({ logins }) => formatWhole(logins) },
  {
    key: 'sections',
    title: 'Разделы',
    width: 17,
    // The pairs come sorted by count from the reader: cargo 12 and tours 3 read "Грузы (12), tours
    // (3)", as an id without a label stands for itself. No sections at all give a dash.
    cell: ({ ui_sections }) =>
      ui_sections.map(([section, count]) => `${appSectionLabel(section)} (${count})`).join(', ') || '—',
  },
  {
    key: 'expenses',
    title: 'Заявки',
    width: 5,
    grow: 0,
    figures: true,
    cell: ({ expense_requests }) => formatWhole(expense_requests),
  },
  { key: 'claims', title: 'Претензии', width: 6, grow: 0, figures: true, cell: ({ claims }) => formatWhole(claims) },
  {
    key: 'orders',
    title: 'Заявки 1С',
    width: 6,
    grow: 0,
    figures: true,
    cell: ({ pending_orders }) => formatWhole(pending_orders),
  },
  {
    key: 'last',
    title: 'Последнее событие',
    width: 8.5,
    grow: 0,
    // The comparison is with null and not by truthiness, since 0 is a valid moment in
    // milliseconds. Only the day is shown; the time is dropped here.
    cell: ({ last_event_at }) => (last_event_at === null ? '—' : <DateWithWeekday value={dayOf(last_event_at)} />),
  },
];

export function ActivityReport({ report }: { report: UserActivityReport }) {
  // The totals are taken from the summary and not added up from the rows, so the tiles do not
  // depend on which users are listed.
  const { period, summary, by_user, recent_events } = report;
  // Called on every render, even when there are no events and its result goes unused, because
  // hooks must not depend on a condition.
  const box = useScrollBox<HTMLUListElement>('Последние события журнала', 'list');
  return (
    <div className={styles.report}>
      <p className={styles.period}>
        Период: {period.from} — {period.to}
      </p>
      <div className={styles.tiles}>
        <StatTile label="Пользователей в сводке" value={formatWhole(summary.distinct_users)} />
        <StatTile label="Входов (сессий)" value={formatWhole(summary.total_logins)} />
        <StatTile label="Открытий разделов" value={formatWhole(summary.total_ui_opens)} />
        <StatTile label="Заявок на расходы" value={formatWhole(summary.expense_requests_created)} />
        <StatTile label="Претензий создано" value={formatWhole(summary.claims_created)} />
        <StatTile label="Заявок к 1С (pending)" value={formatWhole(summary.pending_orders_created)} />
      </div>
      <h3>По пользователям</h3>
      <DataTable
        label="По пользователям"
        columns={COLUMNS}
        rows={by_user}
        keyOf={({ login }) => login}
        emptyText="Нет данных за выбранный период."
      />
      <h3>Последние события журнала</h3>
      {recent_events.length > 0 ? (
        <ul {...box} className={`q-card ${styles.events}`}>
          {recent_events.map((event, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the journal is shown as it came, and has no ids
            <li key={place}>
              <b>{event.login}</b>
              <DateWithWeekday value={dayOf(event.created_at)} />
              <span>{eventText(event)}</span>
            </li>
          ))}
        </ul>
      ) : (
        <p className={styles.period}>Нет записей.</p>
      )}
    </div>
  );
}
