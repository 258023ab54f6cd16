import { useEffect, useState, useSyncExternalStore } from 'react';
import { createListeners } from '@/lib/async/listeners';
import { parseJson } from '@/lib/wire/json';

// Browser storage may be full, forbidden or missing. Reading then gives nothing and writing does nothing.

function read(storage: () => Storage, key: string): string | null {
  try {
    return storage().getItem(key);
  } catch {
    return null;
  }
}

function write(storage: () => Storage, key: string, text: string | null): void {
  try {
    if (text === null) storage().removeItem(key);
    else storage().setItem(key, text);
  } catch {
    // The choice lasts until the page closes.
  }
}

function readJson(storage: () => Storage, key: string): unknown {
  return parseJson(read(storage, key) ?? '') ?? null;
}

const watchers = createListeners();

function watchStored(look: () => void) {
  const unsubscribe = watchers.subscribe(look);
  window.addEventListener('storage', look);
  return () => {
    unsubscribe();
    window.removeEventListener('storage', look);
  };
}

/** The stored text as it is now, whichever screen or browser tab changes it. */
export function useStoredText(key: string): string | null {
  return useSyncExternalStore(watchStored, () => readStored(key));
}

const local = () => window.localStorage;
const session = () => window.sessionStorage;

export const readStored = (key: string): string | null => read(local, key);
/** Writes the text, or removes the key when it is null. */
export function writeStored(key: string, text: string | null): void {
  write(local, key, text);
  watchers.tell();
}
/** The parsed value; null when the key is missing or holds no JSON. The caller checks the shape. */
export const readStoredJson = (key: string): unknown => readJson(local, key);

/** The stored keys that begin so, in the browser's order. */
export function storedKeys(prefix: string): string[] {
  try {
    return Object.keys(local()).filter((key) => key.startsWith(prefix));
  } catch {
    return [];
  }
}

export const readSession = (key: string): string | null => read(session, key);
export const writeSession = (key: string, text: string | null): void => write(session, key, text);
export const readSessionJson = (key: string): unknown => readJson(session, key);

/** A choice that survives a reload; a stored value that is no longer allowed gives the fallback. */
export function useStoredChoice<T extends string>(key: string, allowed: readonly T[], fallback: T) {
  const [choice, setChoice] = useState<T>(() => {
    const stored = readStored(key);
    return allowed.find((value) => value === stored) ?? fallback;
  });
  useEffect(() => writeStored(key, choice), [key, choice]);
  return [choice, setChoice] as const;
}

/** A yes-or-no choice that survives a reload, stored as "true" or "false". */
export function useStoredFlag(key: string, fallback: boolean) {
  const [flag, setFlag] = useState<boolean>(() => {
    const stored = readStored(key);
    return stored === 'true' || (stored !== 'false' && fallback);
  });
  useEffect(() => writeStored(key, String(flag)), [key, flag]);
  return [flag, setFlag] as const;
}
