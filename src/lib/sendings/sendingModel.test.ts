import { describe, expect, test } from 'vitest';
import { buildSumByCargoNumber } from '@/lib/documents/cargoLookups';
import {
  cargoNumbersForVehicle,
  groupSendingsByVehicle,
  listVehiclesInPeriod,
  parcelCost,
  parcelDeclaredCost,
  parcelsCost,
  sendingAllNumbers,
  sendingCargoNumbers,
  sendingCost,
  sendingInRange,
  sendingMatchesVehicle,
  sendingVehicle,
} from './sendingModel';

const MARCH = ['2026-03-01', '2026-03-31'] as const;
const COSTS = buildSumByCargoNumber([
  { Number: '0000-012345', Sum: 700 },
  { Number: '777', Sum: 50 },
]);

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
    const sendings = [TRUCK, FERRY, FERRY, { Date: '2026-04-01', AutoReg: 'Х001ХХ39' }, { Date: '2026-03-02' }];
    expect(listVehiclesInPeriod(sendings, ...MARCH, false)).toEqual(['А123ВС77', 'MSKU 1234567']);
    expect(listVehiclesInPeriod(sendings, ...MARCH, true)).toEqual([]);
  });

  test('name what they carry', () => {
    expect(cargoNumbersForVehicle([TRUCK, FERRY], ...MARCH, 'а 123 вс 77')).toEqual(
      new Set(['ОТ-1', 'П-1', '12345', '777']),
    );
    expect(cargoNumbersForVehicle([TRUCK], ...MARCH, ' ').size).toBe(0);
  });

  test('match by linked numbers first', () => {
    const matches = (linked?: Set<string>) =>
      [TRUCK, FERRY].map((sending) => sendingMatchesVehicle(sending, 'А123ВС77', linked));
    expect(matches()).toEqual([true, false]);
    expect(matches(new Set(['555']))).toEqual([false, true]);
    expect(sendingMatchesVehicle(FERRY, '')).toBe(true);
  });
});

test('numbers of a sending are its own and those of its parcels', () => {
  expect(sendingAllNumbers(TRUCK)).toEqual(['ОТ-1', 'П-1', '012345', '777', '12345']);
  expect(sendingCargoNumbers(TRUCK)).toEqual(['012345', '777', '12345']);
  expect(sendingAllNumbers({ Посылки: '{нет' })).toEqual([]);
});

describe('costs', () => {
  test('come from the nearest amount, else from the cargo, each cargo once', () => {
    expect(sendingCost(TRUCK, COSTS)).toBe(700);
    expect(sendingCost({ CargoNumber: '777' }, COSTS)).toBe(50);
    expect(sendingCost({ ...TRUCK, Sum: '1 500,00' }, COSTS)).toBe(1500);
    expect(sendingCost({ Посылки: [{ Sum: 10 }, { Amount: '5,5' }], CargoNumber: '777' }, COSTS)).toBe(15.5);
    expect(sendingCost(TRUCK)).toBe(0);
    expect(parcelCost({ Sum: 0, Товары: { Стоимость: 30 }, Перевозка: '777' }, COSTS)).toBe(30);
    expect(parcelCost({ Товары: [{ CargoNumber: '777' }] }, COSTS)).toBe(50);
    expect(parcelsCost([{ Перевозка: '777' }, { Перевозка: '0777' }], COSTS)).toBe(50);
  });

  test('declared costs are those of all goods, else of the parcel', () => {
    const goods = [{ ОбъявленнаяСтоимость: '100' }, { DeclaredCost: '250,5' }];
    expect(parcelDeclaredCost({ Товары: goods, DeclaredValue: 9 })).toBe(350.5);
    expect(parcelDeclaredCost({ Товары: [{}], DeclaredValue: 9 })).toBe(9);
  });

  test('add up by vehicle, in the order of their numbers', () => {
    const sendings = [
      { AutoReg: 'Авто 10', Sum: 1 },
      { AutoReg: 'Авто 2', Sum: 2 },
      TRUCK,
      { AutoReg: 'Авто 10', Sum: 4 },
    ];
    const groups = groupSendingsByVehicle(sendings, sendingVehicle, COSTS);
    expect(
      groups.map(({ vehicle, sendingsCount, cost, paidWeight }) => [vehicle, sendingsCount, cost, paidWeight]),
    ).toEqual([
      ['А123ВС77', 1, 700, 1200.5],
      ['АВТО 2', 1, 2, 0],
      ['АВТО 10', 2, 5, 0],
    ]);
  });
});
