import { useCallback, useMemo, useState } from 'react';

export type SortOrder = 'asc' | 'desc';

interface SortChoice<Column extends string> {
  column: Column;
  order: SortOrder;
}

const ascending = (): SortOrder => 'asc';

/**
 * The sorted column of a table, `null` while it has the order in which its rows come. Pressing the sorted column turns
 * its order, another one starts in its first order.
 */
export function useTableSort<Column extends string>(
  initial: SortChoice<Column> | null,
  firstOrder: (column: Column) => SortOrder = ascending,
) {
  const [sort, setSort] = useState(initial);
  const press = useCallback(
    (column: Column) =>
      setSort((old) => ({
        column,
        order: old?.column !== column ? firstOrder(column) : old.order === 'asc' ? 'desc' : 'asc',
      })),
    [firstOrder],
  );
  // The same object until it says something else: the cards of a page compare it.
  return useMemo(
    () => ({ column: sort?.column ?? null, order: sort?.order ?? 'asc', press, change: setSort }),
    [sort, press],
  );
}
