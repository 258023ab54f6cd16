import { type ComponentType, type ReactNode, useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import type { RouteKey } from '@/lib/cargo/places';
import type { TransportType } from '@/lib/cargo/transport';
import { type DateRange, dayFromToday } from '@/lib/dates/periods';
import type { DateFilter } from '@/lib/filters/dateFilter';
import { useDateFilterRanges } from '@/lib/filters/periodRanges';
import { ROUTE_KEYS, routeKeyLabel } from '@/lib/filters/sharedListFilters';
import {
  buildCumulativeTransitBuckets,
  buildTransitTypeStats,
  TRANSIT_PLAN_DAYS,
  type TransitMeasure,
} from '@/lib/transit/transitStats';
import { Card } from '../Card';
import { DateWithWeekday } from '../DateWithWeekday';
import { ChoiceFilter, useOneOpen } from '../filters/ChoiceFilter';
import { ListDateFilterControl } from '../filters/ListDateFilterControl';
import { InlineErrorAlert } from '../InlineErrorAlert';
import { Spinner } from '../Spinner';
import styles from './TransitAnalysisScreen.module.css';
import { CumulativeTable, StatsTable } from './TransitTables';

/** What the two analyses call their things. */
export interface TransitWords {
  explanation: ReactNode;
  /** "дате отправки": what puts a row into the period. */
  basis: string;
  completed: string;
  skipped: string;
  loading: string;
  /** Heading of the counts. */
  count: string;
  openHint: string;
  closeHint: string;
  empty: string;
  cumulativeTitle: string;
  cumulativeExplanation: string;
  cumulativeLegend: readonly string[];
}

interface TransitAnalysisScreenProps<Row> {
  words: TransitWords;
  period: DateFilter;
  /** Null when there is nothing to ask with. */
  load: ((range: DateRange) => Promise<readonly Row[]>) | null;
  /** What the answer depends on besides the period, beginning with whose it is. */
  loadDeps: readonly (string | boolean | undefined)[];
  /** The period is that in which the journeys began. */
  byDeparture: boolean;
  /** Made once. */
  measure: TransitMeasure<Row>;
  isOnRoute: (row: Row, route: RouteKey) => boolean;
  /** The rows of one type, for whoever wants to know what a figure is made of. */
  Drilldown: ComponentType<{ rows: readonly Row[]; type: TransportType }>;
  /** Between the period and the route. */
  filters?: (menu: ReturnType<typeof useOneOpen<string>>['menu']) => ReactNode;
  /** Resets the filters of the caller. */
  onReset?: () => void;
  /** Puts the filters into the head of a page; else they stand above the analysis. */
  inPage?: (filters: ReactNode, analysis: ReactNode) => ReactNode;
}

type RouteChoice = RouteKey | 'all';
const ROUTE_OPTIONS = ROUTE_KEYS.map((value) => ({ value, label: routeKeyLabel(value) }));
const NOTHING: readonly never[] = [];
const LONGEST_PLAN_DAYS = Math.max(...Object.values(TRANSIT_PLAN_DAYS));

/** How long cargo is on its way by each kind of transport: against the plan, and against the period before. */
export function TransitAnalysisScreen<Row>(props: TransitAnalysisScreenProps<Row>) {
  const { words, period, load, loadDeps, measure, isOnRoute, Drilldown } = props;
  const { apiDateRange, ...ranges } = useDateFilterRanges(period);
  // Of those that have just begun only the quick ones have ended: beside a whole period they would look like an improvement.
  const isUnderWay = props.byDeparture && apiDateRange.dateTo > dayFromToday(-LONGEST_PLAN_DAYS);
  const prevRange = isUnderWay ? null : ranges.prevRange;
  const [route, setRoute] = useState<RouteChoice>('all');
  const { menu, closeAll } = useOneOpen<string>();

  // The counts stay, dimmed, while another period of the same account loads.
  const answer = useLatestLoad(
    load && (() => Promise.all([load(apiDateRange), prevRange ? load(prevRange) : NOTHING])),
    [...loadDeps, apiDateRange.dateFrom, apiDateRange.dateTo, prevRange?.dateFrom, prevRange?.dateTo],
    loadDeps.slice(0, 1),
  );
  const known = answer.error ? null : answer.data;
  const [current, previous] = known ?? [NOTHING, NOTHING];

  const rows = useMemo(() => onRoute(current, route, isOnRoute), [current, route, isOnRoute]);
  const stats = useMemo(() => buildTransitTypeStats(rows, measure), [rows, measure]);
  const cumulative = useMemo(() => buildCumulativeTransitBuckets(rows, measure), [rows, measure]);
  const before = useMemo(
    () => (prevRange ? buildTransitTypeStats(onRoute(previous, route, isOnRoute), measure) : null),
    [prevRange, previous, route, isOnRoute, measure],
  );

  const filters = (
    <>
      <ListDateFilterControl
        {...period}
        apiDateRange={apiDateRange}
        onResetFilters={() => {
          setRoute('all');
          closeAll();
          props.onReset?.();
        }}
      />
      {props.filters?.(menu)}
      <ChoiceFilter
        {...menu('route')}
        label="Маршрут"
        options={ROUTE_OPTIONS}
        selected={route}
        none="all"
        onChange={setRoute}
      />
    </>
  );
  const analysis = (
    <div className={styles.screen}>
      <p className={styles.note}>{words.explanation}</p>
      <p className={styles.selection} data-stale={answer.loading}>
        {`Выборка: ${apiDateRange.dateFrom} — ${apiDateRange.dateTo}, фильтр по ${words.basis}`}
        {route !== 'all' && `, маршрут ${routeKeyLabel(route)}`}. {words.completed}:{' '}
        {known ? stats.completedCount : '—'}
        {stats.skippedIncomplete > 0 && ` · ${words.skipped}: ${stats.skippedIncomplete}`}.
        {prevRange && (
          <>
            {' '}
            Динамика среднего — к периоду <DateWithWeekday value={prevRange.dateFrom} /> –{' '}
            <DateWithWeekday value={prevRange.dateTo} />.
          </>
        )}
      </p>
      {answer.loading ? (
        <Spinner height="small" label={words.loading} />
      ) : answer.error ? (
        <InlineErrorAlert message={answer.error} onRetry={answer.reload} />
      ) : (
        // Another selection begins with its types closed.
        <div key={JSON.stringify([apiDateRange, route, words.basis])} className={styles.cards}>
          <Card title="Сроки по типам">
            <StatsTable
              stats={stats}
              before={before}
              words={words}
              drilldown={(type) => <Drilldown rows={rows} type={type} />}
            />
            <p className={styles.note}>
              Цветная полоса — min…max · Жирная отметка — среднее · Тонкая серая — плановый срок по типу · Клик по
              строке — детальный список · Δ — динамика среднего к прошлому периоду (меньше — лучше)
            </p>
            {stats.completedCount === 0 && <p>{words.empty}</p>}
          </Card>
          <Card title={words.cumulativeTitle}>
            <p className={styles.note}>{words.cumulativeExplanation}</p>
            <CumulativeTable rows={cumulative} countTitle={words.count} />
            <p className={styles.note}>{words.cumulativeLegend.join(' · ')}</p>
          </Card>
        </div>
      )}
    </div>
  );
  if (props.inPage) return props.inPage(filters, analysis);
  return (
    <div className={styles.screen}>
      <div className={styles.filters}>{filters}</div>
      {analysis}
    </div>
  );
}

function onRoute<Row>(
  rows: readonly Row[],
  route: RouteChoice,
  isOnRoute: (row: Row, route: RouteKey) => boolean,
): readonly Row[] {
  return route === 'all' ? rows : rows.filter((row) => isOnRoute(row, route));
}
