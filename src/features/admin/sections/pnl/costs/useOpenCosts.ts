import { useState } from 'react';
import { type Load, useLatestLoad } from '@/lib/async/latest';
import { fetchAccruals, readSalaryRowId, type TimesheetAccrual } from './costsApi';
import type { SavedCost } from './savedCost';

/** What is open below the rows: the accruals of one salary, and the requests of one group. */
export function useOpenCosts(adminToken: string) {
  const [salary, setSalary] = useState<string | null>(null);
  const [group, setGroup] = useState<string | null>(null);
  const [employee, setEmployee] = useState<string | null>(null);
  const accruals: Load<TimesheetAccrual[]> = useLatestLoad(
    salary === null ? null : () => fetchAccruals(adminToken, salary),
    [adminToken, salary],
    [salary],
  );
  return {
    openKeys: new Set([salary, group].filter((key) => key !== null)),
    toggle({ key, kind }: SavedCost) {
      if (kind === 'requestGroup') return setGroup(group === key ? null : key);
      setSalary(salary === key ? null : key);
      if (salary === key) setEmployee(null);
    },
    accruals,
    employee,
    /** Chosen once more, nobody is. */
    chooseEmployee: (name: string) => setEmployee(employee === name ? null : name),
  };
}

export type OpenCosts = ReturnType<typeof useOpenCosts>;

/** Some rows stand for others, and show them when they are pressed. */
export function canOpen({ kind, row }: SavedCost): boolean {
  return kind === 'requestGroup' || (kind === 'salary' && readSalaryRowId(row.id) !== null);
}
