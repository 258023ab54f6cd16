import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { sendingCargoNumbers } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { deepText } from '@/lib/wire/searchText';

/** Search texts by `cargoNumberKey`. */
export type SearchTexts = ReadonlyMap<string, string>;

/** Everything that a sending says, its parcels and goods included, with the shipments that it carries. */
export const sendingSearchText = rememberObjects((sending: WireRecord) => ({
  text: deepText(sending, 6),
  keys: new Set(sendingCargoNumbers(sending).map(cargoNumberKey)),
}));

/** What the sendings say, for each shipment that they carry. */
export const sendingsSearchTextByNumber = rememberObjects((sendings: readonly WireRecord[]): SearchTexts => {
  const texts = new Map<string, string>();
  for (const sending of sendings) {
    const { text, keys } = sendingSearchText(sending);
    if (text) for (const key of keys) addText(texts, key, text);
  }
  return texts;
});

/** The texts of both, so that a shipment is found by either. */
export function joinSearchTexts(texts: SearchTexts, others: SearchTexts): SearchTexts {
  if (others.size === 0) return texts;
  const joined = new Map(texts);
  for (const [key, text] of others) addText(joined, key, text);
  return joined;
}

function addText(texts: Map<string, string>, key: string, text: string): void {
  const known = texts.get(key);
  texts.set(key, known ? `${known} ${text}` : text);
}
