import { inTransaction, openObjectDb, resultOf, whileOpen } from '@/lib/browser/objectDb';
import { isRecord } from '@/lib/wire/record';

// One text kept encrypted in the browser. No script can read its key out. Each write makes a new key, so that key and text
// are always replaced together.
const RECORD = 'sealed';

function inStore<T>(mode: IDBTransactionMode, work: (store: IDBObjectStore) => Promise<T>): Promise<T> {
  return whileOpen(openObjectDb('quarn-vault', 'vault'), (db) => inTransaction(db, mode, work));
}

/** The text; null when none was ever written. Fails when there is one that cannot be read. */
export async function readSealedText(): Promise<string | null> {
  if (!canSeal()) return null;
  const record = await inStore('readonly', (store) => resultOf<unknown>(store.get(RECORD)));
  if (record === undefined) return null;
  if (!isRecord(record) || !(record.key instanceof CryptoKey)) throw new Error('The sealed record has no key');
  const { key, iv, data } = record;
  if (!(iv instanceof Uint8Array && data instanceof ArrayBuffer)) throw new Error('The sealed record has no text');
  const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: new Uint8Array(iv) }, key, data);
  return new TextDecoder().decode(text);
}

/** Replaces the text, or removes it when it is null. Fails when it is not written. */
export async function writeSealedText(text: string | null): Promise<void> {
  if (!canSeal()) throw new Error('This page has no access to encryption');
  const record = text === null ? null : await seal(text);
  await inStore('readwrite', async (store) => {
    if (record) await resultOf(store.put(record, RECORD));
    else await resultOf(store.delete(RECORD));
  });
}

async function seal(text: string) {
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(text));
  return { key, iv, data };
}

/** Browsers encrypt on secure pages only; a page on plain http has to do without. */
function canSeal(): boolean {
  return globalThis.crypto?.subtle !== undefined;
}
