import { asText } from '@/lib/wire/record';
import { rememberObjects, rememberTexts } from '@/lib/wire/remember';
import { deepText } from '@/lib/wire/searchText';
import { cargoNumberKey } from '../cargoNumber';
import type { Perevozka } from '../perevozka';

/** What a search looks for: cargo numbers by their `cargoNumberKey`, or a text in any letter case. */
export type CargoSearch = { numbers: ReadonlySet<string> } | { text: string };

/** One or more cargo numbers with white space between them are looked up; anything else, long barcodes too, is a text. */
export function parseCargoSearch(searchText: string): CargoSearch {
  const text = searchText.trim();
  const words = text.split(/\s+/);
  return words.every((word) => /^(?:0000-\d{4,9}|\d{5,9})$/.test(word))
    ? { numbers: new Set(words.map(cargoNumberKey)) }
    : { text };
}

/** Everything in the row in small letters, nested goods included. Asked for ahead of time it makes the first letter quick. */
export const cargoRowSearchText = rememberObjects((row: Perevozka) => deepText(row, 6).toLowerCase());

/** A test for rows. `furtherTexts` holds what is known of a shipment besides its row, by `cargoNumberKey`. */
export function cargoSearchTest(searchText: string, furtherTexts?: ReadonlyMap<string, string>) {
  const search = parseCargoSearch(searchText);
  if ('numbers' in search) {
    return (row: Perevozka) => asText(row.Number) !== '' && search.numbers.has(cargoNumberKey(row.Number));
  }
  const word = search.text.toLowerCase();
  if (!furtherTexts?.size) return (row: Perevozka) => cargoRowSearchText(row).includes(word);
  // Those that were found by their sendings or goods all have the one text.
  const isFound = rememberTexts((text) => text.toLowerCase().includes(word));
  return (row: Perevozka) =>
    cargoRowSearchText(row).includes(word) || isFound(furtherTexts.get(cargoNumberKey(row.Number)) ?? '');
}
