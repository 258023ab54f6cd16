import { useCallback } from 'react';
import { readStoredJson, useStoredText, writeStored } from '@/lib/browser/storage';
import { isRecord, type WireRecord } from '@/lib/wire/record';

export const DOC_FAVORITES_KEY = 'quarn.docFavorites';

/** Documents with hearts of their own; invoices and UPD share a list of numbers. */
export type DocFavoriteKind = 'tariffs' | 'reconciliation' | 'contracts' | 'claims';
type DocId = string | number;

function readFavorites(): WireRecord {
  const stored = readStoredJson(DOC_FAVORITES_KEY);
  return isRecord(stored) ? stored : {};
}

function idsOf(favorites: WireRecord, kind: DocFavoriteKind): unknown[] {
  const ids = favorites[kind];
  return Array.isArray(ids) ? ids : [];
}

/** The same document, whether its number came as a number or as text. */
const isSame = (id: DocId) => (other: unknown) => String(other) === String(id);

/** Read anew, because another browser tab may have changed them meanwhile. */
function toggleDocFavorite(kind: DocFavoriteKind, id: DocId): void {
  const favorites = readFavorites();
  const ids = idsOf(favorites, kind);
  const place = ids.findIndex(isSame(id));
  const next = place === -1 ? [...ids, id] : ids.filter((_, index) => index !== place);
  writeStored(DOC_FAVORITES_KEY, JSON.stringify({ ...favorites, [kind]: next }));
}

/** The favourites among tariffs, acts, contracts and claims. `isDocFavorite` is a new function after each change. */
export function useDocFavorites() {
  const text = useStoredText(DOC_FAVORITES_KEY);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text stands for what is stored
  const isDocFavorite = useCallback(
    (kind: DocFavoriteKind, id: DocId) => idsOf(readFavorites(), kind).some(isSame(id)),
    [text],
  );
  return { isDocFavorite, toggleDocFavorite };
}
