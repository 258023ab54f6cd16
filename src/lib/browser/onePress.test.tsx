/*
 * Counts how many presses reach a handler when a button is double-clicked, pressed by key or
 * clicked by script. A table covers what `dropSecondHalves` guards and what it leaves alone; a
 * separate component swaps its button after the first click, so that the second half meets another
 * target.
 */
import { type ReactElement, useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';

const button = (name: string) => page.getByRole('button', { name });

type Press = () => void;

test.each<[string, (press: Press) => ReactElement, number]>([
  [
    'a marked button',
    (press) => (
      <button type="button" data-one-press onClick={press}>
        Нажать
      </button>
    ),
    1,
  ],
  [
    'a button in a marked part',
    (press) => (
      <div data-one-press>
        <button type="button" onClick={press}>
          Нажать
        </button>
      </div>
    ),
    1,
  ],
  [
    'a button that sends a form',
    (press) => (
      <form action={press}>
        <button type="submit">Нажать</button>
      </form>
    ),
    1,
  ],
  [
    'any other button',
    (press) => (
      <button type="button" onClick={press}>
        Нажать
      </button>
    ),
    2,
  ],
])('%s: a double press is one press, two presses by key or script are two', async (_what, draw, ofDouble) => {
  let presses = 0;
  await renderPart(draw(() => presses++));
  await button('Нажать').dblClick();
  await expect.poll(() => presses).toBe(ofDouble);
  presses = 0;
  // The double click left the focus on the button. Enter makes clicks with detail 0, which are not
  // taken for a second half, so even a marked button counts both.
  await userEvent.keyboard('{Enter}{Enter}');
  await expect.poll(() => presses).toBe(2);
  const element = button('Нажать').element();
  if (element instanceof HTMLElement) {
    element.click();
    element.click();
  }
  // Not reset since the keys: 2 by Enter and 2 by script.
  await expect.poll(() => presses).toBe(4);
});

function Replaced({ onDelete }: { onDelete: Press }) {
  const [isOpen, setIsOpen] = useState(false);
  return isOpen ? (
    <button type="button" data-one-press onClick={onDelete}>
      Удалить
    </button>
  ) : (
    <button type="button" onClick={() => setIsOpen(true)}>
      Открыть
    </button>
  );
}

test('the second half does nothing to what has taken the place of the pressed button', async () => {
  let deleted = 0;
  await renderPart(<Replaced onDelete={() => deleted++} />);
  // The delay leaves React time to put the marked button under the pointer before the second
  // click, whose detail is 2.
  await button('Открыть').dblClick({ delay: 50 });
  await expect.element(button('Удалить')).toBeVisible();
  expect(deleted).toBe(0);
  await button('Удалить').click();
  expect(deleted).toBe(1);
});
