/*
 * Shows the health of the messaging integrations for a chosen number of days and starts the bulk
 * export to 1C. One report feeds three tiles and a table of letters by day. While it loads, the
 * tiles and table give way to a loading view, and an error or an empty result takes the same
 * place. The export button sits inside a tile, so it disappears during a reload and its focus has
 * to be restored from the card, which stays mounted.
 */
import type { Ref } from 'react';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { Hint } from '../../controls/Hint';
import { StatusLine } from '../../controls/StatusLine';
import { SteadyHeight } from '../../controls/SteadyHeight';
import { useFocusAfter } from '../../controls/useFocusAfter';
import { Fact, FactTile } from './FactTile';
import { FigureChoice } from './FigureChoice';
import type { IntegrationHealth } from './integrationHealth';
import styles from './integrations.module.css';
import type { IntegrationHealthTools } from './useIntegrationsTools';

const PERIODS = [
  [1, '1 день'],
  [7, '7 дней'],
  [30, '30 дней'],
  [60, '60 дней'],
  [90, '90 дней'],
] as const;

export function IntegrationHealthCard(tools: IntegrationHealthTools) {
  // A report is shown whenever there is one and no load is under way, even if an error came with
  // it. The list view takes over in the other cases: loading, an error without a report, or
  // neither.
  const { healthDays, setHealthDays, healthLoading, health, healthError, refreshHealth } = tools;
  // The figures load anew after an export, and its button comes back with them.
  const exportButton = useFocusAfter<HTMLButtonElement>(tools.sendLkLoading, healthLoading);
  return (
    <ConsoleCard
      title="2FA / Telegram / Email / Голосовой помощник"
      note="Сводное здоровье интеграций по последним дням: привязки, статусы, ошибки отправки и API-сбои."
      actions={
        <>
          <FigureChoice caption="Период:" choices={PERIODS} value={healthDays} onChange={setHealthDays} />
          <BusyButton busy={healthLoading} onClick={refreshHealth}>
            Обновить
          </BusyButton>
        </>
      }
    >
      <SteadyHeight loading={healthLoading}>
        {health && !healthLoading ? (
          <div className={styles.health}>
            <div className={styles.tiles}>
              <TelegramTile {...health.telegram} />
              <EmailTile {...health.email_delivery} {...tools} exportButton={exportButton} />
              <VoiceTile {...health.voice_assistant} />
            </div>
            <DailyLetters days={health.email_delivery.daily} />
          </div>
        ) : (
          <ListStateView
            loading={healthLoading}
            loadingText="Загрузка..."
            coming="cards"
            error={healthError}
            emptyText="Нет данных по интеграциям. Проверьте, что есть доступ к БД/Redis и повторите обновление."
            onRetry={refreshHealth}
          />
        )}
      </SteadyHeight>
    </ConsoleCard>
  );
}

/**
 * Null means there was nothing to average and gives a dash. A real average of 0 is still printed,
 * as '0 ч', which is why the test is for null and not for a falsy value.
 */
const hours = (average: number | null) => (average === null ? '—' : `${average} ч`);
/**
 * Zero failures give false, which Fact turns into no tone attribute at all. One failure is enough
 * for 'danger'.
 */
const alarm = (failures: number) => failures > 0 && 'danger';

function TelegramTile(telegram: IntegrationHealth['telegram']) {
  return (
    <FactTile title="2FA / Telegram">
      <Fact>Привязано: {telegram.linked_total}</Fact>
      <Fact>active: {telegram.active}</Fact>
      <Fact>pending: {telegram.pending}</Fact>
      <Fact>disabled: {telegram.disabled}</Fact>
      <Fact>Средний срок активной привязки: {hours(telegram.avg_lifetime_hours_active)}</Fact>
      <Fact>Среднее ожидание в pending: {hours(telegram.avg_pending_hours)}</Fact>
      <Fact tone={alarm(telegram.pin_email_failed)}>
        PIN email: отправлено {telegram.pin_email_sent}, ошибок {telegram.pin_email_failed}
      </Fact>
      <Fact tone={alarm(telegram.webhook_errors)}>Ошибки `/api/tg-webhook`: {telegram.webhook_errors}</Fact>
    </FactTile>
  );
}

/**
 * The card spreads the email figures and then the tools into one flat set of props, so a name used
 * in both would take its value from the tools. The type picks the three tools that the tile reads.
 */
type EmailTileProps = IntegrationHealth['email_delivery'] &
  Pick<IntegrationHealthTools, 'sendLkLoading' | 'sendLkResult' | 'runSendLkBulkSync'> & {
    /**
     * The ref is created in the card and passed down, because this tile is unmounted on each
     * reload and could not remember the focus itself.
     */
    exportButton: Ref<HTMLButtonElement>;
  };

function EmailTile(props: EmailTileProps) {
  // The figures are for the chosen period, so an export changes the SendLK line once the report
  // has been loaded again. The outcome of the export itself comes separately, as sendLkResult
  // beside the button.
  const { registration, password_reset, telegram_pin, api_errors, sendlk } = props;
  // Each pair joins a caption to its counters, and the caption serves as the React key, so
  // captions must differ.
  const kinds = [
    ['Регистрация', registration],
    ['Сброс пароля', password_reset],
    ['Telegram PIN', telegram_pin],
  ] as const;
  return (
    <FactTile title="Email доставка">
      {kinds.map(([kind, { sent, failed }]) => (
        <Fact key={kind}>
          {kind}: {sent} / ошибок {failed}
        </Fact>
      ))}
      <Fact>
        API ошибки: register {api_errors.register}, reset {api_errors.reset}, tg-webhook {api_errors.tg_webhook}
      </Fact>
      <Fact tone={alarm(sendlk.failed)}>
        SendLK: отправлено {sendlk.sent}, ошибок {sendlk.failed}, пропущено {sendlk.skipped}, запусков bulk{' '}
        {sendlk.bulk_runs}
      </Fact>
      <div className={styles.row}>
        <BusyButton
          ref={props.exportButton}
          variant="default"
          size="xs"
          busy={props.sendLkLoading}
          busyText="Выгрузка..."
          onClick={() => void props.runSendLkBulkSync()}
        >
          Выгрузить активных в 1С (SendLK)
        </BusyButton>
        <StatusLine>{props.sendLkResult}</StatusLine>
      </div>
    </FactTile>
  );
}

function VoiceTile(voice: IntegrationHealth['voice_assistant']) {
  return (
    <FactTile title="Голосовой помощник (MAX)">
      <Fact>Логинов с привязкой: {voice.linked_logins}</Fact>
      <Fact>Уникальных чатов: {voice.linked_chats_unique}</Fact>
      <Fact tone={alarm(voice.link_errors)}>Ошибки привязок/вебхука: {voice.link_errors}</Fact>
      <Fact>
        `max-link`: {voice.max_link_errors}, `max-webhook`: {voice.max_webhook_errors}
      </Fact>
    </FactTile>
  );
}

/**
 * The row type is taken from the report's own array, so a change to the report's shape shows up
 * here as a type error.
 */
type Day = IntegrationHealth['email_delivery']['daily'][number];

const COLUMNS: readonly Column<Day>[] = [
  { key: 'day', title: 'Дата', width: 8, cell: ({ day }) => day },
  { key: 'sent', title: 'Отправлено', width: 7, figures: true, cell: ({ total_sent }) => total_sent },
  {
    key: 'failed',
    title: 'Ошибок',
    width: 6,
    figures: true,
    // React leaves out an attribute whose value is undefined, so days without failures carry no
    // data-tone.
    cellProps: ({ total_failed }) => ({ 'data-tone': total_failed > 0 ? 'danger' : undefined }),
    cell: ({ total_failed }) => total_failed,
  },
  {
    key: 'registration',
    title: 'Регистрация',
    width: 8,
    figures: true,
    // Sent comes first and failed second, as in the two columns below: 12 sent with 1 failed reads
    // '12 / 1'. The failed column before these has the day's total.
    cell: (day) => `${day.registration_sent} / ${day.registration_failed}`,
  },
  {
    key: 'reset',
    title: 'Сброс',
    width: 7,
    figures: true,
    cell: (day) => `${day.password_reset_sent} / ${day.password_reset_failed}`,
  },
  {
    key: 'pin',
    title: 'Telegram PIN',
    width: 8,
    figures: true,
    cell: (day) => `${day.telegram_pin_sent} / ${day.telegram_pin_failed}`,
  },
];
/**
 * The date identifies the row, which relies on the report having one entry per day.
 */
const keyOf = ({ day }: Day) => day;

/**
 * The heading stays when there are no days, with a hint in place of the table, so an empty period
 * is told apart from a report that did not load.
 */
function DailyLetters({ days }: { days: readonly Day[] }) {
  const title = 'Email доставка по дням';
  return (
    <section className={styles.part} aria-label={title}>
      <h3>{title}</h3>
      {days.length === 0 ? (
        <Hint>За выбранный период записей нет.</Hint>
      ) : (
        <DataTable label={title} columns={COLUMNS} rows={days} keyOf={keyOf} box="16rem" narrow="columns" />
      )}
    </section>
  );
}
