/*
 * Shows the payroll of one chosen month: tiles with the company's figures, then a list of
 * departments. All data, both errors and the callbacks come from useMonthlyPayroll; nothing is
 * kept here. An error of the payroll itself goes to the frame, while one of the shipments is shown
 * among the figures and has its own retry, which leaves the timesheet alone.
 */
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { monthName } from '../dashboardMonths';
import styles from './payroll.module.css';
import {
  IncompleteMonthNote,
  PayrollDepartmentRow,
  PayrollMethodNote,
  PayrollTiles,
  PayrollViewFrame,
} from './payrollParts';
import { useMonthlyPayroll } from './useMonthlyPayroll';

/**
 * Nothing but the position ties a caption to its figure: payroll, sales, paid weight, cost per
 * kilogram, paid, outstanding. The year view's captions follow the same order.
 */
const TILES = ['ФОТ', 'Продажи', 'Платный вес', 'Стоимость на 1 кг', 'Выплаты', 'Остаток'] as const;

interface PayrollMonthViewProps {
  adminToken: string;
}

export function PayrollMonthView({ adminToken }: PayrollMonthViewProps) {
  const payroll = useMonthlyPayroll(adminToken);
  // The period is what the two selects hold; dateRange gives the first and last day printed beside
  // them.
  const { period, dateRange, companySummary, byDepartment } = payroll;
  // The department rows are keyed by name, so byDepartment must hold each name once. When it is
  // empty, a sentence takes the place of the list and the tiles remain.
  return (
    <PayrollViewFrame
      loading={payroll.loading}
      loadingText="Загрузка аналитики табеля..."
      error={payroll.error}
      onRetry={payroll.reload}
      choices={
        <>
          <MonthYearSelect
            {...period}
            years={payroll.yearOptions}
            labels={['Месяц ФОТ', 'Год ФОТ']}
            onChange={payroll.setPeriod}
          />
          <p>
            Расчетный период: <DateWithWeekday value={dateRange.dateFrom} /> –{' '}
            <DateWithWeekday value={dateRange.dateTo} />
          </p>
        </>
      }
    >
      {payroll.isIncompleteMonth && <IncompleteMonthNote month={monthName(period.month)} />}
      {payroll.shipmentsError && (
        <InlineErrorAlert
          message={payroll.shipmentsError}
          onRetry={payroll.reloadShipments}
          busy={payroll.shipmentsLoading}
        />
      )}
      <PayrollTiles
        labels={TILES}
        totalCost={companySummary.totalMoney}
        totalPaid={companySummary.totalPaid}
        totalOutstanding={companySummary.totalOutstanding}
        sales={payroll.sales}
        paidWeight={payroll.paidWeight}
        costPerKg={payroll.costPerKg}
      />
      <h3 className={styles.heading}>По подразделениям</h3>
      {byDepartment.length > 0 ? (
        <ul className={`q-card ${styles.departments}`}>
          {byDepartment.map((line) => (
            <PayrollDepartmentRow key={line.department} {...line} />
          ))}
        </ul>
      ) : (
        <p className={styles.empty}>Нет данных по подразделениям за выбранный период.</p>
      )}
      <PayrollMethodNote />
    </PayrollViewFrame>
  );
}
