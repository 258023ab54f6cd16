import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { sendingCargoNumbers } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { deepText } from '@/lib/wire/searchText';

/** What is known of shipments besides their rows, in small letters and by `cargoNumberKey`. */
export type SearchTexts = ReadonlyMap<string, string>;

/** Everything that a sending says, its parcels and goods included, and the shipments that it carries. */
export const sendingSearchText = rememberObjects((sending: WireRecord) => ({
  text: deepText(sending, 6).toLowerCase(),
  keys: new Set(sendingCargoNumbers(sending).map(cargoNumberKey)),
}));

/** What the sendings say, for each shipment that they carry. */
export const sendingsSearchTextByNumber = rememberObjects((sendings: readonly WireRecord[]): SearchTexts => {
  const texts = new Map<string, string>();
  for (const sending of sendings) {
    const { text, keys } = sendingSearchText(sending);
    for (const key of keys) {
      const known = texts.get(key);
      texts.set(key, known ? `${known} ${text}` : text);
    }
  }
  return texts;
});

/** Shipments of one sending have one text, which is looked through once. */
const keysByText = rememberObjects((texts: SearchTexts) => {
  const keys = new Map<string, string[]>();
  for (const [key, text] of texts) {
    const others = keys.get(text);
    if (others) others.push(key);
    else keys.set(text, [key]);
  }
  return keys;
});

/**
 * The shipments whose texts hold the word, each with the word for its text: so the list's own search has no long texts to
 * go through at every letter.
 */
export function findInTexts(searchText: string, sources: readonly SearchTexts[]): SearchTexts {
  const word = searchText.trim().toLowerCase();
  const found = new Map<string, string>();
  for (const texts of sources) {
    for (const [text, keys] of keysByText(texts)) {
      if (text.includes(word)) for (const key of keys) found.set(key, word);
    }
  }
  return found;
}
