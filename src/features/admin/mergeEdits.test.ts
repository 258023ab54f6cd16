/*
 * Runs the three-way merge on small records and lists, then a chain of presses on one form. The
 * tables call mergeEdits alone, which only reads the remembered states, so each case is measured
 * against its own opened value. The last test goes through editsToSave, which adds to that
 * module-wide list: its calls build on each other and must keep their order.
 */
import { expect, test } from 'vitest';
import { editsToSave, mergeEdits } from './mergeEdits';

const box = (code: string, price: number) => ({ code, label: `Коробка ${code}`, price });
const M = box('M', 150);
const L = box('L', 220);

// Keys are gathered from theirs first, then from mine: M, L, XL stored and L, S typed give M, L,
// XL, S. Theirs left M alone, so my deletion holds and L, XL, S remain.
test.each([
  [
    'what only one of them has changed',
    { a: 1, b: 1, c: 1 },
    { a: 2, b: 1, c: 1 },
    { a: 1, b: 3, c: 1 },
    { a: 2, b: 3, c: 1 },
  ],
  ['what both have changed alike', { a: 1 }, { a: 2 }, { a: 2 }, { a: 2 }],
  ['an entry each', [M, L], [box('M', 160), L], [M, box('L', 230)], [box('M', 160), box('L', 230)]],
  ['entries added and deleted', [M, L], [L, box('S', 90)], [M, L, box('XL', 380)], [L, box('XL', 380), box('S', 90)]],
  ['entries without an id', [[1], [2]], [[5], [2]], [[1], [6]], [[5], [6]]],
  ['a field that was emptied', { a: 1, b: 1 }, { a: undefined, b: 1 }, { a: 1, b: 2 }, { b: 2 }],
])('%s stays', (_what, opened, mine, theirs, merged) => {
  expect(mergeEdits<unknown>(opened, mine, theirs)).toEqual({ merged, clashes: [] });
});

test.each([
  ['a field', [M], [box('M', 160)], [box('M', 170)], { path: ['Коробка M', 'price'], mine: 160, theirs: 170 }],
  ['a deleted entry', [M], [], [box('M', 170)], { path: ['Коробка M'], mine: undefined, theirs: box('M', 170) }],
  ['a grid with other steps', { g: [1, 2] }, { g: [1, 3] }, { g: [4] }, { path: ['g'], mine: [1, 3], theirs: [4] }],
])('%s that both have changed is named, and mine stays', (_what, opened, mine, theirs, clash) => {
  expect(mergeEdits<unknown>(opened, mine, theirs)).toEqual({ merged: mine, clashes: [clash] });
});

test('what a form has sent itself is taken back, and nothing that a colleague has changed', () => {
  const opened = { amount: 48_000, day: '05', comment: '' };
  const save = (mine: typeof opened, present: typeof opened) => editsToSave({ opened, mine, present, wordings: {} });
  // Leaves 48 000 and 4800 as remembered amounts. A stored 4800 then counts as the form's own, so
  // going back to 48 000 raises no clash.
  save({ ...opened, amount: 4800 }, opened);
  const stored = { amount: 4800, day: '07', comment: 'Аванс' };
  const both = { amount: 48_000, day: '07', comment: 'Аванс' };
  expect(save(opened, stored)).toEqual(both);
  // That press did not arrive.
  expect(save(opened, stored)).toEqual(both);
  expect(save(opened, both)).toEqual(both);
  // A colleague has corrected the slip, too.
  const clash = { path: ['amount'], mine: 48_000, theirs: 47_000 };
  // 47 000 is no remembered amount, and the 4800 among them marks mine as changed too, hence the
  // clash. Through editsToSave this would ask the user.
  expect(mergeEdits(opened, opened, { ...both, amount: 47_000 })).toEqual({ merged: both, clashes: [clash] });
});
