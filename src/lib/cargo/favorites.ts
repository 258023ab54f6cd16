import { useSyncExternalStore } from 'react';
import { readStored, readStoredJson, writeStored } from '@/lib/browser/storage';

const KEY = 'quarn.favorites';
const listeners = new Set<() => void>();

function subscribe(listener: () => void) {
  listeners.add(listener);
  window.addEventListener('storage', listener);
  return () => {
    listeners.delete(listener);
    window.removeEventListener('storage', listener);
  };
}

function readFavorites(): string[] {
  const stored = readStoredJson(KEY);
  return Array.isArray(stored) ? stored.filter((number) => typeof number === 'string') : [];
}

/** The list is read anew before each change: a card or another tab may have changed it meanwhile. */
function toggleFavorite(number: string): void {
  if (!number) return;
  const saved = readFavorites();
  const next = saved.includes(number) ? saved.filter((other) => other !== number) : [...saved, number];
  writeStored(KEY, JSON.stringify(next));
  for (const listener of listeners) listener();
}

/** The user's favourite cargoes: one list for the page, whichever screen shows or changes it. */
export function useCargoFavorites() {
  useSyncExternalStore(subscribe, () => readStored(KEY));
  const favorites = new Set(readFavorites());
  return { isFavorite: (number: string) => favorites.has(number), toggleFavorite };
}
