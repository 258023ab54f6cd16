/*
 * Draws the cache coverage month by month and keeps the month being filled in view. Each row's
 * status picks its remark and is passed on as a cell attribute, while the four count columns come
 * from one builder. After a new coverage array is rendered, an effect finds the current row and
 * scrolls the table box to it by arithmetic on the fixed row height.
 */
import { useEffect, useRef } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { Hint } from '../../controls/Hint';
import type { BackfillMonthCoverage, DocumentCacheBackfillStatus } from './cacheBackfill';
import styles from './integrations.module.css';

type Month = BackfillMonthCoverage;

const REMARKS: Partial<Record<Month['backfillStatus'], string>> = {
  current: ' · сейчас',
  before_range: ' · до диапазона',
};

const COLUMNS: readonly Column<Month>[] = [
  {
    key: 'month',
    title: 'Месяц',
    width: 13,
    // The row takes its tint from this cell.
    cellProps: ({ backfillStatus }) => ({ 'data-month': backfillStatus }),
    cell: ({ monthLabel, backfillStatus }) => monthLabel + (REMARKS[backfillStatus] ?? ''),
  },
  rowCount('Грузы', 'perevozki'),
  rowCount('Отправки', 'sendings'),
  rowCount('Счета', 'invoices'),
  rowCount('УПД', 'acts'),
];

/**
 * Being a function declaration, it is hoisted, so COLUMNS above can call it while the module
 * loads. The key doubles as the field to read, and a count of 0 becomes a dash.
 */
function rowCount(title: string, table: 'perevozki' | 'sendings' | 'invoices' | 'acts'): Column<Month> {
  return {
    key: table,
    title,
    width: 5,
    figures: true,
    cell: (month) =>
      month[table] > 0 ? (
        <span className={styles.count}>{formatWhole(month[table])}</span>
      ) : (
        <span className={styles.none}>—</span>
      ),
  };
}

/**
 * The table's rows and the sums in showRow must share this height, or the scroll lands on the
 * wrong row.
 */
const ROW_HEIGHT = 36;
const keyOf = ({ month }: Month) => month;

export function BackfillMonths({ coverageByMonth, state }: DocumentCacheBackfillStatus) {
  const part = useRef<HTMLDivElement>(null);
  // Every new status brings the month that is being filled into view.
  useEffect(() => {
    const index = coverageByMonth.findIndex(({ backfillStatus }) => backfillStatus === 'current');
    // A new table first scrolls to its own beginning.
    const frame = requestAnimationFrame(() => {
      const box = part.current?.querySelector('[data-scroll-box]');
      if (box && index >= 0) showRow(box, index);
    });
    return () => cancelAnimationFrame(frame);
  }, [coverageByMonth]);

  if (coverageByMonth.length === 0) return null;
  // '2025-03-01' gives '2025-03', and an empty date gives the dash.
  const currentMonth = state.nextFrom.slice(0, 7) || '—';
  return (
    <div ref={part} className={styles.part}>
      <h3>Покрытие по месяцам (записей в кэше)</h3>
      <Hint>
        «—» = нет данных за месяц. Подсветка: зелёный — backfill прошёл, жёлтый — текущий месяц ({currentMonth}), серый
        — ещё в очереди.
      </Hint>
      <DataTable
        label="Покрытие по месяцам"
        columns={COLUMNS}
        rows={coverageByMonth}
        keyOf={keyOf}
        box="24rem"
        rowHeight={ROW_HEIGHT}
        narrow="columns"
      />
    </div>
  );
}

/** Scrolls the table, not the page around it, until the row stands at the nearest edge. The row may not be drawn yet. */
function showRow(box: Element, index: number): void {
  const top = index * ROW_HEIGHT;
  const shownHeight = box.clientHeight - (box.querySelector('thead')?.offsetHeight ?? 0);
  // With a box of 384 and a header of 36, 348 is left. Row 20 starts at 720, so from scrollTop 0
  // the result is 408, with the row at the lower edge. From 1000 it is 720, with the row at the
  // upper edge. Between 408 and 720 nothing moves.
  const nearest = Math.min(top, Math.max(box.scrollTop, top + ROW_HEIGHT - shownHeight));
  const isCalm = window.matchMedia('(prefers-reduced-motion: reduce)').matches;
  box.scrollTo({ top: nearest, behavior: isCalm ? 'auto' : 'smooth' });
}
