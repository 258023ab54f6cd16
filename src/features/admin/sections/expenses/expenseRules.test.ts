/*
 * Checks the pure rules of the expense section: filters and totals, wording of statuses, copied
 * text, dates and amounts, and the match with P&L categories. Nothing here renders a hook or sends
 * a request; functions get plain objects and their results are compared. The tests share two
 * fixtures and spread them into new objects instead of changing them, so they don't depend on
 * their order.
 */
import { expect, test } from 'vitest';
import { BLANK_EXPENSE } from '@/lib/expenses/expenseRequest';
import type { AdminExpense } from './adminExpenseApi';
import {
  displayNameForLogin,
  employeeNamesByLogin,
  expenseAsText,
  expenseFilterOptions,
  filterExpenseRequests,
  formatExpenseDate,
  NO_EXPENSE_FILTERS,
  requestsToPay,
  supplierLabel,
} from './expenseFilters';
import { adminExpenseBadge, adminExpenseStatusLabel } from './expenseStatuses';
import { isInPnlExpenseCategories, pnlExpensePrefill } from './pnlHandOver';
import { editBody, editOf } from './saveExpenseEdit';

/**
 * Approved by default, so a fixture that names no status counts as one to pay; the positive amount
 * survives a round trip through editOf and editBody.
 */
const BLANK: AdminExpense = { ...BLANK_EXPENSE, id: '1', amount: 1, status: 'approved' };

/**
 * Rows "a" and "d" share the amount 9 to show how ties are sorted, "b" is the one that accounting
 * must not see, and the supplier appears with a name, a tax number or both.
 */
const REQUESTS: AdminExpense[] = [
  { ...BLANK, id: 'a', amount: 9, supplierName: 'Тракт', status: 'paid', period: '2026-02' },
  { ...BLANK, id: 'b', amount: 100, supplierName: 'Тракт', supplierInn: '77', status: 'pending_approval' },
  { ...BLANK, id: 'c', amount: 20.5, supplierInn: '77', status: 'sent', period: '2026-03' },
  { ...BLANK, id: 'd', amount: 9, supplierName: 'Тракт', supplierInn: '77' },
];

test('filters narrow rows and total, but not what can be chosen', () => {
  const byAmount = { column: 'amount', order: 'asc' } as const;
  const idsOf = (rows: readonly AdminExpense[]) => rows.map(({ id }) => id).join('');
  const all = filterExpenseRequests(REQUESTS, NO_EXPENSE_FILTERS, byAmount);
  // 9 + 100 + 20.5 + 9 = 138.5. The equal amounts of "a" and "d" keep the order in which they
  // came.
  expect([idsOf(all.sorted), all.totalAmount]).toEqual(['adcb', 138.5]);

  const toPay = requestsToPay(REQUESTS);
  expect(idsOf(toPay)).toBe('acd');
  expect(expenseFilterOptions(toPay, 'supplier')).toEqual(['ИНН 77', 'Тракт', 'Тракт, ИНН 77']);
  // Periods are reversed after sorting, so the latest month comes first.
  expect(expenseFilterOptions(toPay, 'period')).toEqual(['2026-03', '2026-02']);
  // No row has "on_hold"; it is passed as the chosen value and must stay among the options, or the
  // select would lose its own value.
  expect(expenseFilterOptions(toPay, 'status', 'on_hold')).toEqual(['approved', 'on_hold', 'paid', 'sent']);
  const chosen = { ...NO_EXPENSE_FILTERS, supplier: 'Тракт, ИНН 77' };
  const found = filterExpenseRequests(toPay, chosen, byAmount);
  // Suppliers are compared by the whole label, so "a" with the bare name "Тракт" drops out and "d"
  // alone remains.
  expect([idsOf(found.sorted), found.totalAmount]).toEqual(['d', 9]);
});

test('a status has its own words in accounting, and one that nobody knows reads like a draft', () => {
  expect([false, true].map((desk) => adminExpenseBadge('approved', desk).label)).toEqual(['Согласовано', 'В банк']);
  expect([false, true].map((desk) => adminExpenseBadge('sent', desk).label)).toEqual(['Отправлено', 'Ожидает оплату']);
  // The badge falls back to the draft's words, whereas the label in a list keeps the code, so that
  // the two can be told apart there.
  expect(adminExpenseBadge('on_hold', true).label).toBe('Черновик');
  expect(adminExpenseStatusLabel('on_hold', true)).toBe('on_hold');
});

test('the copied text names everything, and zero per cent too', () => {
  // Logins are trimmed and lowercased both when the map is built and when it is asked. An empty
  // full name gives way to the login as it was written.
  const names = employeeNamesByLogin([
    { login: ' Anna@quarn.example', full_name: 'Анна Котова' },
    { login: 'night@quarn.example', full_name: '' },
    { login: '', full_name: 'Никто' },
  ]);
  const logins = ['anna@QUARN.example ', 'night@quarn.example', 'else@quarn.example', ''];
  const shown = logins.map((login) => displayNameForLogin(names, login));
  expect(shown).toEqual(['Анна Котова', 'night@quarn.example', 'else@quarn.example', '—']);

  // The rate is text, so "0" is truthy and gets printed, while an empty rate leaves the bracket
  // out.
  const text = expenseAsText({ ...BLANK, amount: 12_500.5, vatRate: '0', docNumber: '7' }, 'Анна Котова').split('\n');
  expect(text).toHaveLength(11);
  expect(text[0]).toBe('№ док.: 7');
  // \s also matches a no-break space, which number formatting may put between thousands.
  expect(text[6]).toMatch(/^Сумма: 12\s500,5 ₽ \(НДС 0%\)$/);
  expect(text.at(-1)).toBe('Поставщик услуг: —');
  expect(expenseAsText(BLANK, '')).not.toContain('НДС');
  expect(supplierLabel({ supplierName: '', supplierInn: '77' })).toBe('ИНН 77');
});

test.each([
  ['2026-03', 'вс, 01.03.2026'],
  ['05.03.2026', 'чт, 05.03.2026'],
  ['март', '—'],
  ['', '—'],
])('the date %j of a document is shown as %j', (text, shown) => {
  expect(formatExpenseDate(text)).toBe(shown);
});

test.each([
  ['05.03.2025', '2025-03-05'],
  ['2025-03', '2025-03-01'],
  ['2025-03-05T10:00', '2025-03-05'],
  ['март', null],
  ['', null],
])('an edit sends the date %j as %j', (docDate, sent) => {
  // The date is normalised twice, in editOf and again in editBody: "март" becomes '' for the field
  // and then null for the body.
  expect(editBody('1', editOf({ ...BLANK, docDate }))).toMatchObject({ uid: '1', docDate: sent });
});

test.each([
  ['12,5', 12.5],
  ['12 500,50', 12_500.5],
  ['0', undefined],
  ['-5', undefined],
  ['abc', undefined],
])('the typed amount %j is sent as %j', (amount, sent) => {
  // Undefined means that the key is absent from the body. Unreadable text counts as 0, and a sum
  // that isn't above 0 is not sent.
  expect(editBody('1', { ...editOf(BLANK), amount }).amount).toBe(sent);
});

test('an expense is counted only under a category of its own subdivision and stage', () => {
  const request = { department: ' склад Москва', categoryId: 'fuel', categoryName: 'Топливо' };
  const warehouse = { department: 'LOGISTICS_MSK', logisticsStage: 'DEPARTURE_WAREHOUSE' };
  // Can match by name alone, since its category id is empty; the next one can match by id alone,
  // since its name differs.
  const named = { ...warehouse, name: 'топливо ', expenseCategoryId: '' };
  const linked = { ...warehouse, name: 'ГСМ', expenseCategoryId: 'fuel' };
  const isCounted = (...categories: (typeof named)[]) => isInPnlExpenseCategories(request, categories);
  expect([isCounted(named), isCounted(linked)]).toEqual([true, true]);
  // One category has the wrong stage and the other the wrong department. Two halves from different
  // categories must not add up to a match.
  expect(isCounted({ ...linked, logisticsStage: 'MAINLINE' }, { ...named, department: 'SALES' })).toBe(false);
  expect(isInPnlExpenseCategories({ ...request, department: 'Управляющая компания' }, [named, linked])).toBe(false);
  // Two empty names or ids are no match, or an expense without a category would count as covered.
  expect(isInPnlExpenseCategories({ ...request, categoryId: '', categoryName: '' }, [{ ...named, name: '' }])).toBe(
    false,
  );

  // The empty category name is left out of the result instead of being handed over as ''.
  expect(pnlExpensePrefill({ ...BLANK, department: 'Склад Москва', categoryId: 'fuel' })).toEqual({
    requestId: '1',
    expenseCategoryId: 'fuel',
    subdivision: 'warehouse_msk',
    type: 'OPEX',
  });
  expect(pnlExpensePrefill({ ...BLANK, department: 'Управляющая компания' }).subdivision).toBe('administration');
});
