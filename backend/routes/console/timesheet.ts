/*
 * Keeps the monthly timesheet: days worked, marks for payment, costs of single shifts, and
 * payouts. Each handler first gets the month's records from monthOf, which also checks rights, and
 * then changes those records in place. A day goes from entered to marked to paid; the POST turns
 * marks into a payout, and from then on openDay refuses to touch the day. Deleting the payout
 * opens its days again.
 */
import { type Context, Hono } from 'hono';
import { moscowDay } from '@/lib/dates/periods';
import { toHundredths } from '@/lib/format/rounding';
import { sumOf } from '@/lib/lists/sumOf';
import { readNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { DAY } from '../../access';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import type { Sample } from '../../sample/sample';
import { dayKey, payoutTax, type StoredPayout, type TimesheetRecords } from '../../sample/staff/records';

/**
 * Months run from 01 to 12, so "2026-13" is refused before any records are asked for.
 */
const MONTH = /^\d{4}-(0[1-9]|1[0-2])$/;

export default function timesheetRoutes({ staff, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  // Handlers write straight into the returned object and do not save it afterwards, so this has to
  // stay the stored object and not become a copy.
  const monthOf = (c: Context<ConsoleEnv>, month: unknown): TimesheetRecords => {
    requireSuperAdmin(c);
    if (!MONTH.test(asText(month))) throw new ApiError(400, 'Укажите месяц: YYYY-MM');
    return staff.month(asText(month));
  };
  const employeeOf = ({ employeeId, month }: WireRecord) => {
    // Looks among the people paid in that month, not in the whole staff, and compares ids as text.
    const employee = staff.paidIn(asText(month)).find(({ id }) => String(id) === asText(employeeId));
    if (!employee) throw new ApiError(404, 'Сотрудник не найден');
    return employee;
  };
  /** The key of a day that may still change. */
  const openDay = (body: WireRecord, { payouts }: TimesheetRecords): string => {
    const { id } = employeeOf(body);
    const date = asText(body.date);
    // The day must lie in the month whose records were fetched: "2026-12-05" fits "2026-12", while
    // "2027-01-05" would otherwise land in the wrong month's records.
    if (!DAY.test(date) || !date.startsWith(asText(body.month))) throw new ApiError(400, 'Укажите день этого месяца');
    // A paid day is frozen, because its payout was worked out from what the day held at that time.
    if (payouts.some(({ employeeId, paidDates }) => employeeId === id && paidDates.includes(date))) {
      throw new ApiError(409, 'Этот день уже оплачен');
    }
    return dayKey(id, date);
  };
  const payoutOf = ({ payoutId }: WireRecord, { payouts }: TimesheetRecords): StoredPayout => {
    const payout = payouts.find(({ id }) => String(id) === asText(payoutId));
    if (!payout) throw new ApiError(404, 'Выплата не найдена');
    return payout;
  };

  routes.get('/admin-timesheet', (c) => {
    const { payouts, ...maps } = monthOf(c, c.req.query('month'));
    const payoutsByEmployee: Record<string, StoredPayout[]> = {};
    for (const payout of payouts) {
      // People without payouts get no key at all, instead of an empty list.
      payoutsByEmployee[payout.employeeId] ??= [];
      payoutsByEmployee[payout.employeeId]?.push(payout);
    }
    return c.json({ ...maps, payoutsByEmployee });
  });

  routes.put('/admin-timesheet', async (c) => {
    const body = await readBody(c);
    const records = monthOf(c, body.month);
    const key = openDay(body, records);
    const value = asText(body.value);
    // Empty text clears the day, so no entry with an empty value is left behind.
    if (value) records.entries[key] = value;
    else delete records.entries[key];
    return c.json({ ok: true });
  });

  routes.patch('/admin-timesheet', async (c) => {
    const body = await readBody(c);
    const records = monthOf(c, body.month);
    // The body tells three changes apart, in this order: a payoutId corrects a payout, a boolean
    // paid sets or removes a mark, and anything else is about the cost of a shift.
    if (body.payoutId !== undefined) {
      const payout = payoutOf(body, records);
      const payoutDate = asText(body.payoutDate);
      const amount = readNumber(body.amount);
      if (!DAY.test(payoutDate) || amount === null || amount < 0)
        throw new ApiError(400, 'Укажите дату и сумму выплаты');
      // Tax follows the kind of cooperation stored with the payout, so a later change to the
      // employee does not alter it. The paid days stay as they were.
      const changed = { ...payout, payoutDate, amount, taxAmount: payoutTax(amount, payout.cooperationType) };
      records.payouts[records.payouts.indexOf(payout)] = changed;
    } else if (typeof body.paid === 'boolean') {
      const key = openDay(body, records);
      if (body.paid) records.paymentMarks[key] = true;
      else delete records.paymentMarks[key];
    } else {
      const key = openDay(body, records);
      const cost = readNumber(body.shiftRate);
      // An unreadable or missing number removes the override; 0 is a number and is kept as a cost
      // of its own.
      if (cost === null) delete records.shiftRateOverrides[key];
      else records.shiftRateOverrides[key] = cost;
    }
    return c.json({ ok: true });
  });

  // Pays all marked days, and takes their marks away.
  routes.post('/admin-timesheet', async (c) => {
    const body = await readBody(c);
    const records = monthOf(c, body.month);
    const employee = employeeOf(body);
    const { id: employeeId, cooperation_type: cooperationType } = employee;
    // An empty date turns dayKey into the prefix shared by this person's days, and the last ten
    // characters of a key are the date. Sorted, the first and last dates give the period of the
    // payout.
    const paidDates = Object.keys(records.paymentMarks)
      .filter((key) => key.startsWith(dayKey(employeeId, '')))
      .map((key) => key.slice(-10))
      .sort();
    const earnedOn = (days: readonly string[]) => toHundredths(sumOf(days, (day) => staff.earnedOn(employee, day)));
    // Each payout rounds what all days so far come to: rounded by themselves, they would leave a kopeck unpaid for good.
    const paidBefore = records.payouts
      .filter((payout) => payout.employeeId === employeeId)
      .flatMap((one) => one.paidDates);
    // For days worth 10.3333 each, the totals 10.33, 20.67 and 31.00 give payouts of 10.33, 10.34
    // and 10.33. The outer rounding removes what subtracting floating-point numbers leaves behind.
    const amount = toHundredths(earnedOn([...paidBefore, ...paidDates]) - earnedOn(paidBefore));
    const [periodFrom, periodTo] = [paidDates[0], paidDates.at(-1)];
    // Refuses when nothing is marked and also when the marked days earn nothing. The marks are
    // still in place then, as they are removed after this check.
    if (!periodFrom || !periodTo || amount <= 0) throw new ApiError(400, 'Нет отмеченных дней к выплате');
    for (const date of paidDates) delete records.paymentMarks[dayKey(employeeId, date)];
    records.payouts.push({
      id: staff.nextPayoutId(),
      employeeId,
      payoutDate: moscowDay(clock()),
      periodFrom,
      periodTo,
      amount,
      taxAmount: payoutTax(amount, cooperationType),
      cooperationType,
      paidDates,
      createdAt: clock().toISOString(),
    });
    return c.json({ ok: true });
  });

  routes.delete('/admin-timesheet', async (c) => {
    const body = await readBody(c);
    const records = monthOf(c, body.month);
    // payoutOf throws for an unknown id before splice runs, so indexOf finds its payout. The days
    // can be changed again, but their marks do not come back.
    records.payouts.splice(records.payouts.indexOf(payoutOf(body, records)), 1);
    return c.json({ ok: true });
  });

  return routes;
}
