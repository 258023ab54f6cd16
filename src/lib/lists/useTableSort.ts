import { useState } from 'react';

export type SortOrder = 'asc' | 'desc';

interface TableSort<Column> {
  column: Column;
  order: SortOrder;
}

/** The sorted column of a table: pressing it again turns the order, another column starts ascending. */
export function useTableSort<Column>(initial: TableSort<Column>) {
  const [sort, setSort] = useState(initial);
  const press = (column: Column) =>
    setSort((old) => ({ column, order: old.column === column && old.order === 'asc' ? 'desc' : 'asc' }));
  return { ...sort, press };
}
