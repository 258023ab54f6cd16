/** The keys with this one at the end, or without it when it was there. */
export function toggled<Key>(keys: Iterable<Key>, key: Key): Set<Key> {
  const next = new Set(keys);
  if (!next.delete(key)) next.add(key);
  return next;
}
