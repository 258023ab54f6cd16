import { IconArrowDown, IconArrowUp, IconSelector } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import type { SortOrder } from '@/lib/lists/useTableSort';
import styles from './SortHeader.module.css';
import { HEAD } from './tableRoles';

interface SortHeaderProps<Column extends string> {
  column: Column;
  /** The column by which the table is sorted, or none. */
  sortedBy: Column | null;
  order: SortOrder;
  onSort: (column: Column) => void;
  title?: string;
  /** Accessible name of the button, where its words do not say enough. */
  label?: string;
  /** Which columns show an arrow: the sorted one, none where narrow heads have no room for it, or all, the others a faint one. */
  marks?: 'sorted' | 'none' | 'all';
  className?: string;
  children: ReactNode;
}

/** A header cell that sorts its table. The press stays with it: the table may lie inside a pressable row. */
export function SortHeader<Column extends string>(props: SortHeaderProps<Column>) {
  const { column, order, onSort, title = 'Сортировка', label, marks = 'sorted', className, children } = props;
  const active = column === props.sortedBy;
  const Arrow = active ? (order === 'asc' ? IconArrowUp : IconArrowDown) : IconSelector;
  return (
    <th {...HEAD} className={className} aria-sort={active ? (order === 'asc' ? 'ascending' : 'descending') : undefined}>
      <button
        type="button"
        className={styles.sort}
        data-active={active}
        title={title}
        aria-label={label}
        onClick={(event) => {
          event.stopPropagation();
          onSort(column);
        }}
      >
        {children}
        {(marks === 'all' || (active && marks === 'sorted')) && <Arrow size={14} stroke={2.25} aria-hidden="true" />}
      </button>
    </th>
  );
}
