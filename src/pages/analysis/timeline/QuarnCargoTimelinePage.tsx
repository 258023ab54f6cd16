/*
 * Shows a week's shipments with the time they waited between stages, filtered by route and by kind
 * of delay. Period and filters are state of the page; any change to them makes a new request, as
 * the back end does the selecting. The answer feeds both the summary line and the table. While a
 * request runs, the summary can stay, marked as stale, but the table gives way to a spinner; a
 * failure hides both and offers a retry.
 */
import { useEffect, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import type { RouteKey } from '@/lib/cargo/places';
import { useDateFilter } from '@/lib/filters/dateFilter';
import { useDateFilterRanges } from '@/lib/filters/periodRanges';
import { ROUTE_KEYS, routeKeyLabel } from '@/lib/filters/sharedListFilters';
import { hasCredentials } from '@/lib/lists/listRequest';
import { ChoiceFilter, useOneOpen } from '@/ui/filters/ChoiceFilter';
import { FilterBar } from '@/ui/filters/FilterBar';
import { ListDateFilterControl } from '@/ui/filters/ListDateFilterControl';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { PageBody, PageHead } from '@/ui/PageHead';
import { Spinner } from '@/ui/Spinner';
import { type CargoTimelineReport, fetchCargoTimelineReport, type TimelineDelay } from '../analyticsApi';
import { CargoTimelineTable } from './CargoTimelineTable';
import styles from './QuarnCargoTimelinePage.module.css';

interface QuarnCargoTimelinePageProps {
  auth: AuthRecord;
  /** The shipments of all customers. */
  useServiceRequest: boolean;
  onBack: () => void;
}

/**
 * A key of its own, so the week forced here does not overwrite the period of pages that use the
 * default filter state.
 */
const CARGO_TIMELINE_DATE_FILTER_KEY = 'quarn.cargoTimelineDateFilter';

/** The page begins with one direction. */
const USUAL_ROUTE = 'MSK-KGD';
/**
 * Neither this list nor the next has an entry for "all"; the filters are told separately that this
 * value means no choice.
 */
const ROUTES = ROUTE_KEYS.map((value) => ({ value, label: routeKeyLabel(value) }));
const DELAYS = [
  { value: 'loading', label: 'Опоздание на отгрузке (>24 ч)' },
  { value: 'delivery', label: 'Опоздание на доставке (>24 ч)' },
] as const;
/**
 * Short words for the filter's button, where the options in the menu also state the limit of 24
 * hours.
 */
const DELAY_WORDS: Record<TimelineDelay, string> = {
  all: 'Все',
  loading: 'Опоздание на отгрузке',
  delivery: 'Опоздание на доставке',
};

/** A week of shipments, with the hours that they waited to be loaded and to be delivered. */
export function QuarnCargoTimelinePage({ auth, useServiceRequest, onBack }: QuarnCargoTimelinePageProps) {
  // The stored period may be of another kind, such as a month; the effect below turns it into a
  // week.
  const period = useDateFilter({ storageKey: CARGO_TIMELINE_DATE_FILTER_KEY });
  const { apiDateRange } = useDateFilterRanges(period);
  const [routeFilter, setRouteFilter] = useState<RouteKey | 'all'>(USUAL_ROUTE);
  const [delayFilter, setDelayFilter] = useState<TimelineDelay>('all');
  // Both menus share this state, so opening one closes the other, and a reset can close whichever
  // is open.
  const { menu, closeAll } = useOneOpen<string>();

  const isWeek = period.dateFilter === 'неделя';
  const { setDateFilter } = period;
  // Runs after the first render, so one render may still carry the stored period. Once the filter
  // is a week the condition is false and the effect does not set it again.
  useEffect(() => {
    if (!isWeek) setDateFilter('неделя');
  }, [isWeek, setDateFilter]);

  const { dateFrom, dateTo } = apiDateRange;
  // Until the period is a week, load is null, which keeps the range of a stored month from being
  // requested. The first list names all that the request is built from, so changing the password,
  // a date or a filter asks again. The dates are listed as two texts rather than as the range
  // object, whose identity could change while its dates do not.
  const report = useLatestLoad(
    isWeek && hasCredentials(auth)
      ? () => fetchCargoTimelineReport(auth, { dateFrom, dateTo, routeFilter, delayFilter }, useServiceRequest)
      : null,
    [auth.login, auth.password, useServiceRequest, dateFrom, dateTo, routeFilter, delayFilter],
    [auth.login, useServiceRequest],
  );
  // Data from an earlier request may still be there after a failure; dropping it keeps old counts
  // from appearing beside the error.
  const shown = report.error ? null : report.data;
  const rows = shown?.rows ?? [];
  // Compares with the starting values, where the route is MSK-KGD and not "all". The chosen week
  // plays no part, so picking another week still counts as untouched here.
  const isUntouched = routeFilter === USUAL_ROUTE && delayFilter === 'all';

  // The order of the cases below matters. Loading comes first, so a retry replaces the error with
  // the spinner; the error comes before the empty list, since rows are also empty after a failure
  // and would be told as a period without shipments.
  return (
    <>
      <PageHead title="Таймлайн перевозок" onBack={onBack}>
        <FilterBar>
          <ListDateFilterControl
            {...period}
            apiDateRange={apiDateRange}
            weekOnly
            className={isUntouched ? styles.untouched : undefined}
            onResetFilters={() => {
              setDateFilter('неделя');
              // Null drops the week picked by hand; setting the kind of period alone would leave
              // that choice in place.
              period.setSelectedWeekForFilter(null);
              // A reset returns to the starting direction, not to all routes.
              setRouteFilter(USUAL_ROUTE);
              setDelayFilter('all');
              closeAll();
            }}
          />
          <ChoiceFilter
            {...menu('route')}
            label="Маршрут"
            options={ROUTES}
            selected={routeFilter}
            none="all"
            onChange={setRouteFilter}
          />
          <ChoiceFilter
            {...menu('delay')}
            label="Отбор"
            allLabel="Все перевозки"
            value={DELAY_WORDS[delayFilter]}
            options={DELAYS}
            selected={delayFilter}
            none="all"
            onChange={setDelayFilter}
          />
        </FilterBar>
      </PageHead>
      <PageBody>
        <div className={styles.report}>
          <p className={styles.note}>
            Таймлайн перевозок по статусам: время между этапами в днях и часах. Норматив — 24 ч между «Получена» →
            «Загружена в ТС» и «Прибыла» → «Доставлена». Превышение выделяется красным. Нажмите строку — детальный
            таймлайн.
          </p>
          <p className={styles.summary} data-stale={report.loading}>
            Период: {dateFrom} — {dateTo}
            {shown && <ReportSummary {...shown} />}
          </p>
          {report.loading ? (
            <Spinner height="small" label="Загрузка отчёта…" />
          ) : report.error ? (
            <InlineErrorAlert message={report.error} onRetry={report.reload} />
          ) : rows.length === 0 ? (
            <p>
              За выбранный период нет перевозок с полным таймлайном
              {delayFilter !== 'all' && ' по выбранному отбору опозданий'}.
            </p>
          ) : (
            // Another selection begins with every row closed.
            <CargoTimelineTable key={JSON.stringify([dateFrom, dateTo, routeFilter, delayFilter])} rows={rows} />
          )}
        </div>
      </PageBody>
    </>
  );
}

/**
 * Receives the whole report by spreading and ignores its rows. The two parts are independent:
 * without a summary a notice that the list was cut still appears, and an empty notice adds
 * nothing, not even the separating dot.
 */
function ReportSummary({ summary, truncatedMessage }: CargoTimelineReport) {
  return (
    <>
      {summary && (
        <>
          {` · перевозок с таймлайном: ${summary.withTimeline} · опоздание отгрузки: `}
          <LateCount count={summary.loadingOverdue} /> · опоздание доставки:{' '}
          <LateCount count={summary.deliveryOverdue} />
        </>
      )}
      {truncatedMessage && ` · ${truncatedMessage}`}
    </>
  );
}

/**
 * Zero is printed plainly, so the highlight appears only when something is late.
 */
function LateCount({ count }: { count: number }) {
  return <b className={count > 0 ? styles.late : undefined}>{count}</b>;
}
