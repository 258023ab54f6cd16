/*
 * Pins the texts that cells show for given values, and how columns of an uploaded claims file are
 * looked up. Plain cells, summary rows and matches of returned boxes each have their own
 * formatter, and they differ mostly in what stands for a missing value: nothing, a dash or words.
 */
import { expect, test } from 'vitest';
import {
  formatWbCell,
  formatWbReturnedMatchCell,
  formatWbSummaryCell,
  wbClaimLineBarcode,
  wbColumnValue,
} from './wbFormat';

// The thousands are parted by a no-break space, so an ordinary one fails here. Zero is a value and
// must not turn empty as null does.
test.each([
  ['totalPriceRub', '1 234,5', '1\u00a0234,50'],
  ['totalPriceRub', 0, '0,00'],
  ['totalPriceRub', 'по договору', 'по договору'],
  ['totalPriceRub', null, ''],
  ['uploadedAt', '2024-03-05T10:00:00Z', '2024-03-05'],
  ['uploadedAt', '05.03.2024', '05.03.2024'],
  ['isActive', false, ''],
  ['boxCount', 0, '0'],
])('%s of %j reads "%s"', (key, value, text) => {
  expect(formatWbCell(key, value)).toBe(text);
});

test('a claim without an inventory says so, one with it shows its line', () => {
  const cells = (row: object) =>
    ['inventoryNumber', 'inboundTitle', 'inboundPriceRub', 'isReturned', 'shk', 'lvDataInfo'].map((key) =>
      formatWbSummaryCell(key, { inventoryNumber: ' 7 ', inboundPriceRub: 12.5, inboundShk: '55', ...row }),
    );
  // Without hasInbound the inventory's own 7 and 12.5 are passed over; shk falls back to
  // inboundShk.
  expect(cells({ isReturned: 'false' })).toEqual(['нет в описях', '—', '—', 'Нет', '55', '—']);
  expect(cells({ hasInbound: true, isReturned: 'true', shk: '9' })).toEqual(['7', '—', '12,50', 'Да', '9', '—']);
});

test('an unmatched box says that there is nothing', () => {
  expect(formatWbReturnedMatchCell('inboundPriceRub', 'x')).toBe('нет данных');
  expect(formatWbReturnedMatchCell('inboundPriceRub', 5)).toBe('5,00');
  expect(formatWbReturnedMatchCell('boxId', null)).toBe('');
});

test('columns of a claims file are found by their headings, however they are written', () => {
  const cells = { 'Цена руб.': 120, '  СТАТУС ': 'Подтверждено', Описание: 'бой', Баркод: ' 460 ' };
  // The first heading, with its comma, is not in the file, so the second one finds 120.
  expect(wbColumnValue(cells, ['цена, руб.', 'цена руб.'])).toBe('120');
  expect(wbColumnValue(cells, ['статус', 'status'])).toBe('Подтверждено');
  expect(wbColumnValue(cells, ['комментарий', 'описание'])).toBe('бой');
  expect(wbClaimLineBarcode({ all_columns: cells })).toBe('460');
});
