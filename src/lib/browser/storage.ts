import { useEffect, useState, useSyncExternalStore } from 'react';
import { createListeners } from '@/lib/async/listeners';
import { parseJson } from '@/lib/wire/json';
import { randomId } from './randomId';

// Browser storage may be full, forbidden or missing. Reading then gives nothing and writing does nothing.

const local = () => window.localStorage;
const session = () => window.sessionStorage;

function read(storage: () => Storage, key: string): string | null {
  try {
    return storage().getItem(key);
  } catch {
    return null;
  }
}

function write(storage: () => Storage, key: string, text: string | null): void {
  if (isSignedOut()) return;
  try {
    if (text === null) storage().removeItem(key);
    else storage().setItem(key, text);
  } catch {
    // The choice lasts until the page closes.
  }
}

function keysOf(storage: () => Storage): string[] {
  try {
    return Object.keys(storage());
  } catch {
    return [];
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

export const readStored = (key: string): string | null => read(local, key);
/** Writes the text, or removes the key when it is null. */
export function writeStored(key: string, text: string | null): void {
  write(local, key, text);
  watchers.tell();
}
/** The parsed value; null when the key is missing or holds no JSON. The caller checks the shape. */
export const readStoredJson = (key: string): unknown => readJson(local, key);

/** The stored keys that begin so, in the browser's order. */
export const storedKeys = (prefix: string): string[] => keysOf(local).filter((key) => key.startsWith(prefix));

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

// Each sign-out changes one mark in local storage, whichever window it happens in, and so does whoever clears the browser's
// data. A page that has begun under another mark may still hold the accounts of people who have left: it writes nothing any
// more. What a browser tab keeps for itself goes with its mark, too: the browser brings it back when a closed tab is opened
// again.

const MARK_KEY = 'quarn.signOutMark';
const OWN_SESSION_KEYS = /^(?:quarn\.|pickup-new-draft:)/;

/** Undefined once this page itself has signed out: then it is over even where nothing can be stored. */
let ownMark: string | null | undefined = readStored(MARK_KEY);
if (readSession(MARK_KEY) !== ownMark) {
  for (const key of keysOf(session).filter((key) => OWN_SESSION_KEYS.test(key))) writeSession(key, null);
}
outliveSignOut();

/** Whether somebody has signed out since this page began, here or in another window. */
export function isSignedOut(): boolean {
  return readStored(MARK_KEY) !== ownMark;
}

/** Ends every page that somebody has signed in to, this one included. */
export function markSignOut(): void {
  write(local, MARK_KEY, randomId(9));
  ownMark = undefined;
  watchers.tell();
}

/** For a page that begins or that nobody has signed in to: it goes on as it is, under the mark there is. */
export function outliveSignOut(): void {
  ownMark = readStored(MARK_KEY);
  if (ownMark === null) {
    write(local, MARK_KEY, randomId(9));
    // Still none where nothing can be stored.
    ownMark = readStored(MARK_KEY);
  }
  writeSession(MARK_KEY, ownMark);
}

/** Says when to look for a sign-out, in whichever window: a page that the browser had put aside has heard of none. */
export function watchSignOut(look: () => void): () => void {
  const unwatch = watchStored(look);
  window.addEventListener('pageshow', look);
  document.addEventListener('visibilitychange', look);
  return () => {
    unwatch();
    window.removeEventListener('pageshow', look);
    document.removeEventListener('visibilitychange', look);
  };
}
