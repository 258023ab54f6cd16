/*
 * Shows what is still to be paid for the last three months, with a summary line on top and a
 * sortable list below. Invoices and shipments are turned into unpaid rows, and for staff who see
 * customers also into unbilled shipments; counts and sums are taken from those rows. From them and
 * the loading and error flags follows one of four bodies: an error, a spinner, a note that nothing
 * was found, or `DebtList`. The list groups by customer if needed, sorts, and draws its rows
 * through a virtual list. Order and open row belong to the caller.
 */
import { Button } from '@mantine/core';
import { IconChevronRight, IconCircleCheck, IconReceipt2 } from '@tabler/icons-react';
import { memo, type ReactNode, useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { formatRub } from '@/lib/format/money';
import { useListContext } from '@/lib/shell/listContext';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { useVirtualRows } from '@/ui/lists/useVirtualRows';
import { Spinner } from '@/ui/Spinner';
import { useScrollBox } from '@/ui/useScrollBox';
import text from '../../dashboardText.module.css';
import { useHeldHeight } from '../../useHeldHeight';
import { DebtCustomerRow, DebtInvoiceRow, DebtTotals } from './DebtRows';
import { DebtSortHeaderButton, type DebtSortState } from './DebtSortHeaderButton';
import {
  buildUnbilledCargoRows,
  buildUnpaidInvoiceRows,
  type CustomerDebtGroup,
  DEBT_PRIORITY_DAYS,
  groupDebtByCustomer,
  hasUnknownPayments,
  sortDebt,
  type UnpaidPlanRow,
} from './debtRows';
import styles from './UnpaidPlanMonitor.module.css';

interface UnpaidPlanMonitorProps {
  invoices: readonly WireRecord[];
  cargoItems: readonly Perevozka[];
  /** The invoices are not there yet. */
  loading: boolean;
  /**
   * Shipments arrive apart from the invoices; until they are there, plan dates are not settled.
   */
  cargoLoading: boolean;
  error: string | null;
  onRetry: () => void;
  showSums: boolean;
  /** Leads to all invoices, for users who may see them. */
  onOpen?: () => void;
  onOpenInvoice: (invoice: WireRecord) => void;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  /** What is sorted and open outlives a new answer. */
  sort: DebtSortState;
  openKey: string | null;
  setOpenKey: (key: string | null) => void;
}

const CLEAR = 'За последние 3 месяца задолженностей не найдено';
/**
 * Said instead of `CLEAR` when nothing unpaid was found but the payment of some invoices is
 * unknown.
 */
const UNSURE = 'Об оплате части счетов за последние 3 месяца ничего не известно';
const OPEN_INVOICES = 'Открыть раздел «Счета»';
/**
 * A single array, so that the memo for unbilled shipments keeps its result between renders.
 */
const NO_CARGO: Perevozka[] = [];

/** What is to be paid, the urgent first; for staff by customer, with what has not been billed yet. */
export const UnpaidPlanMonitor = memo(function UnpaidPlanMonitor(props: UnpaidPlanMonitorProps) {
  const { invoices, cargoItems, loading, cargoLoading, error, showSums, onOpen } = props;
  const context = useListContext();
  // Both are needed: without either one the list is by invoice, and there are no unbilled
  // shipments.
  const byCustomer = context.useServiceRequest && context.showCustomerColumn;
  const unpaid = useMemo(() => buildUnpaidInvoiceRows(invoices, cargoItems), [invoices, cargoItems]);
  // Users who do not see customers get an empty list, which also keeps `toBill` at 0 for them.
  const unbilled = useMemo(() => buildUnbilledCargoRows(byCustomer ? cargoItems : NO_CARGO), [byCustomer, cargoItems]);

  const urgent = unpaid.filter(({ priority }) => priority === 'high').length;
  const toPay = unpaid.reduce((sum, { balance }) => sum + balance, 0);
  const toBill = unbilled.reduce((sum, row) => sum + row.sum, 0);
  // One flag for both lists: with invoices alone the priorities could still change under the
  // reader's eyes.
  const isBusy = loading || cargoLoading;
  // Keeps the height of the box while it is busy, so the page below does not jump when the list
  // gives way to a spinner.
  const boxRef = useHeldHeight<HTMLElement>('debt', isBusy);
  // An error or a pending answer never counts as empty; otherwise a failed check would read as
  // having no debts.
  const isEmpty = !error && !isBusy && unpaid.length === 0 && unbilled.length === 0;
  // Asked only when nothing was found, since only then does it decide between the two messages.
  const isUnsure = useMemo(() => isEmpty && hasUnknownPayments(invoices, cargoItems), [isEmpty, invoices, cargoItems]);
  // The check mark and the clear style need both: nothing unpaid, and no payment left unknown.
  const isClear = isEmpty && !isUnsure;

  // The tests run from the strongest state to the weakest, so an error wins over loading. After
  // them each part is added if it has something to say. Staff with sums, 3 unpaid invoices, 1 of
  // them urgent, and 2 unbilled shipments read: 3 to pay, their amount, high priority 1, unbilled
  // 2, their amount, and both amounts together.
  const summary = () => {
    if (error) return 'Не удалось проверить задолженность';
    if (loading) return 'Загрузка счетов…';
    if (cargoLoading) return 'Счета загружены, уточняем плановые даты…';
    if (isEmpty) return isUnsure ? UNSURE : CLEAR;
    // With nothing unpaid but something unbilled, the line starts with the unbilled part.
    const parts = unpaid.length > 0 ? [`${unpaid.length} к оплате за 3 мес.`] : [];
    if (unpaid.length > 0 && showSums) parts.push(formatRub(toPay, true));
    if (unpaid.length > 0) parts.push(`высокий приоритет: ${urgent} (до ${DEBT_PRIORITY_DAYS} дн. до плана)`);
    if (byCustomer) parts.push(`невыст.: ${unbilled.length} перев.`);
    if (byCustomer && showSums) parts.push(formatRub(toBill, true), `всего ${formatRub(toPay + toBill, true)}`);
    return parts.join(' · ');
  };

  const Icon = isClear ? IconCircleCheck : IconReceipt2;
  // The head leads to the invoices, so it is disabled while they load or if the user has no way
  // there. The body tests the error before the busy flag, so during a new attempt the message
  // stays for as long as the error is set. An urgent debt marks the box only once both lists have
  // arrived.
  return (
    <section
      ref={boxRef}
      className={styles.debt}
      data-alert={!isBusy && urgent > 0}
      data-clear={isClear}
      aria-label="Монитор задолженности"
    >
      <button
        type="button"
        className={styles.head}
        title={onOpen && OPEN_INVOICES}
        disabled={loading || !onOpen}
        onClick={onOpen}
      >
        <Icon size={20} stroke={1.75} aria-hidden="true" />
        <span>
          <b className={text.panelTitle}>Монитор задолженности</b>
          <span className={text.desc}>{summary()}</span>
        </span>
        {!loading && onOpen && <IconChevronRight size={16} stroke={2} aria-hidden="true" />}
      </button>
      {error ? (
        <div className={styles.note} role="alert">
          <p>Не удалось проверить задолженность за последние 3 месяца. Данные могут быть неполными.</p>
          <Button variant="default" onClick={props.onRetry}>
            Повторить проверку
          </Button>
        </div>
      ) : isBusy ? (
        <Spinner height="small" label="Счета…" />
      ) : isEmpty ? (
        <div className={styles.note}>
          <p>
            {isUnsure
              ? 'Среди остальных счетов неоплаченных не найдено.'
              : 'Неоплаченных счетов не найдено. При появлении задолженности счета появятся в этом блоке с плановой датой прибытия.'}
          </p>
          {onOpen && (
            <Button variant="default" onClick={onOpen}>
              {OPEN_INVOICES}
            </Button>
          )}
        </div>
      ) : (
        <DebtList {...props} unpaid={unpaid} unbilled={unbilled} byCustomer={byCustomer}>
          {byCustomer && <DebtTotals toPay={toPay} toBill={toBill} unbilled={unbilled.length} showSums={showSums} />}
        </DebtList>
      )}
    </section>
  );
});

/**
 * Gets all props of the monitor as well, because the rows need its handlers and `showSums`.
 */
interface DebtListProps extends UnpaidPlanMonitorProps {
  unpaid: ReturnType<typeof buildUnpaidInvoiceRows>;
  unbilled: ReturnType<typeof buildUnbilledCargoRows>;
  byCustomer: boolean;
  /** Stands below the rows. */
  children: ReactNode;
}

/**
 * The two are told apart by the `invoice` field, which a customer group must therefore not have.
 */
type DebtEntry = UnpaidPlanRow | CustomerDebtGroup;
/**
 * Kept outside the component so that the virtual list gets the same function on every render.
 */
const keyOf = ({ key }: DebtEntry) => key;

/**
 * A component of its own, so the scroll box and the virtual list exist only while there are rows
 * to show.
 */
function DebtList({ unpaid, unbilled, byCustomer, children, sort, openKey, setOpenKey, ...props }: DebtListProps) {
  const { showSums, onOpen } = props;
  // Both kinds of entry go through the same sorting and drawing from here on; only the headings
  // and the row component differ.
  const rows = useMemo(
    (): readonly DebtEntry[] => (byCustomer ? groupDebtByCustomer(unpaid, unbilled) : unpaid),
    [byCustomer, unpaid, unbilled],
  );
  // Taken apart so that the memo depends on the two values and not on the identity of the `sort`
  // object.
  const { column, order } = sort;
  const sorted = useMemo(() => sortDebt(rows, { column, order }, showSums), [rows, column, order, showSums]);
  const box = useScrollBox<HTMLDivElement>('Задолженность');
  // Draws a part of the sorted rows. `spaceBefore` and `spaceAfter` stand in for the others, so
  // the scroll bar keeps its length, while `rowRef` and `data-index` let the list know each drawn
  // row, which may be tall when open.
  const list = useVirtualRows<DebtEntry, HTMLDivElement>({ items: sorted, keyOf, usualHeight: 40 });
  // The props shared by both kinds of row. There is a single `openKey`, so opening one row closes
  // the other.
  const row = (key: string) => ({
    ...props,
    open: key === openKey,
    // Pressing the open row sends null and closes it.
    onToggle: () => setOpenKey(key === openKey ? null : key),
  });
  const header = { sort, showSums };
  // The column for sums and the one for unbilled shipments appear under the same conditions as
  // their cells in the rows; the data attributes tell the stylesheet which are there. Totals and
  // the link to all invoices stand outside the scrolling box, so they stay in view.
  return (
    <div className={styles.list} data-customers={byCustomer} data-sums={showSums}>
      <div className={styles.labels}>
        {byCustomer ? (
          <DebtSortHeaderButton {...header} column="customer" label="Заказчик" />
        ) : (
          <DebtSortHeaderButton {...header} column="invoice" label="Счёт" />
        )}
        <DebtSortHeaderButton {...header} column="priority" label="Приоритет" />
        {byCustomer && <DebtSortHeaderButton {...header} column="unbilled" label="Невыст." />}
        {showSums && <DebtSortHeaderButton {...header} column="balance" label="К оплате" />}
      </div>
      <div {...box} className={styles.rows}>
        <div ref={list.listRef}>
          {list.rows.map(({ item, index, key, spaceBefore }) => (
            <div key={key} ref={list.rowRef} data-index={index} style={{ marginTop: spaceBefore || undefined }}>
              {'invoice' in item ? (
                <DebtInvoiceRow row={item} {...row(item.key)} />
              ) : (
                <DebtCustomerRow group={item} {...row(item.key)} />
              )}
            </div>
          ))}
          <div style={{ height: list.spaceAfter }} />
        </div>
      </div>
      {children}
      {onOpen && (
        <div className={styles.foot}>
          <Button variant="subtle" fullWidth onClick={onOpen}>
            Все счета в разделе «Счета»
          </Button>
        </div>
      )}
    </div>
  );
}
