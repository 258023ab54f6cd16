/*
 * Shows the payroll of a chosen year: tiles, charts by month and a table of departments by month.
 * Everything comes from useYearlyPayroll, and an unfinished month is named both beside the year
 * and in a note of its own. Charts and table appear only when they have data.
 */
import { NativeSelect } from '@mantine/core';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { monthName } from '../dashboardMonths';
import { DepartmentMatrix } from './DepartmentMatrix';
import { PayrollCharts } from './PayrollCharts';
import styles from './payroll.module.css';
import {
  formatKilograms,
  formatRoubles,
  IncompleteMonthNote,
  PayrollMethodNote,
  PayrollTiles,
  PayrollViewFrame,
} from './payrollParts';
import { useYearlyPayroll } from './useYearlyPayroll';

/**
 * Matched to the figures by position, in the same order as in the month view. The no-break space
 * keeps "1 кг" on one line.
 */
const TILES = [
  'ФОТ (заверш. мес.)',
  'Продажи (заверш. мес.)',
  'Платный вес',
  'Средняя стоимость на 1\u00a0кг',
  'Выплаты за год',
  'Остаток за год',
] as const;

interface PayrollYearViewProps {
  adminToken: string;
}

export function PayrollYearView({ adminToken }: PayrollYearViewProps) {
  const payroll = useYearlyPayroll(adminToken);
  const { year, incompleteMonth, yearSummary, chartData, departmentMatrix, shipmentsError } = payroll;
  // The summary beside the year and the note both depend on this name, so they appear and vanish
  // together.
  const partial = incompleteMonth === null ? '' : monthName(incompleteMonth);
  // The summary beside the year is left out during a load, but the select is still handed over.
  // Both errors share one reload here: asking again for the shipments loads the year again, unlike
  // in the month view. The tiles take yearSummary by spreading, so its field names must be those
  // PayrollTiles expects.
  return (
    <PayrollViewFrame
      loading={payroll.loading}
      loadingText="Загрузка годовой аналитики ФОТ..."
      error={payroll.error}
      onRetry={payroll.reload}
      choices={
        <>
          <NativeSelect
            aria-label="Год ФОТ"
            data={payroll.yearOptions.map(String)}
            value={String(year)}
            onChange={(event) => payroll.setYear(Number(event.currentTarget.value))}
          />
          {!payroll.loading && (
            <p>
              {yearSummary.completedMonthCount} заверш. мес.{partial && ` · ${partial} — частичный`} · продажи{' '}
              {formatRoubles(yearSummary.sales)} · платный вес {formatKilograms(yearSummary.paidWeight)}
            </p>
          )}
        </>
      }
    >
      {partial && <IncompleteMonthNote month={partial} />}
      {shipmentsError && (
        <InlineErrorAlert message={shipmentsError} onRetry={payroll.reload} busy={payroll.reloading} />
      )}
      <PayrollTiles labels={TILES} {...yearSummary} />
      {chartData.length > 0 && <PayrollCharts points={chartData} />}
      <h3 className={styles.heading}>По подразделениям и месяцам</h3>
      {departmentMatrix.length > 0 ? (
        <DepartmentMatrix rows={departmentMatrix} months={payroll.monthsInYear} incompleteMonth={incompleteMonth} />
      ) : (
        <p className={styles.empty}>Нет данных по подразделениям за выбранный год.</p>
      )}
      <PayrollMethodNote />
    </PayrollViewFrame>
  );
}
