/*
 * Gives the journal table its columns and the content below an opened mailing. The totals and
 * errors come with the log itself, while the single letters are asked for only when their fold is
 * opened. They come back through the recipients prop, so the row keeps no state of its own.
 */
import { formatShortDateTime } from '@/lib/dates/format';
import { AppBadge } from '@/ui/AppBadge';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { dispatchStatusLook, formatSummaryPeriod, letterStatusLook, orDash } from './labels';
import styles from './summary.module.css';
import type { SummaryDispatchLog, SummaryDispatchRecipient } from './summaryModel';
import type { DispatchRecipients } from './useDispatchRecipients';

/** The cells of a mailing in the journal. */
export const DISPATCH_LOG_COLUMNS: readonly Column<SummaryDispatchLog>[] = [
  { key: 'started', title: 'Старт', width: 10, cell: ({ startedAt }) => formatShortDateTime(startedAt) },
  { key: 'trigger', title: 'Тип', width: 5, cell: ({ trigger }) => (trigger === 'manual' ? 'Ручная' : 'Авто') },
  {
    key: 'status',
    title: 'Статус',
    width: 9.5,
    // The percentage is added only while the mailing runs: at 40 the badge reads its label and
    // "(40%)", and after the end the label alone.
    cell: ({ status, isRunning, progressPct }) => {
      const { label, tone } = dispatchStatusLook(status);
      return (
        <AppBadge tone={tone}>
          {label}
          {isRunning && ` (${progressPct}%)`}
        </AppBadge>
      );
    },
  },
  { key: 'period', title: 'Период', width: 11.5, cell: ({ period }) => (period ? formatSummaryPeriod(period) : '—') },
  { key: 'total', title: 'В выборке', width: 5.5, figures: true, cell: ({ total }) => total },
  {
    key: 'sent',
    title: 'Отпр.',
    width: 4.5,
    figures: true,
    cell: ({ sent }) => <span className={styles.success}>{sent}</span>,
  },
  {
    key: 'failed',
    title: 'Ошиб.',
    width: 4.5,
    figures: true,
    // Zero stays plain, so red stands out only where something failed.
    cell: ({ failed }) => (failed > 0 ? <span className={styles.danger}>{failed}</span> : 0),
  },
  {
    key: 'skipped',
    title: 'Отписка',
    width: 5,
    figures: true,
    cell: ({ skippedUnsubscribed }) => skippedUnsubscribed,
  },
  {
    key: 'opened',
    title: 'Открыт.',
    hint: 'Уникальных писем с открытием',
    width: 5.5,
    figures: true,
    // Total opens stand in brackets only when they exceed the opened letters. 8 letters opened 12
    // times give "8 (12)", and 8 opened once each give just 8.
    cell: ({ trackingOpenedEmails, trackingOpens }) =>
      trackingOpens > trackingOpenedEmails ? `${trackingOpenedEmails} (${trackingOpens})` : trackingOpenedEmails,
  },
  { key: 'clicks', title: 'Клики', width: 4.5, figures: true, cell: ({ trackingClicks }) => trackingClicks },
];

interface SummaryDispatchLogRowProps {
  log: SummaryDispatchLog;
  /**
   * While it is undefined, nothing is drawn inside the fold, not even a loading state.
   */
  recipients: DispatchRecipients | undefined;
  /**
   * Called at each opening of the fold, not just the first, and again by the retry. Whether that
   * asks the server anew is for the caller to decide.
   */
  loadRecipients: () => Promise<void>;
}

/** What stands below a mailing that was opened. */
export function SummaryDispatchLogRow({ log, recipients, loadRecipients }: SummaryDispatchLogRowProps) {
  // An error is keyed by address and company together, so one address that failed for two
  // companies gives two different keys.
  const { uniqueUsers, uniqueCompanies, reasonBreakdown, errors, total } = log;
  // The toggle event fires on closing as well. Checking open keeps a closing fold from starting a
  // load.
  return (
    <div className={styles.details}>
      <p>
        Пользователей: {uniqueUsers} · контрагентов: {uniqueCompanies} · приёмки: {reasonBreakdown.acceptance} ·
        доставки: {reasonBreakdown.delivery} · счета: {reasonBreakdown.unpaid}
      </p>
      <p>
        Трекинг: открыли {log.trackingOpenedEmails} писем ({log.trackingOpens} загрузок пикселя), кликнули в{' '}
        {log.trackingClickedEmails} ({log.trackingClicks} переходов). Ссылки и отписка не трекаются.
      </p>
      {errors.length === 0 ? (
        <p>Ошибок нет.</p>
      ) : (
        <ul className={styles.errors}>
          {errors.map(({ targetLogin, inn, error }) => (
            <li key={`${targetLogin} ${inn}`}>
              {targetLogin} · {inn}: {error}
            </li>
          ))}
        </ul>
      )}
      <details onToggle={(event) => event.currentTarget.open && void loadRecipients()}>
        <summary>Адреса рассылки ({total})</summary>
        {recipients && <Letters recipients={recipients} onRetry={loadRecipients} />}
      </details>
    </div>
  );
}

/**
 * The letter's own id is the key, because an address may stand in one mailing more than once.
 */
const keyOf = ({ id }: SummaryDispatchRecipient) => id;

/**
 * Kept outside the component, so the table gets the same array at every render.
 */
const LETTER_COLUMNS: readonly Column<SummaryDispatchRecipient>[] = [
  { key: 'email', title: 'Email', width: 15, cell: ({ targetLogin }) => targetLogin },
  {
    key: 'company',
    title: 'Контрагент',
    width: 16,
    // An empty inn makes the second part '', so no empty brackets follow the name.
    cell: ({ companyName, inn }) => `${orDash(companyName)}${inn && ` (${inn})`}`,
  },
  { key: 'reasons', title: 'Причина', width: 11, cell: ({ reasons }) => orDash(reasons.join(', ')) },
  {
    key: 'status',
    title: 'Статус',
    width: 7.5,
    // A single letter has its own set of looks, apart from that of a whole mailing above.
    cell: ({ status }) => {
      const { label, tone } = letterStatusLook(status);
      return <AppBadge tone={tone}>{label}</AppBadge>;
    },
  },
  { key: 'opens', title: 'Открыт.', width: 4.5, figures: true, cell: ({ openCount }) => orDash(openCount) },
  { key: 'clicks', title: 'Клики', width: 4, figures: true, cell: ({ clickCount }) => orDash(clickCount) },
  {
    key: 'error',
    title: 'Ошибка',
    width: 11,
    cell: ({ error }) => (error ? <span className={styles.danger}>{error}</span> : '—'),
  },
];

interface LettersProps {
  recipients: DispatchRecipients;
  onRetry: () => Promise<void>;
}

/**
 * The state view and the table do not exclude each other: rows that are there stay visible while a
 * new load runs or after it has failed. The retry is the same function that the opening of the
 * fold calls.
 */
function Letters({ recipients: { rows, loading, error }, onRetry }: LettersProps) {
  return (
    <>
      <ListStateView
        loading={loading}
        error={error}
        hasRows={rows.length > 0}
        emptyText="Детализация недоступна для этой рассылки (старый запуск или миграция 073 не применена)."
        onRetry={onRetry}
      />
      {rows.length > 0 && (
        <DataTable label="Адреса рассылки" columns={LETTER_COLUMNS} rows={rows} keyOf={keyOf} box="24rem" />
      )}
    </>
  );
}
