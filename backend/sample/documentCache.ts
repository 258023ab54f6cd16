/*
 * Imitates a resumable import of accounting documents, kept in memory. What has been fetched is a
 * set of month and table pairs, and row counts are computed from the month, not stored. `step`
 * fetches one kind for a window of days and moves to the next window after the fourth kind;
 * `reset` moves the start of the range, and `status` reports progress and coverage. All three
 * share the variables of one `createDocumentCache` call, which first plays an import up to the
 * middle of a round.
 */
import { isoDate, MONTH_NAMES } from '@/lib/dates/calendar';
import { shiftDay } from './calendar';
import { createRandom } from './random';

/** What is fetched from the accounting system, one after the other for the same days. */
const KINDS = [
  { table: 'perevozki', label: 'перевозки' },
  { table: 'sendings', label: 'отправки' },
  { table: 'invoices', label: 'счета' },
  { table: 'acts', label: 'УПД' },
] as const;
type Table = (typeof KINDS)[number]['table'];

/** The accounting system gives no more. */
const HISTORY_DAYS = 730;
/** So many months an earlier run had brought already. */
const MONTHS_OF_OLD = 4;
/** The regular jobs keep these by themselves. */
const RECENT_DAYS = 90;

const monthOf = (date: Date) => isoDate(date).slice(0, 7);

/** The copy of the accounting system's history, about half of which has been fetched. */
export function createDocumentCache(now: Date) {
  const historyBegin = shiftDay(now, -HISTORY_DAYS);
  const months = monthsBetween(historyBegin, now);
  const held = new Set<string>();
  let rangeStart = historyBegin;
  let nextFrom = historyBegin;
  let nextKind = 0;

  // Holds whole months: a window that touches a single day of a month fills all of it.
  const hold = (from: Date, to: Date, table: Table) => {
    for (const { month } of monthsBetween(from, to)) held.add(`${month} ${table}`);
  };
  const rowsOf = (month: string, table: Table) => (held.has(`${month} ${table}`) ? usualRows(month, table) : 0);

  // Moves only the position. Months already held keep their rows, so they count in the coverage
  // even when they are pending again.
  function reset(historyDays: number): void {
    rangeStart = shiftDay(now, -Math.min(historyDays, HISTORY_DAYS));
    nextFrom = rangeStart;
    nextKind = 0;
  }

  /** One kind of documents for the next days. */
  function step(days: number): void {
    const kind = KINDS[nextKind];
    if (!kind || nextFrom > now) return;
    const end = shiftDay(nextFrom, days);
    // Holding stops at `now`, but `nextFrom` may pass it, and that is what ends the run. Keep
    // `days` equal through the four calls of a round, because the last one alone decides where the
    // next window begins.
    hold(nextFrom, end < now ? end : now, kind.table);
    nextKind = (nextKind + 1) % KINDS.length;
    if (nextKind === 0) nextFrom = end;
  }

  function status() {
    const done = nextFrom > now;
    // Months compare as text, which works because "YYYY-MM" sorts by time. The state follows the
    // position, not the rows: a month before the range may well have some.
    const stateOf = (month: string) => {
      if (month < monthOf(rangeStart)) return 'before_range';
      if (done || month < monthOf(nextFrom)) return 'done';
      return month === monthOf(nextFrom) ? 'current' : 'pending';
    };
    // The dates span the first to the last held month, even across a gap, while `count` adds up
    // held months only. They are cut to the history's first day and to today, since months are
    // whole. With nothing held there are no dates.
    const coverage = (table: Table) => {
      const filled = months.filter(({ month }) => rowsOf(month, table) > 0);
      const [first] = filled;
      const last = filled.at(-1);
      if (!first || !last) return { count: 0 };
      const count = filled.reduce((sum, { month }) => sum + rowsOf(month, table), 0);
      return {
        count,
        minDate: isoDate(new Date(Math.max(first.start.getTime(), historyBegin.getTime()))),
        maxDate: isoDate(new Date(Math.min(shiftDay(last.end, -1).getTime(), now.getTime()))),
      };
    };
    return {
      state: {
        rangeStart: isoDate(rangeStart),
        rangeEnd: isoDate(now),
        nextFrom: isoDate(done ? now : nextFrom),
        ...(!done && { nextKindLabel: KINDS[nextKind]?.label }),
        done,
      },
      cacheEarliestDate: coverage('perevozki').minDate,
      coverage: {
        perevozki: coverage('perevozki'),
        invoices: coverage('invoices'),
        sendings: coverage('sendings'),
        acts: coverage('acts'),
      },
      coverageByMonth: months.map(({ month, label }) => ({
        month,
        monthLabel: label,
        backfillStatus: stateOf(month),
        perevozki: rowsOf(month, 'perevozki'),
        sendings: rowsOf(month, 'sendings'),
        invoices: rowsOf(month, 'invoices'),
        acts: rowsOf(month, 'acts'),
      })),
    };
  }

  // Recent months get all four kinds, the oldest ones only two, so the coverage differs by table.
  for (const { table } of KINDS) hold(shiftDay(now, -RECENT_DAYS), now, table);
  for (const { start } of months.slice(0, MONTHS_OF_OLD)) {
    hold(start, start, 'perevozki');
    hold(start, start, 'invoices');
  }
  reset(365);
  // Windows start 365, 335 and so on to 215 days back, which leaves `nextFrom` at 185. The single
  // step after the loop fetches the first kind there, so the second is next.
  while (nextFrom < shiftDay(now, -200)) step(30);
  step(30);

  return { reset, step, status };
}

function monthsBetween(from: Date, to: Date) {
  const months: { month: string; label: string; start: Date; end: Date }[] = [];
  // Starts on the first of the month, so that a range from 15 January to 3 March gives three
  // months. `end` is the first day of the next month, and the Date constructor carries December
  // over into January.
  for (let start = new Date(from.getFullYear(), from.getMonth(), 1); start <= to; ) {
    const end = new Date(start.getFullYear(), start.getMonth() + 1, 1);
    months.push({
      month: monthOf(start),
      label: `${MONTH_NAMES[start.getMonth()]} ${start.getFullYear()}`,
      start,
      end,
    });
    start = end;
  }
  return months;
}

/** The same figure for the same month. */
function usualRows(month: string, table: Table): number {
  // All tables of a month draw the same base number, as the month is the seed ("2025-03" gives
  // 202503). A base of 1000 makes 1000, 940, 900 and 120 rows.
  const share = { perevozki: 1, invoices: 0.94, acts: 0.9, sendings: 0.12 }[table];
  return Math.round(createRandom(Number(month.replace('-', ''))).whole(900, 1500) * share);
}
