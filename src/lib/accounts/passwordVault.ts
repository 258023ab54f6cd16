import { finishBeforeReload } from '@/lib/browser/reload';
import { isSignedOut } from '@/lib/browser/storage';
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
let lastWrite: Promise<boolean> = Promise.resolve(true);

/** Await this before the accounts are loaded. Never fails: accounts whose password can't be read stay as they are, unseen. */
export async function openPasswordVault(): Promise<void> {
  passwords = await readVault().catch((): Passwords => new Map());
}

export function storedPassword(accountId: string): string | undefined {
  return passwords.get(accountId);
}

/**
 * Leaves the passwords of accounts that other windows have added. True once the storage has confirmed the change; otherwise
 * it lasts until the page closes.
 */
export function storePasswords(changed: Passwords, removed: readonly string[] = []): Promise<boolean> {
  const change = (stored: Passwords): Passwords =>
    new Map([...stored, ...changed].filter(([id]) => !removed.includes(id)));
  passwords = change(passwords);
  return inTurn(async () => {
    const stored = await readVault().catch(() => passwords);
    // Somebody may have signed out since.
    return !isSignedOut() && writePasswords(change(stored));
  });
}

export function clearStoredPasswords(): Promise<boolean> {
  passwords = new Map();
  return inTurn(() => writePasswords(passwords));
}

/** One write after the other, whichever window it comes from. Where the browser has no such lock, the last one wins. */
function inTurn(write: () => Promise<boolean>): Promise<boolean> {
  lastWrite = lastWrite.then(() => (navigator.locks ? navigator.locks.request(NATIVE_KEY, write) : write()));
  finishBeforeReload(lastWrite);
  return lastWrite;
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
