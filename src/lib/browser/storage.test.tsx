import { expect, test } from 'vitest';

test('what a browser tab has kept for people who have signed out is gone when the tab is opened again', async () => {
  localStorage.setItem('quarn.signOutMark', 'newer');
  const kept = ['quarn.signOutMark', 'quarn.adminToken', 'quarn.calc.form', 'pickup-new-draft:v1:anna', 'another.site'];
  for (const key of kept) sessionStorage.setItem(key, 'former');
  const { readSession } = await import(
    /* @vite-ignore */ import.meta.url.replace('storage.test.tsx', 'storage.ts?again')
  );
  expect(readSession('quarn.adminToken')).toBeNull();
  expect(Object.entries(sessionStorage).sort()).toEqual([
    ['another.site', 'former'],
    ['quarn.signOutMark', 'newer'],
  ]);
});
