import { Hono } from 'hono';
import { moscowDay } from '@/lib/dates/periods';
import { readStrictAmount } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { DAY } from '../../access';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import type { Sample } from '../../sample/sample';
import { lastDayOf } from '../../sample/staff';
import type { StoredEmployee } from '../../sample/staff/records';
import { readChoice, refuseMarked } from './pnl/request';

const MONTH = /^\d{4}-\d{2}$/;
const PATH = '/admin-employee-directory';

export default function employeeRoutes({ staff, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  const today = () => moscowDay(clock());
  const employeeOf = (id: unknown): StoredEmployee => {
    const employee = staff.employees.find(id);
    if (!employee) throw new ApiError(404, 'Сотрудник не найден');
    return employee;
  };
  const rateOf = (id: unknown) => {
    const rate = staff.rates.find(id);
    if (!rate) throw new ApiError(404, 'Запись истории не найдена');
    return rate;
  };
  const ratesOf = (employeeId: unknown) =>
    staff.rates.newestFirst().filter(({ employee_id }) => String(employee_id) === asText(employeeId));
  /** Only a rate that is another one on that day enters the history. */
  const setRate = (employee_id: number, effective_from: string, accrual_rate: number) => {
    const own = ratesOf(employee_id);
    if (own.length > 0 && staff.rateOn(employee_id, effective_from) === accrual_rate) return;
    const ofThatDay = own.find((rate) => rate.effective_from === effective_from);
    const rate = ofThatDay ?? { id: staff.rates.nextId(), employee_id, created_at: clock().toISOString() };
    staff.rates.save({ ...rate, effective_from, accrual_rate });
  };

  routes.get(PATH, (c) => {
    requireSuperAdmin(c);
    const { month = '', rate_history_for: employeeId } = c.req.query();
    if (employeeId !== undefined) {
      const newestFirst = ratesOf(employeeId).sort((one, other) =>
        other.effective_from.localeCompare(one.effective_from),
      );
      return c.json({ rate_history: newestFirst });
    }
    const day = MONTH.test(month) ? lastDayOf(month) : today();
    const employees = staff.employees.oldestFirst();
    return c.json({
      items: employees.map((employee) => ({ ...employee, accrual_rate: staff.rateOn(employee.id, day) })),
    });
  });

  routes.post(PATH, async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    const id = staff.employees.nextId();
    const email = asText(body.email);
    const login = email || `employee${id}@quarn.example`;
    if (staff.employees.newestFirst().some((other) => other.login === login)) {
      throw new ApiError(409, 'Сотрудник с таким email уже есть');
    }
    if (!asText(body.full_name)) throw new ApiError(400, 'Укажите ФИО');
    staff.employees.save({ id, login, email, active: true, ...readAttributes(body) });
    setRate(id, today(), readRate(body));
    return c.json({ ok: true });
  });

  routes.patch(PATH, async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    const { id, rate_history_id: rateId } = c.req.query();
    if (rateId !== undefined) {
      const rate = rateOf(rateId);
      const effective_from = readDay(body.effective_from);
      if (ratesOf(rate.employee_id).some((other) => other.id !== rate.id && other.effective_from === effective_from)) {
        throw new ApiError(409, 'С этой даты уже действует другая ставка');
      }
      staff.rates.save({ ...rate, effective_from, accrual_rate: readRate(body) });
      return c.json({ accrual_rate: staff.rateOn(rate.employee_id, today()) });
    }
    const employee = employeeOf(id);
    if (typeof body.active === 'boolean') {
      staff.employees.save({ ...employee, active: body.active });
    } else {
      const changed = { ...employee, ...readAttributes(body) };
      setRate(employee.id, readDay(body.accrual_rate_effective_from), readRate(body));
      staff.employees.save(changed);
    }
    return c.json({ accrual_rate: staff.rateOn(employee.id, today()) });
  });

  routes.delete(PATH, (c) => {
    requireSuperAdmin(c);
    const { id, rate_history_id: rateId } = c.req.query();
    if (rateId !== undefined) {
      const { employee_id } = rateOf(rateId);
      staff.rates.remove(rateId);
      return c.json({ accrual_rate: staff.rateOn(employee_id, today()) });
    }
    staff.employees.remove(employeeOf(id).id);
    for (const rate of ratesOf(id)) staff.rates.remove(rate.id);
    return c.json({ ok: true });
  });

  return routes;
}

function readAttributes(body: WireRecord) {
  const [full_name, department, position] = [body.full_name, body.department, body.position].map(asText);
  refuseMarked(full_name, position);
  if (!department) throw new ApiError(400, 'Укажите подразделение');
  return {
    full_name: full_name ?? '',
    department,
    position: position ?? '',
    cooperation_type: readChoice(
      body.cooperation_type,
      ['self_employed', 'ip', 'staff'],
      'Неизвестный тип сотрудничества',
    ),
    accrual_type: readChoice(body.accrual_type, ['hour', 'shift', 'month'], 'Неизвестный тип начисления'),
    employee_role: readChoice(body.employee_role, ['employee', 'department_head'], 'Неизвестная роль'),
  };
}

function readRate({ accrual_rate }: WireRecord): number {
  const rate = readStrictAmount(accrual_rate);
  if (rate === null) throw new ApiError(400, 'Ставка — число от 0');
  return rate;
}

function readDay(value: unknown): string {
  const day = asText(value);
  if (!DAY.test(day)) throw new ApiError(400, 'Укажите дату: YYYY-MM-DD');
  return day;
}
