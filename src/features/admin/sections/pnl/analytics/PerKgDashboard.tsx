/*
 * Shows income, costs and margin per kilogram for the chosen period as tiles and charts. Two
 * requests run side by side for the same query: the unit economics, on which the whole view
 * depends, and the monthly margins, which feed one extra chart. WholeView takes the combined
 * result and hands it to the render function, which leaves the margin chart out when there are no
 * points.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf } from '@/lib/wire/record';
import { BarChartCard } from '@/ui/charts/BarChartCard';
import { LineChartCard } from '@/ui/charts/LineChartCard';
import { StatTile } from '@/ui/StatTile';
import { acceptedAnswer, pnlGet } from '../../../pnl/pnlClient';
import { readUnitEconomics, type UnitEconomics } from '../../../pnl/pnlModel';
import { formatRubPerKg } from '../pnlFormat';
import { usePnlView } from '../usePnlView';
import styles from './analytics.module.css';
import { costly, departmentCosts, PER_KG, stageCosts } from './costsPerKg';
import { WholeView } from './WholeView';

/**
 * LineChartCard is told these field names as strings, in x and in the key of MARGIN, so a renamed
 * field has to change there too.
 */
interface MonthlyMarginPoint {
  month: string;
  marginPerKg: number;
}

const MARGIN = [
  { key: 'marginPerKg', name: 'Маржа/кг', color: 'var(--q-chart-money)', format: formatRubPerKg },
] as const;

interface PerKgDashboardProps {
  adminToken: string;
}

/** The business per kilogram, in pictures. */
export function PerKgDashboard({ adminToken }: PerKgDashboardProps) {
  const view = usePnlView(async (query) => {
    // Both requests must arrive: if either promise rejects, the load fails as a whole. Only an
    // answer that did arrive but holds no margins is tolerated.
    const [answer, margins] = await Promise.all([
      pnlGet(adminToken, '/api/unit-economics', query),
      pnlGet(adminToken, '/api/charts/monthly-margin', query),
    ]);
    // Only this answer goes through acceptedAnswer. The margins skip it on purpose of the chart
    // alone: without rows they become an empty list, and the tiles still appear.
    const economics = readUnitEconomics(acceptedAnswer(answer));
    // Without economics the result is empty even if margins came, because the render function
    // below reads the economics without a check.
    return economics && { economics, margins: readMargins(margins) };
  });
  return (
    <WholeView
      title="Дашборд «1 кг логистики»"
      note="KPI и графики в пересчёте на 1 кг"
      view={view}
      emptyText="Нет данных о весе. Загрузите продажи с полем веса (кг), чтобы рассчитать метрики на 1 кг."
    >
      {({ economics, margins }) => (
        <>
          <PerKgFigures {...economics} />
          {margins.length > 0 && (
            <LineChartCard
              title="Маржа / кг по месяцам"
              points={margins}
              x="month"
              lines={MARGIN}
              ticks={PER_KG.tick}
            />
          )}
        </>
      )}
    </WholeView>
  );
}

/** A refusal has no rows: it only hides the chart. */
function readMargins(answer: unknown): MonthlyMarginPoint[] {
  // A margin that cannot be read is drawn as 0, so its month keeps a place on the axis.
  return rowsOf(answer, []).map((row) => ({
    month: asText(row.month),
    marginPerKg: readNumber(row.marginPerKg) ?? 0,
  }));
}

function PerKgFigures(economics: UnitEconomics) {
  return (
    <>
      <div className={styles.tiles}>
        <StatTile label="Доход / кг" value={formatRubPerKg(economics.revenuePerKg)} />
        <StatTile label="COGS / кг" value={formatRubPerKg(economics.cogsPerKg)} />
        <StatTile label="EBITDA / кг" value={formatRubPerKg(economics.ebitdaPerKg)} />
        <StatTile label="Маржа / кг" value={formatRubPerKg(economics.marginPerKg)} />
      </div>
      <div className={styles.pair}>
        <BarChartCard
          title="Себестоимость 1 кг по этапам"
          layout="rows"
          bars={costly(stageCosts(economics))}
          {...PER_KG}
        />
        <BarChartCard
          title="Москва vs КГД (COGS/кг)"
          layout="columns"
          bars={costly(departmentCosts(economics))}
          {...PER_KG}
        />
      </div>
    </>
  );
}
