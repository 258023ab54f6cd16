/*
 * Reads exported Excel files back and compares their cells and fills with the returns sheet that
 * went in. Each test takes a sheet from one small workbook built anew, may alter it, sends it
 * through the export and looks at the first worksheet of the result. Cell addresses count the rows
 * of the written file, so the first data row is row 3 under a totals row and row 2 without one.
 */
import { read, utils, type WorkSheet } from '@e965/xlsx';
import { expect, test } from 'vitest';
import { buildReturnsWorkbook } from '@/lib/returns/build';
import { normalizeReturnsWorkbook } from '@/lib/returns/normalize';
import { buildFixSheet } from '@/lib/returns/recompute';
import type { PackingListRow, ReturnsSheet } from '@/lib/returns/types';
import { exportSheetToExcel } from './exportSheet';

/**
 * `cellStyles` makes the reader keep the fills. `defval` puts '' in empty cells, so that a value's
 * place in its row is the place of its column.
 */
async function exported(sheet: ReturnsSheet | undefined) {
  const bytes = sheet && (await (await exportSheetToExcel(sheet)).arrayBuffer());
  const { SheetNames, Sheets } = read(bytes, { cellStyles: true });
  const worksheet = Sheets[SheetNames[0] ?? ''] as WorkSheet;
  return {
    name: SheetNames[0],
    rows: utils.sheet_to_json<unknown[]>(worksheet, { header: 1, defval: '' }),
    fill: (cell: string): unknown => worksheet[cell]?.s?.fgColor?.rgb,
  };
}

/**
 * The cost looks like a formula on purpose: it has to come back as the text "=1+1", not as 2.
 */
const listRow = (rowNum: string, parcel: string, name: string, weight: unknown): PackingListRow => ({
  ...{ rowNum, parcel, name, weight, cargoPlace: 'К-1', airport: '', volume: 0.1, category: '', qty: 1, cost: '=1+1' },
});

/**
 * Only QR1 was shipped, so itog has one data row, while the packing list has two.
 */
function sampleSheets() {
  const rows = [listRow('1', 'QR1', 'Ring AU585 case', 1.5), listRow('2', '00412', 'Кружка', '1 500,50')];
  const list = { fileName: '', ulNumber: '5010001', ulDate: null, sheet: { ulNumber: '5010001', rows } };
  const otpravka = [{ parcel: 'QR1', cargoPlace: 'П-1' }];
  const { sheets } = normalizeReturnsWorkbook(buildReturnsWorkbook({ otpravka, ulPrio1: [list], ulPrio2: [] }));
  return (id: string) => sheets.find((sheet) => sheet.id === id);
}

test('itog goes out with its totals above the headings, its flags in colour and its values as they are', async () => {
  const { name, rows, fill } = await exported(sampleSheets()('itog'));
  expect(name).toBe('итог');
  expect(rows).toHaveLength(3);
  expect(rows[0]).toContain('Количество мест 1');
  expect(rows[1]?.slice(0, 3)).toEqual(['номер', 'УЛ', 'строка']);
  expect(rows[2]).toEqual(expect.arrayContaining(['QR1', 1.5, '=1+1', 'TRUE', 'FALSE']));
  // Of an empty cell ("Перевод"), too.
  expect(['A1', 'S1', 'A2', 'A3', 'G3', 'S3', 'F3'].map(fill)).toEqual([
    'FFF8E6',
    'FFF8E6',
    undefined,
    'D9EAD2',
    'D9EAD2',
    'D9EAD2',
    'F6DCE6',
  ]);
});

test('a packing list colours what is in itog, under a name that Excel accepts', async () => {
  const list = sampleSheets()('ul-5010001');
  const { name, rows, fill } = await exported(list && { ...list, name: '71/2 от получателя в Калининграде, новый' });
  expect(name).toBe('71-2 от получателя в Калинингра');
  expect(rows[2]?.at(-1)).toBe(1);
  // Typed as texts: the amount counts, the parcel is none.
  expect(rows[3]?.slice(2, 5)).toEqual(['00412', '', 1500.5]);
  expect(['A3', 'N3', 'A4'].map(fill)).toEqual(['B7E1CD', 'B7E1CD', undefined]);
});

test('FIX has its own fifteen columns and neither totals nor colour marks', async () => {
  const itog = sampleSheets()('itog') as ReturnsSheet;
  // With all flags off, a fill on the row could only come from `markColor`.
  const plain = itog.rows.map((row) => ({
    ...row,
    ulData: 'Кружка',
    au585: false,
    englishOnly: false,
    pinkList: false,
  }));
  const fix = buildFixSheet({ ...itog, rows: plain.map((row) => ({ ...row, markColor: '#D0E8FF' })) });
  const { rows, fill } = await exported(fix);
  expect(rows.map((row) => row.length)).toEqual([15, 15]);
  expect(fill('A2')).toBeUndefined();
});
