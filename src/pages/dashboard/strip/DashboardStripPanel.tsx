/*
 * Draws the headline total of the chosen period, its trend and a breakdown by the chosen tab.
 * Everything comes from `page`, and choices of metric, tab and percent mode go back through its
 * setters, so the only local state is which tab last took the focus by arrow key. `figures`
 * decides how much is shown: a dash, dimmed former numbers, or current ones with a trend. The row
 * list is keyed by `stripTab`, so another tab mounts a fresh list instead of reusing the old one.
 */
import { useState } from 'react';
import type { StripTab } from '../charts/chartData';
import { formatMetricTotal } from '../charts/chartMetrics';
import { MetricToolbar } from '../charts/MetricToolbar';
import { HalfPeriodTrend, PeriodTrend } from '../charts/Trends';
import text from '../dashboardText.module.css';
import { FailedLoad } from '../FailedLoad';
import type { DashboardPageState } from '../useDashboardPage';
import { ComparePeriodButton, PeriodText } from './ComparePeriodButton';
import styles from './DashboardStripPanel.module.css';
import { StripDiagramRows } from './StripDiagramRows';
import { StripDynamicsByDateChart } from './StripDynamicsByDateChart';

const TABS: { value: StripTab; label: string }[] = [
  { value: 'type', label: 'Тип' },
  { value: 'sender', label: 'Отправитель' },
  { value: 'receiver', label: 'Получатель' },
];
/**
 * Used in service mode only. The shared entries come first, so their order is the same in both
 * modes.
 */
const SERVICE_TABS: typeof TABS = [...TABS, { value: 'customer', label: 'Заказчик' }];

/** The period in one figure, how it moved, and who or what it is made of. */
export function DashboardStripPanel({ page }: { page: DashboardPageState }) {
  // `useServiceRequest` switches three things together: the button for the comparison period, the
  // trend (against the previous period, or between halves of this one), and the extra customer
  // tab.
  const { figures, chartType, stripTab, useServiceRequest, stripLineChartData } = page;
  // `counting` is enough here, because the strip has its numbers before the deferred cards below
  // it do.
  const isKnown = figures === 'ready' || figures === 'counting';
  // With `former` this is true while `isKnown` is false: the old total and rows stay, marked
  // stale, and the trend is hidden. With `loading` or `failed` both are false, which leaves a dash
  // and an empty tab panel.
  const hasFigures = isKnown || figures === 'former';
  return (
    <section className={text.panel} aria-label="Итог периода">
      <div className={text.head}>
        <div className={text.desc}>
          <PeriodText {...page.apiDateRange} />
          {useServiceRequest && <ComparePeriodButton page={page} />}
        </div>
        <MetricToolbar label="Показатель" piecesName="Шт" metric={chartType} onChange={page.setChartType} />
      </div>
      {page.prevPeriodError && (
        <FailedLoad
          error={page.prevPeriodError}
          hasFigures={page.periodToPeriodTrend !== null}
          onRetry={page.reloadPrevPeriod}
        />
      )}
      <p className={styles.total} data-stale={!isKnown}>
        {page.period.dateFilter === 'неделя' && <span>За неделю:</span>}
        <b>{hasFigures ? formatMetricTotal(chartType, page.stripTotal) : '—'}</b>
        {isKnown &&
          (useServiceRequest ? (
            <PeriodTrend metric={chartType} trend={page.periodToPeriodTrend} loading={page.prevPeriodLoading} />
          ) : (
            <HalfPeriodTrend direction={page.stripTrend} days={page.chartData.length} />
          ))}
      </p>
      <StripTabs tabs={useServiceRequest ? SERVICE_TABS : TABS} chosen={stripTab} onChoose={page.setStripTab} />
      <div
        role="tabpanel"
        id="dashboard-strip"
        aria-labelledby={`dashboard-strip-${stripTab}`}
        className={styles.parts}
        data-stale={!isKnown}
      >
        {hasFigures && (
          <StripDiagramRows
            key={stripTab}
            rows={page.stripRows}
            chartType={chartType}
            wideNames={stripTab !== 'type'}
            stripShowAsPercent={page.stripShowAsPercent}
            setStripShowAsPercent={page.setStripShowAsPercent}
          />
        )}
        {hasFigures && stripLineChartData && <StripDynamicsByDateChart data={stripLineChartData} />}
      </div>
    </section>
  );
}

interface StripTabsProps {
  /**
   * Values must differ from one another, since they serve as React keys and as the end of each
   * button's element id.
   */
  tabs: typeof TABS;
  chosen: StripTab;
  onChoose: (tab: StripTab) => void;
}

function StripTabs({ tabs, chosen, onChoose }: StripTabsProps) {
  // Arrows move the focus, a press chooses.
  const [focused, setFocused] = useState<StripTab | null>(null);
  // Exactly this tab gets `tabIndex` 0, the rest -1, so Tab stops once in the row. A focused value
  // that is no longer among `tabs`, such as `customer` after service mode ends, gives way to the
  // chosen one.
  const stop = tabs.some(({ value }) => value === focused) ? focused : chosen;
  return (
    <div
      role="tablist"
      aria-label="Разбивка"
      className={styles.tabs}
      onKeyDown={(event) => {
        // Keys other than the two arrows find nothing in this table, and the handler leaves them
        // to the browser.
        const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
        if (!step) return;
        const place = tabs.findIndex(({ value }) => value === stop);
        // Adding the length before the remainder keeps the index from going negative. With three
        // tabs, left from place 0 gives (0 - 1 + 3) % 3 = 2, and right from place 2 gives (2 + 1 +
        // 3) % 3 = 0.
        const next = tabs[(place + step + tabs.length) % tabs.length];
        if (!next) return;
        setFocused(next.value);
        document.getElementById(`dashboard-strip-${next.value}`)?.focus();
      }}
      onBlur={() => setFocused(null)}
    >
      {tabs.map(({ value, label }) => (
        <button
          key={value}
          id={`dashboard-strip-${value}`}
          type="button"
          role="tab"
          className={styles.tab}
          aria-selected={value === chosen}
          aria-controls="dashboard-strip"
          tabIndex={value === stop ? 0 : -1}
          onClick={() => onChoose(value)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
