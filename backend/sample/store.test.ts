/*
 * Pins down what other code relies on in the store: order, lookup by text ids, ids that are not
 * reused, and rows made late.
 */
import { expect, test } from 'vitest';
import { createStore } from './store';

test('keeps records under their ids, the newest first', () => {
  const store = createStore(() => [
    { id: 3, name: 'old' },
    { id: 7, name: 'new' },
  ]);
  const names = () => store.newestFirst().map((record) => record.name);

  const added = store.save({ id: store.nextId(), name: 'newest' });
  store.save({ id: 3, name: 'old, changed' });
  expect(names()).toEqual(['newest', 'new', 'old, changed']);
  // The id of an address is text.
  expect(store.find('3')).toEqual({ id: 3, name: 'old, changed' });
  expect(store.find(undefined)).toBeUndefined();

  store.remove(String(added.id));
  expect(names()).toEqual(['new', 'old, changed']);
  // The added record had id 8, one above the highest row. Removing it must not free that number.
  expect(store.nextId()).toBeGreaterThan(added.id);
});

test('makes its rows when it is first used, once', () => {
  let made = 0;
  const store = createStore(() => {
    made += 1;
    return [{ id: 'a' }];
  });
  expect(made).toBe(0);
  // Removing counts as first use too: the rows are made, then "a" is taken out.
  store.remove('a');
  expect([store.newestFirst(), made]).toEqual([[], 1]);
});
