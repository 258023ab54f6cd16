/*
 * Checks how raw sendings become periods, vehicles, shipment numbers and costs, with Russian and
 * English keys mixed in the records. TRUCK states no amount anywhere, so its cost has to come from
 * COSTS; FERRY has its own sum and no parcels. The cost cases step down from a sending's own
 * amount to its parcels, then to prices by cargo number.
 */
import { describe, expect, test } from 'vitest';
import { buildSumByCargoNumber } from '@/lib/documents/cargoLookups';
import type { WireRecord } from '@/lib/wire/record';
import {
  cargoNumbersForVehicle,
  groupSendingsByVehicle,
  listVehiclesInPeriod,
  parcelCost,
  parcelDeclaredCost,
  parcelsCost,
  sendingCargoNumbers,
  sendingInRange,
  sendingTotals,
  sumSendings,
} from './sendingModel';

const MARCH = ['2026-03-01', '2026-03-31'] as const;
const COSTS = buildSumByCargoNumber([
  { Number: '0000-012345', Sum: 700 },
  { Number: '777', Sum: 50 },
]);

/**
 * The parcels are JSON text, and both name one shipment, once with a leading zero.
 */
const TRUCK = {
  Дата: '05.03.2026',
  Номер: 'ОТ-1',
  АвтомобильCMRНаименование: 'Volvo а123вс 77',
  Посылки: JSON.stringify([
    { Перевозка: '012345', ИДОтправления: 'П-1', ПлатныйВес: '1 200,5', Товары: [{ CargoNumber: '777' }] },
    { Перевозка: '12345' },
  ]),
};
const FERRY = { Date: '2026-03-06T10:00:00', AutoReg: 'MSKU-1234567', CargoNumber: '555', Sum: 90 };

test('a sending belongs to the period of its day', () => {
  expect(sendingInRange(TRUCK, '2026-03-01', '2026-03-05')).toBe(true);
  expect(sendingInRange(TRUCK, '2026-03-06', '2026-03-31')).toBe(false);
  expect(sendingInRange({ Дата: 'скоро' }, ...MARCH)).toBe(false);
});

describe('vehicles', () => {
  test('are listed once, by name, when the sendings are there', () => {
    // FERRY comes twice, the April trip is out of the period and the last record has no vehicle,
    // so two names remain.
    const sendings = [TRUCK, FERRY, FERRY, { Date: '2026-04-01', AutoReg: 'Х001ХХ39' }, { Date: '2026-03-02' }];
    expect(listVehiclesInPeriod(sendings, ...MARCH, false)).toEqual(['А123ВС77', 'MSKU 1234567']);
    expect(listVehiclesInPeriod(sendings, ...MARCH, true)).toEqual([]);
  });

  test('name the shipments that they carry, and nothing else that has a number', () => {
    // "012345" and "12345" fall together under one key; "П-1" stands under a key that is not read
    // for shipments.
    expect(cargoNumbersForVehicle([TRUCK, FERRY], ...MARCH, 'а 123 вс 77')).toEqual(new Set(['12345', '777']));
    expect(cargoNumbersForVehicle([TRUCK], ...MARCH, ' ').size).toBe(0);
  });

  test('a plate typed in Latin letters is the same truck; a container keeps its Latin ones', () => {
    const latin = { ...TRUCK, АвтомобильCMRНаименование: 'VOLVO A123BC 77' };
    const container = { Date: '2026-03-02', AutoReg: 'TEMU 7654321' };
    expect(listVehiclesInPeriod([latin, TRUCK, container], ...MARCH, false)).toEqual(['А123ВС77', 'TEMU 7654321']);
    expect(cargoNumbersForVehicle([latin], ...MARCH, 'А123ВС77').size).toBe(2);
  });
});

test('the shipments of a sending are those of its parcels', () => {
  // The numbers keep their spelling here, so both forms of 12345 stay.
  expect(sendingCargoNumbers(TRUCK)).toEqual(['012345', '777', '12345']);
  expect(sendingCargoNumbers({ Посылки: '{нет' })).toEqual([]);
});

describe('costs', () => {
  test('come from the nearest amount, else from the cargo, each cargo once', () => {
    const costOf = (sending: WireRecord) => sendingTotals(sending, COSTS).cost;
    // Both parcels share one key, so 700 counts once; the 777 of the goods adds nothing, since
    // parcels are grouped by Перевозка alone.
    expect(costOf(TRUCK)).toBe(700);
    expect(costOf({ CargoNumber: '777' })).toBe(50);
    expect(costOf({ ...TRUCK, Sum: '1 500,00' })).toBe(1500);
    // Parcels that name no shipment still add up, 10 + 5.5, and the price of 777 is not reached.
    expect(costOf({ Посылки: [{ Sum: 10 }, { Amount: '5,5' }], CargoNumber: '777' })).toBe(15.5);
    expect(sendingTotals(TRUCK).cost).toBe(0);
    // A zero sum counts as not stated, so the 30 of the goods wins over the price of 50.
    expect(parcelCost({ Sum: 0, Товары: { Стоимость: 30 }, Перевозка: '777' }, COSTS)).toBe(30);
    expect(parcelCost({ Товары: [{ CargoNumber: '777' }] }, COSTS)).toBe(50);
    expect(parcelsCost([{ Перевозка: '777' }, { Перевозка: '0777' }], COSTS)).toBe(50);
  });

  test('declared costs are those of all goods, else of the parcel', () => {
    const goods = [{ ОбъявленнаяСтоимость: '100' }, { DeclaredCost: '250,5' }];
    expect(parcelDeclaredCost({ Товары: goods, DeclaredValue: 9 })).toBe(350.5);
    // Goods that declare nothing sum to 0, which lets the parcel's own 9 through.
    expect(parcelDeclaredCost({ Товары: [{}], DeclaredValue: 9 })).toBe(9);
  });

  test('a shipment that came on two trucks is paid once, what its parcels state adds up', () => {
    const first = { Посылки: [{ Перевозка: '12345' }, { Перевозка: '888', Стоимость: 30 }] };
    const second = { Посылки: [{ Перевозка: '012345' }, { Перевозка: '888', Стоимость: 20 }, { Перевозка: '777' }] };
    expect([first, second].map((sending) => sendingTotals(sending, COSTS).cost)).toEqual([730, 770]);
    // Stated 30 + 20, plus the prices 700 and 50 once each; adding 730 and 770 would count 12345
    // twice.
    expect(sumSendings([first, second], COSTS).cost).toBe(800);
  });

  test('vehicles come in the order of their numbers', () => {
    // Compared as plain text, "10" would come before "2".
    const sendings = [{ AutoReg: 'Авто 10' }, { AutoReg: 'Авто 2' }, TRUCK, { AutoReg: 'Авто 10' }];
    const groups = groupSendingsByVehicle(sendings).map(([vehicle, trips]) => [vehicle, trips.length]);
    expect(groups).toEqual([
      ['А123ВС77', 1],
      ['АВТО 2', 1],
      ['АВТО 10', 2],
    ]);
  });
});
