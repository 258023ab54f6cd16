/*
 * Describes the columns of two kinds of tables: papers one by one, and customers with their
 * totals. For single papers, the caller supplies the link in the number cell, the view of a row
 * and the columns of its own kind; the cells call `viewOf` when they are drawn. Phones get one
 * cell with number and badges where wide screens have separate columns for shipment state and
 * route. The customer table works on ready groups and adds up its totals from them.
 */
import type { ReactNode } from 'react';
import type { CustomerGroup } from '@/lib/documents/documentTotals';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { formatWhole } from '@/lib/format/numbers';
import type { WireRecord } from '@/lib/wire/record';
import { CargoStatusBadge, RouteLabelBadge } from '@/ui/cargo/badges';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { CellSpinner } from '@/ui/Spinner';
import type { Column } from '@/ui/tables/columns';
import styles from './documentColumns.module.css';
import { type DocumentColumn, type DocumentView, documentDate } from './documentRows';
import { InvoiceTableBadges } from './InvoiceTableBadges';

interface DocumentColumnsOptions {
  isMobile: boolean;
  /**
   * While this is true an empty state or route may still be filled, so its cell shows a spinner. A
   * value that is already known is shown at once.
   */
  perevozkiLoading: boolean;
  viewOf: (row: WireRecord) => DocumentView;
  /** A link that opens the card: what the keyboard presses. */
  number: (row: WireRecord) => ReactNode;
  /** Those of this kind of papers alone, after the common ones. */
  ownColumns: readonly DocumentColumn[];
}

/** Invoices or UPD, one by one. What phones have no columns for stands in badges below the number. */
export function documentColumns(options: DocumentColumnsOptions): DocumentColumn[] {
  const { isMobile, perevozkiLoading, viewOf, number, ownColumns } = options;
  const date: DocumentColumn = {
    key: 'date',
    title: 'Дата',
    sortBy: true,
    width: 5.5,
    grow: 0,
    cell: (row) => <DateWithWeekday value={documentDate(row)} omitYear />,
  };
  if (isMobile) {
    const numberAndMarks: DocumentColumn = {
      key: 'number',
      title: 'Номер',
      short: '№',
      sortBy: true,
      width: 9,
      // The link is there from the start; the badges wait until the table passes `settled`.
      cell: (row, _, settled) => {
        const { status, deliveryStatus, route } = viewOf(row);
        return (
          <div className={styles.numberAndMarks}>
            {number(row)}
            {settled && (
              <InvoiceTableBadges
                billStatus={status}
                deliveryState={deliveryStatus}
                routeLabel={route}
                perevozkiLoading={perevozkiLoading}
              />
            )}
          </div>
        );
      },
    };
    return [numberAndMarks, date, ...ownColumns];
  }
  return [
    {
      key: 'number',
      title: 'Номер',
      sortBy: true,
      width: 13,
      // Only the payment badge stands here, because state and route have columns of their own on
      // wide screens.
      cell: (row) => (
        <span className={styles.number}>
          {number(row)}
          <InvoiceTableBadges billStatus={viewOf(row).status} />
        </span>
      ),
    },
    date,
    {
      key: 'deliveryStatus',
      title: 'Статус перевозки',
      sortBy: true,
      width: 10,
      // With "В пути" known, the badge appears even during loading; with "" it is a spinner during
      // loading and the badge for an empty status afterwards.
      cell: (row) => {
        const { deliveryStatus } = viewOf(row);
        return perevozkiLoading && !deliveryStatus ? <CellSpinner /> : <CargoStatusBadge status={deliveryStatus} />;
      },
    },
    {
      key: 'route',
      title: 'Маршрут',
      sortBy: true,
      width: 8,
      cell: (row) => {
        const { route } = viewOf(row);
        return perevozkiLoading && !route ? <CellSpinner /> : <RouteLabelBadge route={route} />;
      },
    },
    ...ownColumns,
  ];
}

interface CustomerColumnsOptions {
  isMobile: boolean;
  /**
   * When false, the sum column is left out altogether, and its total with it.
   */
  showSums: boolean;
  /** Head of the number of papers. */
  count: { title: string; short?: string };
}

/** One line for each customer, and below them the totals. */
export function customerColumns({ isMobile, showSums, count }: CustomerColumnsOptions): Column<CustomerGroup>[] {
  // `as const` keeps both values as the literal type `true`; without it they would widen to
  // `boolean` when spread into a column.
  const amount = { sortBy: true, figures: true } as const;
  const sum: Column<CustomerGroup> = {
    ...amount,
    key: 'sum',
    title: 'Сумма',
    width: isMobile ? 7 : 9,
    cell: (group) => <strong>{formatRub(group.sum, true)}</strong>,
    // Added up from the groups that the table passes: 100 and 250 give 350, and no groups give 0
    // because the reduction starts there.
    total: (groups) =>
      formatRub(
        groups.reduce((total, group) => total + group.sum, 0),
        true,
      ),
  };
  return [
    {
      key: 'customer',
      title: 'Заказчик',
      sortBy: true,
      width: isMobile ? 9 : 16,
      cell: ({ customer }) => <CustomerName name={customer} />,
      total: 'Итого',
    },
    ...(showSums ? [sum] : []),
    {
      ...amount,
      ...count,
      key: 'count',
      width: isMobile ? 3.5 : 6,
      cell: (group) => formatWhole(group.items.length),
      // Counts papers, not customers: groups of 3 and 4 papers give 7.
      total: (groups) => formatWhole(groups.reduce((total, group) => total + group.items.length, 0)),
    },
  ];
}

export function CustomerName({ name }: { name: string }) {
  // The tooltip gets the same shortened name as the cell, so the company form appears in neither.
  const shown = stripCompanyForm(name);
  return (
    <span className={styles.customer} title={shown}>
      {shown}
    </span>
  );
}
