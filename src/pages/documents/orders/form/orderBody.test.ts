/*
 * Checks how an order becomes the request body, from each of its three sources of parcels:
 * shipment rows, table rows, or the cargo as a whole. The last two tests cover the text that
 * describes a place's goods: that it can be read back into the same items, and how the journal
 * sums it up.
 */
import { expect, test } from 'vitest';
import { describePlaceItems, parseGoodsText } from '@/lib/orders/goodsText';
import { summarizeJournalGoods } from '@/lib/orders/journalRows';
import { normalizeFivepostRow, type UpdItem } from '@/lib/orders/orderRows';
import { buildTrimoOrderBody, type OrderBodyInput } from './orderBody';

/**
 * Both row lists are empty, so this order takes the single-parcel path until a test overrides one
 * of them. The customer's number has separators in it to show that only digits are sent.
 */
const ORDER: OrderBodyInput = {
  customerInn: '39 06-204178',
  senderInn: '5043917281',
  receiverInn: '',
  punktOtpravki: 'msk',
  punktNaznacheniya: 'Калининград, Портовая улица, 24',
  dataZabora: '2027-01-15',
  nomerZayavkiKlienta: 'ЗК-17',
  declaredValueRub: 900,
  placeCount: 3,
  fivepostRows: [],
  tableRows: [],
};
const parcels = (order: Partial<OrderBodyInput>) => buildTrimoOrderBody({ ...ORDER, ...order }).Посылки;

/**
 * The number n is the same for every place, which does no harm because the body counts places by
 * their position in the list.
 */
const place = (posylka: string, items: UpdItem[] = [], idOtpravleniya = '', perevozka = '') => ({
  n: 1,
  posylka,
  items,
  idOtpravleniya,
  perevozka,
  otskanirvano: false,
  dataSkanirovaniya: '',
});
/**
 * Goes through the normalizer, so the fields may be given in either spelling, as in omni_barcode
 * and itemName.
 */
const shipment = (fields: object) => normalizeFivepostRow({ omni_barcode: '46', itemName: 'Mug', ...fields });

// The declared 900 is the cost of the whole line of 3 places, not of one place.
test('without a workbook the whole order is one parcel', () => {
  expect(buildTrimoOrderBody(ORDER)).toEqual({
    ЗаказчикИНН: '3906204178',
    ОтправительИНН: '5043917281',
    ПолучательИНН: '',
    ПунктОтправки: 'msk',
    ПунктНазначения: 'Калининград, Портовая улица, 24',
    ДатаЗабораПлан: '2027-01-15',
    ОГ: false,
    НомерЗаявкиКлиента: 'ЗК-17',
    Посылки: [
      {
        ШтрихкодЗаказчика: 'ЗК-17',
        Ид: 'ЗК-17',
        Товары: [
          {
            ИДОтправления: '',
            ID: 'cargo',
            Name: 'Груз, 3 мест',
            ТМЦ: 'Груз, 3 мест',
            Количество: 3,
            ОбъявленнаяСтоимостьТовара: 900,
          },
        ],
      },
    ],
  });
});

test('shipments of one barcode and one client order are one parcel', () => {
  // The first two rows share barcode, second barcode and client order, so they make one parcel.
  // The third lacks the client order and stands apart despite its equal barcodes. The last three
  // have no main barcode and fall back to the client order, the partner order and the line number
  // in turn. The first row's total cost of 0 wins over its unit cost of 50, because zero is a
  // known cost.
  const rows = [
    shipment({ te_barcode: 'Т1', clientOrderNo: 'К-1', partnerOrderNo: 'П-1', totalCost: 0, unitCost: 50 }),
    shipment({ te_barcode: 'Т1', clientOrderNo: 'К-1', places_count: 3, unitCost: 120, itemNameRu: 'Кружка' }),
    shipment({ te_barcode: 'Т1', partnerOrderNo: 'П-2' }),
    shipment({ omni_barcode: '', clientOrderNo: 'К-3', partnerOrderNo: 'П-3' }),
    shipment({ omni_barcode: '', partnerOrderNo: 'П-4' }),
    shipment({ omni_barcode: '', lineNo: 6 }),
  ];
  // The table row is there to show that it is ignored once shipment rows exist.
  expect(parcels({ fivepostRows: rows, tableRows: [place('Не отсюда')] })).toMatchObject([
    {
      ШтрихкодЗаказчика: '46',
      ШтрихкодЗаказчика2: 'Т1',
      Ид: 'К-1',
      Товары: [
        { ИДОтправления: 'П-1', Name: 'Mug', Количество: 1, ОбъявленнаяСтоимостьТовара: 0 },
        { ИДОтправления: 'К-1', Name: 'Кружка', Количество: 3, ОбъявленнаяСтоимостьТовара: 120 },
      ],
    },
    { Ид: 'П-2' },
    { ШтрихкодЗаказчика: 'К-3', Ид: 'К-3', Товары: [{ ИДОтправления: 'П-3', ID: 'К-3' }] },
    { ШтрихкодЗаказчика: 'П-4' },
    { ШтрихкодЗаказчика: 'M6' },
  ]);
});

test('each place of a table part is a parcel, with what is written in it', () => {
  const tableRows = [
    place('', [{ name: 'Кабель '.repeat(10), quantity: 12.5, price: 40.5 }], '900-1', 'К-1'),
    place('Место 2 (3 поз.): Болт · 100 шт · 2,5 ₽; Гайка · 50 шт · 0 ₽; Шайба · 2,5 шт · 0 ₽', [], '900-2'),
    place(''),
  ];
  // Three places share 100, which gives 33.33 each. In the second place the bolts have their own
  // sum, 100 × 2.5 = 250, and the two items without a price split the 33.33 into 16.67 each.
  const [cable, bolts, empty] = parcels({ tableRows, declaredValueRub: 100 });
  expect(cable).toMatchObject({
    ШтрихкодЗаказчика: '900-1',
    Ид: 'К-1',
    // The sum is that of the unrounded quantity.
    Товары: [{ ИДОтправления: '900-1', ID: 'place-1', Количество: 13, ОбъявленнаяСтоимостьТовара: 506.25 }],
  });
  // The repeated name is far longer than the limit and is cut to 49 characters.
  expect(cable?.Товары[0]?.Name).toHaveLength(49);
  expect(bolts?.Товары).toMatchObject([
    { ИДОтправления: '', ID: 'place-2-1', Name: 'Болт', Количество: 100, ОбъявленнаяСтоимостьТовара: 250 },
    { ИДОтправления: '', ID: 'place-2-2', Name: 'Гайка', Количество: 50, ОбъявленнаяСтоимостьТовара: 16.67 },
    { ID: 'place-2-3', Количество: 3, ОбъявленнаяСтоимостьТовара: 16.67 },
  ]);
  expect(empty).toMatchObject({ ШтрихкодЗаказчика: 'M3', Товары: [{ ID: 'place-3', Name: 'Место 3' }] });
});

// Each row of the table is one place's list of items, which arrives as separate arguments and is
// gathered again. The cases hold a separator inside a name, a large quantity and a price of zero.
test.each<UpdItem[]>([
  [{ name: 'Кружка · синяя', quantity: 2, price: 1500.5 }],
  [
    { name: 'Болт', quantity: 12_000, price: 2.25 },
    { name: 'Гайка', quantity: 50, price: 0 },
  ],
])('what a place holds is read back from its text', (...items) => {
  expect(parseGoodsText(describePlaceItems(items, 4))).toEqual(items);
});

// Text without a quantity and price is taken whole as the name, even with a separator in it.
// Several items are summed, 4 × 2 + 1 × 3 = 11, and have no single price.
test.each([
  ['Место 4', { name: 'Место 4', quantity: 1, price: 0, sum: 0 }],
  ['Кабель · 12,5 шт · 40,50 ₽', { name: 'Кабель', quantity: 12.5, price: 40.5, sum: 506.25 }],
  ['Болт М8 · оцинкованный', { name: 'Болт М8 · оцинкованный', quantity: 1, price: 0, sum: 0 }],
  [
    'Место 1 (2 поз.): Болт · 4 шт · 2 ₽; Гайка · 1 шт · 3 ₽',
    { name: 'Болт; Гайка', quantity: 5, price: null, sum: 11 },
  ],
  ['', { name: '—', quantity: null, price: null, sum: null }],
])('the journal sums up "%s"', (posylka, summary) => {
  expect(summarizeJournalGoods({ posylka, items: [] })).toEqual(summary);
});
