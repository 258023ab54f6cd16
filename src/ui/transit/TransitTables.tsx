/*
 * Turns transit statistics by transport type into two tables. `StatsTable` sets each type of a
 * period against the same type of the period before, and lets one row at a time open to what
 * `drilldown` returns for it. `CumulativeTable` keeps no state and shows shares by duration. Both
 * describe their columns as data with cell functions, leave the layout to the shared table
 * components, and identify rows by transport type.
 */
import { type CSSProperties, type ReactNode, useMemo, useState } from 'react';
import { TRANSPORT_TYPE_COLORS, TRANSPORT_TYPE_LABELS, type TransportType } from '@/lib/cargo/transport';
import { computeDynamics } from '@/lib/filters/periodRanges';
import {
  type CumulativeTransitRow,
  formatTransitDays,
  formatTransitDelta,
  type TransitStatsSummary,
  type TransitTypeStats,
} from '@/lib/transit/transitStats';
import { StripDynamicsBadge } from '../filters/StripDynamicsBadge';
import type { Column } from '../tables/columns';
import { DataTable } from '../tables/DataTable';
import { GroupedTable } from '../tables/GroupedTable';
import { CumulativeBucketList } from './CumulativeBucketList';
import type { TransitWords } from './TransitAnalysisScreen';
import { TransitSpreadBar } from './TransitSpreadBar';
import styles from './TransitTables.module.css';

function TypeName({ type }: { type: TransportType }) {
  return (
    <span className={styles.type} style={{ '--mark': TRANSPORT_TYPE_COLORS[type] } as CSSProperties}>
      {TRANSPORT_TYPE_LABELS[type]}
    </span>
  );
}

/**
 * Serves both tables, so a type may occur only once among the rows of each. It is also the key
 * that `openType` holds.
 */
const typeKey = ({ type }: { type: TransportType }): string => type;

interface StatsTableProps {
  stats: TransitStatsSummary;
  /** Of the period before; null when there is none. */
  before: TransitStatsSummary | null;
  words: Pick<TransitWords, 'count' | 'openHint' | 'closeHint'>;
  drilldown: (type: TransportType) => ReactNode;
}

export function StatsTable({ stats, before, words, drilldown }: StatsTableProps) {
  // One key, not a set: with one type open, pressing another replaces it, and pressing the open
  // one again gives null.
  const [openType, setOpenType] = useState<string | null>(null);
  // The cells close over `words`, `before` and `stats`, so all three are dependencies. A caller
  // that passes a new `words` object at each render gets new columns each time.
  const columns = useMemo((): Column<TransitTypeStats>[] => {
    // For columns that differ only in the field they read. A null goes on to `formatTransitDays`
    // as it is.
    const days = (key: string, title: string, daysOf: (row: TransitTypeStats) => number | null) => ({
      key,
      title,
      width: 5,
      cell: (row: TransitTypeStats) => formatTransitDays(daysOf(row)),
    });
    // A count of 0 is falsy and shows as a dash; such a row can't be pressed either.
    return [
      { key: 'type', title: 'Тип', width: 6.25, cell: ({ type }) => <TypeName type={type} /> },
      { key: 'count', title: words.count, width: 5.25, figures: true, cell: ({ count }) => count || '—' },
      days('min', 'Мин', ({ minDays }) => minDays),
      {
        key: 'avg',
        title: 'Среднее',
        width: 5,
        cell: ({ avgDays }) => <strong>{formatTransitDays(avgDays)}</strong>,
      },
      {
        key: 'change',
        title: 'Δ',
        hint: 'Изменение среднего срока к предыдущему периоду',
        width: 8.25,
        // Matched by type, not by place, as the two periods need not list their types alike.
        // Without a match `Change` gets undefined.
        cell: (row) => <Change now={row} before={before?.byType.find(({ type }) => type === row.type)} />,
      },
      days('median', 'Медиана', ({ medianDays }) => medianDays),
      days('max', 'Макс', ({ maxDays }) => maxDays),
      days('plan', 'План', ({ planDays }) => planDays),
      {
        key: 'spread',
        title: 'Разброс',
        width: 5.5,
        grow: 8,
        // The scale comes from the whole summary, not from the row: equal lengths mean equal days
        // in every row.
        cell: (row) => <TransitSpreadBar stats={row} scaleMaxDays={stats.scaleMaxDays} />,
      },
    ];
  }, [words, before, stats]);
  return (
    <GroupedTable
      label="Сроки по типам"
      columns={columns}
      rows={stats.byType}
      keyOf={typeKey}
      canPress={({ count }) => count > 0}
      openKey={openType}
      onToggle={(type) => setOpenType(type === openType ? null : type)}
      openHint={words.openHint}
      closeHint={words.closeHint}
      content={({ type }) => drilldown(type)}
    />
  );
}

/** Less time is better. */
function Change({ now, before }: { now: TransitTypeStats; before: TransitTypeStats | undefined }) {
  // Both periods need at least one entry of the type. With counts of 4 and 0 this is false, which
  // tells `computeDynamics` that the zero put in for a missing average is no real one.
  const comparable = now.count > 0 && before !== undefined && before.count > 0;
  const dynamics = computeDynamics(now.avgDays ?? 0, before?.avgDays ?? 0, comparable);
  if (!dynamics) return '—';
  return (
    <span className={styles.change}>
      <StripDynamicsBadge dynamics={dynamics} formatDelta={formatTransitDelta} lowerIsBetter />
    </span>
  );
}

interface CumulativeTableProps {
  rows: readonly CumulativeTransitRow[];
  countTitle: string;
}

export function CumulativeTable({ rows, countTitle }: CumulativeTableProps) {
  const columns = useMemo(
    (): Column<CumulativeTransitRow>[] => [
      { key: 'type', title: 'Тип', width: 7, cell: ({ type }) => <TypeName type={type} /> },
      { key: 'total', title: countTitle, width: 5, figures: true, cell: ({ total }) => total || '—' },
      {
        key: 'buckets',
        title: '% по срокам',
        width: 20,
        // The colour is looked up by the row's type, the same one that marks its name in the first
        // column.
        cell: ({ type, buckets }) => <CumulativeBucketList buckets={buckets} color={TRANSPORT_TYPE_COLORS[type]} />,
      },
    ],
    [countTitle],
  );
  return <DataTable label="Доля по срокам" columns={columns} rows={rows} keyOf={typeKey} />;
}
