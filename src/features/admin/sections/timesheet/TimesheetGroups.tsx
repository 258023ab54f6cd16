/*
 * Lays out a table for each visible department, with one set of press handlers and one code picker
 * around them all, and the legend with totals beneath. Cells and presses both change days through
 * the same changeDay. The tables are memoized, so their props are kept identical between renders
 * where possible, and payouts go just to a department with an open row.
 */
import { useCallback, useMemo } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { ShiftMarkPicker } from './ShiftMarkPicker';
import { TimesheetDepartmentTable } from './TimesheetDepartmentTable';
import { TimesheetLegendAndTotals } from './TimesheetLegendAndTotals';
import { timesheetColumns } from './timesheetColumns';
import type { DepartmentSheet } from './timesheetGroups';
import type { TimesheetTotals } from './timesheetMath';
import { useDayPresses } from './useDayPresses';
import { useTablesTogether } from './useTablesTogether';
import type { Timesheet } from './useTimesheet';

interface TimesheetGroupsProps {
  ts: Timesheet;
  /**
   * Totals and presses work on sheets, tables on visibleSheets.
   */
  sheets: readonly DepartmentSheet[];
  visibleSheets: readonly DepartmentSheet[];
  company: TimesheetTotals;
}

/** The tables of the departments, and what all of them come to. */
export function TimesheetGroups({ ts, sheets, visibleSheets, company }: TimesheetGroupsProps) {
  const { timesheetDays: days, changeDay, payouts, setTimesheetExpandedEmployeeId: setExpanded } = ts;
  const isNarrow = useIsMobile();
  // A fresh array on every render would redraw all the memoized tables.
  const columns = useMemo(() => timesheetColumns({ days, isNarrow, changeDay }), [days, isNarrow, changeDay]);
  // The updater form keeps the open id out of the dependencies. With 7 open, toggling 7 gives null
  // and toggling 9 gives 9.
  const toggleEmployee = useCallback((id: number) => setExpanded((open) => (open === id ? null : id)), [setExpanded]);
  const { handlers, adminShiftPicker, chooseInPicker, closePicker } = useDayPresses({ sheets, changeDay });
  const together = useTablesTogether(days, visibleSheets);
  return (
    <>
      <div {...handlers} {...together}>
        {visibleSheets.map((sheet) => (
          <TimesheetDepartmentTable
            key={sheet.department}
            sheet={sheet}
            columns={columns}
            isNarrow={isNarrow}
            onToggleEmployee={toggleEmployee}
            payouts={sheet.rows.some(({ isOpen }) => isOpen) ? payouts : null}
          />
        ))}
        {adminShiftPicker && (
          <ShiftMarkPicker picker={adminShiftPicker} onChoose={chooseInPicker} onClose={closePicker} />
        )}
      </div>
      <TimesheetLegendAndTotals sheets={sheets} company={company} />
    </>
  );
}
