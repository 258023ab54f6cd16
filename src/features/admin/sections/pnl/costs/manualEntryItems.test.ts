/*
 * Checks what goes to the back end when the costs of a month are entered or edited. Typed lines
 * are folded into items, a cost that changes category becomes a deletion plus a merged item, and
 * an edit is first laid over the costs stored by now. Rows are made with readCostRow from partial
 * records, and the results are compared as plain data. The cases for edits share the cost below
 * and its direction and transport.
 */
import { expect, test } from 'vitest';
import { rememberPress } from '../../../mergeEdits';
import { changeToSave } from './changeToSave';
import { type ExpenseEntryRow, readCostRow } from './costRows';
import { costChangeItems, entryItems, newEntryLine, requestChangeItems } from './manualEntryItems';

/**
 * To entryItems only the id and the logisticsStage matter: MAINLINE decides whether direction and
 * transport are kept.
 */
const category = (id: string, logisticsStage: string) => ({
  id,
  name: id,
  type: 'COGS',
  department: 'LOGISTICS_MSK',
  logisticsStage,
  expenseCategoryId: '',
});
const CATEGORIES = [category('1', 'MAINLINE'), category('2', 'MAINLINE'), category('3', 'DEPARTURE_WAREHOUSE')];

/**
 * Starts from newEntryLine, which is where the transport AUTO in the expected items comes from.
 */
const line = (categoryId: string, amount: string, direction = 'MSK_TO_KGD') => ({
  ...newEntryLine(),
  categoryId,
  amount,
  direction,
});

test('lines of one kind are sent as their sum, and those without a category or an amount not at all', () => {
  // The space and the comma are read as part of the number: 1234.5 and 0.1 make 1234.6. The word
  // and the zero both count as no amount, so category 2 is not sent.
  const lines = [
    line('1', '1 234,5'),
    line('1', '0,1'),
    line('1', '7', 'KGD_TO_MSK'),
    line('', '500'),
    line('2', '0'),
    line('2', 'много'),
    line('3', '5'),
    line('3', '6', 'KGD_TO_MSK'),
  ];
  // Category 1 stays split by direction. Category 3 is no mainline one, so its directions are
  // blanked first and 5 and 6 meet as 11.
  expect(entryItems(lines, CATEGORIES)).toEqual([
    { categoryId: '1', amount: 1234.6, direction: 'MSK_TO_KGD', transportType: 'AUTO' },
    { categoryId: '1', amount: 7, direction: 'KGD_TO_MSK', transportType: 'AUTO' },
    { categoryId: '3', amount: 11, direction: '', transportType: '' },
  ]);
});

const way = { direction: 'MSK_TO_KGD', transportType: 'FERRY' };
const cost = readCostRow({ categoryId: 1, amount: 100, ...way });

test('a cost that moves onto another one is added to it', () => {
  // Only a manual row with the same category, direction and transport is added to. The AUTO row
  // and the request are there to be passed over.
  const present = [
    cost,
    readCostRow({ categoryId: 2, amount: 40.5, comment: 'Аванс', ...way }),
    readCostRow({ categoryId: 2, amount: 1, ...way, transportType: 'AUTO' }),
    readCostRow({ categoryId: 3, amount: 9, ...way, source: 'expense_request' }),
    readCostRow({ categoryId: 4, amount: 300 }),
  ];
  const gone = { categoryId: '1', amount: 0, ...way };
  const move = (categoryId: string, isMainline = true) =>
    costChangeItems(cost, { categoryId, categoryName: '', isMainline, amount: 60, comment: 'Остаток' }, present);
  // 40.5 is stored and 60 moves there, so 100.5 is set; the stored comment comes before the new
  // one.
  expect(move('2')).toEqual([gone, { categoryId: '2', amount: 100.5, comment: 'Аванс; Остаток', ...way }]);
  expect(move('3')).toEqual([gone, { categoryId: '3', amount: 60, comment: 'Остаток', ...way }]);
  // With the category unchanged the amount is replaced, not added to 100, and nothing is deleted.
  expect(move('1')).toEqual([{ categoryId: '1', amount: 60, comment: 'Остаток', ...way }]);
  // Outside of the mainline there is one cost of a category, whichever way it went before.
  const stored = { categoryId: '4', direction: '', transportType: '' };
  // Blanking the way is what lets the item meet the stored 300, which has none.
  expect(move('4', false)).toEqual([gone, { ...stored, amount: 360, comment: 'Остаток' }]);
});

test('a change is put on top of what is stored by now', () => {
  const opened = { ...cost, amount: 100.4, comment: 'Аванс' };
  const save = (typed: object, ...present: ExpenseEntryRow[]) => {
    const form = { categoryId: '1', categoryName: 'Топливо', isMainline: true, amount: 100.4, comment: 'Аванс' };
    // Each begins with another form behind it: what one has held at a press is known to be its own.
    rememberPress(null, null);
    return changeToSave(opened, { ...form, ...typed }, present);
  };
  // Only what differs from the opened cost counts as typed. The amount was left at 100.4, so the
  // stored 30.5 is kept.
  expect(save({ comment: 'Остаток' }, { ...opened, amount: 30.5 })).toMatchObject({ amount: 30.5, comment: 'Остаток' });
  expect(save({ amount: 70 }, { ...opened, comment: 'Мост' })).toMatchObject({ amount: 70, comment: 'Мост' });
  expect(save({ categoryId: '2' }, { ...opened, amount: 30.5 })).toMatchObject({ categoryId: '2', amount: 30.5 });
  // The month no longer has a cost under category 1, so there is nothing to put the change on.
  expect(() => save({ amount: 70 }, { ...opened, categoryId: '2' })).toThrow('Запись удалили');
});

test('a request is known by its own id, and an empty comment is left out', () => {
  // Only the prefix is cut off: the colon inside a:7 belongs to the id.
  const row = readCostRow({ id: 'request:a:7', source: 'expense_request' });
  expect(
    requestChangeItems(row, { categoryId: '', categoryName: '', isMainline: false, amount: 5, comment: '' }),
  ).toEqual([{ requestId: 'a:7', amount: 5 }]);
});
