import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column, ColumnSort } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { SteadyHeight } from '../controls/SteadyHeight';
import styles from './customerSettings.module.css';
import type { CustomerChoice } from './useCustomerChoice';

/** A customer in a table in which several can be ticked. */
export interface CustomerRow {
  inn: string;
  customer_name: string;
  selected: boolean;
}

export const customerLabel = ({ inn, customer_name }: Pick<CustomerRow, 'inn' | 'customer_name'>) =>
  customer_name || inn;

interface CustomerTableProps<Row extends CustomerRow> {
  label: string;
  rows: readonly Row[];
  /** What is set for a customer; made once, like every list of columns. */
  columns: readonly Column<Row>[];
  /** Ticks a customer, or takes the tick back. */
  onToggle: (inn: string) => void;
  /** By tax number, name and the columns that say so. */
  sort?: ColumnSort;
  box: string;
}

/** Customers with their settings, in a box of its own. */
export function CustomerTable<Row extends CustomerRow>(props: CustomerTableProps<Row>) {
  const { label, rows, columns: settings, onToggle, sort, box } = props;
  const sortable = sort !== undefined || undefined;
  // Branches share the number of their company.
  const keyOf = useMemo(() => uniqueKeys(rows, ({ inn }) => inn), [rows]);
  const columns = useMemo<readonly Column<Row>[]>(() => {
    const name: Column<Row> = {
      key: 'customer_name',
      title: 'Наименование',
      width: 16,
      sortBy: sortable,
      hint: sortable && 'Сортировка по наименованию',
      cell: ({ customer_name }) => customer_name || '—',
    };
    return [
      {
        key: 'selected',
        title: 'Выбор',
        head: <span />,
        width: 2.75,
        grow: 0,
        only: 'wide',
        cell: (row) => <Tick row={row} onToggle={onToggle} />,
      },
      // On a phone it heads the customer's card, and the whole name can be pressed.
      {
        ...name,
        only: 'narrow',
        cell: (row) => (
          <Tick row={row} onToggle={onToggle}>
            {row.customer_name || '—'}
          </Tick>
        ),
      },
      {
        key: 'inn',
        title: 'ИНН',
        width: 9,
        grow: 0,
        sortBy: sortable,
        hint: sortable && 'Сортировка по ИНН',
        cell: ({ inn }) => inn,
      },
      { ...name, only: 'wide' },
      ...settings,
    ];
  }, [settings, onToggle, sortable]);
  return <DataTable label={label} columns={columns} rows={rows} keyOf={keyOf} box={box} sort={sort} />;
}

interface TickProps {
  row: CustomerRow;
  onToggle: (inn: string) => void;
  children?: string;
}

function Tick({ row, onToggle, children }: TickProps) {
  return (
    <label className={styles.tick}>
      <input
        type="checkbox"
        aria-label={`Выбрать ${customerLabel(row)}`}
        checked={row.selected}
        onChange={() => onToggle(row.inn)}
      />
      {children}
    </label>
  );
}

/** The customers that were found, or what stands in their place. */
export function FoundCustomers<Row extends CustomerRow>(
  props: Omit<CustomerTableProps<Row>, 'label' | 'box' | 'onToggle'> & { choice: CustomerChoice },
) {
  const { choice, ...table } = props;
  const { customerLoading, customerError, fetchCustomers, toggleInnSelection } = choice;
  const hasRows = table.rows.length > 0;
  return (
    <SteadyHeight loading={customerLoading}>
      <ListStateView
        loading={customerLoading && !hasRows}
        error={customerError}
        onRetry={fetchCustomers}
        emptyText="Введите поиск и нажмите «Найти» или загрузится список заказчиков из справочника."
        hasRows={hasRows}
      />
      {hasRows && <CustomerTable {...table} label="Заказчики" onToggle={toggleInnSelection} box="50vh" />}
    </SteadyHeight>
  );
}
