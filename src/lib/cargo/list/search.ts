import { asText } from '@/lib/wire/record';
import { rememberObjects, rememberTexts } from '@/lib/wire/remember';
import { comparableText, deepText } from '@/lib/wire/searchText';
import { cargoNumberKey } from '../cargoNumber';
import type { Perevozka } from '../perevozka';

/** What a search looks for: cargo numbers by their `cargoNumberKey`, or a text as people write it. */
export type CargoSearch = { numbers: ReadonlySet<string> } | { text: string };

/**
 * Cargo numbers with white space between them are looked up when one of the loaded shipments has such a number. Anything else
 * is a text: invoices, orders and short barcodes look the same.
 */
export function parseCargoSearch(searchText: string, rows: readonly Perevozka[]): CargoSearch {
  const text = searchText.trim();
  const words = text.split(/\s+/);
  if (!words.every((word) => /^(?:0000-\d{4,9}|\d{5,9})$/.test(word))) return { text };
  const numbers = new Set(words.map(cargoNumberKey));
  const known = numbersOf(rows);
  return [...numbers].some((number) => known.has(number)) ? { numbers } : { text };
}

const numbersOf = rememberObjects(
  (rows: readonly Perevozka[]) => new Set(rows.map((row) => cargoNumberKey(row.Number))),
);

/** Everything in the row as a `comparableText`, nested goods included. Asked for ahead of time it makes the first letter quick. */
export const cargoRowSearchText = rememberObjects((row: Perevozka) => comparableText(deepText(row, 6)));

/** A test for these rows. `furtherTexts` holds what is known of a shipment besides its row, by `cargoNumberKey`. */
export function cargoSearchTest(
  searchText: string,
  rows: readonly Perevozka[],
  furtherTexts?: ReadonlyMap<string, string>,
) {
  const search = parseCargoSearch(searchText, rows);
  if ('numbers' in search) {
    return (row: Perevozka) => asText(row.Number) !== '' && search.numbers.has(cargoNumberKey(row.Number));
  }
  const word = comparableText(search.text);
  if (!furtherTexts?.size) return (row: Perevozka) => cargoRowSearchText(row).includes(word);
  // Those that were found by their sendings or goods all have the one text.
  const isFound = rememberTexts((text) => comparableText(text).includes(word));
  return (row: Perevozka) =>
    cargoRowSearchText(row).includes(word) || isFound(furtherTexts.get(cargoNumberKey(row.Number)) ?? '');
}
