/*
 * Lays out the billing journal: its columns, the status cell with its remarks, and the line of
 * actions that belongs to a row. Most columns read their text straight from the row, while the
 * status and action cells also take handlers, drafts and the busy flag from the desk context, so
 * they have to be rendered inside its provider. What a row offers and how its status reads is
 * decided by the functions of billingRows. Each action button hands the whole row back to the
 * desk.
 */
import { IconPencil } from '@tabler/icons-react';
import { ruNumber } from '@/lib/format/numbers';
import { InvoiceLink } from '@/ui/cargo/links';
import type { Column } from '@/ui/tables/columns';
import { useFocusKeptWithin } from '../useFocusKeptWithin';
import { BillingAmountCell } from './BillingAmountCell';
import styles from './billing.module.css';
import { useBillingDesk } from './billingDesk';
import {
  amountText,
  type BillingColumn,
  type BillingJournalRow,
  billingOffers,
  billingRemarks,
  billingStatusText,
  billingStatusTone,
  isBillingDraftStale,
  ordersText,
  shownAmount,
  transportsText,
} from './billingRows';
import { DeskButton } from './DeskButton';

interface CellProps {
  row: BillingJournalRow;
}

function StatusCell({ row }: CellProps) {
  const { onOpenInvoice } = useBillingDesk();
  const { invoiceNumber, invoiceCustomer, invoiceReferenceDate, customer, date } = row;
  // Empty text counts as missing here, hence || and not ??: an invoice without a customer or a
  // reference date of its own is opened with those of the pickup.
  const invoice = {
    Number: invoiceNumber,
    Customer: invoiceCustomer || customer,
    _invoiceReferenceDate: invoiceReferenceDate || date,
  };
  // With an invoice number the text of billingStatusText is put together here instead, so that the
  // number itself can be a link. Rows without one take the plain text.
  return (
    <div className={styles.status} data-tone={billingStatusTone(row)}>
      <strong>
        {invoiceNumber ? (
          <>
            Счёт № <InvoiceLink number={invoiceNumber} invoice={invoice} onOpen={onOpenInvoice} />
          </>
        ) : (
          billingStatusText(row)
        )}
      </strong>
      {billingRemarks(row).map((remark) => (
        <small key={remark}>{remark}</small>
      ))}
    </div>
  );
}

/** The amount was typed for an older state of the row. Stands where it is in sight, and not below the amount. */
function AmountConflict({ row }: CellProps) {
  const { busy, takeStoredAmount, keepTypedAmount } = useBillingDesk();
  return (
    <div role="alert" className={styles.conflict}>
      Данные изменились. В БД: {figure(row.amount)} ₽. Ваш ввод сохранён.
      <DeskButton size="xs" off={busy} onPress={() => takeStoredAmount(row)}>
        Принять сумму из БД
      </DeskButton>
      <DeskButton size="xs" off={busy} onPress={() => keepTypedAmount(row)}>
        Оставить мой ввод
      </DeskButton>
    </div>
  );
}

function ActionsCell({ row }: CellProps) {
  // Taken from the context and not from the props, so a changed draft or busy flag reaches this
  // cell even while the row object stays the same.
  const desk = useBillingDesk();
  const { busy } = desk;
  // True while the draft began at another version than the row has now, say at 3 with the row at
  // 4. The conflict is then shown and issuing is off, so this button does not send an amount typed
  // for older data.
  const isStale = isBillingDraftStale(desk.drafts, row);
  const offers = billingOffers(row);
  // The draft if there is one, otherwise the stored amount. Text that is no amount appears as
  // typed, and empty text leaves the button's label without a sum.
  const amount = shownAmount(amountText(desk.drafts, row));
  const { transportNumber, transportNumbers } = row.source;
  // The hook is called within the markup, yet on every render. Keep it out of the conditional
  // parts below, or the order of hooks would change between renders.
  return (
    <div className={styles.actions} {...useFocusKeptWithin<HTMLDivElement>()}>
      {isStale && <AmountConflict row={row} />}
      {transportNumbers.length > 1 && <small>Счёт за весь забор: перевозка № {transportNumber}</small>}
      {offers.matchTransport && (
        <DeskButton size="xs" variant="subtle" off={busy} onPress={() => desk.findTransports(row)}>
          {row.matchedTransportNumbers.length > 0 ? 'Изменить перевозки' : 'Сопоставить перевозку'}
        </DeskButton>
      )}
      {row.invoiceNumber ? (
        <DeskButton
          size="xs"
          variant="subtle"
          off={busy}
          title="Изменить сопоставление счёта"
          leftSection={<IconPencil size={16} stroke={2} />}
          onPress={() => desk.findInvoices(row)}
        >
          Изменить сопоставление
        </DeskButton>
      ) : (
        <DeskButton size="xs" variant="subtle" off={busy} onPress={() => desk.findInvoices(row)}>
          Сопоставить счёт
        </DeskButton>
      )}
      {offers.issue && (
        <DeskButton size="xs" variant="light" off={busy || isStale} onPress={() => desk.issue(row)}>
          Выставить счёт
          {amount && `\u00a0· ${amount}`}
        </DeskButton>
      )}
      {offers.repeat && (
        <DeskButton size="xs" variant="light" off={busy} onPress={() => desk.repeat(row)}>
          Повторить передачу в 1С
        </DeskButton>
      )}
      {offers.diagnose && (
        <DeskButton size="xs" variant="subtle" off={busy} onPress={() => desk.diagnose(row)}>
          Диагностика 1С
        </DeskButton>
      )}
    </div>
  );
}

/**
 * Only null becomes a dash; 0 is a real figure and is printed. The cells above may use this
 * constant although it is declared after them, because they run on rendering, when the module has
 * been evaluated.
 */
const figure = (value: number | null): string => (value === null ? '—' : ruNumber(value, 3));

/**
 * Apart from 'actions', which is not sortable, a key must be a BillingColumn, the names that
 * billingSortValue takes. A new sortable column therefore has to be added to that type too.
 */
export const BILLING_COLUMNS: readonly (Column<BillingJournalRow> & { key: BillingColumn | 'actions' })[] = [
  {
    key: 'date',
    title: 'Дата',
    width: 4,
    grow: 0,
    sortBy: true,
    // Turns 2026-03-01 into 01.03 and keeps the full date in the tooltip. A date of another form
    // does not match and is shown unchanged.
    cell: ({ date }) => <span title={date}>{date.replace(/^\d{4}-(\d\d)-(\d\d)$/, '$2.$1')}</span>,
  },
  { key: 'customer', title: 'Заказчик', width: 10.25, sortBy: true, cell: ({ customer }) => customer },
  { key: 'sender', title: 'Отправитель', width: 10.25, sortBy: true, cell: ({ sender }) => sender || '—' },
  {
    key: 'places',
    title: 'Места',
    width: 3.75,
    grow: 0,
    figures: true,
    sortBy: true,
    // Read from source, as billingSortValue does for this column and the next three, so the order
    // follows the figures in sight.
    cell: ({ source }) => figure(source.places),
  },
  {
    key: 'weight',
    title: 'Вес, кг',
    width: 4.25,
    grow: 0,
    figures: true,
    sortBy: true,
    cell: ({ source }) => figure(source.weight),
  },
  {
    key: 'volume',
    title: 'Объём, м³',
    width: 5.25,
    grow: 0,
    figures: true,
    sortBy: true,
    cell: ({ source }) => figure(source.volume),
  },
  {
    key: 'chargeableWeight',
    title: 'Платный вес, кг',
    width: 5.5,
    grow: 0,
    figures: true,
    sortBy: true,
    cell: ({ source }) => figure(source.chargeableWeight),
  },
  {
    key: 'jobNumber',
    title: '№ забора',
    width: 6,
    grow: 0,
    sortBy: true,
    // Only the exact state 'error' adds the warning, with its cause in the tooltip; other states
    // leave the number alone.
    cell: ({ jobNumber, numberSync }) => (
      <>
        <strong>{jobNumber}</strong>
        {numberSync.state === 'error' && <span title={numberSync.last_error}> · номер не передан в 1С</span>}
      </>
    ),
  },
  {
    key: 'transportNumber',
    title: '№ перевозки',
    width: 6.25,
    grow: 0,
    sortBy: true,
    // Transports matched by hand win over those of the source; the source's single number comes
    // last.
    cell: (row) => transportsText(row) || '—',
  },
  {
    key: 'orderNumber',
    title: '№ заявки',
    width: 5.75,
    grow: 0,
    sortBy: true,
    cell: (row) => ordersText(row) || '—',
  },
  {
    key: 'amount',
    title: 'Сумма, ₽',
    width: 10.5,
    grow: 0,
    sortBy: true,
    cell: (row) => <BillingAmountCell row={row} />,
  },
  { key: 'status', title: 'Статус', width: 10.75, sortBy: true, cell: (row) => <StatusCell row={row} /> },
  // In a line of their own they are in reach wherever the table is scrolled to.
  { key: 'actions', title: 'Действие', width: 20, below: true, cell: (row) => <ActionsCell row={row} /> },
];
