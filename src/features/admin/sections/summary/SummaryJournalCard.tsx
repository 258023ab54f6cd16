/*
 * Shows the mailing that runs now, a preview of the next one's recipients and the table of
 * mailings so far. The mailing object holds the shared state and its actions, and this card turns
 * that into buttons and messages. The table alone keeps which row is open and loads that row's
 * letters on request.
 */
import { useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { ListStateView } from '@/ui/lists/ListStateView';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { Hint } from '../../controls/Hint';
import { MailingProgress } from './MailingProgress';
import { ResultText } from './ResultText';
import { SelectionSummary } from './SelectionSummary';
import { DISPATCH_LOG_COLUMNS, SummaryDispatchLogRow } from './SummaryDispatchLogRow';
import styles from './summary.module.css';
import type { SummaryDispatchLog } from './summaryModel';
import { useDispatchRecipients } from './useDispatchRecipients';
import type { SummaryMailing } from './useSummaryMailing';

interface SummaryJournalCardProps {
  auth: AuthRecord;
  mailing: SummaryMailing;
}

/** The mailing on its way, and those before it. */
export function SummaryJournalCard({ auth, mailing }: SummaryJournalCardProps) {
  const { running, journal, busyAction, message, preview } = mailing;
  // Kept apart from busyAction, so a refresh neither waits for another action nor locks the list
  // button.
  const refreshing = useAction();
  // One element for two places, the head of the card and the progress section, so both copies turn
  // busy together. It is not disabled by other actions: a mailing can be stopped while a list is
  // being made.
  const stopButton = running && (
    <BusyButton
      variant="default"
      className={styles.stop}
      busy={busyAction === 'stop'}
      onClick={() => void mailing.stopSummaryMailing()}
    >
      Остановить рассылку
    </BusyButton>
  );
  // The message is shared between cards and names the one it belongs to; others are left out here.
  // A failed load of the journal puts its error above the rows that are already there.
  return (
    <ConsoleCard
      title="Журнал рассылок"
      actions={
        <>
          <BusyButton
            variant="default"
            busy={busyAction === 'recipients'}
            disabled={!mailing.rules || busyAction !== null}
            onClick={() => void mailing.showSummaryRecipients('journal')}
          >
            Сформировать список для рассылки
          </BusyButton>
          {stopButton}
          <BusyButton
            variant="default"
            busy={mailing.journalLoading || refreshing.busyKey !== null}
            onClick={() => void refreshing.run('refresh', mailing.loadSummaryLogs)}
          >
            Обновить
          </BusyButton>
        </>
      }
    >
      <ResultText message={message?.card === 'journal' ? message : null} />
      {preview && <SelectionSummary preview={preview} isOutdated={mailing.isPreviewOutdated} />}
      {running && <MailingProgress job={running}>{stopButton}</MailingProgress>}
      <ListStateView
        loading={mailing.journalLoading}
        error={mailing.journalError}
        hasRows={journal.length > 0}
        emptyText="Запусков пока нет. Примените миграции 070–073 и отправьте рассылку."
        onRetry={mailing.loadSummaryLogs}
      />
      {journal.length > 0 && <JournalTable auth={auth} journal={journal} />}
      <Hint>
        Трекинг включён: пиксель <code>/api/quarn-summary-email-open</code>, клики через{' '}
        <code>/api/quarn-summary-email-click</code>. Нужны миграции 070–073. «Спам» по ящику SMTP не показывает — только
        ESP/Postmaster.
      </Hint>
    </ConsoleCard>
  );
}

const keyOf = ({ id }: SummaryDispatchLog) => id;

/**
 * Mounted only while there are rows. Should the journal become empty, the open row is forgotten.
 */
function JournalTable({ auth, journal }: { auth: AuthRecord; journal: readonly SummaryDispatchLog[] }) {
  const [openId, setOpenId] = useState<string | null>(null);
  // The table takes a set of keys, though at most one is in it. It is made anew only when another
  // row opens or closes.
  const openKeys = useMemo(() => new Set(openId === null ? [] : [openId]), [openId]);
  // Asked for here and not in the row, so closing a mailing does not unmount the hook that holds
  // its letters.
  const { recipientsByLog, loadDispatchRecipients } = useDispatchRecipients(auth);
  return (
    <DataTable
      label="Рассылки"
      columns={DISPATCH_LOG_COLUMNS}
      rows={journal}
      keyOf={keyOf}
      opening={{
        openKeys,
        // Opening one mailing closes the other: with "a" open, a click on "b" leaves only "b", and
        // a second click on "b" gives null.
        toggle: (id) => setOpenId(id === openId ? null : id),
        // The lookup gives undefined for a mailing with no entry yet, which the row takes as
        // nothing to show.
        content: (log) => (
          <SummaryDispatchLogRow
            log={log}
            recipients={recipientsByLog.get(log.id)}
            loadRecipients={() => loadDispatchRecipients(log)}
          />
        ),
      }}
    />
  );
}
