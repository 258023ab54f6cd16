import { IconArrowDown, IconArrowUp } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import type { SortOrder } from '@/lib/lists/useTableSort';
import styles from './SortHeader.module.css';

interface SortHeaderProps<Column extends string> {
  column: Column;
  /** The column by which the table is sorted, or none. */
  sortedBy: Column | null;
  order: SortOrder;
  onSort: (column: Column) => void;
  title?: string;
  /** Narrow tables have no room for the arrow; `aria-sort` stays. */
  showMark?: boolean;
  className?: string;
  children: ReactNode;
}

/** A header cell that sorts its table. The press stays with it: the table may lie inside a pressable row. */
export function SortHeader<Column extends string>(props: SortHeaderProps<Column>) {
  const { column, order, onSort, title = 'Сортировка', showMark = true, className, children } = props;
  const active = column === props.sortedBy;
  const Arrow = order === 'asc' ? IconArrowUp : IconArrowDown;
  return (
    <th
      scope="col"
      className={className}
      aria-sort={active ? (order === 'asc' ? 'ascending' : 'descending') : undefined}
    >
      <button
        type="button"
        className={styles.sort}
        data-active={active}
        title={title}
        onClick={(event) => {
          event.stopPropagation();
          onSort(column);
        }}
      >
        {children}
        {active && showMark && <Arrow size={14} stroke={2.25} aria-hidden="true" />}
      </button>
    </th>
  );
}
