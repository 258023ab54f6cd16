/*
 * Checks the sorting of the sendings table, the overview and vehicle figures, the goods columns
 * and the number formats. The sorting, overview and vehicle tests share one small list, whose rows
 * differ in date notation, vehicle and known hours. Expected orders are written as the numbers of
 * the sendings, so a failure shows at once which row moved.
 */
import { expect, test } from 'vitest';
import { sendingTotals } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { GOODS_COLUMNS } from './goodsColumns';
import { buildSendingsInfographic, buildVehicleTotals, densityBand, formatTenths } from './sendingFigures';
import { sortSendings } from './sendingTable';

/**
 * The first row has a plate but no hours, the second a name without a plate, the third no vehicle
 * at all. Rows 100 and 9 share a day, which makes ties visible.
 */
const SENDINGS: readonly WireRecord[] = [
  {
    Номер: '100',
    Дата: '2026-05-02',
    АвтомобильCMRНаименование: 'А123ВС39',
    AK: true,
    Посылки: [{ ПлатныйВес: '1 234,5' }],
  },
  {
    Номер: '99',
    Дата: '30.04.2026',
    АвтомобильCMRНаименование: 'Балтийский берег',
    hours: 5,
    Посылки: [{ ПлатныйВес: '1000' }],
  },
  { Номер: '9', Дата: '2026-05-02', hours: 5 },
];

// Descending is not ascending reversed: by date, 100 stays before 9 both times. Numbers compare as
// numbers, so 9 comes before 99 and 100. Unknown hours sort below 5.
test.each<[string, string, string]>([
  ['date', '99 100 9', '100 9 99'],
  ['number', '9 99 100', '100 99 9'],
  // A truck on a ferry is still a truck; whatever has no plate goes by sea.
  ['type', '100 99 9', '99 9 100'],
  ['transitHours', '100 99 9', '99 9 100'],
  ['paidWeight', '9 99 100', '100 99 9'],
  ['comment', '100 99 9', '100 99 9'],
  // Not one of the sorted columns: if it brings a function, the table sorts by it.
  ['status', '100 99 9', '100 99 9'],
])('sorted by %s, equal rows keep their order in both directions', (column, ascending, descending) => {
  const sorted = (order: 'asc' | 'desc') =>
    sortSendings(SENDINGS, {
      column,
      order,
      // Reads a made-up field, so that sorting is tested without cargo maps.
      getSendingTransitHours: ({ hours }) => (typeof hours === 'number' ? hours : null),
      totalsOf: (sending) => sendingTotals(sending),
    })
      .map(({ Номер }) => Номер)
      .join(' ');
  expect([sorted('asc'), sorted('desc')]).toEqual([ascending, descending]);
});

test('the overview counts what is known, and shares only among known states', () => {
  // One status for each row by position; the fourth belongs to the row added below.
  const statuses = ['delivered', 'in_transit', 'delivered', 'all'] as const;
  const rows = [...SENDINGS, { CitySender: 'Москва' }];
  const { ferry, auto, routes, statusBadges } = buildSendingsInfographic(
    rows,
    (row) => statuses[rows.indexOf(row)] ?? 'all',
  );
  // The plate alone does not make the first row a truck here: with AK set it counts as ferry,
  // although sorting by type puts it among the trucks.
  expect([ferry, auto]).toEqual([4, 0]);
  expect(routes).toEqual([
    { route: '—', count: 3 },
    { route: 'MSK', count: 1 },
  ]);
  // Three sendings have a known status, so the shares are 1 of 3 and 2 of 3; the fourth would have
  // made them 25 and 50.
  expect(statusBadges.map(({ label, percent }) => [label, percent])).toEqual([
    ['В пути', 33.3],
    ['Доставлено', 66.7],
  ]);
});

test('vehicles have totals from their second trip on; trips without one count together', () => {
  const [truck] = SENDINGS;
  // The plate now occurs twice, 2 × 1234.5 = 2469, and two rows have no vehicle. The named ship
  // has one trip and is left out, hence 4 sendings in the grand total.
  const totals = buildVehicleTotals([...SENDINGS, { ...truck }, {}], new Map());
  expect(totals.sendingsRepeatedVehicleTotals.map(({ vehicle, paidWeight }) => [vehicle, paidWeight])).toEqual([
    ['—', 0],
    ['А123ВС39', 2469],
  ]);
  expect(totals.sendingsVehicleGrandTotals).toMatchObject({ sendingsCount: 4, paidWeight: 2469 });
});

test('a parcel is one line, which names all its goods', () => {
  const goods = [
    { ТМЦ: 'Кабель, 50 м', ТНВЭД: '8544', Количество: 2 },
    { ТМЦ: 'Насос', Количество: '1,5' },
    { ТМЦ: 'Провод', ТНВЭД: '8544' },
  ];
  const lineOf = (parcel: WireRecord) => GOODS_COLUMNS.map(({ cell }) => cell(parcel, 0, true));
  // Equal codes appear once, while a missing quantity keeps its place as a dash. The pump names no
  // code, yet its column shows 8413.
  expect(lineOf({ Товары: goods })).toEqual(['Кабель, 50 м; Насос; Провод', '8544; 8413', '2; 1,5; —']);
  expect(lineOf({})).toEqual(['—', '—', '—']);
});

test.each([
  [149.9, 'bad'],
  [150, 'fair'],
  [179.5, 'fair'],
  [180, 'good'],
  [220, 'good'],
  [220.1, 'fair'],
  [260, 'fair'],
  [260.4, 'bad'],
  [null, undefined],
])('%s kilograms a cubic metre are %s', (density, band) => {
  expect(densityBand(density)).toBe(band);
});

test('hours have a decimal only when they need one', () => {
  // The thousands may be parted by a special space, which is made plain before comparing. The
  // whole number 1234 has no such gap.
  expect([48, 1234, 36.5, 1234.5].map(formatTenths).join(' | ').replace(/\s/g, ' ')).toBe('48 | 1234 | 36,5 | 1 234,5');
});
