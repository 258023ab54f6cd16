/*
 * Draws the pieces from which the payroll dashboards are put together: a frame for loading and
 * errors, a row of total tiles, a line per department and two notes. Nothing here loads or adds up
 * figures; they come in through props and pass through the formatters on their way to the screen.
 * A figure that may be null goes through a formatter that accepts null, so that unknown and zero
 * stay apart.
 */
import type { ReactNode } from 'react';
import { formatWhole, wholeOrDash } from '@/lib/format/numbers';
import { AppBadge, type BadgeTone } from '@/ui/AppBadge';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { StatTile } from '@/ui/StatTile';
import { Hint } from '../../../controls/Hint';
import { SteadyHeight } from '../../../controls/SteadyHeight';
import styles from './payroll.module.css';
import type { DepartmentPayroll } from './payrollMath';
import type { PayrollYearSummary } from './payrollYear';

/**
 * Null is what a figure has when it could not be loaded, so callers pass it on as it is and need
 * no fallback to 0.
 */
export const formatRoubles = (roubles: number | null): string => wholeOrDash(roubles, '₽');
export const formatKilograms = (kilograms: number | null): string => wholeOrDash(kilograms, 'кг');
/**
 * Always two decimals, so 17.5 reads "17.50 ₽/кг". The non-breaking space keeps the unit on the
 * line of its number.
 */
export const formatCostPerKg = (roubles: number | null): string =>
  roubles === null ? '—' : `${roubles.toFixed(2)}\u00a0₽/кг`;

interface PayrollViewFrameProps {
  loading: boolean;
  loadingText: string;
  error: string | null;
  onRetry: () => void;
  /** What period is shown. */
  choices: ReactNode;
  children: ReactNode;
}

/** A view of the payroll, or in its place that it loads or why it did not. */
export function PayrollViewFrame(props: PayrollViewFrameProps) {
  const { loading, loadingText, error, onRetry, choices, children } = props;
  // Checked before loading, so an error replaces the whole view, the choices included, until a
  // retry clears it.
  if (error) return <InlineErrorAlert message={error} onRetry={onRetry} />;
  return (
    <SteadyHeight loading={loading}>
      <div className={styles.view} aria-busy={loading}>
        {/* Covered, not taken away: whoever goes through the years by key keeps the focus. */}
        <div className={styles.choices} data-covered={loading || undefined}>
          {choices}
        </div>
        {loading ? (
          <div className={styles.cover}>
            <Spinner height="small" label={loadingText} />
          </div>
        ) : (
          children
        )}
      </div>
    </SteadyHeight>
  );
}

interface PayrollTilesProps extends Omit<PayrollYearSummary, 'completedMonthCount'> {
  /**
   * Read by position: the order must match the tiles below. All six are plain strings, so the
   * compiler would not notice two of them swapped.
   */
  labels: readonly [payroll: string, sales: string, weight: string, perKg: string, paid: string, outstanding: string];
}

export function PayrollTiles({ labels, ...figures }: PayrollTilesProps) {
  return (
    <div className={styles.tiles}>
      <StatTile label={labels[0]} value={formatRoubles(figures.totalCost)} />
      <StatTile label={labels[1]} value={formatRoubles(figures.sales)} accent="info" />
      <StatTile label={labels[2]} value={formatKilograms(figures.paidWeight)} accent="info" />
      <StatTile label={labels[3]} value={formatCostPerKg(figures.costPerKg)} accent="info" />
      <StatTile label={labels[4]} value={formatRoubles(figures.totalPaid)} accent="success" />
      <StatTile label={labels[5]} value={formatRoubles(figures.totalOutstanding)} accent="warning" />
    </div>
  );
}

/**
 * The share is expected in percent already: 12.34 is shown as "12.3%".
 */
export function PayrollDepartmentRow(line: DepartmentPayroll) {
  // To a tenth of an hour: 161.27 becomes 161.3, while 160 stays "160" without a trailing ".0".
  const hours = Math.round(line.totalHours * 10) / 10;
  return (
    <li className={styles.department}>
      <b>{line.department}</b>
      <AmountPill label="ФОТ" amount={line.totalCost} />
      <AmountPill label="Выплаты" amount={line.totalPaid} tone="success" />
      <AmountPill label="Остаток" amount={line.totalOutstanding} tone="warning" />
      <p>
        Сотрудников: {line.employeeCount} · Часы: {hours} · Смены: {line.totalShifts} · Доля: {line.share.toFixed(1)}% ·
        1 кг: {formatCostPerKg(line.costPerKg)}
      </p>
    </li>
  );
}

interface AmountPillProps {
  label: string;
  amount: number;
  tone?: BadgeTone;
}

function AmountPill({ label, amount, tone }: AmountPillProps) {
  return (
    <AppBadge tone={tone} className={styles.pill}>
      <span>{label}</span>
      {formatWhole(amount, '₽')}
    </AppBadge>
  );
}

/**
 * By the formula told here the departments' rates add up to the company's: 2000 and 500 roubles
 * over 100 kg give 20 and 5, together 25.
 */
export function PayrollMethodNote() {
  return (
    <Hint>
      ФОТ — по месяцу табеля. Продажи и платный вес — по дате выдачи (DateVr). Продажи = сумма Sum по перевозкам, кроме
      статуса «Получена информация». ₽/кг подразделения = ФОТ подразделения ÷ платный вес компании за месяц.
    </Hint>
  );
}

export function IncompleteMonthNote({ month }: { month: string }) {
  return (
    <p className="q-warning">
      {month} — месяц ещё не завершён; в графиках и итогах KPI не учитывается, в таблице показаны частичные данные.
    </p>
  );
}
