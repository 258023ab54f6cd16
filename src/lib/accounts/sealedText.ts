import { inTransaction, openObjectDb, resultOf } from '@/lib/browser/objectDb';
import { isRecord } from '@/lib/wire/record';

// One text kept encrypted in the browser. No script can read its key out. Each write makes a new key, so that key and text
// are always replaced together.
const RECORD = 'sealed';

const openDb = () => openObjectDb('quarn-vault', 'vault');

/** The text; null when none was ever written. Fails when there is one that cannot be read. */
export async function readSealedText(): Promise<string | null> {
  if (!canSeal()) return null;
  const db = await openDb();
  try {
    const record: unknown = await inTransaction(db, 'readonly', (store) => resultOf(store.get(RECORD)));
    if (record === undefined) return null;
    if (!isRecord(record) || !(record.key instanceof CryptoKey)) throw new Error('The sealed record has no key');
    const { key, iv, data } = record;
    if (!(iv instanceof Uint8Array && data instanceof ArrayBuffer)) throw new Error('The sealed record has no text');
    const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: new Uint8Array(iv) }, key, data);
    return new TextDecoder().decode(text);
  } finally {
    db.close();
  }
}

/** Replaces the text, or removes it when it is null. Fails when it is not written. */
export async function writeSealedText(text: string | null): Promise<void> {
  if (!canSeal()) throw new Error('This page has no access to encryption');
  const record = text === null ? null : await seal(text);
  const db = await openDb();
  try {
    await inTransaction(db, 'readwrite', async (store) => {
      if (record) await resultOf(store.put(record, RECORD));
      else await resultOf(store.delete(RECORD));
    });
  } finally {
    db.close();
  }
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
