/*
 * Sends a one-field form by key while the test holds its answer back, so that the closed state can
 * be looked at before `arrive` ends it.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { BusyFields } from './BusyFields';

function AmountForm({ answer }: { answer: Promise<void> }) {
  const [busy, setBusy] = useState(false);
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        setBusy(true);
        void answer.then(() => setBusy(false));
      }}
    >
      <BusyFields busy={busy}>
        <input aria-label="Сумма" />
      </BusyFields>
    </form>
  );
}

test('a form that was sent by key is closed until the answer, and gives the focus back to its field', async () => {
  const { answer, arrive } = later();
  await renderPart(<AmountForm answer={answer} />);
  const field = page.getByLabelText('Сумма');
  await field.fill('12');
  // Enter sends the form although it has no submit button: browsers do so while there is just one
  // text field. A second one here would stop the sending.
  await userEvent.keyboard('{Enter}');
  await expect.element(field).toBeDisabled();
  arrive();
  await expect.element(field).toHaveFocus();
});
