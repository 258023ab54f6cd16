import { expect, test } from 'vitest';
import { BLANK_EMPLOYEE, type EmployeeDraft } from '../../staff/useEmployeeDirectory';
import { canSaveEmployee, changeRole, chooseDepartment, recordOfDraft, tickDepartment } from './employeeDraft';

const draft = (fields: Partial<EmployeeDraft>): EmployeeDraft => ({ ...BLANK_EMPLOYEE, ...fields });

test('a head keeps the order of ticking, and another primary department when that one goes', () => {
  let head = draft({ department: 'Склад' });
  const change = (changes: Partial<EmployeeDraft>) => {
    head = { ...head, ...changes };
    return recordOfDraft(head).department;
  };
  expect(change(changeRole('department_head', head))).toBe('Склад');
  expect(change(tickDepartment('Продажи', head))).toBe('Склад, Продажи');
  expect(change(tickDepartment('Архив', head))).toBe('Склад, Продажи, Архив');
  expect(change({ primaryDepartment: 'Архив' })).toBe('Архив, Склад, Продажи');
  expect(change(tickDepartment('Склад', head))).toBe('Архив, Продажи');
  expect(change(tickDepartment('Архив', head))).toBe('Продажи');
  expect(change(changeRole('employee', head))).toBe('Продажи');
  change(chooseDepartment('Дирекция'));
  expect(change(changeRole('department_head', head))).toBe('Дирекция');
  change(tickDepartment('Дирекция', head));
  expect(canSaveEmployee(head)).toBe(false);
});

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
