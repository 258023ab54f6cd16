/*
 * Keeps the directory of employees and the history of their pay, for super administrators only.
 * One path serves both: the query decides whether a request concerns an employee or a single entry
 * of the rate history. Pay is not written to the employee but to dated rates, and staff.asOf
 * combines the two for a given day. Edits therefore carry the day from which they hold, and
 * answers to an edit show the employee as of today in Moscow.
 */
import { Hono } from 'hono';
import { moscowDay } from '@/lib/dates/periods';
import { readStrictAmount } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { DAY } from '../../access';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import type { Sample } from '../../sample/sample';
import type { StoredEmployee, StoredRate } from '../../sample/staff/records';
import { readChoice, refuseMarked } from './pnl/request';

/**
 * A month that does not fit, the empty default included, makes the GET list everyone as of today.
 */
const MONTH = /^\d{4}-\d{2}$/;
const PATH = '/admin-employee-directory';

export default function employeeRoutes({ staff, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  // Worked out on each call, so the day moves on while the routes stay in use.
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
  // Both ids are compared as text, because one from the query is a string while a stored one need
  // not be.
  const ratesOf = (employeeId: unknown) =>
    staff.rates.newestFirst().filter(({ employee_id }) => String(employee_id) === asText(employeeId));
  const presentOf = (id: unknown) => staff.asOf(employeeOf(id), today());
  /** Only other pay than on that day enters the history. */
  const setPay = (employee: StoredEmployee, effective_from: string, pay: Pay) => {
    // Without any history the entry is written even if the pay looks unchanged, so each employee
    // set up here gets a first rate.
    const own = ratesOf(employee.id);
    const { accrual_type, accrual_rate } = staff.asOf(employee, effective_from);
    if (own.length > 0 && accrual_type === pay.accrual_type && accrual_rate === pay.accrual_rate) return;
    // A rate that already starts on that day is overwritten and keeps its id and created_at, so
    // two changes for one day leave one entry, not two.
    const ofThatDay = own.find((rate) => rate.effective_from === effective_from);
    const entry = ofThatDay ?? {
      id: staff.rates.nextId(),
      employee_id: employee.id,
      created_at: clock().toISOString(),
    };
    staff.rates.save({ ...entry, effective_from, ...pay });
  };
  /** What was earned before that day stays with the department of then. */
  const movedTo = (department: string, from: string, employee: StoredEmployee) => ({
    department,
    former_departments: [
      ...employee.former_departments.filter(({ until }) => until <= from),
      { department: staff.asOf(employee, from).department, until: from },
    ],
  });

  routes.get(PATH, (c) => {
    requireSuperAdmin(c);
    const { month = '', rate_history_for: employeeId } = c.req.query();
    if (employeeId !== undefined) {
      // Days are YYYY-MM-DD text, so comparing strings puts them in order of time. The sort works
      // on the copy made by the filter, not on the store's own list.
      const newestFirst = ratesOf(employeeId).sort((one, other) =>
        other.effective_from.localeCompare(one.effective_from),
      );
      return c.json({ rate_history: newestFirst });
    }
    const items = MONTH.test(month)
      ? staff.paidIn(month)
      : staff.employees.oldestFirst().map((one) => staff.asOf(one, today()));
    return c.json({ items });
  });

  routes.post(PATH, async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    // Drawn before the checks because the login is built from it when no email is given.
    const id = staff.employees.nextId();
    const email = asText(body.email);
    const login = email || `employee${id}@quarn.example`;
    if (staff.employees.newestFirst().some((other) => other.login === login)) {
      throw new ApiError(409, 'Сотрудник с таким email уже есть');
    }
    if (!asText(body.full_name)) throw new ApiError(400, 'Укажите ФИО');
    // Read before the employee is saved, so that unusable pay does not leave a record without a
    // rate.
    const pay = readPay(body);
    const employee = { id, login, email, active: true, former_departments: [], ...readAttributes(body) };
    setPay(staff.employees.save(employee), today(), pay);
    return c.json({ ok: true });
  });

  routes.patch(PATH, async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    const { id, rate_history_id: rateId } = c.req.query();
    if (rateId !== undefined) {
      const rate = rateOf(rateId);
      const effective_from = readDay(body.effective_from);
      // The entry's own id is left out, otherwise saving a new rate under an unchanged date would
      // be refused.
      if (ratesOf(rate.employee_id).some((other) => other.id !== rate.id && other.effective_from === effective_from)) {
        throw new ApiError(409, 'С этой даты уже действует другая ставка');
      }
      staff.rates.save({ ...rate, effective_from, accrual_rate: readRate(body) });
      return c.json(presentOf(rate.employee_id));
    }
    const employee = employeeOf(id);
    // A boolean active means switching the employee on or off, and the rest of the body is then
    // ignored.
    if (typeof body.active === 'boolean') {
      staff.employees.save({ ...employee, active: body.active });
    } else {
      const { department, ...attributes } = readAttributes(body);
      const from = readDay(body.accrual_rate_effective_from);
      // Attributes, day and pay have all been read by the time setPay runs, so input refused by
      // those readers changes neither rates nor employee.
      setPay(employee, from, readPay(body));
      const isMoved = department !== presentOf(id).department;
      // Without a move the department stays as stored, since it was taken out of the attributes.
      // With a move on the 10th, a former department that ended on the 5th stays, one ending on
      // the 20th is dropped, and the department held on the 10th is closed with that day.
      staff.employees.save({ ...employee, ...attributes, ...(isMoved && movedTo(department, from, employee)) });
    }
    return c.json(presentOf(id));
  });

  routes.delete(PATH, (c) => {
    requireSuperAdmin(c);
    const { id, rate_history_id: rateId } = c.req.query();
    if (rateId !== undefined) {
      // Read before the removal, because the answer still needs to know whose rate it was.
      const { employee_id } = rateOf(rateId);
      staff.rates.remove(rateId);
      return c.json(presentOf(employee_id));
    }
    staff.employees.remove(employeeOf(id).id);
    // The rates are kept apart from the employee and have to be removed as well, or they would
    // stay behind under an id that no longer exists.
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
    employee_role: readChoice(body.employee_role, ['employee', 'department_head'], 'Неизвестная роль'),
  };
}

type Pay = Pick<StoredRate, 'accrual_type' | 'accrual_rate'>;

function readPay(body: WireRecord): Pay {
  const accrual_type = readChoice(body.accrual_type, ['hour', 'shift', 'month'], 'Неизвестный тип начисления');
  return { accrual_type, accrual_rate: readRate(body) };
}

function readRate({ accrual_rate }: WireRecord): number {
  // Compared with null and not by truthiness, so a rate of 0 is accepted.
  const rate = readStrictAmount(accrual_rate);
  if (rate === null) throw new ApiError(400, 'Ставка — число от 0');
  return rate;
}

function readDay(value: unknown): string {
  const day = asText(value);
  if (!DAY.test(day)) throw new ApiError(400, 'Укажите дату: YYYY-MM-DD');
  return day;
}
