import { finishBeforeReload } from '@/lib/browser/reload';
import { isNativeShell } from '@/lib/http/origins';
import { readNativeSecret, writeNativeSecret } from '@/lib/native/bridge';
import { isRecord } from '@/lib/wire/record';
import { readSealedText, writeSealedText } from './sealedText';

// The passwords of the saved accounts, by account id: in the device's key store, or encrypted in the browser's storage.
// Reading them takes a moment, while the first screen needs them at once: they are read before it is drawn.
const NATIVE_KEY = 'quarn.passwords';
/** Storage that does not answer must not keep the page blank, nor a reset waiting. */
const TIME_LIMIT_MS = 5_000;

let passwords: ReadonlyMap<string, string> = new Map();
let readable = false;
let lastWrite: Promise<boolean> = Promise.resolve(true);

/** Await this before the accounts are loaded. Never fails: see `vaultReadable`. */
export async function openPasswordVault(): Promise<void> {
  try {
    passwords = parsePasswords(await withinLimit(isNativeShell() ? readNativeSecret(NATIVE_KEY) : readSealedText()));
    readable = true;
  } catch {
    passwords = new Map();
    readable = false;
  }
}

/** False when passwords may be there and could not be read: that is not the same as none being stored. */
export function vaultReadable(): boolean {
  return readable;
}

export function storedPassword(accountId: string): string | undefined {
  return passwords.get(accountId);
}

/**
 * Replaces all stored passwords by these. True once the storage has confirmed it; otherwise they last until the page closes.
 * Written even when nothing has changed here: another tab may have replaced them, and this one has just saved its accounts.
 */
export function storePasswords(next: ReadonlyMap<string, string>): Promise<boolean> {
  passwords = next;
  const text = next.size > 0 ? JSON.stringify(Object.fromEntries(next)) : null;
  lastWrite = lastWrite.then(() => writeText(text));
  finishBeforeReload(lastWrite);
  return lastWrite;
}

export function clearStoredPasswords(): Promise<boolean> {
  return storePasswords(new Map());
}

async function writeText(text: string | null): Promise<boolean> {
  try {
    await withinLimit(isNativeShell() ? writeNativeSecret(NATIVE_KEY, text) : writeSealedText(text));
    return true;
  } catch {
    return false;
  }
}

function parsePasswords(text: string | null): Map<string, string> {
  const parsed: unknown = text === null ? {} : JSON.parse(text);
  if (!isRecord(parsed)) throw new Error('The stored passwords are not readable');
  const found = new Map<string, string>();
  for (const [id, password] of Object.entries(parsed)) {
    if (typeof password === 'string') found.set(id, password);
  }
  return found;
}

function withinLimit<T>(access: Promise<T>): Promise<T> {
  const limit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The password storage does not answer')), TIME_LIMIT_MS);
  });
  return Promise.race([access, limit]);
}
