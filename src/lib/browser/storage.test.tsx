/*
 * Loads the storage module several times over the same browser storage, each copy standing for a
 * page with its own sign-out mark in memory.
 */
import { expect, test } from 'vitest';

/** The module as a newly loaded page has it. */
const openPage = (name: string): Promise<typeof import('./storage')> =>
  import(/* @vite-ignore */ import.meta.url.replace('storage.test.tsx', `storage.ts?${name}`));

test('what a browser tab has kept for people who have signed out is gone when the tab is opened again', async () => {
  // The tab's own mark is 'former', so loading the module finds a mismatch, removes the session
  // keys its pattern matches and then copies 'newer' into the session.
  localStorage.setItem('quarn.signOutMark', 'newer');
  const kept = ['quarn.signOutMark', 'quarn.adminToken', 'quarn.calc.form', 'pickup-new-draft:v1:anna', 'another.site'];
  for (const key of kept) sessionStorage.setItem(key, 'former');
  const { readSession } = await openPage('again');
  expect(readSession('quarn.adminToken')).toBeNull();
  expect(Object.entries(sessionStorage).sort()).toEqual([
    ['another.site', 'former'],
    ['quarn.signOutMark', 'newer'],
  ]);
});

test('cleared data sign out, and whoever signs in after that outlives the next page', async () => {
  localStorage.clear();
  const [portal, guest] = [await openPage('portal'), await openPage('guest')];
  expect([portal.isSignedOut(), guest.isSignedOut()]).toEqual([false, false]);
  localStorage.clear();
  expect(portal.isSignedOut()).toBe(true);
  // Writes a new mark, which the next page finds and keeps; `portal` still holds the old one and
  // stays signed out.
  guest.outliveSignOut();
  await openPage('next');
  expect([portal.isSignedOut(), guest.isSignedOut()]).toEqual([true, false]);
});
