import { Hono } from 'hono';
import { asText } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import type { Sample } from '../../sample/sample';
import { lastDayOf } from '../../sample/staff';

/** Everybody's month, with the rates that it is paid at. */
export default function companyTimesheetRoutes({ staff }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.post('/admin-company-timesheet', async (c) => {
    requireSuperAdmin(c);
    const month = asText((await readBody(c)).month);
    if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(month)) throw new ApiError(400, 'Укажите месяц');
    const { entries, shiftRateOverrides, payouts } = staff.month(month);
    const payoutsByEmployee: Record<number, number> = {};
    for (const { employeeId, amount } of payouts) {
      payoutsByEmployee[employeeId] = (payoutsByEmployee[employeeId] ?? 0) + amount;
    }
    const lastDay = lastDayOf(month);
    const employees = staff.employees
      .newestFirst()
      .reverse()
      .map(({ id, login, full_name, department, accrual_type }) => ({
        id,
        login,
        fullName: full_name,
        department,
        accrualType: accrual_type,
        accrualRate: staff.rateOn(id, lastDay),
      }));
    return c.json({ employees, entries, shiftRateOverrides, payoutsByEmployee });
  });

  return routes;
}
