import { utils, write } from '@e965/xlsx';
import { expect, test } from 'vitest';
import { parsePackingListFile, parseShipmentFile, ulDateFromHeader, ulNumberFromFileName } from './sourceFiles';

type Grid = unknown[][];

function fileOf(grid: Grid, bookType: 'xlsx' | 'biff8' = 'xlsx'): Uint8Array<ArrayBuffer> {
  const sheet = utils.aoa_to_sheet(grid, { cellDates: true });
  return new Uint8Array(write(utils.book_new(sheet, 'Лист'), { type: 'array', bookType, cellDates: true }));
}

const HEADINGS = ['№', 'Номер  П/П', 'Грузовое место', 'Номер посылки'];
const titles = (count: number): Grid => Array.from({ length: count }, () => ['Возврат']);
const messageOf = (work: Promise<unknown>) => work.then(JSON.stringify, (failure: Error) => failure.message);

test('a shipment list is read from its headings to the first blank row behind the parcels', async () => {
  const rows = [[], ['', 1, 'П-1', ''], [], ['', 2, 'П-1', 4600123], ['', 3, 'П-2'], ['', 4, '', ' QR2 ']];
  const grid = [...titles(19), HEADINGS, ...rows, ['', 5], ['', 6, 'П-3', 'QR3']];
  expect(await parseShipmentFile(fileOf(grid, 'biff8'), 'a.xls')).toEqual([
    { cargoPlace: 'П-1', parcel: '4600123' },
    { cargoPlace: '', parcel: 'QR2' },
  ]);
  const lateHeadings = parseShipmentFile(fileOf([...titles(20), HEADINGS, ['', 1, 'П-1', 'QR1']]), '');
  expect(await messageOf(lateHeadings)).toBe(
    '«отправка»: не найдена строка заголовков (Номер п/п / Грузовое место / Номер посылки)',
  );
  const noParcel = parseShipmentFile(fileOf([HEADINGS, ['', 1, 'П-1']]), 'a.xlsx');
  expect(await messageOf(noParcel)).toBe('«a.xlsx»: нет строк с номером посылки');
});

const LIST_HEADINGS = ['Номер п/п', 'Грузовое место', 'Номер посылки', 'Куда', 'Вес', 'Объём', '', 'Наименование'];

test('a packing list keeps its amounts as they are, and finds columns without a heading by their place', async () => {
  const grid = [
    [new Date(2026, 10, 5), 'Лист № 0071 от 12.12.2026, изменён 14.12.2026'],
    [...LIST_HEADINGS, 'Количество', 'кол-во'],
    [1, 'К-1', 'QR1', 'Москва', '0,35', 0.002, 'Товары', 'Кружка', new Date(2026, 2, 7), 250],
    [2, 'К-1', '', '', 1.5],
  ];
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

test('blank margins of a sheet do not count', async () => {
  const rows = [LIST_HEADINGS, [1, 'К-1', 'QR1', 'Москва']].map((row) => [null, ...row]);
  const list = await parsePackingListFile(
    fileOf([...Array.from({ length: 25 }, () => []), ...rows]),
    'УЛ 5010001.xlsx',
  );
  expect(list.sheet.rows).toEqual([expect.objectContaining({ parcel: 'QR1', airport: 'Москва' })]);
});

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

test('numbers and dates are told from what stands beside them', () => {
  const names = ['УЛ 2026 5010001.xlsx', '2026.xls', 'a.12345678.csv', 'лист.12345'];
  expect(names.map(ulNumberFromFileName)).toEqual(['5010001', null, '12345678', '12345']);
  const headings = [
    '01.02.2026 и 03.04.2026',
    'ОТ 01.02.2026, 03.04.2026',
    'отлёт 01.02.2026, 03.04.2026',
    '101.02.2026',
  ];
  expect(headings.map(ulDateFromHeader)).toEqual(['03.04.2026', '01.02.2026', '03.04.2026', null]);
});
