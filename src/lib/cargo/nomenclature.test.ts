/*
 * Checks which goods texts are found in answers of different shapes, and that a status history is
 * not taken for goods.
 */
import { expect, test } from 'vitest';
import { nomenclatureSearchText } from './nomenclature';

// Entries without a text, such as the null among the SKUs, leave no extra space.
test.each([
  [
    'packages with goods',
    { Packages: [{ Package: 'M-1', SKUs: [{ SKU: 'Чайник' }, 'Кружка', null] }, { Barcode: 46 }] },
    'M-1 Чайник Кружка 46',
  ],
  ['an envelope', { data: { Номенклатура: [{ Штрихкод: '460', Товар: { Name: 'Стол' } }] } }, '460 Стол'],
  ['a list under a name of its own', { Statuses: [{ Name: 'В пути' }], Места: [{ НомерМеста: 7 }] }, '7'],
  ['a row without goods', { Number: '123', Statuses: [{ Name: 'В пути' }] }, ''],
])('reads %s', (_what, answer, text) => {
  expect(nomenclatureSearchText(answer)).toBe(text);
});
