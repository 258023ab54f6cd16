import { memo, useMemo } from 'react';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { TimesheetPayoutsRow } from './TimesheetPayoutsRow';
import styles from './timesheet.module.css';
import type { DepartmentSheet, TimesheetRow } from './timesheetGroups';
import type { TimesheetPayouts } from './useTimesheetData';

interface TimesheetDepartmentTableProps {
  sheet: DepartmentSheet;
  columns: readonly Column<TimesheetRow>[];
  isNarrow: boolean;
  onToggleEmployee: (employeeId: number) => void;
  /** Only for the department whose employee is open. */
  payouts: TimesheetPayouts | null;
}

/** Leaves the window room for what stands above, so that a whole table can be seen at once. */
const BOX = 'max(24rem, 100dvh - 15rem)';
/** In pixels: a day holds its code, a mark and a field. */
const ROW_HEIGHT = { wide: 68, narrow: 92 } as const;

const keyOf = ({ employee }: TimesheetRow) => String(employee.id);

/** A department's days. Drawn anew only when something in this department changes. */
export const TimesheetDepartmentTable = memo(function TimesheetDepartmentTable(props: TimesheetDepartmentTableProps) {
  const { sheet, columns, isNarrow, onToggleEmployee, payouts } = props;
  const { department, rows } = sheet;
  const openKeys = useMemo(() => new Set(rows.filter(({ isOpen }) => isOpen).map(keyOf)), [rows]);
  return (
    <section className={styles.department}>
      <h2>Подразделение: {department}</h2>
      <DataTable
        grid
        label={department}
        columns={columns}
        rows={rows}
        keyOf={keyOf}
        box={BOX}
        leastRowHeight={isNarrow ? ROW_HEIGHT.narrow : ROW_HEIGHT.wide}
        narrow="columns"
        opening={{
          openKeys,
          toggle: (key) => onToggleEmployee(Number(key)),
          content: (row) => payouts && <TimesheetPayoutsRow row={row} payouts={payouts} />,
          hint: 'Выплаты сотрудника',
          closeHint: 'Закрыть выплаты',
          byName: true,
        }}
      />
    </section>
  );
});
