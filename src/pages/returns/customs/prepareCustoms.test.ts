import { describe, expect, test } from 'vitest';
import { FIX_COLUMNS, ITOG_COLUMNS, UL_SHEET_COLUMNS } from '@/lib/returns/columns';
import type { ReturnsRow, ReturnsSheet, ReturnsWorkbook } from '@/lib/returns/types';
import { EMPTY_CARRIER_FORM, type ReturnsCarrier } from './carriers';
import { buildInstructions } from './instructions';
import { buildFixRows, buildWriteoffSheets, checkTdPreparation, prepareCustomsData } from './prepareCustoms';

const row = (ul: string, line: string, parcel: string, texts: ReturnsRow = {}): ReturnsRow => ({
  ul,
  line,
  parcel,
  ulData: 'cable',
  qty: 1,
  weight: '2,5',
  ...texts,
});

const ulSheet = (number: string, rows: ReturnsRow[], rest: Partial<ReturnsSheet> = {}): ReturnsSheet => ({
  id: `ul-${number}`,
  name: number,
  columns: UL_SHEET_COLUMNS,
  rows: rows.map((each) => ({ inItog: 1, name: 'box', ...each })),
  tdNumber: `TD ${number}`,
  ...rest,
});

function workbookOf(itog: ReturnsRow[], ulSheets: ReturnsSheet[], rest: Partial<ReturnsWorkbook> = {}) {
  const sheets = [
    { id: 'itog', name: 'итог', columns: ITOG_COLUMNS, rows: itog },
    { id: 'fix', name: 'FIX', columns: FIX_COLUMNS, rows: itog },
    ...ulSheets,
  ];
  return { sheets, itogControlKeys: new Set<string>(), excludedUlNumbers: new Set<string>(), ...rest };
}

describe('preparation', () => {
  test('names everything that is missing at once, and fails with it', () => {
    const lists = [ulSheet('12', []), ulSheet('3', [], { tdNumber: ' ' }), ulSheet('4', [], { tdNumber: null })];
    const itog = [row('12', '1', 'P1'), row('3', '1', 'P2'), row('4', '1', 'P3')];
    const whole = workbookOf(itog, lists, { excludedUlNumbers: new Set(['4']) });
    const workbook = { ...whole, sheets: whole.sheets.filter(({ id }) => id !== 'fix') };
    const faults = ['Создайте лист FIX (кнопка «Создать FIX» на вкладке итог).', 'Укажите номер ТД для УЛ 3.'];
    expect(checkTdPreparation(workbook)).toEqual(faults);
    expect(() => prepareCustomsData(workbook)).toThrow(faults.join('\n'));
  });

  test('done again, it puts the texts back but keeps the declaration of the head', () => {
    const workbook = workbookOf([row('7', '1', 'P1')], [ulSheet('7', [{ rowNum: '1', parcel: 'P1' }])]);
    const first = prepareCustomsData(workbook);
    expect(first.draft.specification?.headerTd).toBe('TD 7');
    const specification = { ...first.draft.specification, title: 'Своё', headerTd: '10012020' };
    const second = prepareCustomsData({ ...workbook, tdPrepared: first, tdDraft: { specification } });
    expect(second.draft.specification).toEqual({ ...first.draft.specification, headerTd: '10012020' });
  });
});

test('"0071" and "71" name the same packing list', () => {
  const workbook = workbookOf(
    [row('71', '2', 'P1', { translate: 'кабель', control: '712P1' })],
    [ulSheet('0071', [{ rowNum: '2', parcel: 'P1', cargoPlace: 'M1' }])],
  );
  expect(buildFixRows(workbook)).toMatchObject([{ ul: '71', name: 'кабель', tdNumber: 'TD 0071', weight: '2,5' }]);
  expect(buildWriteoffSheets(workbook)).toMatchObject([
    { ulNumber: '0071', rows: [{ num: 1, id: 'M1', name: 'кабель', category: '<>', qty: '' }] },
  ]);
});

test('rows that are not loaded come from the last preparation, with the names of today', () => {
  const itog = [row('5', '1', 'P0'), row('7', '1', 'P1')];
  // Renamed by the user; itog still goes by the old number.
  const name = '77';
  const loaded = workbookOf(itog, [ulSheet('5', []), ulSheet('7', [{ rowNum: '1', parcel: 'P1' }], { name })]);
  const tdPrepared = prepareCustomsData(loaded);
  const translated = itog.map((each) => ({ ...each, translate: 'кабель' }));
  const lists = [ulSheet('5', []), ulSheet('7', [], { name, ulDeferred: true })];
  const reopened = workbookOf(translated, lists, { tdPrepared });
  expect(buildWriteoffSheets(reopened)).toMatchObject([
    // The list without rows keeps its number.
    { ulNumber: '77', sheetNumber: 2, rows: [{ parcel: 'P1', name: 'кабель' }] },
  ]);
});

describe('instructions', () => {
  const carrier = (id: string, name: string): [string, ReturnsCarrier] => [id, { ...EMPTY_CARRIER_FORM, id, name }];
  const carriers = new Map([carrier('out', 'ООО «Вектор»'), carrier('own', 'ооо "КВАРН"')]);
  const numbersOf = (carrierIds: string[], draft = {}) => {
    const lists = carrierIds.map((carrierId, index) =>
      ulSheet(`${index + 1}`, [{ rowNum: '1', parcel: `P${index}` }], { carrierId }),
    );
    const instructions = buildInstructions(workbookOf([], lists), carriers, draft);
    return instructions.map(({ ulNumber, assignmentNumber }) => `${ulNumber}: ${assignmentNumber}`);
  };

  test('are numbered on from the first; the company itself needs none', () => {
    expect(numbersOf(['out', 'out', 'out'])).toEqual(['1: 1', '2: 2', '3: 3']);
    const draft = { poruchenie: { 1: { number: '7' } } };
    expect(numbersOf(['out', 'out', 'out'], draft)).toEqual(['1: 7', '2: 8', '3: 9']);
    expect(numbersOf(['out', 'own', 'out'], draft)).toEqual(['1: 7', '3: 8']);
    // The number was that of the first one.
    expect(numbersOf(['own', 'out', 'out'], draft)).toEqual(['2: 2', '3: 3']);
    expect(numbersOf(['own', 'own', 'gone'])).toEqual([]);
  });
});
