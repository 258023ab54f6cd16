/*
 * Checks how free text about staff is read and what the rates come to. The tables pair a text as
 * it may be stored or typed with the value expected from it, including the fallbacks for empty and
 * unknown input. The last group follows a department text from the editor's list back to the
 * stored form.
 */
import { describe, expect, test } from 'vitest';
import { parseAccrualType } from './accrualRules';
import {
  departmentOptions,
  employeeCooperationLabel,
  joinEmployeeDepartments,
  normalizeCooperationType,
  splitEmployeeDepartments,
} from './employee';
import { estimateMonthlyAccrual, parseTimesheetHoursText, shiftCostForRate } from './staffRules';

// The cases cover upper case, outer spaces, both alphabets and a name after the type; the last two
// fall through to staff.
test.each([
  ['self-employed', 'self_employed', 'Самозанятость'],
  [' Самозанятый ', 'self_employed', 'Самозанятость'],
  ['IP', 'ip', 'ИП'],
  ['ИП Белов', 'ip', 'ИП'],
  ['', 'staff', 'Штатный сотрудник'],
  ['по договору', 'staff', 'Штатный сотрудник'],
])('somebody who works as "%s" is %s', (text, type, label) => {
  expect(normalizeCooperationType(text)).toBe(type);
  expect(employeeCooperationLabel(text)).toBe(label);
});

// The last text names both a month and shifts: the month wins because it is looked for first.
test.each([
  ['', 'hour'],
  ['почасовая', 'hour'],
  [' Смена', 'shift'],
  ['per shift', 'shift'],
  ['monthly', 'month'],
  ['за месяц, по сменам', 'month'],
])('a rate for "%s" is one for the %s', (text, type) => {
  expect(parseAccrualType(text)).toBe(type);
});

// An hourly 5 gives 5 × 21 × 8 = 840 and a shift rate of 10.5 gives 10.5 × 21 = 220.5, while a
// monthly rate is already the sum. A negative or unreadable rate counts as 0.
test.each([
  ['5', 'hour', 840],
  ['10,5', 'shift', 220.5],
  ['94500', 'month', 94_500],
  ['-5', 'hour', 0],
  ['', 'shift', 0],
  ['пять', 'month', 0],
] as const)('a rate of "%s" per %s comes to %d in a month', (rate, type, amount) => {
  expect(estimateMonthlyAccrual(rate, type)).toBe(amount);
});

test('a day of a monthly rate costs its share, any other rate is a day', () => {
  // 210 / 21 working days = 10. The empty type further down is read as hourly, and its rate is not
  // divided.
  expect(shiftCostForRate(210, 'месяц')).toBe(10);
  expect(shiftCostForRate(300, 'shift')).toBe(300);
  expect(shiftCostForRate(300, '')).toBe(300);
});

// "7:30" is 7 + 30 / 60. Hours may pass 24, as only their two digits are checked, but 75 minutes
// match no clock time, and what cannot be read counts as 0.
test.each([
  ['7:30', 7.5],
  [' 7,5 ', 7.5],
  ['25:00', 25],
  ['8:75', 0],
  ['Я', 0],
  ['', 0],
])('a cell with "%s" holds %d hours', (text, hours) => {
  expect(parseTimesheetHoursText(text)).toBe(hours);
});

describe('departments', () => {
  test('the usual ones are offered while none are loaded, and what somebody has already always', () => {
    const usual = ['Отдел продаж', 'Склад Калининград', 'Склад Москва', 'Управляющая компания'];
    // The defaults come back sorted, not in the order in which they are declared.
    expect(departmentOptions([])).toEqual(usual);
    // The name in both lists appears once, and the empty one is dropped.
    expect(departmentOptions(['Магистраль', 'Дирекция'], ['Магистраль', 'Архив', ''])).toEqual([
      'Архив',
      'Дирекция',
      'Магистраль',
    ]);
  });

  test('the text of a head is a list, the primary department first', () => {
    // The trailing comma leaves an empty piece, which must not become a department.
    const { list, primary } = splitEmployeeDepartments({ department: 'Склад Москва, Отдел продаж,' }, []);
    expect([list, primary]).toEqual([['Склад Москва', 'Отдел продаж'], 'Склад Москва']);
    // The new primary moves to the front and is not repeated.
    expect(joinEmployeeDepartments('department_head', 'Отдел продаж', list, '')).toBe('Отдел продаж, Склад Москва');
    expect(joinEmployeeDepartments('employee', 'Отдел продаж', list, 'Архив, Склад')).toBe('Архив, Склад');
    // Without a stored text the first loaded name is taken, and without loaded names the first
    // default.
    expect(splitEmployeeDepartments({ department: '' }, ['Дирекция']).primary).toBe('Дирекция');
    expect(splitEmployeeDepartments({ department: '' }, []).department).toBe('Склад Москва');
  });
});
