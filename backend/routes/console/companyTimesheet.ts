/*
 * Gives a super admin one month of the staff's timesheet: the employees paid in it with their
 * rates, their entries and shift overrides, and the payouts summed for each person.
 */
import { Hono } from 'hono';
import { asText } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import type { Sample } from '../../sample/sample';

/** Everybody's month, with the rates that it is paid at. */
export default function companyTimesheetRoutes({ staff }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.post('/admin-company-timesheet', async (c) => {
    requireSuperAdmin(c);
    const month = asText((await readBody(c)).month);
    // Accepts only a full year and a month from 01 to 12, so 2026-13 or 2026-3 is refused before
    // the staff store is asked.
    if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(month)) throw new ApiError(400, 'Укажите месяц');
    const { entries, shiftRateOverrides, payouts } = staff.month(month);
    const payoutsByEmployee: Record<number, number> = {};
    for (const { employeeId, amount } of payouts) {
      // Several payouts add up: 5000 and 3000 give 8000. An employee without payouts has no key
      // here.
      payoutsByEmployee[employeeId] = (payoutsByEmployee[employeeId] ?? 0) + amount;
    }
    // Copies named fields only, so nothing else from the staff record reaches the reply.
    const employees = staff.paidIn(month).map((employee) => ({
      id: employee.id,
      login: employee.login,
      fullName: employee.full_name,
      department: employee.department,
      accrualType: employee.accrual_type,
      accrualRate: employee.accrual_rate,
    }));
    return c.json({ employees, entries, shiftRateOverrides, payoutsByEmployee });
  });

  return routes;
}
