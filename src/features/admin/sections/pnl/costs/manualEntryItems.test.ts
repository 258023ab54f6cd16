import { expect, test } from 'vitest';
import { readCostRow } from './costRows';
import { costChangeItems, entryItems, newEntryLine, requestChangeItems } from './manualEntryItems';

const line = (categoryId: string, amount: string, direction = 'MSK_TO_KGD') => ({
  ...newEntryLine(),
  categoryId,
  amount,
  direction,
});

test('lines of one kind are sent as their sum, and those without a category or an amount not at all', () => {
  const lines = [
    line('1', '1 234,5'),
    line('1', '0,1'),
    line('1', '7', 'KGD_TO_MSK'),
    line('', '500'),
    line('2', '0'),
    line('2', 'много'),
  ];
  expect(entryItems(lines, true)).toEqual([
    { categoryId: '1', amount: 1234.6, direction: 'MSK_TO_KGD', transportType: 'AUTO' },
    { categoryId: '1', amount: 7, direction: 'KGD_TO_MSK', transportType: 'AUTO' },
  ]);
  expect(entryItems(lines, false)).toEqual([{ categoryId: '1', amount: 1241.6, direction: '', transportType: '' }]);
});

const way = { direction: 'MSK_TO_KGD', transportType: 'FERRY' };
const cost = readCostRow({ categoryId: 1, amount: 100, ...way });

test('a cost that moves onto another one is added to it', () => {
  const present = [
    cost,
    readCostRow({ categoryId: 2, amount: 40.5, comment: 'Аванс', ...way }),
    readCostRow({ categoryId: 2, amount: 1, ...way, transportType: 'AUTO' }),
    readCostRow({ categoryId: 3, amount: 9, ...way, source: 'expense_request' }),
  ];
  const gone = { categoryId: '1', amount: 0, ...way };
  const move = (categoryId: string) => costChangeItems(cost, { categoryId, amount: 60, comment: 'Остаток' }, present);
  expect(move('2')).toEqual([gone, { categoryId: '2', amount: 100.5, comment: 'Аванс; Остаток', ...way }]);
  expect(move('3')).toEqual([gone, { categoryId: '3', amount: 60, comment: 'Остаток', ...way }]);
  expect(move('1')).toEqual([{ categoryId: '1', amount: 60, comment: 'Остаток', ...way }]);
});

test('a request is known by its own id, and an empty comment is left out', () => {
  const row = readCostRow({ id: 'request:a:7', source: 'expense_request' });
  expect(requestChangeItems(row, { categoryId: '', amount: 5, comment: '' })).toEqual([
    { requestId: 'a:7', amount: 5 },
  ]);
});
