import { getCurrentMonthYm, getMonthRange } from '@/lib/dates/periods';
import { DIRECTION_IDS, DIRECTION_LABELS, TRANSPORT_LABELS } from '../../pnl/pnlModel';

/** Whole months, in either order; "" for none. */
export interface PnlFilter {
  dateFrom: string;
  dateTo: string;
  /** "all", or a code. */
  direction: string;
  transportType: string;
}

const ALL = 'all';

export const DIRECTION_FILTER_OPTIONS = [
  { value: ALL, label: 'Все' },
  ...DIRECTION_IDS.map((value) => ({ value, label: DIRECTION_LABELS[value] ?? value })),
];

export const TRANSPORT_FILTER_OPTIONS = [
  { value: ALL, label: 'Все' },
  ...Object.entries(TRANSPORT_LABELS).map(([value, label]) => ({ value, label })),
];

export function defaultPnlFilter(): PnlFilter {
  const month = getCurrentMonthYm();
  return { dateFrom: month, dateTo: month, direction: ALL, transportType: ALL };
}

/** What the back end is asked for. */
export interface PnlQuery {
  /** Days, both included. */
  from: string;
  to: string;
  direction?: string;
  transportType?: string;
}

const MONTH = /^\d{4}-(0[1-9]|1[0-2])$/;

/** A period typed backwards is read forwards, and one month alone stands for both ends. Null without any month. */
export function pnlFilterToQuery({ dateFrom, dateTo, direction, transportType }: PnlFilter): PnlQuery | null {
  const months = [dateFrom.trim(), dateTo.trim()].filter((month) => MONTH.test(month)).sort();
  const [first] = months;
  const last = months.at(-1);
  if (!first || !last) return null;
  return {
    from: `${first}-01`,
    to: lastDayOf(last),
    ...(direction !== ALL && { direction }),
    ...(transportType !== ALL && { transportType }),
  };
}

function lastDayOf(month: string): string {
  const [year, number] = month.split('-').map(Number);
  return getMonthRange(year ?? 0, number ?? 0).dateTo;
}
