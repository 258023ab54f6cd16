/*
 * Draws a table with a row for each department, a column for each month passed in and a last
 * column for the year's total. The columns are built from the months, and each month's cell looks
 * its figures up in the row's own map, so a row may lack a month. Widths depend on the screen and
 * on how many months there are.
 */
import { useMemo } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { monthLabel } from '../dashboardMonths';
import styles from './payroll.module.css';
import { formatCostPerKg, formatRoubles } from './payrollParts';
import type { DepartmentYearRow } from './payrollYear';

interface DepartmentMatrixProps {
  rows: readonly DepartmentYearRow[];
  months: readonly number[];
  /**
   * The column of this month gets an asterisk and a hint; null matches no month.
   */
  incompleteMonth: number | null;
}

/** In rem. */
const WIDTHS = { wide: { name: 11, month: 6.25, total: 8 }, narrow: { name: 7.25, month: 5, total: 6.75 } } as const;
/** Two months are to fit a phone, whole totals included: they are shorter then. */
const TOTAL_OF_TWO_MONTHS = 5.5;

export function DepartmentMatrix({ rows, months, incompleteMonth }: DepartmentMatrixProps) {
  const isMobile = useIsMobile();
  const widths = WIDTHS[isMobile ? 'narrow' : 'wide'];
  // With two months on a phone this makes 7.25 + 2 × 5 + 5.5 = 22.75 rem, against 24 with the
  // usual narrow total.
  const totalWidth = isMobile && months.length <= 2 ? TOTAL_OF_TWO_MONTHS : widths.total;
  // The memo holds only while months is the same array from one render to the next; widths is one
  // of two constant objects and so doesn't disturb it.
  const columns = useMemo(
    (): Column<DepartmentYearRow>[] => [
      { key: 'department', title: 'Подразделение', width: widths.name, cell: ({ department }) => <b>{department}</b> },
      ...months.map((month) => monthColumn(month, month === incompleteMonth, widths.month)),
      {
        key: 'total',
        title: 'Итого',
        width: totalWidth,
        figures: true,
        cell: ({ yearTotalCost }) => <b>{formatRoubles(yearTotalCost)}</b>,
      },
    ],
    [months, incompleteMonth, widths, totalWidth],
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

/**
 * Names serve as row keys, so each department may occur in the rows only once.
 */
const departmentOf = ({ department }: DepartmentYearRow): string => department;

function monthColumn(month: number, isIncomplete: boolean, width: number): Column<DepartmentYearRow> {
  const label = monthLabel(month);
  return {
    key: String(month),
    title: isIncomplete ? `${label}*` : label,
    ...(isIncomplete && { hint: 'Частичный месяц', head: <span className={styles.partial}>{label}*</span> }),
    width,
    figures: true,
    cell: ({ months }) => {
      const line = months.get(month);
      // A dash means the row has no entry for this month; an entry that cost 0 is still printed as
      // a figure.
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
