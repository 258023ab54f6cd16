import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../adminRequest';
import { acceptedAnswer, pnlGet } from '../pnl/pnlClient';
import { type Employee, readEmployee } from './employee';

/** From a day on, an employee has this rate. */
export interface RateHistoryEntry {
  id: number;
  /** "YYYY-MM-DD" */
  effective_from: string;
  accrual_rate: number;
  created_at: string;
}

/** What is sent of an employee; the back end gives id and login. */
export type EmployeeChanges = Partial<Omit<Employee, 'id' | 'login'>> & {
  email?: string;
  /** From which day the rate holds. */
  accrual_rate_effective_from?: string;
};

const PATH = '/api/admin-employee-directory';

/** With a month ("YYYY-MM") the staff and their rates as they were then. */
export async function fetchEmployeeDirectory(token: string, month = ''): Promise<Employee[]> {
  const wanted = month.trim();
  const answer = await adminRequest(token, PATH, {
    query: { month: /^\d{4}-\d{2}$/.test(wanted) ? wanted : undefined },
    failure: 'Ошибка загрузки справочника сотрудников',
  });
  return rowsOf(answer).map(readEmployee);
}

export async function fetchEmployeeRateHistory(token: string, employeeId: number): Promise<RateHistoryEntry[]> {
  const answer = await adminRequest(token, PATH, {
    query: { rate_history_for: employeeId },
    failure: 'Ошибка загрузки истории ставки',
  });
  return rowsOf(answer, ['rate_history'])
    .map((row) => ({
      id: readNumber(row.id) ?? 0,
      effective_from: asText(row.effective_from).slice(0, 10),
      accrual_rate: readNumber(row.accrual_rate) ?? 0,
      created_at: asText(row.created_at),
    }))
    .filter(({ id }) => id > 0);
}

export async function createDirectoryEmployee(token: string, employee: EmployeeChanges): Promise<void> {
  await adminRequest(token, PATH, { json: employee, failure: 'Ошибка сохранения атрибутов сотрудника' });
}

/** Gives what holds of the employee today. */
export async function updateDirectoryEmployee(token: string, id: number, changes: EmployeeChanges) {
  const request = { method: 'PATCH', query: { id }, json: changes, failure: 'Ошибка обновления' };
  return readPresentTerms(await adminRequest(token, PATH, request));
}

export async function deleteDirectoryEmployee(token: string, id: number): Promise<void> {
  await adminRequest(token, PATH, { method: 'DELETE', query: { id }, failure: 'Ошибка удаления' });
}

/** Gives the same as `updateDirectoryEmployee`. */
export async function updateRateHistoryEntry(
  token: string,
  entryId: number,
  changes: Pick<RateHistoryEntry, 'accrual_rate' | 'effective_from'>,
) {
  const query = { rate_history_id: entryId };
  return readPresentTerms(
    await adminRequest(token, PATH, { method: 'PATCH', query, json: changes, failure: 'Ошибка сохранения' }),
  );
}

/** Gives the same as `updateDirectoryEmployee`. */
export async function deleteRateHistoryEntry(token: string, entryId: number, employeeId: number) {
  const query = { rate_history_id: entryId, employee_id: employeeId };
  return readPresentTerms(await adminRequest(token, PATH, { method: 'DELETE', query, failure: 'Ошибка удаления' }));
}

/** What holds today, as far as the answer tells it: a change may be for a later day. */
export type PresentTerms = Partial<Pick<Employee, 'accrual_rate' | 'accrual_type' | 'department'>>;

function readPresentTerms({ accrual_rate, accrual_type, department }: WireRecord): PresentTerms {
  return {
    ...(typeof accrual_rate === 'number' && { accrual_rate }),
    ...(typeof accrual_type === 'string' && { accrual_type }),
    ...(typeof department === 'string' && { department }),
  };
}

/** The departments that somebody can work in. */
export async function fetchSubdivisionNames(token: string): Promise<string[]> {
  return rowsOf(acceptedAnswer(await pnlGet(token, '/api/subdivisions')), [])
    .map(({ name }) => asText(name))
    .filter(Boolean);
}
