/*
 * Draws the rows of the debt monitor: an unpaid invoice or a customer as a line that opens, the
 * tables inside it, and the closing totals. `DebtInvoiceRow` and `DebtCustomerRow` each prepare
 * their cells and detail and leave the opening to `DebtRow`. Which row is open is decided outside
 * and comes in as `open` and `onToggle`, so nothing here holds state. `showSums` runs through all
 * of it: without it money is left out, columns and headings included, and counts remain.
 */
import { Button } from '@mantine/core';
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { formatRub } from '@/lib/format/money';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { AppBadge } from '@/ui/AppBadge';
import { CargoStatusBadge } from '@/ui/cargo/badges';
import { CargoNumberLink, InvoiceLink } from '@/ui/cargo/links';
import { clickableProps } from '@/ui/clickable';
import text from '../../dashboardText.module.css';
import styles from './DebtRows.module.css';
import type { CustomerDebtGroup, UnbilledCargoRow, UnpaidPlanRow } from './debtRows';

/**
 * What the tables need, passed down unchanged from the rows.
 */
interface DetailProps {
  showSums: boolean;
  onOpenInvoice: (invoice: WireRecord) => void;
  onOpenCargo: AppNavigation['openCargoInPlace'];
}

/**
 * The row does not open itself: `onToggle` asks the owner, who answers with a new `open`.
 */
interface OpenableProps extends DetailProps {
  open: boolean;
  onToggle: () => void;
}

/** One unpaid invoice; it opens to the shipment that it bills. */
export function DebtInvoiceRow({ row, ...props }: OpenableProps & { row: UnpaidPlanRow }) {
  // The table is compact because the line above already shows the invoice number. This is merely a
  // description of elements: until `DebtRow` places it, no table is rendered, so closed rows stay
  // cheap.
  const detail = (
    <>
      <UnpaidInvoices rows={[row]} {...props} compact />
      <Button variant="subtle" size="xs" onClick={() => props.onOpenInvoice(row.invoice)}>
        Открыть счёт
      </Button>
    </>
  );
  return (
    <DebtRow {...props} detail={detail}>
      <b>{formatCargoNumber(row.invoiceNumber)}</b>
      <DebtPriorityBadge priority={row.priority} planDate={row.planDate} />
      {props.showSums && <Amount value={row.balance} priority={row.priority} />}
    </DebtRow>
  );
}

/** What one customer owes, and what is still to be billed to them. */
export function DebtCustomerRow({ group, ...props }: OpenableProps & { group: CustomerDebtGroup }) {
  // A customer may have unpaid invoices, unbilled shipments or both, so each table below is drawn
  // only if it has rows.
  const { items, unbilledItems, unbilledSum, balance, priority } = group;
  const { showSums } = props;
  const detail = (
    <>
      {items.length > 0 && <UnpaidInvoices rows={items} {...props} />}
      {unbilledItems.length > 0 && <UnbilledCargo rows={unbilledItems} {...props} />}
    </>
  );
  // A balance of exactly 0 becomes a dash, as for a customer with nothing but unbilled shipments.
  // The unbilled count has a dash of its own.
  return (
    <DebtRow {...props} detail={detail}>
      <b className={text.name} title={group.customer}>
        {group.customer}
      </b>
      <DebtPriorityBadge priority={priority} planDate={group.planDate} />
      <Unbilled count={unbilledItems.length} sum={unbilledSum} showSums={showSums} none="—" />
      {showSums &&
        (balance === 0 ? <span className={styles.amount}>—</span> : <Amount value={balance} priority={priority} />)}
    </DebtRow>
  );
}

/**
 * `children` are the cells of the closed line and `detail` is what appears under it.
 */
interface DebtRowProps extends Pick<OpenableProps, 'open' | 'onToggle'> {
  detail: ReactNode;
  children: ReactNode;
}

/**
 * The detail stands after the button, not inside it, because it has buttons and links of its own.
 * Closing removes it from the page instead of hiding it.
 */
function DebtRow({ open, onToggle, detail, children }: DebtRowProps) {
  const Chevron = open ? IconChevronUp : IconChevronDown;
  return (
    <>
      <button
        type="button"
        className={styles.row}
        title={open ? 'Свернуть' : 'Подробнее'}
        aria-expanded={open}
        onClick={onToggle}
      >
        {children}
        <Chevron size={16} stroke={2} aria-hidden="true" />
      </button>
      {open && <div className={styles.detail}>{detail}</div>}
    </>
  );
}

/**
 * Both priorities show the same figure; `data-late` marks the urgent one for the stylesheet.
 */
function Amount({ value, priority }: { value: number; priority: 'high' | 'low' }) {
  return (
    <b className={styles.amount} data-late={priority === 'high'}>
      {formatRub(value, true)}
    </b>
  );
}

/**
 * High priority takes in plan dates that are near and those already past. The 7 days are written
 * into the hints as plain text, so they do not follow `DEBT_PRIORITY_DAYS`, which the monitor's
 * summary prints.
 */
function DebtPriorityBadge({ priority, planDate }: Pick<UnpaidPlanRow, 'priority' | 'planDate'>) {
  if (priority === 'high') {
    return (
      <span>
        <AppBadge tone="danger" title="Плановая дата прибытия на терминал в ближайшие 7 дней или просрочена">
          Высокий
        </AppBadge>
      </span>
    );
  }
  // Low priority has two reasons, and the hint tells them apart: the date is further off, or there
  // is none.
  const hint = planDate ? 'Плановая дата прибытия на терминал позже 7 дней' : 'Плановая дата прибытия не определена';
  return (
    <span>
      <AppBadge tone="neutral" title={hint}>
        Низкий
      </AppBadge>
    </span>
  );
}

interface UnbilledProps {
  count: number;
  sum: number;
  showSums: boolean;
  /** In place of a count of nothing. */
  none: string;
}

/**
 * With sums it reads as count and money, for 2 shipments `2 · ` and the amount; without them just
 * `2`. A count of zero shows `none` instead, because a dash suits a customer's row but the totals
 * want a zero.
 */
function Unbilled({ count, sum, showSums, none }: UnbilledProps) {
  if (count === 0) return <span title="Нет перевозок со статусом счёта «Не указан»">{none}</span>;
  return (
    <b title={`${count} перев. · статус счёта не указан`}>{showSums ? `${count} · ${formatRub(sum, true)}` : count}</b>
  );
}

/**
 * Used for one invoice and for all of a customer's. `compact` drops the caption and the invoice
 * column in the head and the body alike; the two must change together, or cells slip under the
 * wrong heading. The `aria-label` names the table even when the caption is gone.
 */
function UnpaidInvoices(props: DetailProps & { rows: readonly UnpaidPlanRow[]; compact?: boolean }) {
  const { rows, compact = false, showSums, onOpenInvoice, onOpenCargo } = props;
  // A row as a whole opens the invoice, while the link in the shipment cell leads to the shipment.
  // An invoice matched to no shipment has dashes for status and number. The link passes on the
  // number alone, as these rows are only asked for that.
  return (
    <table className={styles.table} aria-label="Неоплаченные счета">
      {!compact && <caption>Неоплаченные счета</caption>}
      <thead>
        <tr>
          {!compact && <th scope="col">Счёт</th>}
          <th scope="col">Статус перевозки</th>
          <th scope="col">Перевозка</th>
          {showSums && <th scope="col">К оплате</th>}
        </tr>
      </thead>
      <tbody>
        {rows.map((row) => (
          <tr key={row.key} {...clickableProps(() => onOpenInvoice(row.invoice), 'Открыть счёт')}>
            {!compact && (
              <td>
                <InvoiceLink number={row.invoiceNumber} invoice={row.invoice} onOpen={onOpenInvoice} />
              </td>
            )}
            <td>{row.cargoState ? <CargoStatusBadge status={row.cargoState} /> : '—'}</td>
            <td>
              {row.cargoNumber ? (
                <CargoNumberLink number={row.cargoNumber} onOpen={(number) => onOpenCargo(number)} />
              ) : (
                '—'
              )}
            </td>
            {showSums && (
              <td>
                <Amount value={row.balance} priority={row.priority} />
              </td>
            )}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/**
 * Here both the row and its link open the shipment, and both send the record along with the
 * number. The shipment number is the React key, so it must not repeat within one customer.
 */
function UnbilledCargo({ rows, showSums, onOpenCargo }: DetailProps & { rows: readonly UnbilledCargoRow[] }) {
  return (
    <table className={styles.table}>
      <caption>Невыставленные перевозки (статус счёта не указан)</caption>
      <thead>
        <tr>
          <th scope="col">Перевозка</th>
          <th scope="col">Статус</th>
          {showSums && <th scope="col">Стоимость</th>}
        </tr>
      </thead>
      <tbody>
        {rows.map((row) => (
          <tr
            key={row.cargoNumber}
            {...clickableProps(() => onOpenCargo(row.cargoNumber, row.cargo), 'Открыть перевозку')}
          >
            <td>
              <CargoNumberLink number={row.cargoNumber} onOpen={(number) => onOpenCargo(number, row.cargo)} />
            </td>
            <td>{row.cargoState ? <CargoStatusBadge status={row.cargoState} /> : '—'}</td>
            {showSums && (
              <td>
                <Amount value={row.sum} priority={row.priority} />
              </td>
            )}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/**
 * `toPay` and `toBill` are money, `unbilled` is a number of shipments.
 */
interface DebtTotalsProps {
  toPay: number;
  toBill: number;
  unbilled: number;
  showSums: boolean;
}

export function DebtTotals({ toPay, toBill, unbilled, showSums }: DebtTotalsProps) {
  // The grand total is added from the raw numbers and formatted afterwards: 100 to pay and 50 to
  // bill give 150.
  const [pay, bill, all] = [toPay, toBill, toPay + toBill].map((sum) => formatRub(sum, true));
  // Uses the style of the rows above, with an empty `span` where they have the priority badge.
  // Nothing unbilled is shown as a zero here, in money or as a count depending on `showSums`.
  return (
    <section aria-label="Итого по монитору задолженности">
      <div className={styles.row}>
        <b>Итого</b>
        <span />
        <Unbilled count={unbilled} sum={toBill} showSums={showSums} none={showSums ? formatRub(0, true) : '0'} />
        {showSums && <b className={styles.amount}>{pay}</b>}
      </div>
      {showSums && <p className={styles.all}>{`Всего: ${all} (к оплате ${pay} + невыст. ${bill})`}</p>}
    </section>
  );
}
