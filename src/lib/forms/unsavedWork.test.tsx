/*
 * Runs the register of unsaved work with its real sources: drafts, a mounted form and sources
 * added by hand. The register belongs to the module and outlives a test, so each test releases,
 * clears or unmounts what it added. A cancelled `beforeunload` stands for the browser's question,
 * a spy on `confirm` for that of a sign-out.
 */
import { expect, test, vi } from 'vitest';
import { renderPart } from '@/testing/render';
import { clearUnsavedForm, getUnsavedForm, setUnsavedForm, unsavedFormKey } from './unsavedForms';
import {
  addUnsavedSource,
  hasUnsavedWork,
  mayLoseUnsavedWork,
  mayLoseWorkEverywhere,
  pruneUnsavedWork,
  tellUnsavedWork,
  useUnsavedWork,
} from './unsavedWork';

const mayLeaveUnasked = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

function Form({ typed }: { typed: string }) {
  useUnsavedWork(typed !== '');
  return typed;
}

test('the browser asks while any draft or form is unsaved, whatever is saved beside it', async () => {
  const form = await renderPart(<Form typed="Порвана" />);
  const first = unsavedFormKey(' User@x.example', '1', 'Янтарный берег');
  const second = unsavedFormKey('user@x.example', '2');
  setUnsavedForm(first, 'User@x.example', { step: 1 });
  setUnsavedForm(second, 'other@x.example', { step: 2 });
  expect(mayLeaveUnasked()).toBe(false);

  // Reaches the drafts through the `prune` of their source. The form's source has none, so it
  // still holds the page once both drafts are gone.
  pruneUnsavedWork(['USER@x.example ']);
  expect([getUnsavedForm(first), getUnsavedForm(second)]).toEqual([{ step: 1 }, undefined]);
  clearUnsavedForm(first);
  expect(mayLeaveUnasked()).toBe(false);

  await form.unmount();
  expect([mayLeaveUnasked(), hasUnsavedWork()]).toEqual([true, false]);
});

test('a sign-out asks once for drafts and once for all the rest, and only about what it would end', () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(true);
  setUnsavedForm('order', 'anna@x.example', {});
  // Neither brings a question of its own, so they share the common one, which is asked once. With
  // the draft's question that makes two, not three.
  const release = [addUnsavedSource(() => true), addUnsavedSource((login) => login !== 'ivan@x.example')];
  expect(mayLoseUnsavedWork()).toBe(true);
  expect(ask).toHaveBeenCalledTimes(2);

  release[0]?.();
  // The draft is anna's and the remaining source answers false for ivan, so there is no question:
  // the result is true and the count stays at two.
  expect(mayLoseUnsavedWork('ivan@x.example')).toBe(true);
  expect(ask).toHaveBeenCalledTimes(2);

  ask.mockReturnValue(false);
  expect(mayLoseUnsavedWork('anna@x.example')).toBe(false);
  release[1]?.();
  clearUnsavedForm('order');
});

test('a form on the screen is lost with the account that the window shows, and with no other', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const form = await renderPart(<Form typed="Порвана" />);
  const endTelling = tellUnsavedWork('anna@x.example');
  // The window shows anna's screens, so the form is passed over for ivan. For anna, or without a
  // login, it counts, and the refusal decides.
  expect(await mayLoseWorkEverywhere('ivan@x.example')).toBe(true);
  expect(await mayLoseWorkEverywhere('anna@x.example')).toBe(false);
  expect(await mayLoseWorkEverywhere()).toBe(false);
  endTelling();
  await form.unmount();
  ask.mockRestore();
});
