/*
 * Checks the two groupings behind the summary: parcels' statuses gathered into tiles, and rows
 * gathered by shipment. Both use small made-up records in the mixed forms the wire may bring, such
 * as numbers as text and a status as an object.
 */
import { expect, test } from 'vitest';
import { normalizeWbSummaryHeader } from '../wbRecords';
import { mergeWbRowsByShipment, WB_NOT_SENT_FILTER, wbStatusTiles } from './summaryRules';

test('statuses of parcels that were never sent meet in one tile, consolidations only read alike', () => {
  const group = (status: unknown, rowCount: number, totalInboundRub: string) => ({ status, rowCount, totalInboundRub });
  const header = normalizeWbSummaryHeader(
    {
      inboundByTrimoStatus: [
        group('Получена информация', 2, '10.5'),
        group({ Name: 'На консолидации' }, 1, '500'),
        group('[object Object]', 3, '1'),
        group('без статуса (trimo)', 1, ''),
        group('Ожидает консолидацию', 1, '20'),
        group('Консолидировано', 4, '20'),
      ],
    },
    0,
  );
  // Without a header the list is empty, and the expectation below fails.
  const tiles = header ? wbStatusTiles(header) : [];
  // The unsent groups add up to 2 + 3 + 1 = 6 parcels and 10.5 + 1 + 0 = 11.5 in sum, which puts
  // them last after 500, 20 and 20. The two equal sums keep the order they came in.
  expect(tiles.map(({ label, rowCount, filterValue }) => [label, rowCount, filterValue])).toEqual([
    ['не доставлено', 1, 'На консолидации'],
    ['не доставлено', 1, 'Ожидает консолидацию'],
    ['Консолидировано', 4, 'Консолидировано'],
    ['не передавалось', 6, WB_NOT_SENT_FILTER],
  ]);
});

test('rows of one shipment add up; what differs between them is none of its own', () => {
  const row = (number: string, boxId: string, fields = {}) => ({ lvPerevozkaNasha: number, boxId, ...fields });
  const merged = mergeWbRowsByShipment([
    row('123', 'A', { claimPriceRub: '1 000,5', isReturned: 'false', shk: '1' }),
    row('', 'B'),
    row('000000123', 'C', { claimPriceRub: 2, shk: '' }),
    row('', 'D'),
  ]);
  // "123" and "000000123" are the same number once normalized. Rows without one are keyed by their
  // place, so B and D stay apart.
  expect(merged.map(({ boxId }) => boxId)).toEqual(['—', 'B', 'D']);
  // 1000.5 + 2 = 1002.5. A blank shk doesn't count as a different value, so the first row's stays.
  expect(merged[0]).toMatchObject({ claimPriceRub: 1002.5, isReturned: false, shk: '1' });
});
