/*
 * Checks how loosely typed addresses are turned into full ones with a point on the map. The table
 * covers spelling, word order, postcodes, offices and other towns; the tests after it cover the
 * stability of a point, the completion of a street and input that finds nothing.
 */
import { expect, test } from 'vitest';
import type { CityKey } from '@/lib/calculator/transportModes';
import { CALC_WAREHOUSES } from '@/lib/calculator/warehouses';
import { distanceKm, geocodeText, suggestAddresses } from './addresses';

// Each row holds the typed text, the chosen city and the full address expected.
test.each<[string, CityKey, string]>([
  ['Портовая 24', 'kaliningrad', 'Калининград, Портовая улица, 24'],
  ['ленина 5', 'moscow', 'Москва, улица Ленина, 5'],
  ['ул. Салтыкова-щедрина, д. 12/3', 'moscow', 'Москва, улица Салтыкова-Щедрина, 12/3'],
  ['3-я парковая 10 к 2', 'moscow', 'Москва, 3-я Парковая улица, 10 к 2'],
  ['варшавское ш. 25а', 'moscow', 'Москва, Варшавское шоссе, 25а'],
  ['советский 40', 'kaliningrad', 'Калининград, Советский проспект, 40'],
  // A street of this name is listed for another town.
  ['Морская 4', 'kaliningrad', 'Калининград, Морская улица, 4'],
  ['г. химки победы 3', 'moscow', 'Химки, улица Победы, 3'],
  ['Московская область, Видное, Лесная улица, 5', 'moscow', 'Видное, Лесная улица, 5'],
  ['236022, Калининград, ул. Ленина, 5', 'kaliningrad', 'Калининград, улица Ленина, 5'],
  ['236022 Калининград ул. Ленина 5, оф. 12', 'kaliningrad', 'Калининград, улица Ленина, 5, оф. 12'],
  ['Россия, Калининградская обл, Калининград г, Ленина ул, дом № 5', 'kaliningrad', 'Калининград, Ленина улица, 5'],
])('"%s" is an address', (typed, city, address) => {
  const [first] = suggestAddresses(typed, city);
  expect(first?.fullAddress).toBe(address);
  // A rough bound that catches a street placed in the wrong region. A missing point fails here
  // too, since undefined is not a number.
  expect(first?.point && distanceKm(first.point, CALC_WAREHOUSES[city].point)).toBeLessThan(100);
  // Choosing it, or typing it in full, leads to the same spot.
  expect(geocodeText(address, city)).toEqual({ label: first?.label, fullAddress: address, point: first?.point });
});

test('a known street lies in one place, however its house is written', () => {
  const spots = ['Портовая улица, 24', '236022, Портовая ул., д. 24', 'Портовая улица, 24, оф. 12'].map(
    (text) => geocodeText(`Калининград, ${text}`, 'kaliningrad')?.point,
  );
  // Postcode and office must not move the point: the shift along the street comes from the leading
  // number, 24 in all three.
  expect(spots).toEqual([spots[0], spots[0], spots[0]]);
});

test('the beginning of a known street is completed, and what names no street finds nothing', () => {
  expect(suggestAddresses('Сад', 'moscow').map((found) => found.fullAddress)).toEqual(['Москва, Садовая улица']);
  // City names and words that start with a digit are dropped from the search, so the first two
  // leave nothing to look for.
  expect(['Москва', '12', 'qwerty 5'].map((text) => suggestAddresses(text, 'moscow'))).toEqual([[], [], []]);
  expect(geocodeText('Москва, 12', 'moscow')).toBeNull();
});
