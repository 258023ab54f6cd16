/*
 * Checks that choosing another subdivision and then the own one again gives back the very draft
 * that was opened.
 */
import { expect, test } from 'vitest';
import { readExpenseCategory } from '../../../pnl/pnlModel';
import { beginEdit, chooseSubdivision } from './costEdit';
import { pairKey, readCostRow } from './costRows';

const warehouse = { department: 'LOGISTICS_MSK', logisticsStage: 'DEPARTURE_WAREHOUSE' };
const sales = { department: 'SALES', logisticsStage: null };
/**
 * "Плёнка" sorts before "Упаковка", so a return that took the first category of the warehouse
 * would give 6 instead of the opened 7, and the test would notice.
 */
const CATEGORIES = [
  { id: 7, name: 'Упаковка', ...warehouse },
  { id: 6, name: 'Плёнка', ...warehouse },
  { id: 11, name: 'Реклама', ...sales },
].map(readExpenseCategory);

test.each([
  ['by hand', { categoryId: '7' }],
  ['of a request, whose article is no category', { categoryId: 'office', source: 'expense_request' }],
])('a look at another subdivision and back moves no cost: %s', (_kind, row) => {
  const opened = beginEdit('2026-12', readCostRow(row), warehouse);
  const elsewhere = chooseSubdivision(opened, pairKey(sales), CATEGORIES);
  expect(elsewhere.categoryId).toBe('11');
  expect(chooseSubdivision(elsewhere, pairKey(warehouse), CATEGORIES)).toEqual(opened);
});
