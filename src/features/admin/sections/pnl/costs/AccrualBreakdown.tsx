/*
 * Shows whose shifts a salary cost pays for: a row for each employee with a count and a sum, and
 * the shifts of the chosen one inside it. The accruals arrive as one flat list, which is grouped
 * by name for the outer table and filtered by name for the inner one. The caller holds which
 * employee is open and changes it through chooseEmployee, so nothing of that is kept here.
 */
import { getDateInfo } from '@/lib/dates/format';
import { sortBy } from '@/lib/lists/sorting';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { useScrollBox } from '@/ui/useScrollBox';
import { formatRubPnl } from '../pnlFormat';
import styles from './costs.module.css';
import type { TimesheetAccrual } from './costsApi';
import type { OpenCosts } from './useOpenCosts';

/**
 * The name alone tells employees apart: it is the key of the sums, of the row and of the open
 * employee, and the filter for the days.
 */
interface EmployeeAccruals {
  name: string;
  count: number;
  amount: number;
}

/** Whoever earned most comes first. */
function sumByEmployee(accruals: readonly TimesheetAccrual[]): EmployeeAccruals[] {
  const sums = new Map<string, EmployeeAccruals>();
  for (const { employeeName: name, amount } of accruals) {
    // A name met for the first time starts from zeros; accruals of 1000 and 500 under one name end
    // as count 2 and amount 1500.
    const sum = sums.get(name) ?? { name, count: 0, amount: 0 };
    sums.set(name, { name, count: sum.count + 1, amount: sum.amount + amount });
  }
  return sortBy([...sums.values()], ({ amount }) => amount, 'desc');
}

/**
 * Serves as both cell and row key, so the name held in employee finds its row.
 */
const nameOf = ({ name }: EmployeeAccruals) => name;

const EMPLOYEE_COLUMNS: readonly Column<EmployeeAccruals>[] = [
  { key: 'name', title: 'Сотрудник', width: 16, cell: nameOf },
  { key: 'count', title: 'Начислений', width: 7, figures: true, cell: ({ count }) => count },
  { key: 'amount', title: 'Сумма', width: 8, figures: true, cell: ({ amount }) => formatRubPnl(amount) },
];

/**
 * An empty valueText shows as a dash.
 */
const DAY_COLUMNS: readonly Column<TimesheetAccrual>[] = [
  { key: 'day', title: 'Дата', width: 8, cell: ({ workDate }) => getDateInfo(workDate).text },
  { key: 'mark', title: 'Табель', width: 6, cell: ({ valueText }) => valueText || '—' },
  { key: 'amount', title: 'Сумма', width: 8, figures: true, cell: ({ amount }) => formatRubPnl(amount) },
];

type AccrualBreakdownProps = Pick<OpenCosts, 'accruals' | 'employee' | 'chooseEmployee'>;

/** Whose work a salary row pays, and the days of the chosen employee. */
export function AccrualBreakdown({ accruals: load, employee, chooseEmployee }: AccrualBreakdownProps) {
  const { data, loading, error, reload } = load;
  const accruals = data ?? [];
  // Hooks must run in the same order on each render, so this comes before the early return,
  // although the box isn't used there.
  const box = useScrollBox<HTMLDivElement>('Начисления');
  // Loading, a failure without data and a truly empty list all arrive here; ListStateView gets
  // what it needs to tell them apart.
  if (accruals.length === 0) {
    return (
      <ListStateView
        loading={loading}
        loadingText="Загрузка начислений..."
        error={error}
        emptyText="Нет начислений"
        onRetry={reload}
      />
    );
  }
  // The set of open keys holds at most one name, and none while employee is null. The total is
  // added up from the raw accruals, the same ones the rows are summed from.
  return (
    <div {...box} className={styles.accruals}>
      <DataTable
        label="Начисления по сотрудникам"
        columns={EMPLOYEE_COLUMNS}
        rows={sumByEmployee(accruals)}
        keyOf={nameOf}
        narrow="columns"
        opening={{
          openKeys: new Set(employee === null ? [] : [employee]),
          toggle: chooseEmployee,
          content: ({ name }) => <CountedDays name={name} accruals={accruals} />,
        }}
      />
      <p className={styles.sum}>
        Итого: {formatRubPnl(accruals.reduce((sum, { amount }) => sum + amount, 0))} ({accruals.length} начислений)
      </p>
    </div>
  );
}

function CountedDays({ name, accruals }: { name: string; accruals: readonly TimesheetAccrual[] }) {
  // Sorted by workDate itself, not by the text shown for it. The filter makes a new list, so the
  // loaded accruals keep their order.
  const days = sortBy(
    accruals.filter(({ employeeName }) => employeeName === name),
    ({ workDate }) => workDate,
  );
  return (
    <>
      <h4>Учитываемые смены ({name}):</h4>
      <DataTable
        label="Учитываемые смены"
        columns={DAY_COLUMNS}
        rows={days}
        // A day may be paid twice.
        keyOf={uniqueKeys(days, ({ workDate }) => workDate)}
        narrow="columns"
      />
    </>
  );
}
