/*
 * Defines the columns of the orders table, in a full and a narrow form, and the cells they draw.
 * orderColumns builds the full list from the options; narrowOrderColumns takes such a list and
 * lays changes over it by key, so titles and most cells are written once. Cell values come from
 * raw order records through the readers of orderValues. Nothing here holds state: the id of the
 * order being deleted comes in from outside, and a press on the button goes back out through a
 * callback.
 */
import { Loader } from '@mantine/core';
import { IconTrash } from '@tabler/icons-react';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { orderRowStatusText } from '@/lib/cargo/cargoStatus';
import { stripCompanyForm } from '@/lib/format/names';
import { journalRouteLabel, journalRowPoint } from '@/lib/orders/journalRows';
import type { WireRecord } from '@/lib/wire/record';
import { RouteLabelBadge } from '@/ui/cargo/badges';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { IconButton } from '@/ui/IconButton';
import type { Column, SortedByScreen } from '@/ui/tables/columns';
import styles from './orders.module.css';
import {
  type OrderColumn,
  orderClientNumber,
  orderComment,
  orderCustomer,
  orderDate,
  orderNumber,
  orderPickupDate,
  orderReceiver,
  orderSender,
  pendingOrderId,
} from './orderValues';

interface OrderColumnsOptions {
  /**
   * Adds the customer and comment columns; without it neither is in the list, in the narrow form
   * either.
   */
  effectiveServiceMode: boolean;
  onDeletePendingOrder: (order: WireRecord) => void;
  deletingPendingOrderId: number | null;
}

type TableColumn = SortedByScreen<WireRecord, OrderColumn>;

export function orderColumns(options: OrderColumnsOptions): TableColumn[] {
  const { effectiveServiceMode, onDeletePendingOrder, deletingPendingOrderId } = options;
  // Keys are limited to OrderColumn, the union that ORDER_SORTS in orderValues has to cover, so a
  // column made here can't lack a sort rule.
  const sorted = (key: OrderColumn, column: Omit<Column<WireRecord>, 'key' | 'sortBy'>): TableColumn => ({
    key,
    sortBy: true,
    ...column,
  });
  const company = (key: OrderColumn, title: string, nameOf: (order: WireRecord) => string) =>
    sorted(key, { title, width: 8, cell: (order) => <CompanyCell name={nameOf(order)} /> });
  const day = (key: OrderColumn, title: string, dateOf: (order: WireRecord) => string) =>
    sorted(key, { title, width: 7, grow: 0, cell: (order) => <DateWithWeekday value={dateOf(order)} /> });
  return [
    day('date', 'Дата', orderDate),
    { ...day('pickupDate', 'Дата забора план', orderPickupDate), short: 'Забор' },
    sorted('number', {
      title: 'Номер заявки',
      width: 7.25,
      opens: true,
      // Only the display is formatted. sortOrders compares the number as it came in the record.
      cell: (order) => formatCargoNumber(orderNumber(order)),
    }),
    sorted('clientNumber', {
      title: 'Номер заявки заказчика',
      width: 5.25,
      cell: (order) => orderClientNumber(order) || '—',
    }),
    ...(effectiveServiceMode ? [company('customer', 'Заказчик', orderCustomer)] : []),
    company('sender', 'Отправитель', orderSender),
    company('receiver', 'Получатель', orderReceiver),
    sorted('route', { title: 'Маршрут', width: 6, cell: (order) => <OrderRoute order={order} /> }),
    { key: 'status', title: 'Статус', width: 5.5, cell: orderRowStatusText },
    {
      key: 'actions',
      title: 'Действия',
      head: '',
      width: 2.75,
      grow: 0,
      cell: (order) => (
        <DeleteOrderButton order={order} deletingId={deletingPendingOrderId} onDelete={onDeletePendingOrder} />
      ),
    },
    ...(effectiveServiceMode
      ? [sorted('comment', { title: 'Комментарий', width: 10, cell: (order) => orderComment(order) || '—' })]
      : []),
  ];
}

/** The same at the page's usual width: days without their year, and a comment in a line of its own. */
export function narrowOrderColumns(columns: readonly TableColumn[]): Column<WireRecord>[] {
  const day = (dateOf: (order: WireRecord) => string): Partial<Column<WireRecord>> => ({
    width: 4.25,
    cell: (order) => <DateWithWeekday value={dateOf(order)} omitYear />,
  });
  // What room there is goes to the names.
  const company = { width: 5, grow: 100 };
  // Entries are looked up by column key, so those for columns missing from the list, such as
  // customer outside service mode, have no effect.
  const changes: Record<string, Partial<Column<WireRecord>>> = {
    date: day(orderDate),
    pickupDate: day(orderPickupDate),
    number: { width: 6.375 },
    clientNumber: { width: 4.375 },
    customer: company,
    sender: company,
    receiver: company,
    route: { width: 5.5 },
    status: { width: 5.25 },
    actions: { width: 2.5 },
    comment: {
      below: true,
      sortBy: undefined,
      cell: (order) => `Комментарий: ${orderComment(order)}`,
      // The label in front means the cell text is never empty, so orders without a comment need
      // the cell hidden explicitly.
      cellProps: (order) => ({ hidden: !orderComment(order) }),
    },
  };
  // The change is spread last and wins, even where it sets sortBy to undefined, which switches
  // sorting off for the comment. A column without an entry is copied unchanged, and the list
  // passed in is not altered.
  return columns.map((column) => ({ ...column, ...changes[column.key] }));
}

function CompanyCell({ name }: { name: string }) {
  // The dash also covers a name of which nothing is left once the company form is removed. The
  // tooltip shows the same shortened text.
  const shown = stripCompanyForm(name) || '—';
  return (
    <span className={styles.company} title={shown}>
      {shown}
    </span>
  );
}

export function OrderRoute({ order }: { order: WireRecord }) {
  // Sorting by route uses orderRouteKey, not this label, so a change to how the points are read
  // here should be compared with that function.
  const route = journalRouteLabel(order, journalRowPoint(order, 'from'), journalRowPoint(order, 'to'));
  return <RouteLabelBadge route={route} />;
}

interface DeleteOrderButtonProps {
  order: WireRecord;
  /** Of the order that is being deleted, or null. The others wait for it. */
  deletingId: number | null;
  onDelete: (order: WireRecord) => void;
}

/** Shows nothing for orders that the accounting system has taken over. */
export function DeleteOrderButton({ order, deletingId, onDelete }: DeleteOrderButtonProps) {
  const id = pendingOrderId(order);
  // Only a record marked as pending with a numeric id of at least 1 gets past this. Without the
  // early return, a null id would equal a null deletingId below and show the loader while nothing
  // is being deleted.
  if (id === null) return null;
  return (
    <IconButton
      title="Удалить заявку"
      disabled={deletingId !== null}
      data-one-press
      onClick={(event) => {
        // Keeps the press from also reaching click handlers on enclosing elements, such as a table
        // row.
        event.stopPropagation();
        onDelete(order);
      }}
    >
      {id === deletingId ? <Loader size={16} /> : <IconTrash size={18} stroke={1.75} />}
    </IconButton>
  );
}
