/*
 * Checks which tariffs stay in the list, in what order they stand, and what the filters offer. All
 * cases share one set of records, read once through readTariffs, and compare the ids that
 * selectTariffs leaves.
 */
import { expect, test } from 'vitest';
import { readTariffs } from '@/lib/documents/papers';
import { selectTariffs, type TariffChoices, type TariffSortColumn, tariffOptions } from './tariffRows';

const MSK_KGD = { cityFrom: 'Москва', cityTo: 'KGD', transportType: 'Авто' };
const ALL: TariffChoices = { customer: '', route: 'all', type: 'all' };

/**
 * Records 1 and 2 both come to 100.0000 at four decimals, for the same customer and route, so the
 * newer 2 stays. Record 3 at 100.0001 is another price, and 8 has another customer. Record 5 is
 * hidden by isVet, 6 and 7 by a route that is not one of the two.
 */
const tariffs = readTariffs({
  tariffs: [
    { id: 1, docDate: '2026-03-01', docNumber: 'Т-9', customerName: ' Янтарь ', tariff: 100, ...MSK_KGD },
    { id: 2, docDate: '2026-05-01', docNumber: 'Т-10', customerName: 'Янтарь', tariff: '100,00004', ...MSK_KGD },
    { id: 3, docDate: '2026-04-01', docNumber: 'Т-8', customerName: 'Янтарь', tariff: 100.0001, ...MSK_KGD },
    { id: 4, docNumber: 'Т-7', cityFrom: 'KGD', cityTo: 'г. Москва', transportType: 'Паром', isDangerous: true },
    { id: 5, docDate: '2026-06-01', customerName: 'Зоо', tariff: 5, isVet: true, ...MSK_KGD, transportType: 'Фургон' },
    { id: 6, docDate: '2026-06-02', cityFrom: 'Москва', cityTo: 'Санкт-Петербург', transportType: 'Поезд', tariff: 7 },
    { id: 7, docDate: '2026-06-03', cityFrom: 'Москва', cityTo: '', transportType: 'Авто', tariff: 8 },
    { id: 8, docDate: '2026-02-01', docNumber: 'Т-6', customerName: 'Бриз', tariff: 100, ...MSK_KGD },
  ],
});

const idsOf = (choices: Partial<TariffChoices>, column: TariffSortColumn = 'docDate', order: 'asc' | 'desc' = 'desc') =>
  selectTariffs(tariffs, { ...ALL, ...choices }, column, order).map(({ id }) => id);

// Rows with equal sort keys stay newest first, as the step that drops repeats leaves them: by
// route, 2, 3 and 8 are equal and follow as May, April, February.
test.each<[string, Partial<TariffChoices>, TariffSortColumn, 'asc' | 'desc', number[]]>([
  ["of a customer's equal prices the newest stays, and no date is the oldest", {}, 'docDate', 'desc', [2, 3, 8, 4]],
  ['in every order', {}, 'docDate', 'asc', [4, 8, 3, 2]],
  ['digits in a number count as numbers', {}, 'docNumber', 'asc', [8, 4, 3, 2]],
  ['by route', {}, 'route', 'asc', [4, 2, 3, 8]],
  ['by customer, the missing one first', {}, 'customerName', 'asc', [4, 8, 2, 3]],
  ['dangerous ones first', {}, 'dangerous', 'desc', [4, 2, 3, 8]],
  ['no price counts as nothing', {}, 'tariff', 'asc', [4, 8, 2, 3]],
  ['of one customer', { customer: 'Янтарь' }, 'docDate', 'desc', [2, 3]],
  ['of one route', { route: 'KGD – MSK' }, 'docDate', 'desc', [4]],
  ['of one type', { type: 'Авто' }, 'docDate', 'desc', [2, 3, 8]],
])('%s', (_, choices, column, order, ids) => {
  expect(idsOf(choices, column, order)).toEqual(ids);
});

// "Зоо" occurs on the isVet record alone and is still offered, but that record's type "Фургон" is
// not. "Поезд" is offered although its route keeps the row out of the list.
test('the filters also offer what the list hides', () => {
  expect(tariffOptions(tariffs)).toEqual({
    uniqueTariffsCustomers: ['Бриз', 'Зоо', 'Янтарь'],
    uniqueTariffsRoutes: ['KGD – MSK', 'MSK – KGD'],
    uniqueTariffsTypes: ['Авто', 'Паром', 'Поезд'],
  });
});
