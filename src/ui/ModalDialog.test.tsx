/*
 * Checks in a real browser how ModalDialog closes: by Escape, by a press beside it, and not at all
 * while its parent keeps rendering it. Opener is a parent that obeys onClose and unmounts the
 * dialog; the second test passes a mock instead, so the dialog has to stay.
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

test('menus inside work, and Escape closes one thing at a time', async () => {
  await renderPart(<Opener />);
  await opener().click();
  const city = page.getByRole('combobox', { name: 'Город' });
  await city.click();
  await page.getByRole('option', { name: 'Калининград' }).click();
  await expect.element(city).toHaveValue('Калининград');

  // With the menu open, the first Escape is spent on the menu. The second reaches the dialog, and
  // unmounting it gives the focus back to the button that opened it.
  await city.click();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog()).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog()).not.toBeInTheDocument();
  await expect.element(opener()).toHaveFocus();
});

test('stays open as long as its parent wants it, also without the focus', async () => {
  const onClose = vi.fn();
  await renderPart(
    <ModalDialog title="Сохранение" onClose={onClose}>
      <p>Дождитесь завершения сохранения.</p>
    </ModalDialog>,
  );
  await userEvent.keyboard('{Escape}{Escape}{Escape}');
  expect(onClose).toHaveBeenCalledTimes(3);
  // Without focus inside, Escape bypasses the dialog's key handler and the platform may close it
  // by itself. Its onClose handler then calls showModal again, hence the poll for :modal.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  await userEvent.keyboard('{Escape}{Escape}{Escape}');
  await expect.poll(() => dialog().element().matches(':modal')).toBe(true);
});

test('a press beside the dialog closes it, the end of a text selection does not', async () => {
  await renderPart(<Opener />);
  await opener().click();
  // A drag that ends outside: the button goes down on `started`, but the click lands on the dialog
  // element at (1, 1), beyond its box. Started on the field, it is ignored; started on the dialog
  // itself, it closes.
  const press = (started: Element) => {
    started.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    dialog()
      .element()
      .dispatchEvent(new MouseEvent('click', { bubbles: true, clientX: 1, clientY: 1 }));
  };
  press(page.getByRole('combobox').element());
  await expect.element(dialog()).toBeVisible();
  press(dialog().element());
  await expect.element(dialog()).not.toBeInTheDocument();
});
