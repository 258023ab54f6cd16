import { useCallback, useEffectEvent, useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { getCurrentMonthYm } from '@/lib/dates/periods';
import type { EndSession, ReportError } from '../../sectionTypes';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { useTimesheetData } from './useTimesheetData';
import { useTimesheetView } from './useTimesheetView';

export interface TimesheetOptions {
  adminToken: string;
  isSuperAdmin: boolean;
  onLogout: EndSession;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
}

export type Timesheet = ReturnType<typeof useTimesheet>;

/** One month of the timesheet: the staff as it was then, its hours and its pay. */
export function useTimesheet({ employeeDir, ...options }: TimesheetOptions) {
  const [timesheetMonth, setTimesheetMonth] = useState(getCurrentMonthYm);
  const data = useTimesheetData({ ...options, timesheetMonth, reloadStaff: employeeDir.reload });
  const { items, loading, error, fetch } = employeeDir;
  const view = useTimesheetView({ ...data, employees: items, timesheetMonth });

  // All sections share one list of the staff. Until this month's has been asked for, it is another one's.
  const [staffMonth, setStaffMonth] = useState('');
  // A renewed session is no reason to take the tables from somebody who is typing.
  const loadStaff = useEffectEvent(fetch);
  useAsyncEffect(
    async (isCurrent) => {
      if (!timesheetMonth) return;
      await loadStaff(timesheetMonth);
      if (isCurrent()) setStaffMonth(timesheetMonth);
    },
    [timesheetMonth],
  );
  const { fetchTimesheetEntries } = data;
  const reloadStaff = useCallback(() => fetch(timesheetMonth), [fetch, timesheetMonth]);

  return {
    ...data,
    ...view,
    timesheetMonth,
    setTimesheetMonth,
    isStaffLoading: loading || (timesheetMonth !== '' && staffMonth !== timesheetMonth),
    staffError: error,
    reloadStaff,
    refresh: () => {
      options.onError(null);
      void reloadStaff();
      void fetchTimesheetEntries();
    },
  };
}
