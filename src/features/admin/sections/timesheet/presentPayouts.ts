import { toHundredths } from '@/lib/format/rounding';
import { editsToSave, readPresent } from '../../mergeEdits';
import { fetchEmployeeDirectory } from '../../staff/staffApi';
import { fetchTimesheetMonth, type PayoutChange } from './timesheetApi';
import type { TimesheetRow } from './timesheetGroups';
import { computeEmployeeTimesheetStats, type EmployeeTimesheetStats } from './timesheetMath';
import { BLANK_MONTH, buildMonthDays, type EmployeePayout } from './timesheetMonth';

// The back end pays what is marked, at the rate that holds: others may have changed both since the page loaded them.

const WORDINGS = { payoutDate: 'Дата выплаты', amount: 'Сумма' };

const dueText = ({ markedDates, totalMoneyToPay }: EmployeeTimesheetStats): string =>
  `${markedDates.join()}: ${toHundredths(totalMoneyToPay)}`;

/** Whether a payout would pay just the days and the sum that stand beside its button. */
export async function isStillDue(token: string, month: string, { employee, stats }: TimesheetRow): Promise<boolean> {
  const [records, staff] = await readPresent(() =>
    Promise.all([fetchTimesheetMonth(token, month), fetchEmployeeDirectory(token, month)]),
  );
  const present = staff.find(({ id }) => id === employee.id);
  if (!present) return false;
  const own = records.get(employee.id) ?? BLANK_MONTH;
  return dueText(computeEmployeeTimesheetStats(present, own, buildMonthDays(month))) === dueText(stats);
}

/** The typed date and sum on top of the payout as it is now. Null when a colleague's values shall stay. */
export async function payoutToSave(
  token: string,
  typed: PayoutChange,
  opened: EmployeePayout,
): Promise<PayoutChange | null> {
  const records = await readPresent(() => fetchTimesheetMonth(token, typed.month));
  const present = records.get(typed.employeeId)?.payouts.find(({ id }) => id === typed.payoutId);
  const changeOf = ({ payoutDate, amount }: EmployeePayout): PayoutChange => ({ ...typed, payoutDate, amount });
  return editsToSave({
    opened: changeOf(opened),
    mine: typed,
    present: present && changeOf(present),
    wordings: WORDINGS,
  });
}
