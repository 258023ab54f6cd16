import { useCallback, useMemo } from 'react';
import { readStoredJson, useStoredText, writeStored } from '@/lib/browser/storage';
import { toggled } from './toggled';

function readNumbers(key: string): string[] {
  const stored = readStoredJson(key);
  return Array.isArray(stored) ? stored.filter((number) => typeof number === 'string') : [];
}

/**
 * The numbers that the user marked as favourites, stored as a list under the key: one list for the page, whichever
 * screen shows or changes it. `isFavorite` is a new function after each change, `toggleFavorite` always the same.
 */
export function useFavoriteNumbers(key: string) {
  const text = useStoredText(key);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text stands for what is stored
  const isFavorite = useMemo(() => {
    const favorites = new Set(readNumbers(key));
    return (number: string) => favorites.has(number);
  }, [key, text]);

  const toggleFavorite = useCallback(
    (number: string) => {
      if (!number) return;
      // Read anew: another browser tab may have changed the list meanwhile.
      writeStored(key, JSON.stringify([...toggled(readNumbers(key), number)]));
    },
    [key],
  );
  return { isFavorite, toggleFavorite };
}
