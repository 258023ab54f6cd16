import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAsyncEffect } from '@/lib/async/latest';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { nomenclatureSearchText, packagesSearchText } from '@/lib/cargo/nomenclature';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { fetchCargoStatusHistory } from '@/lib/cargo/statusHistory';
import { ApiError } from '@/lib/http/request';
import { hasCredentials } from '@/lib/lists/listRequest';
import { asText } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { comparableText } from '@/lib/wire/searchText';
import type { SearchTexts } from './sendingsSearchText';

const WAIT_MS = 400;
const MOST_REQUESTS = 80;
const REQUESTS_AT_ONCE = 4;
const SHORTEST_SEARCH = 2;
/** Looking through more would hold up the next letter. */
const ROWS_AT_ONCE = 1000;

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Why a search has not seen the goods of all shipments: the back end could not tell them, or there were too many to ask for. */
export type MissingGoods = 'failed' | 'tooMany';

interface NomenclatureSearch {
  items: readonly Perevozka[];
  searchText: string;
  auth: AuthRecord | null;
  useServiceRequest?: boolean;
  enabled?: boolean;
}

// Barcodes and goods by `cargoNumberKey`, learned while the page is open, whichever screen asked.
const learned = new Map<string, string>();
/** Shipments that had none when asked. They may have some by now, but must not keep the others from their turn. */
const hadNone = new Set<string>();
/** What screens search in. Replaced only when there is news, or every search would filter the list once more. */
let published: SearchTexts = new Map();

function learn(key: string, text: string): void {
  if (key && text) learned.set(key, comparableText(text));
}

function publish(): SearchTexts {
  const isNews = learned.size !== published.size || [...learned].some(([key, text]) => published.get(key) !== text);
  if (isNews) published = new Map(learned);
  return published;
}

/** What two answers have in common that bring the same shipments. */
const shipmentsOf = rememberObjects((items: readonly Perevozka[]) =>
  items.map((row) => cargoNumberKey(row.Number)).join(' '),
);

/**
 * Lets the list be searched by barcodes and goods, which the back end tells only of one shipment at a time: after a pause
 * in typing it is asked for the first shipments of which they are unknown.
 */
export function useNomenclatureSearch(search: NomenclatureSearch) {
  const { items, searchText, auth, useServiceRequest = false, enabled = true } = search;
  const [searchByNumber, setSearchByNumber] = useState(publish);
  const [loading, setLoading] = useState(false);
  const [ended, setEnded] = useState<EndedSearch>({ text: '', shipments: '' });
  const text = searchText.trim();
  const wanted = enabled && hasCredentials(auth) && text.length >= SHORTEST_SEARCH;
  // The refresh of every minute brings new rows of the same shipments, which are no new search.
  const shipments = wanted ? shipmentsOf(items) : '';

  useAsyncEffect(
    async (isCurrent) => {
      setLoading(false);
      if (!wanted || !auth) return;
      await pause(WAIT_MS);
      if (!isCurrent()) return;
      setLoading(true);
      const missing = await learnNomenclature(items, auth, useServiceRequest, isCurrent);
      if (!isCurrent()) return;
      setSearchByNumber(publish());
      setEnded({ text, shipments, missing });
      setLoading(false);
    },
    [wanted, auth?.login, auth?.password, text, shipments, useServiceRequest],
  );

  // Pending from the first letter on, running only after the pause.
  const isOfThese = wanted && ended.shipments === shipments;
  return {
    searchByNumber,
    loading: loading && wanted,
    pending: wanted && items.length > 0 && !(isOfThese && ended.text === text),
    missing: isOfThese ? ended.missing : undefined,
  };
}

interface EndedSearch {
  text: string;
  shipments: string;
  missing?: MissingGoods;
}

const ownNomenclature = rememberObjects(nomenclatureSearchText);

async function learnNomenclature(
  items: readonly Perevozka[],
  auth: AuthRecord,
  forceServiceAuth: boolean,
  isCurrent: () => boolean,
): Promise<MissingGoods | undefined> {
  const unknown: Perevozka[] = [];
  const askedBefore: Perevozka[] = [];
  for (const [index, row] of items.entries()) {
    if (index % ROWS_AT_ONCE === ROWS_AT_ONCE - 1) await pause(0);
    const key = cargoNumberKey(row.Number);
    learn(key, ownNomenclature(row));
    if (key && !learned.has(key)) (hadNone.has(key) ? askedBefore : unknown).push(row);
  }
  const jobs = [...unknown, ...askedBefore].slice(0, MOST_REQUESTS);
  let failed = false;

  // Answers that come after the search was given up are still learned.
  const askForNext = async () => {
    for (let row = jobs.shift(); row && isCurrent(); row = jobs.shift()) {
      const number = asText(row.Number);
      const key = cargoNumberKey(number);
      try {
        const { nomenclature } = await fetchCargoStatusHistory(auth, number, row, { forceServiceAuth });
        learn(key, packagesSearchText(nomenclature));
      } catch (failure) {
        // Refused, it will be again; when the server or the connection failed, it keeps its turn.
        if (!(failure instanceof ApiError) || failure.status >= 500) {
          failed ||= !hadNone.has(key);
          continue;
        }
      }
      if (!learned.has(key)) hadNone.add(key);
    }
  };
  await Promise.all(Array.from({ length: REQUESTS_AT_ONCE }, askForNext));
  if (failed) return 'failed';
  return unknown.length > MOST_REQUESTS ? 'tooMany' : undefined;
}
