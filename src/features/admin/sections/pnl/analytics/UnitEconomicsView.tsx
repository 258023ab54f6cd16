/*
 * Shows what a kilogram of cargo earns and costs in a period: tiles, lists by stage and by
 * department, and a chart of the stages, all fed by one request. WholeView deals with loading,
 * errors and a null answer. The figures are drawn only for a weight above 0, since without one a
 * value per kilogram means nothing.
 */
import { ruNumber } from '@/lib/format/numbers';
import { Card } from '@/ui/Card';
import { BarChartCard } from '@/ui/charts/BarChartCard';
import { StatTile } from '@/ui/StatTile';
import { acceptedAnswer, pnlGet } from '../../../pnl/pnlClient';
import { readUnitEconomics, type UnitEconomics } from '../../../pnl/pnlModel';
import { formatRubPerKg } from '../pnlFormat';
import { usePnlView } from '../usePnlView';
import styles from './analytics.module.css';
import { costly, departmentCosts, PER_KG, stageCosts } from './costsPerKg';
import { FigureLines } from './FigureLines';
import { ViewWarning, WholeView } from './WholeView';

interface UnitEconomicsViewProps {
  adminToken: string;
}

/** What one kilogram brings and costs. */
export function UnitEconomicsView({ adminToken }: UnitEconomicsViewProps) {
  // Unlike in the report, this answer goes through acceptedAnswer, as these figures are the entire
  // view and not an extra.
  const view = usePnlView(async (query) =>
    readUnitEconomics(acceptedAnswer(await pnlGet(adminToken, '/api/unit-economics', query))),
  );
  // False while data is null, so the usual note stands during loading. A loaded weightKg of 0 or
  // less drops the note and puts a warning in place of the figures.
  const isWeightless = view.data !== null && view.data.weightKg <= 0;
  return (
    <WholeView
      title="Юнит-экономика"
      note={isWeightless ? undefined : 'Базовая единица: 1 кг обработанного груза'}
      view={view}
      emptyText="Нет данных для расчёта юнит-экономики. Проверьте загрузку продаж и операций за выбранный период."
    >
      {(economics) =>
        isWeightless ? (
          <ViewWarning>Нет данных о весе. Загрузите файл продаж с полем «Вес (кг)».</ViewWarning>
        ) : (
          <UnitFigures {...economics} />
        )
      }
    </WholeView>
  );
}

function UnitFigures(economics: UnitEconomics) {
  const stages = stageCosts(economics);
  // The list keeps stages at 0 and the chart leaves them out: costs of 4, 0 and 2 give three lines
  // but two bars. With no bar left, the chart card isn't drawn.
  const bars = costly(stages);
  // Wording comes last, because costly has to compare the raw numbers.
  const linesOf = (costs: typeof stages) => costs.map(({ name, value }) => ({ name, value: formatRubPerKg(value) }));
  return (
    <>
      <div className={styles.tiles}>
        <StatTile label="Вес (кг)" value={ruNumber(economics.weightKg, 3)} />
        <StatTile label="Доход / кг" value={formatRubPerKg(economics.revenuePerKg)} />
        <StatTile label="COGS / кг" value={formatRubPerKg(economics.cogsPerKg)} />
        <StatTile label="Маржа / кг" value={formatRubPerKg(economics.marginPerKg)} />
        <StatTile label="EBITDA / кг" value={formatRubPerKg(economics.ebitdaPerKg)} />
      </div>
      <div className={styles.pair}>
        <Card title="Себестоимость 1 кг по этапам">
          <FigureLines lines={linesOf(stages)} />
        </Card>
        <Card title="Себестоимость 1 кг по подразделениям">
          <FigureLines lines={linesOf(departmentCosts(economics))} />
        </Card>
      </div>
      {bars.length > 0 && (
        <BarChartCard title="Себестоимость 1 кг по этапам (график)" layout="rows" bars={bars} {...PER_KG} />
      )}
      <Card title="Полная себестоимость 1 кг (end-to-end)">
        <p className={styles.whole}>{formatRubPerKg(economics.cogsPerKg)}</p>
      </Card>
    </>
  );
}
