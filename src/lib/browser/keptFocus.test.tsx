/*
 * Disables a focused button through its fieldset and enables it again, to see who has the focus
 * afterwards. The loop plays both endings on one rendered form.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';

const form = (busy: boolean) => (
  <>
    <fieldset disabled={busy}>
      <button type="button">Сохранить</button>
    </fieldset>
    <input aria-label="Другое поле" />
  </>
);

test('a button that was disabled while it worked has the focus again, unless somebody has gone on to another field', async () => {
  const screen = await render(form(false));
  const button = screen.getByRole('button');
  for (const goesOn of [false, true]) {
    button.element().focus();
    await screen.rerender(form(true));
    // The browser takes the focus away before it draws the page.
    await expect.poll(() => document.activeElement).toBe(document.body);
    // This field stands outside the fieldset, so it can be focused meanwhile;
    // `keepFocusOfDisabled` hands the focus back only while the body holds it.
    if (goesOn) screen.getByLabelText('Другое поле').element().focus();
    await screen.rerender(form(false));
    await expect.element(goesOn ? screen.getByLabelText('Другое поле') : button).toHaveFocus();
  }
});
