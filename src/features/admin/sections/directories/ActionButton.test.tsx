/*
 * Runs in a real browser, since it is about where the focus goes while a button is disabled.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { ActionButton } from './ActionButton';

test('a button that was pressed by key has the focus again when its work is done', async () => {
  // Does nothing until the press; then it is the promise's resolve, so the test decides when the
  // work ends.
  let finish = () => {};
  const work = () =>
    new Promise<void>((resolve) => {
      finish = resolve;
    });
  await renderPart(
    <ActionButton action={work} failureText="" onError={() => {}}>
      Обновить
    </ActionButton>,
  );
  const button = page.getByRole('button', { name: 'Обновить' });
  await userEvent.keyboard('{Tab}{Enter}');
  await expect.element(button).toBeDisabled();
  await expect.poll(() => document.activeElement).toBe(document.body);
  finish();
  await expect.element(button).toHaveFocus();
});
