/*
 * Derives the tables on the screen from the staff, the month's records and the choices made here.
 * The search narrows the staff into groups, makeSheets joins these with the records, and the
 * department filter comes last, so the company's totals cover everybody found and not just the
 * chosen department. While the records are null, so are the sheets, the visible groups and the
 * summary.
 */
import { useDeferredValue, useMemo, useState } from 'react';
import type { Employee } from '../../staff/employee';
import { ALL_DEPARTMENTS, createSheetMaker, filterByDepartment, groupEmployeesByDepartment } from './timesheetGroups';
import { computeCompanyTotals } from './timesheetMath';
import { buildMonthDays, type DayEdit, type TimesheetMonth } from './timesheetMonth';

interface TimesheetViewOptions {
  employees: readonly Employee[];
  timesheetMonth: string;
  /** Null until they are known. */
  records: TimesheetMonth | null;
  refusedEdits: readonly DayEdit[];
}

/** Which employees are shown, and what their month comes to. */
export function useTimesheetView({ employees, timesheetMonth, records, refusedEdits }: TimesheetViewOptions) {
  const [timesheetSearch, setTimesheetSearch] = useState('');
  const [timesheetDepartmentFilter, setTimesheetDepartmentFilter] = useState(ALL_DEPARTMENTS);
  const [timesheetExpandedEmployeeId, setTimesheetExpandedEmployeeId] = useState<number | null>(null);
  // The field shows each letter at once; the groups and sheets follow in a less urgent render, so
  // typing does not wait for large tables.
  const search = useDeferredValue(timesheetSearch);

  const timesheetDays = useMemo(() => buildMonthDays(timesheetMonth), [timesheetMonth]);
  const groups = useMemo(() => groupEmployeesByDepartment(employees, search), [employees, search]);
  const timesheetDepartmentOptions = useMemo(() => groups.map(({ department }) => department), [groups]);
  const isGone =
    timesheetDepartmentFilter !== ALL_DEPARTMENTS && !timesheetDepartmentOptions.includes(timesheetDepartmentFilter);
  // Set during the render, so React starts again before showing a filter that matches nothing; the
  // condition is false by then. An empty staff list proves nothing about a department, so the
  // choice is kept.
  if (isGone && employees.length > 0) setTimesheetDepartmentFilter(ALL_DEPARTMENTS);

  // Dates by employee. Two refused edits of one day, say a value and a cost, leave one date in the
  // set.
  const refused = useMemo(() => {
    const byEmployee = new Map<number, Set<string>>();
    for (const { employeeId, date } of refusedEdits) {
      byEmployee.set(employeeId, (byEmployee.get(employeeId) ?? new Set()).add(date));
    }
    return byEmployee;
  }, [refusedEdits]);
  const makeSheets = useMemo(() => createSheetMaker(timesheetDays), [timesheetDays]);
  const sheets = useMemo(
    () => records && makeSheets(groups, { records, refused, openEmployeeId: timesheetExpandedEmployeeId }),
    [makeSheets, groups, records, refused, timesheetExpandedEmployeeId],
  );

  return {
    timesheetSearch,
    setTimesheetSearch,
    timesheetDepartmentFilter,
    setTimesheetDepartmentFilter,
    timesheetDepartmentOptions,
    setTimesheetExpandedEmployeeId,
    timesheetDays,
    /** Of everybody whom the search finds. */
    sheets,
    timesheetVisibleGroups: sheets && filterByDepartment(sheets, timesheetDepartmentFilter),
    timesheetCompanySummary: useMemo(
      () => sheets && computeCompanyTotals(sheets.map(({ totals }) => totals)),
      [sheets],
    ),
  };
}
