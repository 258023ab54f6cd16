/*
 * Lists the invoices of one age bucket under a heading with its label and count. The columns are
 * constants outside the component, and a hook decides whether the set with or without the customer
 * is used. Sorting state comes from the caller and is handed on to the table. Columns sort by the
 * raw field while their cells show a formatted one.
 */
import { cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { formatRub } from '@/lib/format/money';
import { PaymentStatusBadge, RouteLabelBadge } from '@/ui/cargo/badges';
import type { Column, ColumnSort } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { CustomerName } from '../cargoColumns';
import { StatusPill } from '../StatusPill';
import { useCustomerColumn } from '../useCustomerColumn';
import styles from './AgingCard.module.css';
import type { AgingBucket, AgingItem } from './invoiceAging';

const keyOf = ({ key }: AgingItem) => key;

const COLUMNS: Column<AgingItem>[] = [
  { key: 'number', title: 'Счёт', width: 6.5, sortBy: ({ number }) => number, cell: ({ number }) => number },
  {
    key: 'customer',
    title: 'Заказчик',
    width: 9,
    sortBy: ({ customer }) => customer,
    cell: ({ customer }) => <CustomerName name={customer} />,
  },
  {
    key: 'status',
    title: 'Статус',
    width: 8.5,
    sortBy: ({ status }) => status,
    cell: ({ status }) => (status ? <PaymentStatusBadge status={status} /> : '—'),
  },
  {
    key: 'shipmentStatus',
    title: 'Статус перевозки',
    width: 8,
    // Sorts by the text on the pill, while the key derived from that text only sets the pill's
    // status.
    sortBy: ({ shipmentStatus }) => shipmentStatus,
    cell: ({ shipmentStatus }) => <StatusPill status={cargoStatusKey(shipmentStatus)}>{shipmentStatus}</StatusPill>,
  },
  { key: 'route', title: 'Маршрут', width: 6, cell: ({ route }) => <RouteLabelBadge route={route} /> },
  {
    key: 'sum',
    title: 'Сумма',
    width: 5.5,
    figures: true,
    // The number itself, since formatted text would put 1 000 before 200.
    sortBy: ({ sum }) => sum,
    cell: ({ sum }) => <strong>{formatRub(sum, true)}</strong>,
  },
  {
    key: 'days',
    title: 'Дней',
    width: 3,
    figures: true,
    sortBy: ({ days }) => days,
    cell: ({ days }) => <strong>{days}</strong>,
  },
];
/**
 * Finds the column by its key, so renaming that key above would leave the customer in both sets.
 */
const WITHOUT_CUSTOMER = COLUMNS.filter(({ key }) => key !== 'customer');

export function AgingBucketTable({ bucket, sort }: { bucket: AgingBucket; sort: ColumnSort }) {
  const showsCustomer = useCustomerColumn();
  // At least 1 here, because the card opens no bucket without invoices.
  const count = bucket.items.length;
  // "21 счетов": the word follows the number, not its last digit.
  const word = count === 1 ? 'счёт' : count < 5 ? 'счёта' : 'счетов';
  return (
    <div>
      <h3 className={styles.heading}>{`${bucket.label} — ${count} ${word}`}</h3>
      <DataTable
        label={`Счета: ${bucket.label}`}
        columns={showsCustomer ? COLUMNS : WITHOUT_CUSTOMER}
        rows={bucket.items}
        keyOf={keyOf}
        sort={sort}
        box="17.5rem"
      />
    </div>
  );
}
