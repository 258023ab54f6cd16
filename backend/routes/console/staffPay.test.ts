/*
 * Checks through the HTTP interface that pay follows the history of rates: closed months stay as
 * they were, newcomers have no past, and payouts in parts add up. The helpers find a person by
 * full name, change them by sending the whole record back, and gather what three screens say of
 * one month. Each test works on a backend of its own with a fixed clock.
 */
import { beforeEach, expect, test } from 'vitest';
import type { WireRecord } from '@/lib/wire/record';
import { createBackend } from '../../app';
import { issueConsoleToken } from '../../consoleToken';

/**
 * Month 0 is January, so the clock stands at noon on 3 January 2027: November and December are
 * over, and January has barely begun.
 */
const NOW = new Date(2027, 0, 3, 12);
const [NOVEMBER, DECEMBER, JANUARY] = ['2026-11', '2026-12', '2027-01'];
const STAFF = 'admin-employee-directory';
const TIMESHEET = 'admin-timesheet';

let backend = createBackend({ now: NOW });
// The tests change stored people and payouts; a fresh backend keeps one test from seeing what
// another has left.
beforeEach(() => {
  backend = createBackend({ now: NOW });
});

/**
 * A body turns the request into a POST unless a method is named. The status is not checked, so a
 * refused request shows up in the expectations that follow it.
 */
async function ask(path: string, json?: object, method = json ? 'POST' : 'GET') {
  const headers = { Authorization: `Bearer ${issueConsoleToken('admin@quarn.example')}` };
  const answer = await backend.request(`/api/${path}`, { method, headers, body: json && JSON.stringify(json) });
  return answer.json();
}

async function employee(name: string, month = '') {
  const { items } = await ask(`${STAFF}?month=${month}`);
  return items.find(({ full_name }: WireRecord) => full_name === name);
}

const change = async (name: string, changes: object) => {
  // The full record goes back with the changes on top. JSON leaves out undefined values, so active
  // is not sent at all.
  const { id, ...known } = await employee(name);
  return ask(`${STAFF}?id=${id}`, { ...known, active: undefined, ...changes }, 'PATCH');
};

/** What a month says of somebody, and what it costs, wherever that is shown. */
async function booksOf(name: string, month: string) {
  // The manual entries take month and year apart: "2027-01" becomes month=1 and year=2027, as
  // Number drops the leading zero.
  const [year, number] = month.split('-');
  const { accrual_type, accrual_rate, department, id } = await employee(name, month);
  const { employees } = await ask('admin-company-timesheet', { month });
  const { expenses } = await ask(`pnl-manual-entry?month=${Number(number)}&year=${year}`);
  return {
    directory: { accrual_type, accrual_rate, department },
    payroll: employees.find((one: WireRecord) => one.id === id),
    costs: expenses.filter(({ source }: WireRecord) => source === 'timesheet_salary'),
  };
}

const HOURLY = 'Мельник Роман Сергеевич';

test('a closed month keeps what people were paid for, and in which department', async () => {
  // Taken before the change, so that directory, payroll and costs can be compared as a whole
  // afterwards.
  const before = await booksOf(HOURLY, DECEMBER);
  expect(before.directory).toEqual({ accrual_type: 'hour', accrual_rate: 420, department: 'Склад Москва' });
  const salary = { accrual_type: 'month', accrual_rate: 90_000, department: 'Отдел продаж' };
  await change(HOURLY, { ...salary, accrual_rate_effective_from: '2027-01-03' });
  expect(await booksOf(HOURLY, DECEMBER)).toEqual(before);
  expect((await booksOf(HOURLY, JANUARY)).directory).toEqual(salary);

  // The salary turns out to hold since December.
  const { rate_history } = await ask(`${STAFF}?rate_history_for=${before.payroll.id}`);
  const entry = { accrual_rate: 90_000, effective_from: '2026-12-01' };
  // Moves the start of the newest terms back from 3 January to 1 December, which should reach
  // December but not November.
  await ask(`${STAFF}?rate_history_id=${rate_history[0].id}`, entry, 'PATCH');
  const { accrual_type, accrual_rate } = salary;
  // The department is left out on purpose of what is compared: the corrected entry carries a rate
  // and its start, and this checks the terms of pay alone.
  expect((await booksOf(HOURLY, DECEMBER)).directory).toMatchObject({ accrual_type, accrual_rate });
  expect((await booksOf(HOURLY, NOVEMBER)).directory).toEqual(before.directory);
});

test('what is paid for stands in the history, also where the number stays the same', async () => {
  // The rate stays 420 and only its type changes, so a history that looked at the number alone
  // would miss it.
  await change(HOURLY, { accrual_type: 'shift', accrual_rate_effective_from: '2027-01-01' });
  expect((await employee(HOURLY, DECEMBER)).accrual_type).toBe('hour');
  expect((await employee(HOURLY, JANUARY)).accrual_type).toBe('shift');
});

test('who is added today has neither worked nor been paid before', async () => {
  const { department, cooperation_type, employee_role } = await employee(HOURLY);
  const terms = { accrual_type: 'month', accrual_rate: 84_000 };
  const name = 'Яковлев Пётр';
  await ask(STAFF, { full_name: name, department, cooperation_type, employee_role, ...terms });
  const { id } = await employee(name);
  for (const month of [NOVEMBER, DECEMBER, JANUARY]) {
    const { entries, payoutsByEmployee } = await ask(`${TIMESHEET}?month=${month}`);
    // Keys of days begin with the id and two underscores. With the separator in the prefix, person
    // 1 does not pick up the days of person 12.
    expect(Object.keys(entries).filter((key) => key.startsWith(`${id}__`))).toEqual([]);
    expect(payoutsByEmployee).not.toHaveProperty(String(id));
  }
});

test('whoever is paid in parts gets all that was earned, to the kopeck', async () => {
  await change(HOURLY, { accrual_type: 'month', accrual_rate: 100_000, accrual_rate_effective_from: '2027-02-01' });
  const { id } = await employee(HOURLY);
  const month = '2027-02';
  // Enters each day as worked and marks it for payment; the closing POST then pays the marked days
  // in one payout.
  const pay = async (...days: string[]) => {
    for (const day of days) {
      const place = { month, employeeId: id, date: `${month}-${day}` };
      await ask(TIMESHEET, { ...place, value: 'Я' }, 'PUT');
      await ask(TIMESHEET, { ...place, paid: true }, 'PATCH');
    }
    await ask(TIMESHEET, { month, employeeId: id });
  };
  const payouts = async () => (await ask(`${TIMESHEET}?month=${month}`)).payoutsByEmployee[id];
  await pay('01');
  await pay('02');
  // The first payout is overwritten with 5000 below. Later amounts are worked out from the days
  // paid and not from stored amounts, so the 5000 must not shift them.
  const [first] = await payouts();
  // Corrected by hand: that changes nothing about the days to come.
  await ask(TIMESHEET, { month, employeeId: id, payoutId: first.id, payoutDate: '2027-02-05', amount: 5000 }, 'PATCH');
  // Two days come to 9523.81 and three to 14285.71, so the third payout is 4761.90, although the
  // second was 4761.91 (9523.81 less 4761.90).
  await pay('03');
  // A day is 4 761,9048 ₽, three are 14 285,71 ₽.
  expect((await payouts()).map(({ amount }: WireRecord) => amount)).toEqual([5000, 4761.91, 4761.9]);
});
