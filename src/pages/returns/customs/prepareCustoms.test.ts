/*
 * Runs small workbooks built in memory through the preparation of customs papers and checks the
 * FIX rows, write-off sheets, texts and carrier instructions that come out. Several tests prepare
 * once, hand the result back as `tdPrepared` together with a changed workbook, and look at what is
 * kept, renewed or dropped. For goods to find their names, a row of itog and one of a packing list
 * have to agree in things like list number, line and parcel, which the helpers below fill in.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { FIX_COLUMNS, ITOG_COLUMNS, isUlSheet, UL_SHEET_COLUMNS } from '@/lib/returns/columns';
import { mergeTdIntoWorkbook } from '@/lib/returns/customsMerge';
import { excludeUlFromWorkbook } from '@/lib/returns/editUlSheets';
import { withUlNumber } from '@/lib/returns/preparedWriteoffs';
import type { FixRow, ReturnsRow, ReturnsSheet, ReturnsWorkbook, TdDraft } from '@/lib/returns/types';
import { EMPTY_CARRIER_FORM, type ReturnsCarrier } from './carriers';
import { sumCustomsRows } from './customsTables';
import { updateSpecificationField } from './customsTexts';
import { buildInstructions, withPrintedNumbers } from './instructions';
import {
  buildFixRows,
  buildWriteoffSheets,
  checkTdPreparation,
  isOutdated,
  prepareCustomsData,
} from './prepareCustoms';

/**
 * `texts` is spread last, so a test can replace any default. The weight is text with a decimal
 * comma on purpose, as amounts have to be read from such cells.
 */
const row = (ul: string, line: string, parcel: string, texts: ReturnsRow = {}): ReturnsRow => ({
  ul,
  line,
  parcel,
  ulData: 'cable',
  qty: 1,
  weight: '2,5',
  ...texts,
});

/**
 * The id comes from the number given here and stays when the list is renamed later: "ul-7" may be
 * printed as 70. Rows count as present in itog unless they set `inItog` to 0.
 */
const ulSheet = (number: string, rows: ReturnsRow[], rest: Partial<ReturnsSheet> = {}): ReturnsSheet => ({
  id: `ul-${number}`,
  name: number,
  columns: UL_SHEET_COLUMNS,
  rows: rows.map((each) => ({ inItog: 1, name: 'box', ...each })),
  tdNumber: `TD ${number}`,
  ...rest,
});

/**
 * FIX and itog share the same rows, so a change made through `itog` shows in both. A test that
 * needs them to differ has to replace a sheet itself.
 */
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
    // List 12 has a number, list 3 a blank one that counts as missing, and list 4 has none but is
    // excluded below, so only list 3 may be named.
    const lists = [ulSheet('12', []), ulSheet('3', [], { tdNumber: ' ' }), ulSheet('4', [], { tdNumber: null })];
    const itog = [row('12', '1', 'P1'), row('3', '1', 'P2'), row('4', '1', 'P3')];
    const whole = workbookOf(itog, lists, { excludedUlNumbers: new Set(['4']) });
    const workbook = { ...whole, sheets: whole.sheets.filter(({ id }) => id !== 'fix') };
    const faults = ['Создайте лист FIX (кнопка «Создать FIX» на вкладке итог).', 'Укажите номер ТД для УЛ 3.'];
    expect(checkTdPreparation(workbook)).toEqual(faults);
    // The error carries the faults in the same order, one to a line.
    expect(() => prepareCustomsData(workbook)).toThrow(faults.join('\n'));
  });

  test('done again, it keeps what was typed; only the day of the last one gives way to today', () => {
    // Half an hour before the year ends, so the second preparation falls on another day, month and
    // year.
    vi.useFakeTimers({ now: new Date(2026, 11, 31, 23, 30), toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
    const workbook = workbookOf([row('7', '1', 'P1')], [ulSheet('7', [{ rowNum: '1', parcel: 'P1' }])]);
    const first = prepareCustomsData(workbook);
    expect(first.draft.specification?.headerTd).toBe('TD 7');
    // Built on the first draft, so its marks still bear 31.12.2026, the day of that preparation.
    // This is the date that may give way to today's.
    const typed = {
      specification: {
        ...first.draft.specification,
        zpu: '01 ЗПУ № 0045',
        title: 'Спецификация №4 от 31.12.2026 к CMR 4511',
        headerTd: '10012020',
      },
      proforma: { ...first.draft.proforma, title: 'Счет №8 от 31.12.2026' },
    };
    vi.setSystemTime(new Date(2027, 0, 3));
    const textsAfter = (tdDraft: TdDraft) => prepareCustomsData({ ...workbook, tdPrepared: first, tdDraft }).draft;
    expect(textsAfter(typed)).toMatchObject({
      specification: {
        zpu: '01 ЗПУ № 0045',
        fts: '02 ФТС № от 03.01.2027',
        title: 'Спецификация №4 от 03.01.2027 к CMR 4511',
        headerTd: '10012020',
      },
      proforma: { zpu: '01 ЗПУ № 0045', title: 'Счет №8 от 03.01.2027' },
    });
    // 12.01.2027 is not the day of the last preparation, so it counts as typed and stays, although
    // today is the 3rd. The proforma follows it in its export mark and its title.
    const specification = updateSpecificationField(typed.specification, 'fts', '02 ФТС № от 12.01.2027');
    expect(textsAfter({ ...typed, specification })).toMatchObject({
      specification: { fts: '02 ФТС № от 12.01.2027', title: 'Спецификация №4 от 12.01.2027 к CMR 4511' },
      proforma: { exportPermit: 'ВЫВОЗ РАЗРЕШЕН      12.01.2027', title: 'Счет №8 от 12.01.2027' },
    });
  });

  test('a head that was the number of a packing list follows its correction', () => {
    const lists = [ulSheet('7', [{ rowNum: '1', parcel: 'P1' }]), ulSheet('8', [{ rowNum: '1', parcel: 'P2' }])];
    const workbook = workbookOf([row('7', '1', 'P1'), row('8', '1', 'P2')], lists);
    const first = prepareCustomsData(workbook);
    const headAfter = (headerTd: string) => {
      // Each TD number changes at once, so the result shows which list the head was matched with.
      const sheets = workbook.sheets.map((sheet) => ({ ...sheet, tdNumber: `${sheet.tdNumber}, исправлен` }));
      const tdDraft = { specification: { ...first.draft.specification, headerTd } };
      return prepareCustomsData({ ...workbook, sheets, tdPrepared: first, tdDraft }).draft.specification?.headerTd;
    };
    expect(headAfter('TD 7')).toBe('TD 7, исправлен');
    // The head is the number of the second list here: a match with the first one alone would not
    // be enough.
    expect(headAfter('TD 8')).toBe('TD 8, исправлен');
    expect(headAfter('10012020')).toBe('10012020');
  });
});

test('papers are out of date as soon as they would list anything else', () => {
  const list = ulSheet('7', [{ rowNum: '1', parcel: 'P1' }]);
  // Builds new objects at each call, so papers can only count as current by their content, not by
  // identity.
  const drawn = (texts: ReturnsRow, sheet: Partial<ReturnsSheet> = {}) =>
    workbookOf([row('7', '1', 'P1', texts)], [{ ...list, ...sheet }]);
  const prepared = prepareCustomsData(drawn({}));
  expect(isOutdated(drawn({}), prepared)).toBe(false);
  // Some stores bring the fields back in an order of their own.
  const fixRows = prepared.fixRows.map(
    (each) => Object.fromEntries(Object.entries(each).reverse()) as unknown as FixRow,
  );
  // Neither the order of the fields nor a change of `chars` or `markColor` makes papers outdated.
  expect(isOutdated(drawn({ chars: 5, markColor: '#FFF1CC' }), { ...prepared, fixRows })).toBe(false);
  const changed = [
    drawn({ translate: 'кабель' }),
    drawn({ weight: 3 }),
    drawn({ cost: 100 }),
    drawn({}, { tdNumber: 'TD 8' }),
    workbookOf([row('7', '1', 'P1'), row('7', '2', 'P2')], [list]),
    workbookOf([], [list]),
  ];
  // In turn: another name, weight, cost and TD number, a row more in itog, and none left there.
  expect(changed.map((workbook) => isOutdated(workbook, prepared))).toEqual(changed.map(() => true));
});

test('place 1 of two packing lists are two places, and amounts count with the words behind them', () => {
  // All three rows have id 1. The two of list 7 share one place and that of list 8 is another,
  // which makes 2. The amounts add up over rows: 3 × 2 = 6, 3 × 0.5 = 1.5 and 3 × 1200 = 3600.
  const goods = { id: '1', qty: '2 шт', weight: '0,5', cost: '1 200 руб' };
  const rows = buildFixRows(
    workbookOf([row('7', '1', 'P1', goods), row('7', '2', 'P2', goods), row('8', '1', 'P3', goods)], []),
  );
  expect(sumCustomsRows(rows)).toEqual({ places: 2, qty: 6, weight: 1.5, cost: 3600 });
});

test('"0071" and "71" name the same packing list', () => {
  // `findGoodsName` tries the number as written and then without zeros, so a list called 0071 can
  // reach names that itog keeps under 71.
  const workbook = workbookOf(
    [row('71', '2', 'P1', { translate: 'кабель', control: '712P1' })],
    [ulSheet('0071', [{ rowNum: '2', parcel: 'P1', cargoPlace: 'M1' }])],
  );
  expect(buildFixRows(workbook)).toMatchObject([{ ul: '71', name: 'кабель', tdNumber: 'TD 0071', weight: '2,5' }]);
  // The write-off prints the number as the sheet has it, while the FIX row above keeps that of
  // itog. The quantity stays empty, since the packing list gives none, although itog has 1.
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
  // List 7 comes without its rows and is marked as deferred, which lets the stored ones stand in.
  // List 5 is simply empty.
  const lists = [ulSheet('5', []), ulSheet('7', [], { name, ulDeferred: true })];
  const reopened = workbookOf(translated, lists, { tdPrepared });
  // The array has to match in length too, so this also shows that list 5 gets no sheet of its own.
  expect(buildWriteoffSheets(reopened)).toMatchObject([
    // The list without rows keeps its number.
    { ulNumber: '77', sheetNumber: 2, rows: [{ parcel: 'P1', name: 'кабель' }] },
  ]);
});

describe('a parcel that was taken out of itog since the last preparation is in no paper', () => {
  const itog = ['P1', 'P2'].map((parcel, index) => row('7', `${index + 1}`, parcel));
  const list = ulSheet(
    '7',
    itog.map(({ line, parcel }) => ({ rowNum: line, parcel })),
  );
  const tdPrepared = prepareCustomsData(workbookOf(itog, [list]));
  const parcelsOf = (workbook: ReturnsWorkbook) =>
    buildWriteoffSheets(workbook).flatMap(({ rows }) => rows.map(({ num, parcel }) => `${num}: ${parcel}`));

  // Only a list that is not read yet falls back on stored rows, less those that left itog. One
  // emptied by hand is meant to be empty, and a loaded row with `inItog` 0 is left out.
  test.each([
    ['whose list is not read yet', { rows: [], ulDeferred: true }, ['1: P2']],
    ['whose list has been emptied by hand', { rows: [], ulLocallyEdited: true }, []],
    ['of a list of which nothing is left in itog', { rows: [{ rowNum: '1', parcel: 'P1', inItog: 0 }] }, []],
  ])('%s', (_what, changes, expected) => {
    // Drops P1 from itog and FIX, while `tdPrepared` still knows both parcels.
    const changed = workbookOf(itog.slice(1), [{ ...list, ...changes }], { tdPrepared });
    expect(parcelsOf(changed)).toEqual(expected);
  });

  test('when none of the lists is left', () => {
    // P3 belongs to no packing list, so something remains to prepare after list 7 is taken out.
    const before = workbookOf([...itog, row('', '', 'P3')], [list], { tdPrepared });
    const left = excludeUlFromWorkbook(before, 'ul-7');
    // The merge has to replace the stored papers even with an empty list of write-offs; otherwise
    // those of list 7 would live on.
    const merged = mergeTdIntoWorkbook(left, { ...left, tdPrepared: prepareCustomsData(left) });
    expect(merged.tdPrepared?.fixRows).toMatchObject([{ parcel: 'P3' }]);
    expect(merged.tdPrepared?.writeoffs).toEqual([]);
  });
});

describe('a packing list under another number', () => {
  const carriers = new Map(
    ['c5', 'c6', 'c7'].map((id) => [id, { ...EMPTY_CARRIER_FORM, id, name: `ООО «${id}»` }] as const),
  );
  // Parcel, goods and carrier bear the number that the list was built with, so after a renaming
  // each result tells where its parts came from.
  const lists = ['5', '6', '7'].map((number) =>
    ulSheet(number, [{ rowNum: '1', parcel: `P${number}` }], { carrierId: `c${number}` }),
  );
  const itog = ['5', '6', '7'].map((number) => row(number, '1', `P${number}`, { translate: `товар ${number}` }));
  const built = workbookOf(itog, lists);
  const prepared = { ...built, tdPrepared: prepareCustomsData(built) };
  /** Number, goods and carrier of each instruction. */
  const papers = (workbook: ReturnsWorkbook) =>
    buildInstructions(workbook, carriers, {}).map(
      ({ ulNumber, rows, carrier }) => `${ulNumber}: ${rows.map(({ name }) => name)}, ${carrier.id}`,
    );
  // Prints the number of the write-off and that of each row: "6: 6P5" is parcel P5 under the new
  // number 6 in both places.
  const stored = ({ tdPrepared }: ReturnsWorkbook) =>
    tdPrepared?.writeoffs.map(
      ({ ulNumber, rows }) => `${ulNumber}: ${rows.map((each) => each.ulNumber + each.parcel)}`,
    );
  // Like a session opened again before its packing lists are read: goods can then come only from
  // `tdPrepared`.
  const withoutRows = (workbook: ReturnsWorkbook) => ({
    ...workbook,
    sheets: workbook.sheets.map((sheet) => (isUlSheet(sheet) ? { ...sheet, rows: [], ulDeferred: true } : sheet)),
  });

  test('keeps its goods and its carrier, also when two lists exchange theirs', () => {
    // Between the two calls both lists are called 6, so papers have to be told apart by something
    // other than the printed number.
    const exchanged = withUlNumber(withUlNumber(prepared, 'ul-5', '6'), 'ul-6', '5');
    const expected = ['5: товар 6, c6', '6: товар 5, c5', '7: товар 7, c7'];
    expect(papers(exchanged)).toEqual(expected);
    // The server looks for an instruction in these.
    expect(stored(exchanged)).toEqual(['6: 6P5', '5: 5P6', '7: 7P7']);
    expect(papers(withoutRows(exchanged))).toEqual(expected);
    expect(papers(withUlNumber(prepared, 'ul-7', '70'))).toEqual([
      '5: товар 5, c5',
      '6: товар 6, c6',
      '70: товар 7, c7',
    ]);
  });

  test('has its papers also under the number of one that was taken out', () => {
    // Number 5 went out with its list, yet the list that takes it over must neither count as
    // excluded nor lose its papers.
    const corrected = withUlNumber(excludeUlFromWorkbook(prepared, 'ul-5'), 'ul-6', '5');
    expect(papers(corrected)).toEqual(['5: товар 6, c6', '7: товар 7, c7']);
    expect(stored(corrected)).toEqual(['5: 5P6', '7: 7P7']);
  });

  test('takes no papers from another one when nothing of it is in itog', () => {
    const papered = withUlNumber(prepared, 'ul-5', '8');
    // Now two lists are called 8: the renamed "ul-5", which has papers, and this one, which has
    // nothing in itog. Renaming the second to 9 must leave the papers with the first.
    const empty = { ...papered, sheets: [...papered.sheets, ulSheet('8', [{ rowNum: '1', parcel: 'P8', inItog: 0 }])] };
    const corrected = withUlNumber(empty, 'ul-8', '9');
    expect(stored(corrected)).toEqual(['8: 8P5', '6: 6P6', '7: 7P7']);
  });

  test('keeps the date of its instruction and the numbers of all of them, which the server gets under the printed one', () => {
    // The keys are the numbers in the sheet ids, not the printed ones: entry 6 belongs to "ul-6",
    // which is printed as 5 after the exchange.
    const draft = { poruchenie: { 5: { number: '7', date: '05.03.2026' }, 6: { date: '06.03.2026' } } };
    const exchanged = withUlNumber(withUlNumber(prepared, 'ul-5', '6'), 'ul-6', '5');
    // List 7 has no date of its own and the clock is real here, so only its number is compared.
    expect(buildInstructions(exchanged, carriers, draft).map(({ ulNumber, date }) => `${ulNumber}: ${date}`)).toEqual([
      '5: 06.03.2026',
      '6: 05.03.2026',
      expect.stringMatching('^7: '),
    ]);
    // The list printed as 5 comes first but has no number typed; the 7 from the next entry becomes
    // the base, so they get 7 and 8.
    expect(withPrintedNumbers(draft, buildInstructions(exchanged, carriers, draft)).poruchenie).toMatchObject({
      5: { number: '7', date: '06.03.2026' },
      6: { number: '8', date: '05.03.2026' },
    });
  });
});

describe('instructions', () => {
  const carrier = (id: string, name: string): [string, ReturnsCarrier] => [id, { ...EMPTY_CARRIER_FORM, id, name }];
  // The company's own name is in small letters and other quotation marks, and still has to be
  // recognized.
  const carriers = new Map([carrier('out', 'ООО «Вектор»'), carrier('own', 'ооо "КВАРН"')]);
  // With itog empty, the lists still get write-off sheets because their rows say `inItog: 1`.
  const numbersOf = (carrierIds: string[], draft = {}) => {
    const lists = carrierIds.map((carrierId, index) =>
      ulSheet(`${index + 1}`, [{ rowNum: '1', parcel: `P${index}` }], { carrierId }),
    );
    const instructions = buildInstructions(workbookOf([], lists), carriers, draft);
    return instructions.map(({ ulNumber, assignmentNumber }) => `${ulNumber}: ${assignmentNumber}`);
  };

  test('go on from the number that was typed; the company itself needs none', () => {
    expect(numbersOf(['out', 'out', 'out'])).toEqual(['1: 1', '2: 2', '3: 3']);
    const draft = { poruchenie: { 1: { number: '7' } } };
    expect(numbersOf(['out', 'out', 'out'], draft)).toEqual(['1: 7', '2: 8', '3: 9']);
    // Numbers count the instructions, not the lists: the second list is skipped, so the third gets
    // 7 + 1 = 8.
    expect(numbersOf(['out', 'own', 'out'], draft)).toEqual(['1: 7', '3: 8']);
    // Whichever list is the first now.
    expect(numbersOf(['out', 'out', 'out'], { poruchenie: { 2: { number: '7' } } })).toEqual(['1: 7', '2: 8', '3: 9']);
    // The shared entry is looked at before those of single lists, and its number goes to the first
    // list with an outside carrier.
    const shared = { poruchenie: { __merged__: { number: '7' } } };
    expect(numbersOf(['own', 'out', 'out'], shared)).toEqual(['2: 7', '3: 8']);
    // A carrier id that is not in the map counts as no carrier, so nothing is left to instruct.
    expect(numbersOf(['own', 'own', 'gone'])).toEqual([]);
  });
});
