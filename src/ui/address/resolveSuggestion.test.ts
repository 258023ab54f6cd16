/*
 * Checks which address text and which source id a chosen suggestion ends up with, with and without
 * geocoding.
 */
import { expect, test } from 'vitest';
import type { AddressSuggestion } from '@/lib/calculator/records';
import { selectAddressSuggestion } from './resolveSuggestion';

const point = { lat: 55.5, lon: 37.7 };
const suggestion: AddressSuggestion = {
  id: 'id-1',
  uri: 'uri-1',
  label: 'Лесная, 5',
  fullAddress: 'Видное, Лесная, 5',
};

// Only the first answer names nothing closer than the district, so the suggestion's own text is
// kept. The third passes as closer because "город " ends in "д" and a space. The last names no
// district at all.
test.each([
  ['Ленинский городской округ, Московская область', 'Видное, Лесная, 5'],
  ['Ленинский городской округ, ул. Лесная, 5', 'Ленинский городской округ, ул. Лесная, 5'],
  ['Ленинский городской округ, город Видное', 'Ленинский городской округ, город Видное'],
  ['Видное, Лесная улица, 5', 'Видное, Лесная улица, 5'],
])('geocoded as "%s", the address reads "%s"', async (geocoded, fullAddress) => {
  const geocode = async () => ({ label: 'Видное', fullAddress: geocoded, point });
  expect(await selectAddressSuggestion(suggestion, 'moscow', geocode)).toEqual({
    label: 'Лесная, 5',
    fullAddress,
    point,
    city: 'moscow',
    sourceId: 'uri-1',
  });
});

test('a suggestion with a point needs no geocoder', async () => {
  // Rejects when called, so asking the geocoder would fail the test. With a point the source id
  // prefers `id`; after geocoding it prefers `uri`.
  const geocode = () => Promise.reject(new Error('asked'));
  expect(await selectAddressSuggestion({ ...suggestion, point }, 'moscow', geocode)).toMatchObject({
    fullAddress: 'Видное, Лесная, 5',
    sourceId: 'id-1',
  });
});
