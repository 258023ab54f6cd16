/*
 * Turns an order into a table of its products with what the search found on top. The goods are
 * marked first, then sorted by the chosen column if that is allowed, and last the found ones are
 * moved to the front; the order of these steps matters, as a later sort would scatter them again.
 * An order without goods gets a sentence in place of the table.
 */
import { useMemo } from 'react';
import { parseCommaNumber } from '@/lib/documents/documentNumbers';
import { sortBy } from '@/lib/lists/sorting';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { deepText, searchPattern } from '@/lib/wire/searchText';
import { CargoNumberLink } from '@/ui/cargo/links';
import type { Column, ColumnSort } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from './orders.module.css';
import { type OrderedGoods, orderedGoods } from './orderValues';

export interface OrderParcelsProps {
  order: WireRecord;
  /** What it finds comes first and is marked. */
  effectiveSearchText: string;
  ordersParcelsSort: ColumnSort;
  /** Else they stand in the order's own sequence. */
  sortable: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  showSums?: boolean;
}

interface Line extends OrderedGoods {
  isFound: boolean;
}

/** What is in the parcels of an order, a line for each product. */
export function OrderParcels(props: OrderParcelsProps) {
  const { order, effectiveSearchText, ordersParcelsSort, sortable, onOpenCargo, showSums = true } = props;
  const lines = useMemo(() => markedGoods(order, effectiveSearchText), [order, effectiveSearchText]);
  const { column, order: direction } = ordersParcelsSort;
  const sorted = useMemo(() => {
    // Without a column, or with one that has no entry in `PARCEL_VALUES`, the lines keep the
    // order's own sequence.
    const value = sortable && PARCEL_VALUES[column ?? ''];
    const all = value ? sortBy(lines, value, direction, { numericRuns: true }) : lines;
    // The sort is stable, so the column's order holds among the found lines and among the rest:
    // costs 5, 7, 9 with 9 found become 9, 5, 7. It makes a copy, as `all` may be the remembered
    // `lines`.
    return all.toSorted((one, other) => Number(other.isFound) - Number(one.isFound));
  }, [sortable, lines, column, direction]);
  const columns = useMemo(() => {
    const all = parcelColumns(onOpenCargo, sortable);
    // The key has to match the one in `parcelColumns`, or the costs would show despite `showSums`
    // being false.
    return showSums ? all : all.filter(({ key }) => key !== 'cost');
  }, [onOpenCargo, sortable, showSums]);
  if (lines.length === 0) return <p className={styles.none}>Нет данных по посылкам</p>;
  return (
    <div className={styles.goods}>
      <DataTable
        label="Посылки"
        columns={columns}
        rows={sorted}
        keyOf={keyOf}
        sort={sortable ? ordersParcelsSort : undefined}
      />
    </div>
  );
}

const keyOf = ({ id }: Line) => id;

function markedGoods(order: WireRecord, searchText: string): Line[] {
  // A search text of blanks alone gives no pattern, and so no line is marked.
  const pattern = searchText.trim() ? searchPattern(searchText) : null;
  return orderedGoods(order).map((goods) => ({ ...goods, isFound: pattern?.test(deepText(goods.row, 8)) === true }));
}

/**
 * The names are the keys of the columns; a column without an entry here would not sort. Count and
 * cost are compared as numbers: "1 200,5" comes after "990", though as text it would come before.
 */
const PARCEL_VALUES: Record<string, (goods: OrderedGoods) => string | number> = {
  parcel: ({ label }) => label,
  cargo: ({ cargo }) => cargo,
  tmc: ({ tmc }) => tmc,
  consolidation: ({ consolidation }) => consolidation,
  count: ({ count }) => parseCommaNumber(count),
  cost: ({ cost }) => parseCommaNumber(cost),
};

function parcelColumns(onOpenCargo: OrderParcelsProps['onOpenCargo'], sortable: boolean): Column<Line>[] {
  const sortBy = sortable || undefined;
  const consolidation: Column<Line> = {
    key: 'consolidation',
    title: 'Консолидация',
    width: 8,
    sortBy,
    cell: (parcel) => parcel.consolidation || '—',
  };
  return [
    { key: 'parcel', title: 'Посылка', width: 12, sortBy, cell: ({ label }) => label || '—' },
    {
      key: 'cargo',
      title: 'Консолидация',
      width: 8,
      sortBy,
      cell: ({ cargo }) => <CargoNumberLink number={cargo} onOpen={onOpenCargo} />,
    },
    {
      key: 'tmc',
      title: 'Номенклатура',
      width: 16,
      sortBy,
      // The product carries the mark even if the search matched another field of its row.
      cell: ({ tmc, isFound }) => (isFound ? <mark>{tmc || '—'}</mark> : tmc || '—'),
    },
    ...(sortable ? [consolidation] : []),
    { key: 'count', title: 'Кол-во', width: 5, sortBy, figures: true, cell: ({ count }) => count || '—' },
    { key: 'cost', title: 'Стоимость', width: 7, sortBy, figures: true, cell: ({ cost }) => cost || '—' },
  ];
}
