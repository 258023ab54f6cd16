/*
 * Checks how the detail rows are grouped, priced, dated and sorted, and that the summaries agree
 * on the cost. The cases start from one shared SOURCE and replace its parcels or sums where they
 * need others. Figures are given as texts, as in the raw records, so number parsing is covered
 * too.
 */
import { expect, test } from 'vitest';
import { sendingTotals } from '@/lib/sendings/sendingModel';
import { buildCargoMaps } from '../cargoMaps';
import { formatMoneyOrDash } from '../sendingFigures';
import { measureColumns } from './detailColumns';
import {
  buildPartyCargoRows,
  buildSendingCargoRows,
  groupParcelsByParty,
  sortDetailRows,
  sumGroupTotals,
} from './detailRows';

const parcel = (cargo: string, receiver: string, weight: string, volume: string) => ({
  Перевозка: cargo,
  ПолучательНаименование: receiver,
  ВесДляОтчета: weight,
  ОбъемДляОтчета: volume,
});
/**
 * The parcels say "0000-100" and the maps "100", so the expected values hold only if lookups
 * normalise the number. Shipment 99 is in none of the maps and has to fall back on the sending;
 * the last parcel has neither shipment nor receiver.
 */
const SOURCE = {
  sending: { Заказчик: 'ООО «Сборный груз»' },
  parcels: [
    parcel('0000-100', 'Альтаир', '1 100,5', '5'),
    parcel('0000-100', 'Вега', '360', '0'),
    parcel('99', 'Вега', '360', '2'),
    parcel('', '', '1', '1'),
  ],
  maps: buildCargoMaps([{ Number: '100', Customer: 'Заря', Получатель: 'Склад', DateArrival: '2026-05-10' }]),
  cargoStateByNumber: new Map([['100', 'В пути']]),
  cargoSumByNumber: new Map([['100', 1000]]),
  plannedArrivalDate: new Date(2026, 4, 20),
};

test('a shipment of two receivers counts for both, and opens to all its parcels', () => {
  const parties = groupParcelsByParty(SOURCE, '41', 'receiver');
  // "Вега" has 360 in each of two shipments, which makes 720. Only 0000-100 has a sum, so the cost
  // is 1000, the same as for "Альтаир".
  expect(parties.map(({ key, count, weight, cost, cargoNumbers }) => [key, count, weight, cost, cargoNumbers])).toEqual(
    [
      ['41::Альтаир', 1, 1100.5, 1000, ['0000-100']],
      ['41::Вега', 2, 720, 1000, ['0000-100', '99']],
      ['41::—', 1, 1, 0, []],
    ],
  );
  // All of them together pay it once.
  const cost = measureColumns(true, SOURCE).find(({ key }) => key === 'cost');
  // The lines above show 1000, 1000 and 0, which would add up to 2000.
  expect(cost?.total).toBe(formatMoneyOrDash(1000));
  const [altair, , nobody] = parties;
  // "Альтаир" has one parcel, but the opened shipment counts both. The party is the receiver of
  // the shipment from the maps, not the one named on the parcel.
  expect(altair && buildPartyCargoRows(SOURCE, altair, 'receiver')).toMatchObject([{ count: 2, party: 'Склад' }]);
  expect(nobody && buildPartyCargoRows(SOURCE, nobody, 'receiver')).toEqual([]);
});

test('a parcel with an amount takes nothing from the other shipments: sending, shipments and customers cost the same', () => {
  const parcels = [
    { ...parcel('99', '', '1', '1'), Сумма: '300' },
    parcel('99', '', '1', '1'),
    parcel('7', '', '1', '1'),
  ];
  const cargoSumByNumber = new Map([
    ['99', 1000],
    ['7', 55],
  ]);
  const source = { ...SOURCE, parcels, cargoSumByNumber };
  // The 300 on a parcel stands for shipment 99 in place of its 1000 from the map, and its second
  // parcel adds nothing. With 55 for shipment 7 that makes 355.
  expect(sumGroupTotals(buildSendingCargoRows(source)).cost).toBe(355);
  expect(sumGroupTotals(groupParcelsByParty(source, '41', 'customer')).cost).toBe(355);
  expect(sendingTotals({ Посылки: parcels }, cargoSumByNumber).cost).toBe(355);
});

test('a shipment has its own customer and planned day, else those of the sending', () => {
  const rows = buildSendingCargoRows(SOURCE);
  // Shipment 100 has its own date, 10 May; the other lines take 20 May from the sending.
  expect(rows.map(({ cargo, party, plannedArrival }) => [cargo, party, plannedArrival?.getDate()])).toEqual([
    ['0000-100', 'Заря', 10],
    ['99', 'ООО «Сборный груз»', 20],
    ['—', 'ООО «Сборный груз»', 20],
  ]);
});

test('the lines are sorted by number as people count, and by density with the unknown ones first', () => {
  const cargo = ['100', '99'].map((number) => parcel(number, '', '1', '1'));
  const rows = buildSendingCargoRows({ ...SOURCE, parcels: cargo });
  // Compared as plain texts, "100" would come before "99".
  expect(sortDetailRows(rows, 'cargo', 'asc').map((row) => row.cargo)).toEqual(['99', '100']);
  const loads = [
    parcel('1', 'А', '300', '1'),
    parcel('2', 'Б', '5', '0'),
    parcel('3', 'В', '200', '1'),
    parcel('4', 'Г', '5', ''),
  ];
  const parties = groupParcelsByParty({ ...SOURCE, parcels: loads }, '41', 'receiver');
  const byDensity = (order: 'asc' | 'desc') =>
    sortDetailRows(parties, 'density', order)
      .map(({ party }) => party)
      .join('');
  // "Б" has no volume and "Г" an empty one, so their density is unknown. They lead when ascending
  // and trail when descending, and keep their own order both times, because equal keys are not
  // reversed.
  expect([byDensity('asc'), byDensity('desc')]).toEqual(['БГВА', 'АВБГ']);
});
