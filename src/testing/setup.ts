import '@/ui/look/global.css';
// Registers its cleanup first: what a screen writes when it goes is then emptied, too.
import 'vitest-browser-react';
import { beforeEach } from 'vitest';
import { keepFocusOfDisabled } from '@/lib/browser/keptFocus';
import { inTransaction, resultOf, whileOpen } from '@/lib/browser/objectDb';
import { dropSecondHalves } from '@/lib/browser/onePress';
import { outliveSignOut } from '@/lib/browser/storage';
import { fetchFromBackend, useBackend } from './backend';

dropSecondHalves();
keepFocusOfDisabled();

const platformFetch = window.fetch.bind(window);
const startAddress = window.location.href;

window.fetch = (input, init) => fetchFromBackend(input, init) ?? platformFetch(input, init);

/** Emptied, not deleted: a deletion waits until the last open connection is closed. */
async function emptyObjectDatabases(): Promise<void> {
  for (const { name = '' } of await indexedDB.databases()) {
    const opening = resultOf(indexedDB.open(name));
    await whileOpen(opening, (db) => inTransaction(db, 'readwrite', (store) => resultOf(store.clear())));
  }
}

beforeEach(async () => {
  useBackend({});
  localStorage.clear();
  sessionStorage.clear();
  // Cleared storage looks like a sign-out in another window.
  outliveSignOut();
  await emptyObjectDatabases();
  history.replaceState(null, '', startAddress);
  document.documentElement.className = '';
  document.body.className = '';
});
