/*
 * Shows the main figures of a period as tiles with charts below. Three answers are fetched
 * together and read separately, so that a refusal of one still leaves what the others brought.
 * fetchDashboard returns the readable parts and the first refusal text; the view draws each part
 * it has and puts the error above them.
 */
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { StatTile } from '@/ui/StatTile';
import { type PnlParams, pnlGet } from '../../../pnl/pnlClient';
import { type PnlTotals, readPnlReport, readUnitEconomics, type UnitEconomics } from '../../../pnl/pnlModel';
import { PnlViewFrame } from '../PnlViewFrame';
import { formatKg, formatRubPnl } from '../pnlFormat';
import { usePnlView } from '../usePnlView';
import styles from './analytics.module.css';
import { PnlDashboardCharts } from './PnlDashboardCharts';
import { readPnlCharts } from './pnlCharts';

interface PnlDashboardProps {
  adminToken: string;
}

/** The figures of a period at a glance, and what they are made of. */
export function PnlDashboard({ adminToken }: PnlDashboardProps) {
  const view = usePnlView((query) => fetchDashboard(adminToken, query));
  const { data, loading, reload } = view;
  // A failed load goes before a refusal inside the data. While a new load runs the refusal is left
  // out, since it belongs to the former answer.
  const error = view.error ?? (loading ? null : data?.refusal);
  // The tiles depend on the totals: if '/api/pnl' is refused they are all absent, even when the
  // economics came. If only the economics are missing, the tiles stay and the last two, weight and
  // cost per kilogram, show dashes.
  return (
    <PnlViewFrame title="Dashboard" note="Ключевые показатели и графики" view={view}>
      {error && <InlineErrorAlert message={error} onRetry={reload} retryText="Повторить" />}
      {/* Until the first answer dashes keep the place of the figures. */}
      {(data?.totals || (loading && !data)) && (
        <DashboardTiles totals={data?.totals ?? null} economics={data?.economics ?? null} />
      )}
      {data?.charts && <PnlDashboardCharts {...data.charts} />}
    </PnlViewFrame>
  );
}

/** A refused answer leaves the others on the screen; one that does not come at all takes everything with it. */
async function fetchDashboard(adminToken: string, query: PnlParams) {
  // The order of the paths matters: the answers are unpacked by position below as report,
  // economics and charts.
  const answers = await Promise.all(
    ['/api/pnl', '/api/unit-economics', '/api/charts'].map((path) => pnlGet(adminToken, path, query)),
  );
  const refusals = answers.map((answer) => errorTextFromBody(answer, ''));
  // Example: if only the second answer is refused with the text X, refusals is ['', X, ''] and the
  // economics become null, while the report and the charts are read as usual. With several
  // refusals only the first in path order is reported.
  const [report, economics, charts] = answers.map((answer, place) => (refusals[place] ? null : answer));
  return {
    totals: readPnlReport(report)?.pnl ?? null,
    economics: readUnitEconomics(economics),
    charts: readPnlCharts(charts),
    refusal: refusals.find((text) => text !== ''),
  };
}

interface DashboardTilesProps {
  totals: PnlTotals | null;
  economics: UnitEconomics | null;
}

function DashboardTiles({ totals, economics }: DashboardTilesProps) {
  // ebitdaPercent is excluded by type because it is no amount of money and has its own format.
  // Missing totals give a dash, so they are not mistaken for a zero amount.
  const roubles = (key: Exclude<keyof PnlTotals, 'ebitdaPercent'>) => (totals ? formatRubPnl(totals[key]) : '—');
  return (
    <div className={styles.tiles} data-wide="6">
      <StatTile label="Выручка" value={roubles('revenue')} />
      <StatTile label="COGS" value={roubles('cogs')} />
      <StatTile label="Валовая прибыль" value={roubles('grossProfit')} />
      <StatTile label="EBITDA" value={roubles('ebitda')} />
      <StatTile label="EBITDA %" value={totals ? percentText(totals.ebitdaPercent) : '—'} />
      <StatTile label="CAPEX" value={roubles('capex')} />
      <StatTile label="EBITDA – CAPEX" value={roubles('netAfterCapex')} />
      <StatTile label="Платный вес за период" value={economics ? formatKg(economics.paidWeightKg) : '—'} />
      <StatTile label="Себестоимость 1 кг" value={economics ? formatRubPnl(economics.cogsPerKg) : '—'} />
    </div>
  );
}

/**
 * Null gives '0%', unlike missing totals, for which the tile shows a dash. A number keeps one
 * decimal: 12.34 becomes '12.3%' and 0 becomes '0.0%'.
 */
const percentText = (percent: number | null): string => (percent === null ? '0%' : `${percent.toFixed(1)}%`);
