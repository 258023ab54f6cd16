/*
 * Puts the billing journal of a city and period on the page: a sortable table or cards, messages,
 * and the panels for matching and diagnostics. useBillingJournal holds the rows and the
 * one-at-a-time work, useBillingPanels builds on its act and setNotice, and both are handed to the
 * cells through BillingDeskContext. The drafts come from outside, so they outlive this component.
 * Rows pass through withSenders and then the sorting before they reach the table.
 */
import { useMemo } from 'react';
import type { CityKey } from '@/lib/calculator/transportModes';
import { useTableSort } from '@/lib/lists/useTableSort';
import type { PickupJob } from '@/lib/pickup/records';
import type { WireRecord } from '@/lib/wire/record';
import { FormError } from '@/ui/forms/FormError';
import { ListStateView } from '@/ui/lists/ListStateView';
import { CellSpinner } from '@/ui/Spinner';
import { leastWidth } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { useHasRoom } from '@/ui/tables/useHasRoom';
import { FieldHint } from '../editor/fields';
import type { PickupCall } from '../pickupClient';
import { BillingDiagnosticsPanel } from './BillingDiagnosticsPanel';
import { BILLING_COLUMNS } from './BillingJournalTableRow';
import styles from './billing.module.css';
import { BillingDeskContext } from './billingDesk';
import { type BillingColumn, type BillingJournalRow, sortBillingRows, withSenders } from './billingRows';
import { DeskButton } from './DeskButton';
import { InvoiceMatchingPanel } from './InvoiceMatchingPanel';
import { TransportMatchingPanel } from './TransportMatchingPanel';
import type { KeptBillingDrafts } from './useBillingDrafts';
import { useBillingJournal } from './useBillingJournal';
import { useBillingPanels } from './useBillingPanels';

interface BillingJournalProps extends KeptBillingDrafts {
  city: CityKey;
  /** First and last day, "YYYY-MM-DD". */
  date: string;
  /**
   * Left out, the period is the single day of date.
   */
  dateTo?: string;
  call: PickupCall;
  /** Know senders that the journal leaves out. */
  jobs: readonly PickupJob[];
  /**
   * Goes to useBillingJournal with the rest of the request; nothing here calls it.
   */
  onCount: (count: number) => void;
  onOpenInvoice: (invoice: WireRecord) => void;
}

/**
 * One shared array, because a new one at each render would make the memo below work again while no
 * rows are loaded.
 */
const NO_ROWS: readonly BillingJournalRow[] = [];
/** In pixels, with the frame around them. Beside a scroll bar nobody sees state and sum of a pickup together. */
const COLUMNS_WIDTH = (leastWidth(BILLING_COLUMNS) + 0.625) * 16;
const keyOf = ({ jobId }: BillingJournalRow): string => jobId;

/** Brings the price of each pickup into an invoice. Made anew for another city or period. */
export function BillingJournal({ date, dateTo = date, jobs, onOpenInvoice, ...request }: BillingJournalProps) {
  const { call, drafts } = request;
  // act and setNotice are kept back for the panels; what remains goes into the context, where the
  // cells find it.
  const { act, setNotice, ...journal } = useBillingJournal({ ...request, date, dateTo });
  const { rows, notice, error, busy, refresh } = journal;
  // A panel may hold a row from before a reload. This gives the present row of the same pickup, or
  // the held one if it has left the journal.
  const current = (row: BillingJournalRow) => rows?.find(({ jobId }) => jobId === row.jobId) ?? row;
  const panels = useBillingPanels({ call, act, setNotice, current });
  const { transport, invoice, diagnosed, findTransports, findInvoices, diagnose } = panels;

  // Newest first until a column is pressed.
  const { column, order, press } = useTableSort<BillingColumn>({ column: 'date', order: 'desc' });
  const named = useMemo(() => withSenders(rows ?? NO_ROWS, jobs), [rows, jobs]);
  // The column can be unset, and the rows then go by date.
  const sorted = useMemo(() => sortBillingRows(named, column ?? 'date', order), [named, column, order]);
  const known = useMemo(() => new Set(rows?.map(keyOf)), [rows]);
  // Drafts whose pickup is no longer in the journal. While rows is null nothing counts as lost;
  // with drafts for A and B and rows for A alone, B is reported with its amount, so typed text
  // doesn't vanish unseen.
  const orphans = [...drafts].filter(([jobId]) => rows && !known.has(jobId));
  // Decides between the two ways to show loading and errors: with rows a small spinner above the
  // table, without them the view that fills its place.
  const hasRows = sorted.length > 0;
  // Measured on the journal's own element, not on the window; without room for the columns the
  // table turns into cards.
  const { ref, hasRoom } = useHasRoom(COLUMNS_WIDTH);

  return (
    <BillingDeskContext value={{ ...journal, findTransports, findInvoices, diagnose, onOpenInvoice }}>
      <div ref={ref} className={styles.journal}>
        <div className={styles.head}>
          <FieldHint>
            В автоматическом режиме рассчитанная стоимость передаётся в 1С после сдачи на склад. Очередь проверяется
            каждые 5 минут.
          </FieldHint>
          <DeskButton off={busy} onPress={refresh}>
            Обновить статусы
          </DeskButton>
        </div>
        <div className={styles.messages}>
          <p role="status">
            {busy && hasRows && <CellSpinner />}
            {notice || (busy && hasRows && 'Загрузка…')}
          </p>
          <FormError>{rows && error}</FormError>
        </div>
        {orphans.map(([jobId, { value }]) => (
          <p key={jobId} role="alert" className={styles.orphan}>
            Строка больше не доступна в журнале. Несохранённая сумма: {value} ₽. Обновите список или проверьте забор.
          </p>
        ))}
        <ListStateView
          loading={busy && !hasRows}
          error={rows ? null : error}
          onRetry={refresh}
          hasRows={hasRows}
          emptyText="Нет сданных на склад заборов с включённым выставлением счёта за этот день."
        />
        {hasRows && (
          <DataTable
            label="Выставление счетов"
            columns={BILLING_COLUMNS}
            rows={sorted}
            keyOf={keyOf}
            sort={{ column, order, press: (key) => press(key as BillingColumn) }}
            sortLabel="Сортировать:"
            box="min(44rem, 75dvh)"
            cards={!hasRoom}
          />
        )}
        {transport && (
          <TransportMatchingPanel
            key={transport.row.jobId}
            matching={transport}
            busy={busy}
            onFind={(search) => void findTransports(transport.row, search)}
            onSelect={panels.selectTransports}
            onSave={() => void panels.saveTransports(transport)}
            onClose={panels.closeTransports}
          />
        )}
        {invoice && (
          <InvoiceMatchingPanel
            key={invoice.row.jobId}
            {...invoice}
            busy={busy}
            onChoose={panels.chooseInvoice}
            onSave={(chosen) => void panels.saveInvoice(invoice.row, chosen)}
            onOpenInvoice={onOpenInvoice}
            onClose={panels.closeInvoices}
          />
        )}
        {diagnosed && (
          <BillingDiagnosticsPanel
            key={diagnosed.row.jobId}
            jobNumber={diagnosed.row.jobNumber}
            attempts={diagnosed.attempts}
            busy={busy}
            onClose={panels.closeDiagnostics}
          />
        )}
      </div>
    </BillingDeskContext>
  );
}
