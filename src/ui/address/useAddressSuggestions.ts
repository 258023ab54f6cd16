import { useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import type { AddressSuggestion } from '@/lib/calculator/records';
import { type CityKey, cityLabel } from '@/lib/calculator/transportModes';
import { failureText } from '@/lib/http/errorTexts';
import type { FetchSuggestions } from './resolveSuggestion';

const TYPING_PAUSE_MS = 300;
const SHORTEST_QUERY = 2;

interface SuggestionState {
  /** There is enough text to search for. */
  searching: boolean;
  items: AddressSuggestion[];
  error: string;
  loading: boolean;
}

const NOTHING: SuggestionState = { searching: false, items: [], error: '', loading: false };
/** Before the first answer nobody knows that nothing is found. */
const AWAITED: SuggestionState = { ...NOTHING, loading: true };

/** Suggestions for a typed address, asked for once the typing pauses. Nothing is asked while `wanted` is false. */
export function useAddressSuggestions(
  query: string,
  city: CityKey,
  fetchSuggestions: FetchSuggestions,
  wanted: boolean,
): SuggestionState {
  const [state, setState] = useState(AWAITED);
  const text = query.trim();
  // A field may start with the name of its city, which goes along with every request anyway.
  const onlyCity = text.replace(/,$/, '') === cityLabel(city);
  const searching = wanted && text.length >= SHORTEST_QUERY && !onlyCity;
  // While the typing goes on there is no text to ask for, and the earlier suggestions stay.
  const settled = useDebouncedValue(query, TYPING_PAUSE_MS) === query;
  const asked = searching && settled ? text : null;

  useAsyncEffect(
    async (isCurrent) => {
      if (!searching) setState(AWAITED);
      if (asked === null) return;
      setState((old) => ({ ...old, error: '', loading: true }));
      try {
        const items = await fetchSuggestions(asked, city);
        if (isCurrent()) setState({ ...NOTHING, items });
      } catch (failure) {
        if (isCurrent()) setState({ ...NOTHING, error: failureText(failure, 'Ошибка подсказок') });
      }
    },
    [searching, asked, city, fetchSuggestions],
  );
  return searching ? { ...state, searching } : NOTHING;
}
