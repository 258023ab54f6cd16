import { useMemo } from 'react';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { monthLabel } from '../dashboardMonths';
import styles from './payroll.module.css';
import { formatCostPerKg, formatRoubles } from './payrollParts';
import type { DepartmentYearRow } from './payrollYear';

interface DepartmentMatrixProps {
  rows: readonly DepartmentYearRow[];
  months: readonly number[];
  incompleteMonth: number | null;
}

export function DepartmentMatrix({ rows, months, incompleteMonth }: DepartmentMatrixProps) {
  const columns = useMemo(
    (): Column<DepartmentYearRow>[] => [
      { key: 'department', title: 'Подразделение', width: 11, cell: ({ department }) => <b>{department}</b> },
      ...months.map((month) => monthColumn(month, month === incompleteMonth)),
      {
        key: 'total',
        title: 'Итого',
        width: 7,
        figures: true,
        cell: ({ yearTotalCost }) => <b>{formatRoubles(yearTotalCost)}</b>,
      },
    ],
    [months, incompleteMonth],
  );
  return (
    <DataTable
      label="По подразделениям и месяцам"
      columns={columns}
      rows={rows}
      keyOf={departmentOf}
      box="80vh"
      narrow="columns"
    />
  );
}

const departmentOf = ({ department }: DepartmentYearRow): string => department;

function monthColumn(month: number, isIncomplete: boolean): Column<DepartmentYearRow> {
  const label = monthLabel(month);
  return {
    key: String(month),
    title: isIncomplete ? `${label}*` : label,
    ...(isIncomplete && { hint: 'Частичный месяц', head: <span className={styles.partial}>{label}*</span> }),
    width: 6.25,
    figures: true,
    cell: ({ months }) => {
      const line = months.get(month);
      if (!line) return <span className={styles.none}>—</span>;
      return (
        <>
          {formatRoubles(line.totalCost)}
          <small className={styles.perKg}>{formatCostPerKg(line.costPerKg)}</small>
        </>
      );
    },
  };
}
