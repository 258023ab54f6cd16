/*
 * Checks that drafts kept in memory make the browser ask before the page is left, and that pruning
 * and clearing them ends this. The tests share one module-wide map of drafts, so each clears what
 * it has saved.
 */
import { expect, test } from 'vitest';
import { createPageGuard } from './pageGuard';
import { clearUnsavedForm, getUnsavedForm, pruneUnsavedForms, setUnsavedForm, unsavedFormKey } from './unsavedForms';

const mayLeaveUnasked = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

test('the browser asks before the page is left while a draft exists', () => {
  const first = unsavedFormKey(' User@x.example', '1', 'Янтарный берег');
  const second = unsavedFormKey('user@x.example', '2');
  setUnsavedForm(first, 'User@x.example', { step: 1 });
  // Saved for another login than the one in its key. Pruning goes by the saved login, so this
  // draft is dropped although its key names a kept one.
  setUnsavedForm(second, 'other@x.example', { step: 2 });
  expect(mayLeaveUnasked()).toBe(false);

  pruneUnsavedForms(['USER@x.example ']);
  expect([getUnsavedForm(first), getUnsavedForm(second)]).toEqual([{ step: 1 }, undefined]);
  expect(mayLeaveUnasked()).toBe(false);

  clearUnsavedForm(first);
  expect(mayLeaveUnasked()).toBe(true);
});

test('what is saved elsewhere does not take away the question about a draft', () => {
  const guardSaves = createPageGuard();
  guardSaves(true);
  setUnsavedForm('draft', 'user@x.example', {});
  guardSaves(false);
  expect(mayLeaveUnasked()).toBe(false);
  clearUnsavedForm('draft');
  expect(mayLeaveUnasked()).toBe(true);
});
