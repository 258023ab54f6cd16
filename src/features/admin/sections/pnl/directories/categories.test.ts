/*
 * Checks how categories are grouped and captioned, and how a request for expenses becomes form
 * fields, on plain objects without a server or a page.
 */
import { expect, test } from 'vitest';
import { groupExpenseCategories, groupIncomeCategories } from './categories';
import { prefilledFields } from './prefilledFields';

/**
 * The stage defaults to null, as grouping compares with `===` and undefined would not match.
 */
const subdivision = (id: string, name: string, department: string, logisticsStage: string | null = null) => ({
  id,
  name,
  code: '',
  department,
  logisticsStage,
});
/**
 * 12 and 13 share department and stage, so the first of them is expected to get the categories of
 * that place.
 */
const SUBDIVISIONS = [
  subdivision('sales', 'Отдел продаж', 'SALES'),
  subdivision('12', 'Склад', 'LOGISTICS_MSK', 'PICKUP'),
  subdivision('13', 'Склад 2', 'LOGISTICS_MSK', 'PICKUP'),
];

test('categories stand with the first subdivision of their place; new subdivisions have numbers and come first', () => {
  const category = (id: string, department: string, logisticsStage: string | null = null) => ({
    id,
    name: id,
    department,
    logisticsStage,
    type: 'COGS',
    expenseCategoryId: '',
  });
  const groups = groupExpenseCategories(
    [category('a', 'SALES'), category('b', 'IT'), category('c', 'LOGISTICS_MSK', 'PICKUP'), category('d', 'SALES')],
    SUBDIVISIONS,
  );
  // Key '12' is a whole number and goes ahead of 'sales', although SALES came first. No
  // subdivision has IT, so its key serves as the caption.
  expect(groups.map(({ caption, categories }) => [caption, categories.map(({ id }) => id).join('')])).toEqual([
    ['Склад', 'c'],
    ['Отдел продаж', 'ad'],
    ['IT::', 'b'],
  ]);
});

test('income without a transport has a group of its own', () => {
  const income = (transportType: string, direction = 'MSK_TO_KGD') => ({
    id: transportType,
    name: '',
    direction,
    transportType,
  });
  const groups = groupIncomeCategories([income(''), income('AUTO'), income('AUTO'), income('', 'ПИТЕР')]);
  expect(groups.map(({ caption }) => caption)).toEqual(['МСК → КГД', 'МСК → КГД авто', 'ПИТЕР']);
});

// In turn: an article found by id; one found by name despite space and capitals, with an unknown
// subdivision replaced by the first; no article, which leaves the field empty.
test.each([
  [{ expenseCategoryId: 'fuel', subdivision: '13' }, ['fuel', '13', 'OPEX']],
  [{ categoryName: ' ТОПЛИВО', subdivision: 'mainline' }, ['fuel', 'sales', 'OPEX']],
  [{ subdivision: '12' }, ['', '12', 'OPEX']],
])('handed over as %j', (prefill, expected) => {
  const articles = [
    { id: 'tyres', name: 'Шины' },
    { id: 'fuel', name: 'Топливо' },
  ];
  const fields = prefilledFields({ requestId: '1', type: 'OPEX', ...prefill }, articles, SUBDIVISIONS);
  expect([fields.expenseCategoryId, fields.subdivision, fields.type]).toEqual(expected);
});
