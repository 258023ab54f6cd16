/*
 * Runs `ModalDialog` in a real browser, because focus, modality and the platform's own handling of
 * Escape are what is being checked. The dialog is open as long as it is rendered, so small parents
 * hold the state and take it away when `onClose` arrives. Where `onClose` is a bare mock, the
 * dialog stays up, which lets a test count the requests to close.
 */
import { Select } from '@mantine/core';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { ModalDialog } from './ModalDialog';

const dialog = () => page.getByRole('dialog');
const opener = () => page.getByRole('button', { name: 'Открыть' });

function Opener() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setOpen(true)}>
        Открыть
      </button>
      {open && (
        <ModalDialog title="Город доставки" onClose={() => setOpen(false)}>
          <Select label="Город" data={['Москва', 'Калининград']} />
        </ModalDialog>
      )}
    </>
  );
}

// The choice closes the menu, so the test opens it anew before it counts Escapes: the first is for
// the menu, the second for the dialog.
test('menus inside work, and Escape closes one thing at a time', async () => {
  await renderPart(<Opener />);
  await opener().click();
  const city = page.getByRole('combobox', { name: 'Город' });
  await city.click();
  await page.getByRole('option', { name: 'Калининград' }).click();
  await expect.element(city).toHaveValue('Калининград');

  await city.click();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog()).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog()).not.toBeInTheDocument();
  // The dialog noted the focused button before `showModal()` and hands the focus back when it
  // unmounts.
  await expect.element(opener()).toHaveFocus();
});

// Both renders keep the lower dialog in the same place of the tree, so it stays mounted and its
// field is still there to take the focus back.
test('over another dialog, too, the focus begins where `autoFocus` wants it, and goes back', async () => {
  const dialogs = (isAsked: boolean) => (
    <>
      <ModalDialog title="Паром" onClose={vi.fn()}>
        <input aria-label="Название" />
      </ModalDialog>
      {isAsked && (
        <ModalDialog title="Сессия истекает" onClose={vi.fn()}>
          <button type="button">Закрыть</button>
          {/* biome-ignore lint/a11y/noAutofocus: what is tested */}
          <button type="button" autoFocus>
            Продолжить
          </button>
        </ModalDialog>
      )}
    </>
  );
  const { rerender } = await renderPart(dialogs(false));
  await expect.element(page.getByRole('textbox')).toHaveFocus();
  await rerender(dialogs(true));
  // `Закрыть` comes first in the dialog, so the fallback to the first focusable element would have
  // chosen it. Focus on this button shows that `autoFocus` wins.
  await expect.element(page.getByRole('button', { name: 'Продолжить' })).toHaveFocus();
  await rerender(dialogs(false));
  await expect.element(page.getByRole('textbox')).toHaveFocus();
});

test('stays open as long as its parent wants it, also without the focus', async () => {
  const onClose = vi.fn();
  await renderPart(
    <ModalDialog title="Сохранение" onClose={onClose}>
      <p>Дождитесь завершения сохранения.</p>
    </ModalDialog>,
  );
  // The mock leaves the dialog rendered, so each of the three keys reaches `handleKey` and asks
  // once more.
  await userEvent.keyboard('{Escape}{Escape}{Escape}');
  expect(onClose).toHaveBeenCalledTimes(3);
  // Without focus inside, the keys bypass the dialog's key handler and the platform makes its own
  // attempt to close. The dialog answers through `onCancel`, or reopens itself in `onClose`.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  await userEvent.keyboard('{Escape}{Escape}{Escape}');
  // `:modal` holds for a dialog opened with `showModal()`, so a merely visible one would not pass.
  // Polling leaves time for the reopening.
  await expect.poll(() => dialog().element().matches(':modal')).toBe(true);
});

test.each([
  ['beside the dialog closes it', 5_000, true],
  // However long this test takes, its press comes right after the opening.
  ['that is the second half of a double press does not', -60_000, false],
])('a press %s, the end of a text selection never does', async (_what, openedBefore, closes) => {
  // `openedAt` is read from this clock at the first render. With 5,000 the click comes at least
  // 5,000 ms after the opening, beyond the 500 ms limit; with -60,000 the opening lies a minute
  // ahead, the difference is negative and the click counts as a double press.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(new Event('click').timeStamp - openedBefore);
  const onClose = vi.fn();
  await renderPart(
    <ModalDialog title="Город доставки" onClose={onClose}>
      <input aria-label="Город" />
    </ModalDialog>,
  );
  clock.mockRestore();
  // After a drag the browser sends the click to the common ancestor of both ends, so the click
  // goes to the dialog itself, wherever the press started. The point 1, 1 lies in the window's
  // corner, beside the box.
  const press = (started: Element) => {
    started.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    const click = new MouseEvent('click', { bubbles: true, clientX: 1, clientY: 1 });
    dialog().element().dispatchEvent(click);
  };
  // The click also resets `pressedInside`, so the next press is judged on its own start.
  press(page.getByRole('textbox').element());
  expect(onClose).not.toHaveBeenCalled();
  press(dialog().element());
  expect(onClose).toHaveBeenCalledTimes(closes ? 1 : 0);
});

/**
 * `step` goes from `card` to `card and form` to `form`: `startsWith` and `endsWith` show the card
 * alone, both, then the form alone. The form stays mounted throughout the last change.
 */
function CardThenForm() {
  const [step, setStep] = useState('');
  return (
    <>
      <button type="button" onClick={() => setStep('card')}>
        Открыть
      </button>
      {step.startsWith('card') && (
        <ModalDialog title="Карточка" onClose={vi.fn()}>
          <button type="button" onClick={() => setStep('card and form')}>
            Изменить
          </button>
        </ModalDialog>
      )}
      {step.endsWith('form') && (
        <ModalDialog title="Форма" onClose={() => setStep('')}>
          <button type="button" onClick={() => setStep('form')}>
            Закрыть карточку
          </button>
        </ModalDialog>
      )}
    </>
  );
}

// The form was opened from `Изменить`, which is gone with its card. `focusOpener` therefore climbs
// from that detached button to its dialog and on to what had opened it, the button on the page.
test('the focus goes back to the page, too, when the dialog below has closed first', async () => {
  await renderPart(<CardThenForm />);
  await opener().click();
  await page.getByRole('button', { name: 'Изменить' }).click();
  await page.getByRole('button', { name: 'Закрыть карточку' }).click();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog()).not.toBeInTheDocument();
  await expect.element(opener()).toHaveFocus();
});
