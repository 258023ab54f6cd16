/*
 * Checks which pickup points a form offers for a city and an owner, and which stored coordinates
 * count as confirmed.
 */
import { expect, test } from 'vitest';
import {
  filterPickupPointsForCity,
  type PickupPoint,
  pickupPointCity,
  pickupPointConfirmedCoords,
} from './pickupPoints';

/**
 * The blank in the default owner number is deliberate input: only digits are compared, so "39 06"
 * matches "3906".
 */
const point = (Наименование: string, ГородНаименование = '', ВладелецИНН = '39 06'): PickupPoint => ({
  Ссылка: Наименование,
  Наименование,
  ГородНаименование,
  ВладелецИНН,
  ВладелецНаименование: '',
  КодДляПечати: '',
  РегионНаименование: '',
  ОтправительПолучательНаименование: '',
});

/**
 * The shop on "Калининградский проспект" counts as Kaliningrad despite its city field, because
 * that name is looked for first. "Выставка" names no city and so appears in both lists. The café
 * shares a street with a terminal but lacks the "12" that marks the latter.
 */
const POINTS = [
  point('Шоурум', 'Москва'),
  point('Цех, Московская область'),
  point('Магазин, Калининградский проспект', 'Москва'),
  point('Выставка'),
  point('Чужой склад', 'Москва', '7700'),
  // The carrier's own warehouses.
  point('Терминал в Подольске', 'Подольск'),
  point('Терминал, Причальная, 12', 'Калининград'),
  point('Кафе, Причальная, 7', 'Калининград'),
];
const names = (city: 'moscow' | 'kaliningrad', inn?: string) =>
  filterPickupPointsForCity(POINTS, city, inn).map((entry) => entry.Наименование);

test('offers the points of a city: those of the owner, never the own warehouses', () => {
  expect(names('moscow', '3906')).toEqual(['Шоурум', 'Цех, Московская область', 'Выставка']);
  expect(names('kaliningrad', '3906')).toEqual([
    'Магазин, Калининградский проспект',
    'Выставка',
    'Кафе, Причальная, 7',
  ]);
  // An empty number means an owner nobody matches; leaving the number out lifts the owner filter.
  expect(names('moscow', '')).toEqual([]);
  expect(names('moscow')).toContain('Чужой склад');
  expect(pickupPointCity(point('Выставка'))).toBeNull();
});

// Numeric strings are not converted, and NaN is refused although its type is number.
test.each([
  [{ latitude: 54.7, longitude: 20.5, fullAddress: 'Портовая, 24' }, 54.7],
  [{ latitude: '54.7', longitude: 20.5 }, undefined],
  [{ latitude: Number.NaN, longitude: 20.5 }, undefined],
  [null, undefined],
])('confirmed coordinates are two numbers: %j', (ПодтвержденныеКоординаты, latitude) => {
  expect(pickupPointConfirmedCoords({ ...point('Склад'), ПодтвержденныеКоординаты })?.latitude).toBe(latitude);
});
