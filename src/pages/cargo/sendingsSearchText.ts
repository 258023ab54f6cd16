import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { parcelsOf, sendingCargoNumbers } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { comparableText, deepText } from '@/lib/wire/searchText';

/** What is known of shipments besides their rows, as a `comparableText` and by `cargoNumberKey`. */
export type SearchTexts = ReadonlyMap<string, string>;

/** A sending without its parcels, whatever their list is called. */
const ownFields = ({ Посылки, Parcels, parcels, Packages, packages, ...own }: WireRecord): WireRecord => own;

/** For each shipment of a sending what that says of itself, and everything about the shipment's own parcels. */
export const sendingSearchTexts = rememberObjects((sending: WireRecord): SearchTexts => {
  const ownText = deepText(ownFields(sending), 6);
  const keysIn = (record: WireRecord) => new Set(sendingCargoNumbers(record).map(cargoNumberKey));
  const texts = new Map([...keysIn(sending)].map((key) => [key, [ownText]]));
  for (const parcel of parcelsOf(sending)) {
    const text = deepText(parcel, 4);
    const named = keysIn({ Посылки: [parcel] });
    // One that names no shipment may be of any.
    for (const key of named.size > 0 ? named : texts.keys()) texts.get(key)?.push(text);
  }
  return new Map([...texts].map(([key, parts]) => [key, comparableText(parts.join(' '))]));
});

/** What the sendings say, for each shipment that they carry. */
export const sendingsSearchTextByNumber = rememberObjects((sendings: readonly WireRecord[]): SearchTexts => {
  const texts = new Map<string, string>();
  for (const sending of sendings) {
    for (const [key, text] of sendingSearchTexts(sending)) {
      const known = texts.get(key);
      texts.set(key, known ? `${known} ${text}` : text);
    }
  }
  return texts;
});

/**
 * The shipments whose texts hold the word, each with the word for its text: so the list's own search has no long texts to
 * go through at every letter.
 */
export function findInTexts(searchText: string, sources: readonly SearchTexts[]): SearchTexts {
  const word = comparableText(searchText.trim());
  const found = new Map<string, string>();
  for (const texts of sources) {
    for (const [key, text] of texts) if (text.includes(word)) found.set(key, word);
  }
  return found;
}
