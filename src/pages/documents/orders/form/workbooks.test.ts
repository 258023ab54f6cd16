/*
 * Checks the two workbook parsers of the order form, from raw cells to finished places. Some tests
 * build a workbook in memory and pass it through the file readers; others hand plain arrays of
 * rows straight to the header search, the extraction of goods or the dealing out. The expected
 * values fix the rules for headers, totals rows, loosely typed numbers and refusals, including the
 * Russian texts that users see.
 */
import { expect, test } from 'vitest';
import { parseGoodsText } from '@/lib/orders/goodsText';
import { workbookBytes } from '@/testing/workbook';
import { fivepostRowsToPlaces, parseFivepostFile } from './fivepostWorkbook';
import { distributeItemsToPlaces, extractUpdItems, findUpdHeaderRow, parseUpdWorkbookToPlaces } from './updWorkbook';

const file = (name: string, content: BlobPart) => new File([content], name);

/**
 * The cells line up with GOODS_HEAD: code, name, quantity, price. A change to one of the two must
 * be matched in the other.
 */
const MUG = ['01', 'Кружка керамическая', 2, 1500.5];
const GOODS_HEAD = ['Код', 'Наименование товара', 'Количество', 'Цена'];

test.each([
  ['УПД.xlsx', 'xlsx'],
  ['УПД.XLS', 'biff8'],
] as const)('%s (%s) becomes places', async (name, bookType) => {
  // One product for two places: the first gets it, while the second still exists, with no items
  // and a label of its own. The totals row must not turn up as a product.
  const [place, empty] = await parseUpdWorkbookToPlaces(
    file(name, workbookBytes([['УПД'], GOODS_HEAD, MUG, ['', 'Итого', '', 3001]], bookType)),
    2,
  );
  expect(place).toMatchObject({ n: 1, posylka: 'Кружка керамическая · 2 шт · 1\u00a0500,5 ₽' });
  // The text of a place must parse back into the same items, so its format can't change without
  // parseGoodsText.
  expect(parseGoodsText(place?.posylka ?? '')).toEqual(place?.items);
  expect(empty).toMatchObject({ n: 2, posylka: 'Место 2', items: [] });
});

test('what is no workbook is refused in Russian', async () => {
  await expect(parseUpdWorkbookToPlaces(file('УПД.pdf', '%PDF'), 1)).rejects.toThrow('только Excel');
  const damaged = workbookBytes([GOODS_HEAD, MUG]).slice(0, 900);
  await expect(parseUpdWorkbookToPlaces(file('УПД.xlsx', damaged), 1)).rejects.toThrow('Не удалось прочитать файл');
  await expect(parseUpdWorkbookToPlaces(file('УПД.xlsx', workbookBytes([])), 1)).rejects.toThrow('Файл пустой');
  await expect(parseFivepostFile(file('5.xlsx', workbookBytes([['Название'], ['']])))).rejects.toThrow(
    'В файле не найдено строк отгрузки',
  );
  // Here the row has an order number, but the name column is missing altogether, and the message
  // has to say which one. In the case above the column exists and only the rows are empty.
  await expect(
    parseFivepostFile(
      file(
        '5.xlsx',
        workbookBytes([
          ['Заказ', 'Вес'],
          ['К-1', 5],
        ]),
      ),
    ),
  ).rejects.toThrow('Не найдена колонка «Артикул вложения (название)»');
});

const NAME = 'Наименование товара (описание выполненных работ, оказанных услуг)';

// The triples are the expected indexes of name, quantity and price, with -1 for a column not
// found. In the third case two quantity columns lie left of the name at index 3, and the nearer
// one, index 1, wins.
test.each([
  ['quantity and price to the right', [NAME, 'Количество (объём)', 'Цена (тариф) за единицу измерения'], [0, 1, 2]],
  ['a head broken over two lines', ['№', NAME, 'Коли-\nчество', 'Цена'], [1, 2, 3]],
  ['only to the left: the nearest', ['Количество', 'Количество', 'Цена', NAME], [3, 1, 2]],
  ['places and sums are neither', [NAME, 'Количество мест', 'Стоимость товаров', 'Цена, стоимость'], [0, -1, -1]],
  ['in short, too', ['№', NAME, 'Кол-во мест', 'Кол-во в коробе', 'Кол-во', 'Цена'], [1, 4, 5]],
  ['shorter still', [NAME, 'Коллекция', 'Кол., шт', 'Цена'], [0, 2, 3]],
])('finds the columns of the goods: %s', (_, head, [nameColumn, quantityColumn, priceColumn]) => {
  // A poorer head above does not count, nor does a short name alone.
  const sheet = [['Краткое наименование', 'Количество', 'Цена'], [], ['Наименование работ'], head];
  // A head without quantity and price is searched alone and found at row 0. The others stand below
  // three rows, one of them blank, and are found at row 3.
  const found = findUpdHeaderRow(quantityColumn === -1 ? [head] : sheet);
  expect(found).toEqual({ row: quantityColumn === -1 ? 0 : 3, nameColumn, quantityColumn, priceColumn });
});

test('a head is looked for in the first 35 rows, blank ones included', () => {
  // With 34 blank rows the head is the 35th row and is still found; with 35 it is the 36th and is
  // missed.
  const below = (blankRows: number) => [...Array.from({ length: blankRows }, () => []), GOODS_HEAD, MUG];
  expect(extractUpdItems(below(34))).toHaveLength(1);
  expect(extractUpdItems(below(35))).toHaveLength(0);
});

test('all goods are taken from below the head, and nothing else', () => {
  // The first two rows only number the columns. "Всеголовый шлем" begins like a totals row and has
  // "Всего" in a later cell, yet must stay, while "Всего к оплате (9)" must go.
  const rows = [
    ['А', 1, '1а', '2'],
    [1, 2, 3, 4, 5, 6, 7, 8],
    ['01', 'Диван', 1, 60000],
    ['02', 'ТВ', '', 25000],
    ['03', 'Чайник заварочный', '12 шт', '1 100,50 руб.'],
    ['04', 'Тарелка суповая', 0, ''],
    ['05', 'Контейнер пищевой 1 л', 40, 5],
    ['06', 'Труба из сшитого полиэтилена', 3, 0],
    ['07', 'Всеголовый шлем', 1, 5, 'Всего 2 места'],
    ['', 'Итого:', 58, 5],
    ['Всего к оплате (9)', '', 1, 5],
  ];
  // An empty quantity counts as 1, "12 шт" gives 12 and "1 100,50 руб." gives 1100.5. A price of 0
  // keeps its product.
  expect(extractUpdItems([GOODS_HEAD, ...rows])).toEqual([
    { name: 'Диван', quantity: 1, price: 60000 },
    { name: 'ТВ', quantity: 1, price: 25000 },
    { name: 'Чайник заварочный', quantity: 12, price: 1100.5 },
    { name: 'Контейнер пищевой 1 л', quantity: 40, price: 5 },
    { name: 'Труба из сшитого полиэтилена', quantity: 3, price: 0 },
    { name: 'Всеголовый шлем', quantity: 1, price: 5 },
  ]);
});

test('goods are dealt out evenly, none twice', () => {
  const items = Array.from({ length: 7 }, (_, index) => ({ name: `Товар ${index}`, quantity: 1, price: 1 }));
  const places = distributeItemsToPlaces(items, 3);
  expect(places.map((place) => place.items.length)).toEqual([3, 2, 2]);
  // Both lists compare equal only if nothing is lost or doubled, whichever place a product went
  // to. Sorting as text works because the names end in single digits.
  expect(places.flatMap((place) => place.items.map(({ name }) => name)).sort()).toEqual(items.map(({ name }) => name));
  for (const count of [0, Number.NaN, 1e9]) {
    expect(() => distributeItemsToPlaces(items, count)).toThrow('Укажите корректное количество мест');
  }
});

test('the shipments of a partner order are read under any head, and become places', async () => {
  const rows = await parseFivepostFile(
    file(
      '5 POST.xlsx',
      workbookBytes([
        ['Отгрузка 17'],
        [
          'Номер заказа клиента',
          'ШК ТE',
          'Количество мест',
          'ШК ОМНИ грузового места',
          'Артикул вложения',
          'Стоимость общая',
        ],
        ['К-1', 'Т1', '2,6', 4600000000017, ' Mug\n blue ', '1 234,50 руб.'],
        [],
        ['ИТОГО', '', 3, '', '', 1234.5],
        // Neither an order nor a name.
        ['', '', 9, '46'],
        ['Итого:', '', 'нет', '', '', '-'],
        ['К-2', '', 'нет', '', '', '-'],
      ]),
    ),
  );
  // The array must match in length too, so the totals rows and the row with neither order nor name
  // are proven gone. "2,6" places round to 3, "нет" falls back to 1, a numeric barcode becomes
  // text, and line breaks in a name collapse to single spaces.
  expect(rows).toMatchObject([
    {
      clientOrderNo: 'К-1',
      teBarcode: 'Т1',
      placesCount: 3,
      omniBarcode: '4600000000017',
      itemName: 'Mug blue',
      unitCost: null,
      totalCost: 1234.5,
    },
    { clientOrderNo: 'К-2', placesCount: 1, totalCost: null },
  ]);
  // The Russian name is used for the label and the item. As no unit cost was read, the total of
  // 1234.5 stands as the price, undivided, beside a quantity of 3.
  const [place] = fivepostRowsToPlaces(rows.map((row, index) => ({ ...row, lineNo: index + 1, itemNameRu: 'Кружка' })));
  expect(place).toMatchObject({
    posylka: '4600000000017 · Кружка',
    perevozka: 'К-1',
    items: [{ name: 'Кружка', quantity: 3, price: 1234.5 }],
  });
});
