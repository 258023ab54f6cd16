/*
 * Lists what the day codes mean and, beneath, a line of totals for each department and one for the
 * company. The sums arrive finished in the props: nothing is added up here, so the company's line
 * shows what the caller passed.
 */
import { ruNumber } from '@/lib/format/numbers';
import styles from './timesheet.module.css';
import type { DepartmentSheet } from './timesheetGroups';
import type { TimesheetTotals } from './timesheetMath';

/**
 * Written by hand, apart from TIMESHEET_DAY_CODES, so a change of codes has to be repeated here.
 * Each text is also its own React key and must stay distinct.
 */
const LEGEND = [
  'Я - Явка',
  'ПР - прогул',
  'Б - Болезнь',
  'В - Выходной',
  'ОГ - Отгул',
  'ОТ - отпуск',
  'УВ - Уволен',
  'Смена: нажмите и удерживайте для выбора статуса',
] as const;

interface TimesheetLegendAndTotalsProps {
  /** Of everybody whom the search finds, whichever department is shown. */
  sheets: readonly DepartmentSheet[];
  company: TimesheetTotals;
}

export function TimesheetLegendAndTotals({ sheets, company }: TimesheetLegendAndTotalsProps) {
  return (
    <>
      <ul className={styles.legend}>
        {LEGEND.map((text) => (
          <li key={text}>{text}</li>
        ))}
      </ul>
      <div className={styles.totals}>
        {sheets.map(({ department, totals }) => (
          <TotalsLine key={department} title={`Итого по подразделению: ${department} · `} totals={totals} />
        ))}
        <TotalsLine title="Итого по компании: " totals={company} />
      </div>
    </>
  );
}

function TotalsLine({ title, totals }: { title: string; totals: TimesheetTotals }) {
  return (
    <section className={`q-card ${styles.totalsLine}`}>
      <h3>
        {title}
        {ruNumber(totals.totalShifts, 0)} смен · {ruNumber(totals.totalHours, 2)} ч
      </h3>
      <dl>
        <Amount label="Начислено" value={totals.totalMoney} />
        <Amount label="Выплачено" value={totals.totalPaid} tone="paid" />
        <Amount label="Остаток" value={totals.totalOutstanding} tone="owed" />
      </dl>
    </section>
  );
}

/**
 * Without a tone React leaves the data-tone attribute out, and the amount keeps its plain look.
 */
function Amount({ label, value, tone }: { label: string; value: number; tone?: 'paid' | 'owed' }) {
  return (
    <div>
      <dt>{label}</dt>
      <dd data-tone={tone}>{ruNumber(value, 2)} ₽</dd>
    </div>
  );
}
