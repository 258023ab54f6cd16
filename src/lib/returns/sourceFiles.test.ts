/*
 * Writes small grids into workbooks in memory, sends the bytes through the two list parsers and
 * compares the parsed rows or the text of the failure. Since real file bytes are read back,
 * trimming and merged cells take part too. rowsOf cuts a packing list down to the cells that many
 * cases compare. The last two tests call the readers of number and date directly, without a file.
 */
import { utils, write } from '@e965/xlsx';
import { expect, test } from 'vitest';
import { parsePackingListFile, parseShipmentFile } from './sourceFiles';
import { readUlDate, readUlNumber, ulDateFromHeader } from './ulTitles';

type Grid = unknown[][];

interface FileOptions {
  bookType?: 'xlsx' | 'biff8';
  /** "A2:A4" */
  merged?: readonly string[];
  further?: Readonly<Record<string, Grid>>;
}

/**
 * Null and undefined cells are left out of the sheet; cellDates keeps a Date as a date cell
 * instead of a plain number.
 */
function fileOf(grid: Grid, { bookType = 'xlsx', merged = [], further = {} }: FileOptions = {}) {
  const sheet = utils.aoa_to_sheet(grid, { cellDates: true });
  sheet['!merges'] = merged.map((cells) => utils.decode_range(cells));
  const book = utils.book_new(sheet, 'Лист');
  for (const [name, rows] of Object.entries(further)) utils.book_append_sheet(book, utils.aoa_to_sheet(rows), name);
  return new Uint8Array(write(book, { type: 'array', bookType, cellDates: true }));
}

const HEADINGS = ['№', '№  П/П', 'Грузовое место', 'Номер посылки'];
const titles = (count: number): Grid => Array.from({ length: count }, () => ['Возврат']);
/**
 * Work that succeeds gives its result as JSON, so a failure that did not come shows up as a
 * mismatch.
 */
const messageOf = (work: Promise<unknown>) => work.then(JSON.stringify, (failure: Error) => failure.message);

// A place without a parcel gives no pair, a parcel without a place does. The totals are skipped
// without ending the list, so QR3 still counts, while «Петров» in the parcel column of the last
// line does not.
test('a shipment list is read from its headings on, whatever stands between and below its parcels', async () => {
  const rows = [[], ['', 1, 'П-1', ''], [], ['', 2, 'П-1', 4600123], ['', 3, 'П-2'], ['', 4, '', ' QR2 ']];
  const below = [[], ['', 'Итого', 3, 3], ['', 6, 'П-3', 'QR3'], [], ['', 'Сдал', 'склад 2', 'Петров']];
  // Nineteen titles put the headings on row 20, where they are still found; the twenty further
  // down put them on row 21, too late.
  const grid = [...titles(19), HEADINGS, ...rows, ...below];
  const { pairs } = await parseShipmentFile(fileOf(grid, { bookType: 'biff8' }), 'a.xls');
  expect(pairs).toEqual([
    { cargoPlace: 'П-1', parcel: '4600123' },
    { cargoPlace: '', parcel: 'QR2' },
    { cargoPlace: 'П-3', parcel: 'QR3' },
  ]);
  const lateHeadings = parseShipmentFile(fileOf([...titles(20), HEADINGS, ['', 1, 'П-1', 'QR1']]), '');
  expect(await messageOf(lateHeadings)).toBe(
    '«отправка»: не найдена строка заголовков (Номер п/п / Грузовое место / Номер посылки)',
  );
  const noParcel = parseShipmentFile(fileOf([HEADINGS, ['', 1, 'П-1']]), 'a.xlsx');
  expect(await messageOf(noParcel)).toBe('«a.xlsx»: нет строк с номером посылки');
});

const LIST_HEADINGS = ['Номер п/п', 'Грузовое место', 'Номер посылки', 'Куда', 'Вес', 'Объём', '', 'Наименование'];

// The blank heading before the name is taken for the category, and the last column for the price
// although its heading speaks of a quantity. Amounts are not converted: '0,35' stays a text.
// Months of a Date count from 0, so month 2 gives 07.03.2026.
test('a packing list keeps its amounts as they are, and finds columns without a heading by their place', async () => {
  const grid = [
    [new Date(2026, 10, 5), 'Лист № 0071 от 12.12.2026, изменён 14.12.2026'],
    [...LIST_HEADINGS, 'Количество', 'кол-во'],
    [1, 'К-1', 'QR1', 'Москва', '0,35', 0.002, 'Товары', 'Кружка', new Date(2026, 2, 7), 250],
    [2, 'К-1', '', '', 1.5],
  ];
  // Of 0071 and 2026 in the file name the year is passed over. Of the dates the one after «от»
  // wins, not the later change.
  const list = await parsePackingListFile(fileOf(grid), 'УЛ 0071 2026.xlsx');
  expect(list).toMatchObject({ ulNumber: '0071', ulDate: '12.12.2026', sheet: { ulNumber: '0071' } });
  expect(list.sheet.rows).toEqual([
    {
      rowNum: '1',
      cargoPlace: 'К-1',
      parcel: 'QR1',
      airport: 'Москва',
      weight: '0,35',
      volume: 0.002,
      category: 'Товары',
      name: 'Кружка',
      qty: '07.03.2026',
      cost: 250,
    },
    expect.objectContaining({ rowNum: '2', parcel: '', weight: 1.5, cost: '' }),
  ]);
  expect((await parsePackingListFile(fileOf(grid), 'УЛ_5010001_12.12.2026.XLS')).ulNumber).toBe('5010001');
});

const USUAL = ['№ п/п', 'Грузовое место', 'Номер посылки', 'Аэропорт', 'Вес', 'Объем', 'Категория', 'Наименование'];
const USUAL_HEADINGS = [...USUAL, 'Кол-во', 'Стоимость'];

/** Place, parcel, airport, weight, volume, name, quantity and price of each row. */
async function rowsOf(grid: Grid, options?: FileOptions): Promise<unknown[][]> {
  const { sheet } = await parsePackingListFile(fileOf(grid, options), 'УЛ 5010001.xlsx');
  // A dash stands for any falsy cell, so a zero would look empty here.
  return sheet.rows.map(({ cargoPlace, parcel, airport, weight, volume, name, qty, cost }) =>
    [cargoPlace, parcel, airport, weight, volume, name, qty, cost].map((cell) => cell || '-'),
  );
}

// Several of these lines have something in the parcel column: 3 in the row of column numbers, 2
// and 4 in the totals, a name and «№ 7» in the signatures. None of it may pass for a parcel.
test('what offices write between and below the parcels is none', async () => {
  const line = (...cells: unknown[]) => [...cells, 'Москва', 1.5, 0.1, '', 'Чай', 2, 300];
  const grid = [
    USUAL_HEADINGS,
    USUAL_HEADINGS.map((_, place) => place + 1),
    line(1, 'К-1', 'QR1'),
    line('', 'К-1', 'QR2'),
    ['Итого по месту К-1', '', 2, '', 3, 0.2, '', '', 4, 600],
    line('', 'К-2', 'QR3'),
    [],
    USUAL_HEADINGS,
    line(4, 'К-2', 'QR4'),
    ['', '', 'Петров П.П.'],
    ['Дата 02.01.2027'],
    ['', 'ВСЕГО:', 4, '', 6, 0.4, '', '', 8, 1200],
    [],
    ['Принял', 'склад 2', '№ 7'],
  ];
  expect((await rowsOf(grid)).map(([, parcel]) => parcel)).toEqual(['QR1', 'QR2', 'QR3', 'QR4']);
});

// Weight, volume, quantity and price stay with the first row, since repeating them would count
// them twice: the prices here add up to 400, but to 700 with a second 300.
test('a cell merged over several parcels belongs to all of them, but not its weight and price', async () => {
  const grid = [
    ['Возврат'],
    USUAL_HEADINGS,
    [1, 5, 'QR1', 'Москва', 1.5, 0.1, '', 'Чай', 2, 300],
    [2, '', 'QR2', '', '', '', '', 'Кофе', '', ''],
    [3, '', 'QR3', 'Казань', 1, 0.2, '', 'Мёд', 1, 100],
  ];
  const merged = ['B3:B5', 'D3:D4', 'E3:E4', 'F3:F4', 'I3:I4', 'J3:J4'];
  expect(await rowsOf(grid, { merged })).toEqual([
    ['5', 'QR1', 'Москва', 1.5, 0.1, 'Чай', 2, 300],
    ['5', 'QR2', 'Москва', '-', '-', 'Кофе', '-', '-'],
    ['5', 'QR3', 'Казань', 1, 0.2, 'Мёд', 1, 100],
  ]);
});

// «Стельки» takes place, parcel and airport from the row above, but not its weight and volume. The
// signature stands in the name column and is dropped for want of a quantity.
test('further goods of a parcel may have nothing but a name and a quantity, totals have no name', async () => {
  const grid = [
    USUAL_HEADINGS,
    [1, 'К-1', 'QR1', 'Москва', 1.5, 0.1, '', 'Сапоги', 1, 300],
    ['', '', '', '', '', '', '', 'Стельки', 2, 50],
    ['', '', '', '', 1.5, 0.1, '', '', 3, 350],
    ['', '', '', '', '', '', '', 'Сдал Петров'],
  ];
  expect(await rowsOf(grid)).toEqual([
    ['К-1', 'QR1', 'Москва', 1.5, 0.1, 'Сапоги', 1, 300],
    ['К-1', 'QR1', 'Москва', '-', '-', 'Стельки', 2, 50],
  ]);
});

// A row without a number counts on from the one above while the parcel is the same: 1, 1/2, 1/3.
// With a new parcel, as QR2, it stays empty. A repeated 2 becomes 2/2, but 3 is a number of its
// own.
test('each of the goods of a parcel has a number', async () => {
  const numbers = [
    [1, 'QR1'],
    ['', 'QR1'],
    ['', 'QR1'],
    ['', 'QR2'],
    [2, 'QR3'],
    [2, 'QR3'],
    [3, 'QR3'],
  ];
  const grid = [USUAL_HEADINGS, ...numbers.map(([number, parcel]) => [number, 'К-1', parcel])];
  const { sheet } = await parsePackingListFile(fileOf(grid), 'УЛ 5010001.xlsx');
  expect(sheet.rows.map(({ rowNum }) => rowNum)).toEqual(['1', '1/2', '1/3', '', '2', '2/2', '3']);
});

const MAIN = ['№ п/п', 'Грузовое место', 'Номер посылки'];

// Name, grid and the one row expected, in the order of rowsOf. Where headings compete, the actual
// weight goes before the plain one: 1.5, not 2. In the last case a blank upper heading belongs to
// the one on its left, so «Вес, кг» covers two columns and «факт.» below picks the second.
test.each<[string, Grid, unknown[]]>([
  [
    'columns that are missing are empty',
    [
      [...MAIN, 'Наименование', 'Кол-во', 'Цена', 'Сумма'],
      [1, 'К-1', 'QR1', 'Чай', 2, 150, 300],
    ],
    ['К-1', 'QR1', '-', '-', '-', 'Чай', 2, 300],
  ],
  [
    'the price of a piece is better than none',
    [
      [...MAIN, 'Пункт назначения', 'Процент', 'Цена, руб.'],
      [1, 'К-1', 'QR1', 'Москва', 20, 150],
    ],
    ['К-1', 'QR1', 'Москва', '-', '-', '-', '-', 150],
  ],
  [
    'the price of all pieces goes before that of one',
    [
      [...MAIN, 'Вес', 'Вес факт.', 'Стоимость за ед.', 'Стоимость'],
      [1, 'К-1', 'QR1', 2, 1.5, 150, 300],
    ],
    ['К-1', 'QR1', '-', 1.5, '-', '-', '-', 300],
  ],
  [
    'a weight made of the volume is neither weight nor volume',
    [
      [...MAIN, 'Объёмный вес', 'Объём', 'Вес'],
      [1, 'К-1', 'QR1', 20, 0.1, 2],
    ],
    ['К-1', 'QR1', '-', 2, 0.1, '-', '-', '-'],
  ],
  [
    'headings may have two lines',
    [
      [...MAIN, 'Вес, кг', '', 'Объём, м3', '', 'Стоимость, руб.', ''],
      ['', '', '', 'заявл.', 'факт.', 'заявл.', 'факт.', 'за ед.', 'всего'],
      [1, 'К-1', 'QR1', 2, 1.5, 0.2, 0.1, 150, 300],
    ],
    ['К-1', 'QR1', '-', 1.5, 0.1, '-', '-', 300],
  ],
])('%s', async (_, grid, row) => {
  expect(await rowsOf(grid)).toEqual([row]);
});

test('lists on further sheets are named, and nothing else there', async () => {
  const further = { Пустой: [], Шаблон: [USUAL_HEADINGS], Январь: [USUAL_HEADINGS, [1, 'К-1', 'QR2']] };
  const bytes = fileOf([USUAL_HEADINGS, [1, 'К-1', 'QR1']], { further });
  expect(await parsePackingListFile(bytes, 'УЛ 5010001.xlsx')).toMatchObject({ furtherLists: ['Январь'] });
  expect(await parseShipmentFile(bytes, 'Рейс.xlsx')).toMatchObject({ furtherLists: ['Январь'] });
});

// The 25 blank rows must be cut off before the search for headings, which does not reach beyond
// row 20.
test('blank margins of a sheet do not count, nor do cells merged there for a logo', async () => {
  const rows = [LIST_HEADINGS, [1, 'К-1', 'QR1', 'Москва'], [2, 'К-1', 'QR2', 'Казань']].map((row) => [null, ...row]);
  const bytes = fileOf([...Array.from({ length: 25 }, () => []), ...rows], { merged: ['C1:E24'] });
  const { sheet } = await parsePackingListFile(bytes, 'УЛ 5010001.xlsx');
  expect(sheet.rows.map(({ cargoPlace, parcel, airport }) => [cargoPlace, parcel, airport])).toEqual([
    ['К-1', 'QR1', 'Москва'],
    ['К-1', 'QR2', 'Казань'],
  ]);
});

// The checks run in this order, so each case has to pass those before its own: «no rows» needs the
// title № 71 to get past the check for a number.
test.each([
  ['not a workbook', new Uint8Array([0x50, 0x4b, 3, 4, 9]), '«УЛ.xlsx»: не удалось прочитать файл'],
  ['no headings', fileOf([['Номер п/п', 'Грузовое место']]), '«УЛ.xlsx»: не найдена шапка УЛ'],
  [
    'no number',
    fileOf([LIST_HEADINGS, [1, 'К-1', 'QR1']]),
    '«УЛ.xlsx»: не удалось определить номер УЛ из имени файла или заголовка',
  ],
  ['no rows', fileOf([['№ 71'], LIST_HEADINGS]), '«УЛ.xlsx»: нет строк данных'],
])('a packing list with %s says what is wrong', async (_, bytes, message) => {
  expect(await messageOf(parsePackingListFile(bytes, 'УЛ.xlsx'))).toBe(message);
});

// File name, titles, number, date. A date in the file name gives way to another number, so 118 is
// chosen beside 20270102; alone, 20270102 counts as a number, but 2026 does not. The number of a
// contract is ignored: 500123 stands beside one, while 020127 yields to the 118/1 of a list.
test.each<[string, readonly string[], string | null, string | null]>([
  ['УЛ 2026 5010001.xlsx', ['Упаковочный лист № 118'], '5010001', null],
  ['20270102 5010001.xlsx', [], '5010001', null],
  ['УЛ 118 20270102.xlsx', ['к Договору № 15 от 01.12.2026', 'УЛ № 118 от 02.01.2027'], '118', '02.01.2027'],
  ['УЛ 020127.xls', ['Приложение № 3 от 01.12.2026. Упаковочный лист № 118/1'], '118/1', '01.12.2026'],
  ['УЛ.xlsx', ['Заявка № 118-2 от 02.01.2027'], '118-2', '02.01.2027'],
  ['УЛ_119_20270102.xlsx', ['Возврат'], '119', null],
  ['УЛ-1185 20270102.xlsx', ['к Договору № 15'], '1185', null],
  ['Список 500123.xlsx', ['к Договору № 15'], '500123', null],
  ['Возврат 20270102.xlsx', [], '20270102', null],
  ['УЛ 12.03.2026.xlsx', [], null, null],
  ['2026.xls', [], null, null],
])('the number and the date of "%s" below %j', (fileName, titles, ulNumber, ulDate) => {
  expect([readUlNumber(fileName, titles), readUlDate(titles)]).toEqual([ulNumber, ulDate]);
});

// A date after the word «от», in capitals or not, wins, otherwise the last one. In «отлёт» the
// same letters only begin another word. A further digit in front, as in 101.02.2026, makes it no
// date.
test('the date of a title is told from what stands beside it', () => {
  const headings = [
    '01.02.2026 и 03.04.2026',
    'ОТ 01.02.2026, 03.04.2026',
    'отлёт 01.02.2026, 03.04.2026',
    '101.02.2026',
  ];
  expect(headings.map(ulDateFromHeader)).toEqual(['03.04.2026', '01.02.2026', '03.04.2026', null]);
});
