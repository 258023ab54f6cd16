/*
 * Loads a month of the timesheet and sends each change to it through one path; the HTTP method and
 * the fields of the body tell the back end what is meant. A loaded answer goes through
 * `readTimesheetMonth`, so callers get the parsed month. The writing calls end in `send`, which
 * hands back nothing of the answer: whoever needs the new state has to load the month again.
 */
import { adminRequest } from '../../adminRequest';
import { type DayEdit, type EmployeePayout, readTimesheetMonth, type TimesheetMonth } from './timesheetMonth';

const PATH = '/api/admin-timesheet';

/** "YYYY-MM" */
export async function fetchTimesheetMonth(token: string, month: string): Promise<TimesheetMonth> {
  return readTimesheetMonth(
    await adminRequest(token, PATH, {
      query: { month },
      failure: 'Ошибка загрузки табеля',
      noStore: true,
    }),
  );
}

/** Stores one value of a day: its code or hours, its mark for the next payout, or what its shift costs. */
export async function saveTimesheetDay(token: string, { employeeId, date, change }: DayEdit): Promise<void> {
  // The month is cut from the date, "2026-03-05" gives "2026-03", so the two can't disagree.
  const day = { month: date.slice(0, 7), employeeId, date };
  switch (change.kind) {
    case 'value':
      return send(token, 'PUT', { ...day, value: change.value }, 'Ошибка сохранения табеля');
    case 'marked':
      return send(token, 'PATCH', { ...day, paid: change.marked }, 'Ошибка сохранения');
    case 'shiftCost':
      // A cost of null goes out as an empty string and 0 as "0": a shift that costs nothing
      // differs from one without a cost of its own.
      return send(
        token,
        'PATCH',
        { ...day, shiftRate: change.cost === null ? '' : String(change.cost) },
        'Ошибка сохранения',
      );
  }
}

/** Pays the days of the month that are marked. */
export function createTimesheetPayout(token: string, month: string, employeeId: number): Promise<void> {
  return send(token, 'POST', { month, employeeId }, 'Ошибка проведения выплаты');
}

export interface PayoutChange {
  month: string;
  employeeId: number;
  payoutId: EmployeePayout['id'];
  payoutDate: string;
  amount: number;
}

export function updateTimesheetPayout(token: string, change: PayoutChange): Promise<void> {
  return send(token, 'PATCH', change, 'Ошибка сохранения');
}

export function deleteTimesheetPayout(
  token: string,
  payout: Pick<PayoutChange, 'month' | 'employeeId' | 'payoutId'>,
): Promise<void> {
  return send(token, 'DELETE', payout, 'Ошибка удаления выплаты');
}

async function send(token: string, method: string, json: object, failure: string): Promise<void> {
  await adminRequest(token, PATH, { method, json, failure });
}
