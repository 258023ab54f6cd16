/*
 * Shows customers in a scrolling box with a bar for what a kilogram brings, sortable by that rate
 * or by the sum. The sort is held by the caller: a button reports its column through press, and
 * the new column and order come back as props and rearrange the rows. The sorted list then goes
 * through useVirtualRows, which supplies the rows to draw and the space to leave for the others.
 */
import { type CSSProperties, memo, useMemo } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { Card } from '@/ui/Card';
import { useVirtualRows } from '@/ui/lists/useVirtualRows';
import { useScrollBox } from '@/ui/useScrollBox';
import { AnimatedBarFill } from '../../AnimatedFills';
import text from '../../dashboardText.module.css';
import type { CustomerMargin } from '../customerAnalytics';
import styles from './panels.module.css';

/**
 * These names are also the fields of CustomerMargin that are read for sorting, so they must match
 * them.
 */
export type MarginColumn = 'perKg' | 'sum';

interface MarginSort {
  /**
   * Null means that no column is chosen and the customers stay in the order given.
   */
  column: MarginColumn | null;
  order: SortOrder;
  press: (column: MarginColumn) => void;
}

const ORDER_WORDS: Record<SortOrder, string> = { asc: 'возрастанию', desc: 'убыванию' };
/**
 * The name identifies a row when the order changes, so names must be unique in the list.
 * customerTotals sees to that with one entry for each name as written.
 */
const keyOf = ({ name }: CustomerMargin) => name;

interface MarginPanelProps {
  customers: readonly CustomerMargin[];
  sort: MarginSort;
}

/** What a kilogram of paid weight brings, customer by customer. */
export const MarginPanel = memo(function MarginPanel({ customers, sort }: MarginPanelProps) {
  const { column, order } = sort;
  // Kept between renders so that the list is not sorted again while the customers, column and
  // order stay the same.
  const sorted = useMemo(
    () => (column ? sortBy(customers, (customer) => customer[column], order) : customers),
    [customers, column, order],
  );
  // Taken from all customers and not just the rows drawn, so bars keep their scale while the list
  // scrolls. Since it starts at 1, a list of zeros divides safely, and a best rate of 0.5 fills
  // half the track, not all of it.
  const largest = useMemo(() => customers.reduce((most, { perKg }) => Math.max(most, perKg), 1), [customers]);
  const box = useScrollBox<HTMLDivElement>('Выручка на кг по клиентам');
  // Each row is expected to be 32 high with a gap of 4. The list's closing item stands in for the
  // rows below and is hidden from screen readers. Bar delays stop growing at the twelfth index, 12
  // × 0.025 = 0.3, so that rows far down don't wait long to appear.
  const list = useVirtualRows<CustomerMargin, HTMLLIElement>({ items: sorted, keyOf, usualHeight: 32, gap: 4 });
  return (
    <Card title="Выручка на кг по клиентам">
      <p className={text.desc}>Стоимость перевозки на 1 кг платного веса. Чем выше — тем выгоднее клиент.</p>
      <div {...box} className={styles.marginBox}>
        <div className={`${styles.line} ${styles.margin} ${styles.marginHead}`}>
          <span>Клиент</span>
          <span className={styles.bar} />
          <SortButton label="За 1 кг" column="perKg" sort={sort} />
          <SortButton label="Итого" column="sum" sort={sort} />
        </div>
        <ul ref={list.listRef} className={styles.lines}>
          {list.rows.map(({ item, index, key, spaceBefore }) => (
            <li
              key={key}
              ref={list.rowRef}
              data-index={index}
              className={`${styles.line} ${styles.margin}`}
              style={
                {
                  '--mark': index < 3 ? 'var(--q-party-4)' : 'var(--q-party-7)',
                  marginTop: spaceBefore || undefined,
                } as CSSProperties
              }
            >
              <span className={text.name} title={item.name}>
                {item.name}
              </span>
              <span className={`${text.track} ${styles.bar}`}>
                <AnimatedBarFill
                  widthPercent={Math.round((item.perKg / largest) * 100)}
                  delay={Math.min(index, 12) * 0.025}
                />
              </span>
              <b className={styles.figure}>{`${item.perKg.toFixed(1)}\u00a0₽/кг`}</b>
              <span className={styles.figure}>{formatWhole(Math.round(item.sum), '₽')}</span>
            </li>
          ))}
          <li aria-hidden="true" style={{ height: list.spaceAfter }} />
        </ul>
      </div>
    </Card>
  );
});

interface SortButtonProps {
  label: string;
  column: MarginColumn;
  sort: MarginSort;
}

function SortButton({ label, column, sort }: SortButtonProps) {
  const isActive = sort.column === column;
  // Only an active column in descending order offers ascending next; an inactive one offers
  // descending, whatever order the other column has. This is wording alone: press receives just
  // the column, so the text has to agree with what the caller does with it.
  const next = `по ${ORDER_WORDS[isActive && sort.order === 'desc' ? 'asc' : 'desc']}`;
  // The label names the present order as well, because the arrow alone says little to a screen
  // reader. An inactive column has no order to name.
  const now = isActive ? `, по ${ORDER_WORDS[sort.order]}` : '';
  return (
    <button
      type="button"
      title={`Сортировать ${next}`}
      aria-label={`${label}${now}. Сортировать ${next}`}
      onClick={() => sort.press(column)}
    >
      {label} {isActive ? (sort.order === 'asc' ? '↑' : '↓') : '↕'}
    </button>
  );
}
