import { Hono } from 'hono';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { moscowDay } from '../../sample/calendar';
import type { Sample } from '../../sample/sample';
import { lastDayOf } from '../../sample/staff';

const MONTH = /^\d{4}-\d{2}$/;

export default function employeeRoutes({ staff, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-employee-directory', (c) => {
    requireSuperAdmin(c);
    const { month = '', rate_history_for: employeeId } = c.req.query();
    if (employeeId !== undefined) {
      const own = staff.rates.newestFirst().filter(({ employee_id }) => String(employee_id) === employeeId);
      const newestFirst = own.sort((one, other) => other.effective_from.localeCompare(one.effective_from));
      return c.json({ rate_history: newestFirst });
    }
    const day = MONTH.test(month) ? lastDayOf(month) : moscowDay(clock());
    const employees = staff.employees.newestFirst().reverse();
    return c.json({
      items: employees.map((employee) => ({ ...employee, accrual_rate: staff.rateOn(employee.id, day) })),
    });
  });

  return routes;
}
