/*
 * Checks the pure rules by which a typed employee becomes a record, without rendering or requests.
 * The first test carries one draft through a chain of changes, so its steps depend on their order.
 * The others cover the reading of rates and the merge with values that a colleague has stored
 * meanwhile.
 */
import { expect, test } from 'vitest';
import { readEmployee } from '../../staff/employee';
import { BLANK_EMPLOYEE, type EmployeeDraft } from '../../staff/useEmployeeDirectory';
import {
  canSaveEmployee,
  changeRole,
  chooseDepartment,
  draftOfEmployee,
  employeeToSave,
  recordOfDraft,
  tickDepartment,
} from './employeeDraft';

const draft = (fields: Partial<EmployeeDraft>): EmployeeDraft => ({ ...BLANK_EMPLOYEE, ...fields });

test('a head keeps the order of ticking, and another primary department when that one goes', () => {
  let head = draft({ department: 'Склад' });
  // Merges into `head` before joining the departments, so the next line's helper call already
  // receives the changed draft.
  const change = (changes: Partial<EmployeeDraft>) => {
    head = { ...head, ...changes };
    return recordOfDraft(head).department;
  };
  expect(change(changeRole('department_head', head))).toBe('Склад');
  expect(change(tickDepartment('Продажи', head))).toBe('Склад, Продажи');
  expect(change(tickDepartment('Архив', head))).toBe('Склад, Продажи, Архив');
  expect(change({ primaryDepartment: 'Архив' })).toBe('Архив, Склад, Продажи');
  // "Склад" is not primary here, so "Архив" keeps its place; the next step removes the primary
  // itself, and the first one left, "Продажи", takes over.
  expect(change(tickDepartment('Склад', head))).toBe('Архив, Продажи');
  expect(change(tickDepartment('Архив', head))).toBe('Продажи');
  expect(change(changeRole('employee', head))).toBe('Продажи');
  // Replaces the former ticks. Otherwise the return to head would bring back "Продажи".
  change(chooseDepartment('Дирекция'));
  expect(change(changeRole('department_head', head))).toBe('Дирекция');
  change(tickDepartment('Дирекция', head));
  expect(canSaveEmployee(head)).toBe(false);
});

// The last two rows give 0 although they cannot be saved: `recordOfDraft` turns an unreadable rate
// into 0, so `canSaveEmployee` has to be asked first.
test.each([
  ['', true, 0],
  ['1 250,50', true, 1250.5],
  ['-5', false, 0],
  ['5 тысяч', false, 0],
])('a rate typed as "%s" can be saved: %s', (accrualRate, canSave, rate) => {
  const typed = draft({ department: 'Склад', accrualRate });
  expect(canSaveEmployee(typed)).toBe(canSave);
  expect(recordOfDraft(typed).accrual_rate).toBe(rate);
});

test("a colleague's rate keeps what it is paid for, and its own day", () => {
  const opened = readEmployee({ id: 7, department: 'Склад', accrual_type: 'hour', accrual_rate: 400 });
  const untouched = { ...draftOfEmployee(opened, []), rateEffectiveFrom: '2026-03-04' };
  const editor = { ...untouched, editingId: 7, untouched, saving: false, position: 'Кладовщик' };
  // A colleague has moved the pay from 400 an hour to 3400 a shift, while only the position was
  // edited here. Type and rate must both come from the stored side, and no date is sent with them.
  const present = { ...opened, accrual_type: 'shift', accrual_rate: 3400 };
  expect(employeeToSave(editor, present, [])).toMatchObject({
    record: { position: 'Кладовщик', accrual_type: 'shift', accrual_rate: 3400 },
    rateFrom: '',
    exchangesHours: false,
  });
  const raised = { ...editor, accrualRate: '450' };
  expect(employeeToSave(raised, opened, [])).toMatchObject({
    record: { accrual_type: 'hour', accrual_rate: 450 },
    rateFrom: '2026-03-04',
  });
});
