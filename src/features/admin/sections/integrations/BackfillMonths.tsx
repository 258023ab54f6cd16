import { useMemo } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import type { BackfillMonthCoverage, DocumentCacheBackfillStatus } from './cacheBackfill';
import styles from './integrations.module.css';
import type { CacheBackfill } from './useCacheBackfill';

type Month = BackfillMonthCoverage;

const keyOf = ({ month }: Month) => month;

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

const COUNTS = [
  rowCount('Грузы', 'perevozki'),
  rowCount('Отправки', 'sendings'),
  rowCount('Счета', 'invoices'),
  rowCount('УПД', 'acts'),
];

interface BackfillMonthsProps extends Pick<CacheBackfill, 'currentMonthRef'> {
  backfill: DocumentCacheBackfillStatus;
}

export function BackfillMonths({ backfill, currentMonthRef }: BackfillMonthsProps) {
  const columns = useMemo<readonly Column<Month>[]>(
    () => [
      {
        key: 'month',
        title: 'Месяц',
        width: 13,
        // The row takes its tint from this cell.
        cellProps: ({ backfillStatus }) => ({ 'data-month': backfillStatus }),
        cell: ({ monthLabel, backfillStatus }) => {
          if (backfillStatus === 'current') {
            return <span ref={currentMonthRef}>{monthLabel} · сейчас</span>;
          }
          return backfillStatus === 'before_range' ? `${monthLabel} · до диапазона` : monthLabel;
        },
      },
      ...COUNTS,
    ],
    [currentMonthRef],
  );
  const { coverageByMonth, state } = backfill;
  if (coverageByMonth.length === 0) return null;
  const currentMonth = state.nextFrom.slice(0, 7) || '—';
  return (
    <div className={styles.part}>
      <h3>Покрытие по месяцам (записей в кэше)</h3>
      <p className={styles.hint}>
        «—» = нет данных за месяц. Подсветка: зелёный — backfill прошёл, жёлтый — текущий месяц ({currentMonth}), серый
        — ещё в очереди.
      </p>
      <DataTable
        label="Покрытие по месяцам"
        columns={columns}
        rows={coverageByMonth}
        keyOf={keyOf}
        box="24rem"
        rowHeight={36}
        narrow="columns"
      />
    </div>
  );
}
