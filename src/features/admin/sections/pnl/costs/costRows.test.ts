/*
 * Checks how raw costs become the rows on the screen: the department texts, the comment line, the
 * labels, the joining of requests, the changed salaries and the filters. Small builders go through
 * the same readers as real data, and `show` fills in a mainline view and a single category, so
 * that a test names just what it varies.
 */
import { expect, test } from 'vitest';
import { type ExpenseCategory, readExpenseCategory, readSubdivision } from '../../../pnl/pnlModel';
import {
  ALL,
  buildDisplayedCostRows,
  type ExpenseEntryRow,
  formatExpenseCommentLine,
  readCostRow,
  subdivisionLabel,
  subdivisionNames,
  sumShown,
} from './costRows';
import { mapDepartmentText } from './departmentText';

// Some texts fit several places and settle which one wins: a pickup from a КГД warehouse is still
// PICKUP, and a warehouse of both cities is that of arrival. An unknown text stays as the
// department itself, an empty one is GENERAL.
test.each([
  [' general ', 'GENERAL', null],
  ['Забор со склада КГД', 'LOGISTICS_MSK', 'PICKUP'],
  ['Склад Москва', 'LOGISTICS_MSK', 'DEPARTURE_WAREHOUSE'],
  ['Склад  отправления', 'LOGISTICS_MSK', 'DEPARTURE_WAREHOUSE'],
  ['Магистраль', 'LOGISTICS_MSK', 'MAINLINE'],
  ['Склад Калининград', 'LOGISTICS_KGD', 'ARRIVAL_WAREHOUSE'],
  ['Склад МСК и КГД', 'LOGISTICS_KGD', 'ARRIVAL_WAREHOUSE'],
  ['Миля КГД', 'LOGISTICS_KGD', 'LAST_MILE'],
  ['Управляющий', 'ADMINISTRATION', null],
  ['Отдел айти', 'IT', null],
  ['Бухгалтерия', 'Бухгалтерия', null],
  ['', 'GENERAL', null],
])('the department "%s" is %s, %s', (text, department, logisticsStage) => {
  expect(mapDepartmentText(text)).toEqual({ department, logisticsStage });
});

// The mark needs both the source and a status: "paid" has its own word, and "sent" stands for the
// other one. A row without any text gives a dash.
test.each([
  [
    {
      docNumber: '12',
      docDate: '2026-03-05',
      supplierName: 'Порт',
      supplierInn: '39',
      vatRate: 20,
      comment: ' Причал ',
    },
    '№12 • от 05.03.2026 • Порт (39) • НДС 20%. Причал',
  ],
  [
    { source: 'expense_request', requestStatus: 'paid', vehicleText: 'Е421КА', employeeName: 'Белов' },
    'Белов • ТС: Е421КА (Оплачено)',
  ],
  [{ source: 'expense_request', requestStatus: 'sent' }, '(Согласовано)'],
  [{ comment: 'Причал' }, 'Причал'],
  [{}, '—'],
])('what is known of a request stands in one line, case %#', (row, line) => {
  expect(formatExpenseCommentLine(readCostRow(row))).toBe(line);
});

/**
 * Two subdivisions share the place "SERVICE::", so the later name, "Сервис-центр", is the one that
 * is kept.
 */
const names = subdivisionNames(
  [
    { name: 'Магистраль', department: 'LOGISTICS_MSK', logisticsStage: 'MAINLINE' },
    { name: 'Претензии', department: 'SERVICE' },
    { name: 'Сервис-центр', department: 'SERVICE' },
    { name: 'IT-отдел', department: 'IT' },
  ].map(readSubdivision),
);
const mainline = { department: 'LOGISTICS_MSK', logisticsStage: 'MAINLINE' };

// Lower-case codes are found because `pairKey` raises them. SALES and GENERAL are not in `names`
// and fall back to the department's label; "Бухгалтерия" has neither.
test('a place is called like its subdivision, else like its department', () => {
  const label = (department: string, logisticsStage: string | null = null) =>
    subdivisionLabel({ department, logisticsStage }, names);
  expect([
    label('logistics_msk', 'mainline'),
    label('SERVICE'),
    label('SALES'),
    label('GENERAL'),
    label('Бухгалтерия'),
  ]).toEqual(['Магистраль', 'Сервис-центр', 'Отдел продаж', 'Общее', '—']);
});

/**
 * Requests find it by name, whatever the case of the letters, and take their missing place and
 * type from it.
 */
const fuel: ExpenseCategory = readExpenseCategory({ id: 1, name: 'Топливо', ...mainline, type: 'COGS' });
const request = (id: number, fields: object = {}) =>
  readCostRow({ id: `request:${id}`, source: 'expense_request', categoryName: 'топливо', amount: 10.4, ...fields });
const salary = readCostRow({
  id: 'timesheet:2026-03:IT:none',
  source: 'timesheet_salary',
  department: 'IT',
  amount: 90,
});

function show(rows: ExpenseEntryRow[], more: Partial<Parameters<typeof buildDisplayedCostRows>[0]> = {}) {
  return buildDisplayedCostRows({
    rows,
    overrides: {},
    subdivisionFilter: ALL,
    typeFilter: ALL,
    categories: [fuel],
    names,
    view: mainline,
    ...more,
  });
}

// Requests 1 and 2 get the mainline from the category and share a key; the IT of request 3 makes
// another one. A creation date stands in for a missing document date, so request 2 is the newer.
// The joined 20.8 rounds to 21, while its members rounded one by one would give 20.
test('requests of one category and place become one row after all others, the newest request first in it', () => {
  const alone = request(3, { department: 'IT' });
  const rows = show([
    request(1, { docDate: '2026-03-04' }),
    alone,
    request(2, { createdAt: '2026-03-09T10:00' }),
    salary,
  ]);
  expect(rows.map(({ id }) => id)).toEqual([salary.id, expect.stringContaining('request-group:'), alone.id]);
  expect(rows[1]).toMatchObject({ amount: 20.8, comment: '2 заявок' });
  expect(rows[1]?.requestDetails?.map(({ id }) => id)).toEqual(['request:2', 'request:1']);
  // As each row shows it.
  expect(sumShown(rows)).toBe(90 + 21 + 10);
});

// 0 is a real amount, null leaves the old one, and `hidden` wins over an amount beside it. An
// override under the id of a request has no effect.
test('a salary changed here has its new amount, and a hidden one counts nowhere', () => {
  const change = (override: object) => show([salary], { overrides: { [salary.id]: override } });
  expect(change({ amount: 0, comment: '' })).toMatchObject([{ amount: 0 }]);
  expect(change({ amount: null, comment: 'Премия' })).toMatchObject([{ amount: 90, comment: 'Премия' }]);
  expect(change({ hidden: true, amount: 5 })).toEqual([]);
  expect(show([request(1)], { overrides: { 'request:1': { hidden: true } } })).toHaveLength(1);
});

// Request 1 would be placed on the mainline by its category, yet it has no department of its own
// and drops out. Filtering comes before joining, so request 2 stays alone under its own id.
test('filters go by what the cost itself says, not by its category', () => {
  const rows = [request(1), request(2, { ...mainline, type: 'COGS' }), salary];
  const ids = (filter: object) => show(rows, filter).map(({ id }) => id);
  expect(ids({ subdivisionFilter: 'Магистраль' })).toEqual(['request:2']);
  expect(ids({ typeFilter: '—' })).toEqual([salary.id, 'request:1']);
});
