/*
 * Draws one group of sales as a heading button with its sums and, when open, a table of its
 * customers. The parent owns the open state: a click only hands the group's key to onToggle, and
 * isOpen comes back as a prop. The heading takes the sums stored in the group, while the table's
 * bottom line adds up the rows again with sumSales.
 */
import { IconChevronDown } from '@tabler/icons-react';
import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { AppBadge } from '@/ui/AppBadge';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { DIRECTION_LABELS, TRANSPORT_LABELS } from '../../../pnl/pnlModel';
import { formatNumber0, formatNumber1 } from '../pnlFormat';
import styles from './sales.module.css';
import { type SalesAutoRow, type SalesGroup, sumSales } from './salesGroups';

/**
 * Leaving out the text fields makes row[key] a number, which format needs. A further text field in
 * SalesAutoRow has to be excluded here too.
 */
type Figure = Exclude<keyof SalesAutoRow, 'customer' | 'direction' | 'transportType'>;

const figureColumn = (key: Figure, title: string, format: (value: number) => string): Column<SalesAutoRow> => ({
  key,
  title,
  width: 7,
  figures: true,
  cell: (row) => format(row[key]),
  // Adds the raw values and formats once, so rounding in the cells doesn't pile up in the total.
  total: (rows) => format(sumSales(rows)[key]),
});

const COLUMNS: readonly Column<SalesAutoRow>[] = [
  { key: 'customer', title: 'Заказчик', width: 16, cell: ({ customer }) => customer || '—', total: 'Итого' },
  figureColumn('count', 'Кол-во', formatNumber0),
  figureColumn('weightKg', 'Вес, кг', formatNumber1),
  figureColumn('paidWeightKg', 'ПВ, кг', formatNumber1),
  figureColumn('volume', 'Объём', formatNumber1),
  figureColumn('revenue', 'Сумма, ₽', formatNumber0),
];

interface SalesGroupBlockProps {
  group: SalesGroup;
  isOpen: boolean;
  onToggle: (key: string) => void;
}

/** What went one way by one kind of transport; opens to its customers. */
export function SalesGroupBlock({ group, isOpen, onToggle }: SalesGroupBlockProps) {
  const { key, direction, transportType, rows } = group;
  // A code without a label gives no badge, and the table is then named by direction alone.
  const transport = TRANSPORT_LABELS[transportType];
  // An unknown direction is shown by its code.
  const name = DIRECTION_LABELS[direction] ?? direction;
  // Nothing merges rows of the same customer, and the name may be empty, so the bare name can't
  // serve as a row key.
  const keyOf = useMemo(() => uniqueKeys(rows, ({ customer }) => customer), [rows]);
  return (
    <section className={styles.group}>
      <h3>
        <button type="button" className="q-card" aria-expanded={isOpen} onClick={() => onToggle(key)}>
          <IconChevronDown size={16} stroke={2} aria-hidden="true" />
          <b>{name}</b>
          {transport && <AppBadge>{transport}</AppBadge>}
          <span className={styles.count}>{formatNumber0(group.count)} перевозок</span>
          <span className={styles.sums}>
            <b>{formatNumber0(group.revenue)}&nbsp;₽</b> | {formatNumber1(group.paidWeightKg)}&nbsp;кг&nbsp;ПВ
          </span>
        </button>
      </h3>
      {isOpen && (
        <DataTable
          label={transport ? `${name}, ${transport}` : name}
          columns={COLUMNS}
          rows={rows}
          keyOf={keyOf}
          totals="below"
        />
      )}
    </section>
  );
}
