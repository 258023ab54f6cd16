/*
 * Lists single journeys under a heading that counts them, in a `DataTable` with a box of its own.
 * The journeys keep the order in which they are handed over, as no column sorts. The type of
 * transport picks the label in the heading and the limit beyond which days are marked.
 */
import { useMemo } from 'react';
import { TRANSPORT_TYPE_LABELS, type TransportType } from '@/lib/cargo/transport';
import { formatTransitDays, isLongTransit } from '@/lib/transit/transitStats';
import { DateWithWeekday } from '../DateWithWeekday';
import type { Column } from '../tables/columns';
import { DataTable } from '../tables/DataTable';
import styles from './DrilldownTable.module.css';

/** One journey behind a figure. */
export interface Journey {
  /**
   * Tells the rows apart, so it must be unique within the list.
   */
  key: string;
  number: string;
  /** The customer, or the vehicle. */
  who: string;
  /** As written; "" when unknown. */
  start: string;
  end: string;
  days: number;
  route: string;
  /** Tooltip of the days. */
  daysHint?: string;
}

interface DrilldownTableProps {
  type: TransportType;
  /** "перев." or "отпр." */
  unit: string;
  /** Made once. */
  titles: Record<'who' | 'start' | 'end', string>;
  /** The longest first. */
  journeys: readonly Journey[];
}

/**
 * Outside the component, so the table gets the same function at every drawing.
 */
const keyOf = ({ key }: Journey) => key;
const dateOrDash = (date: string) => (date ? <DateWithWeekday value={date} /> : '—');

/** The journeys of one type, far beyond any plan in red. */
export function DrilldownTable({ type, unit, titles, journeys }: DrilldownTableProps) {
  // New columns redraw every row, so `titles` must stay the same object between drawings. The
  // widths add up to 47rem, below which the box scrolls sideways.
  const columns = useMemo(
    (): Column<Journey>[] => [
      { key: 'number', title: '№', width: 6, cell: ({ number }) => <strong>{number}</strong> },
      { key: 'who', title: titles.who, width: 11, cell: ({ who }) => who },
      { key: 'start', title: titles.start, width: 7.5, cell: ({ start }) => dateOrDash(start) },
      { key: 'end', title: titles.end, width: 7.5, cell: ({ end }) => dateOrDash(end) },
      {
        key: 'days',
        title: 'Дней',
        width: 7,
        // The mark depends on `type` as well as on the days, which is why `type` is among the
        // dependencies.
        cell: ({ days, daysHint }) => (
          <span title={daysHint} className={isLongTransit(days, type) ? styles.long : undefined}>
            {formatTransitDays(days)}
          </span>
        ),
      },
      { key: 'route', title: 'Маршрут', width: 8, cell: ({ route }) => route },
    ],
    [type, titles],
  );
  // Also the table's label, so both always give the same count.
  const heading = `${TRANSPORT_TYPE_LABELS[type]}: ${journeys.length} ${unit}`;
  return (
    <div className={styles.drilldown}>
      <h3>{heading}</h3>
      <DataTable label={heading} columns={columns} rows={journeys} keyOf={keyOf} box="26rem" />
    </div>
  );
}
