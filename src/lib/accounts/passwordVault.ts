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

type Passwords = ReadonlyMap<string, string>;

let passwords: Passwords = new Map();
let readable = false;
let lastWrite: Promise<boolean> = Promise.resolve(true);

/** Await this before the accounts are loaded. Never fails: see `vaultReadable`. */
export async function openPasswordVault(): Promise<void> {
  try {
    passwords = await readVault();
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
 * Replaces all stored passwords by these; only those of `others` stay, the accounts that another window has added. True once
 * the storage has confirmed it; otherwise they last until the page closes.
 * Written even when nothing has changed here: another tab may have replaced them, and this one has just saved its accounts.
 */
export function storePasswords(own: Passwords, others: readonly string[] = []): Promise<boolean> {
  passwords = own;
  const replace = async () => writePasswords(new Map([...(await storedFor(others)), ...own]));
  lastWrite = lastWrite.then(() => inTurn(replace));
  finishBeforeReload(lastWrite);
  return lastWrite;
}

export function clearStoredPasswords(): Promise<boolean> {
  return storePasswords(new Map());
}

/** Between reading and writing no other window may write. Where the browser has no such lock, the last one wins. */
function inTurn(work: () => Promise<boolean>): Promise<boolean> {
  return navigator.locks ? navigator.locks.request(NATIVE_KEY, work) : work();
}

async function storedFor(accountIds: readonly string[]): Promise<Passwords> {
  if (accountIds.length === 0) return new Map();
  const stored = await readVault().catch((): Passwords => new Map());
  return new Map([...stored].filter(([id]) => accountIds.includes(id)));
}

async function writePasswords(next: Passwords): Promise<boolean> {
  const text = next.size > 0 ? JSON.stringify(Object.fromEntries(next)) : null;
  try {
    await withinLimit(isNativeShell() ? writeNativeSecret(NATIVE_KEY, text) : writeSealedText(text));
    return true;
  } catch {
    return false;
  }
}

async function readVault(): Promise<Passwords> {
  return parsePasswords(await withinLimit(isNativeShell() ? readNativeSecret(NATIVE_KEY) : readSealedText()));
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
