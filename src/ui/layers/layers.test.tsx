/*
 * Checks what cards and dialogs have to do alike: take Escape in order from the top, let an open
 * menu close before them, and give a long list the right part to scroll. The first tests stack or
 * swap the two kinds of layer and press keys or the pointer beside them. The last one puts the
 * same list into four surroundings and scrolls to its end.
 */
import { Select } from '@mantine/core';
import { type ReactNode, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { useVirtualRows } from '../lists/useVirtualRows';
import { CardLayer } from './CardLayer';
import { DialogHead } from './DialogHead';
import { ModalDialog } from './ModalDialog';

/**
 * The name is needed because the card and the dialog below it are both found by the role `dialog`.
 */
const dialog = (name: string) => page.getByRole('dialog', { name });

/** A card with a form, opened from a dialog. */
function DialogWithCard() {
  // `open` belongs to the card and `closed` to the dialog around it, so each Escape shows by
  // itself which of the two has reacted.
  const [open, setOpen] = useState(false);
  const [closed, setClosed] = useState(false);
  if (closed) return null;
  return (
    <ModalDialog title="Перевозки" onClose={() => setClosed(true)}>
      <button type="button" onClick={() => setOpen(true)}>
        Открыть карточку
      </button>
      {open && (
        <CardLayer label="Карточка" onClose={() => setOpen(false)}>
          <Select label="Город" data={['Москва', 'Калининград']} />
        </CardLayer>
      )}
    </ModalDialog>
  );
}

test('a card opened from a dialog can be used, and Escape closes one thing at a time', async () => {
  await renderPart(<DialogWithCard />);
  await page.getByRole('button', { name: 'Открыть карточку' }).click();
  const city = page.getByRole('combobox', { name: 'Город' });
  await city.click();
  await page.getByRole('option', { name: 'Калининград' }).click();
  await expect.element(city).toHaveValue('Калининград');
  await city.click();
  const options = page.getByRole('listbox');
  // The outer dialog is modal, so a menu drawn at the end of the page would be dead. It has to lie
  // within the card itself, not just somewhere in the dialog.
  expect(dialog('Карточка').element().contains(options.element())).toBe(true);

  // Three Escapes follow, for the menu, the card and the dialog. After each one the next layer
  // down must still be there.
  await userEvent.keyboard('{Escape}');
  await expect.element(options).not.toBeInTheDocument();
  await expect.element(dialog('Карточка')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog('Карточка')).not.toBeInTheDocument();
  await expect.element(dialog('Перевозки')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog('Перевозки')).not.toBeInTheDocument();
});

test.each([true, false])('a press beside a card (%j) or dialog closes an open menu first', async (isCard) => {
  const onClose = vi.fn();
  const city = <Select label="Город" data={['Москва']} />;
  await renderPart(
    isCard ? (
      <CardLayer label="Слой" onClose={onClose}>
        {city}
      </CardLayer>
    ) : (
      <ModalDialog title="Слой" onClose={onClose}>
        {city}
      </ModalDialog>
    ),
  );
  // The press aims at the root element near the window's corner; `force` skips the check that
  // nothing covers it, since the layer does.
  const pressBeside = () => userEvent.click(document.documentElement, { position: { x: 3, y: 3 }, force: true });
  await page.getByRole('combobox', { name: 'Город' }).click();
  const option = page.getByRole('option', { name: 'Москва' });
  // The menu must be there when the pointer goes down, as that is when the dialog asks
  // `hasOpenMenu`.
  await expect.element(option).toBeVisible();
  await pressBeside();
  await expect.element(option).not.toBeInTheDocument();
  expect(onClose).not.toHaveBeenCalled();
  // A dialog ignores presses within 500 ms of its opening, so one press could come too early.
  // Pressing again until `onClose` has been called avoids a fixed wait, and the count may exceed
  // one because the mock closes nothing.
  await expect
    .poll(async () => {
      await pressBeside();
      return onClose.mock.calls.length;
    })
    .toBeGreaterThan(0);
});

// `close` throws, so a single call raises an error. `DialogHead` gets no `busy` of its own: its
// button is disabled through the `DialogBusy` context.
test('a dialog that is sending stays', async () => {
  const close = () => {
    throw new Error('closed while busy');
  };
  await renderPart(
    <ModalDialog title="Заявка" busy onClose={close}>
      <DialogHead title="Заявка" onClose={close} />
    </ModalDialog>,
  );
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('button', { name: 'Закрыть' })).toBeDisabled();
  await expect.element(dialog('Заявка')).toBeVisible();
});

/**
 * At 40 pixels each, 500 rows make 20,000 pixels, far more than a window shows. Margin and padding
 * stand in for rows that are not drawn, and `flow-root` keeps the first row's margin inside the
 * list.
 */
function LongList() {
  const items = Array.from({ length: 500 }, (_, index) => `Строка ${index}`);
  const { rows, spaceAfter, listRef, rowRef } = useVirtualRows<string, HTMLLIElement>({
    items,
    // The texts differ by their index, so each can serve as its own key.
    keyOf: (item) => item,
    usualHeight: 40,
  });
  return (
    <ul ref={listRef} style={{ display: 'flow-root', paddingBottom: spaceAfter }}>
      {rows.map(({ item, index, key, spaceBefore }) => (
        <li key={key} ref={rowRef} data-index={index} style={{ marginTop: spaceBefore, height: 40 }}>
          {item}
        </li>
      ))}
    </ul>
  );
}

const noClose = () => {};

test.each<[string, (list: ReactNode) => ReactNode]>([
  [
    'a card',
    (list) => (
      <CardLayer label="Слой" onClose={noClose}>
        {list}
      </CardLayer>
    ),
  ],
  [
    'a dialog',
    (list) => (
      <ModalDialog title="Слой" onClose={noClose}>
        {list}
      </ModalDialog>
    ),
  ],
  [
    'a box with its own scrolling',
    (list) => (
      <div data-scroll-box style={{ height: 300, overflow: 'auto' }}>
        {list}
      </div>
    ),
  ],
  ['a page that scrolls as a whole', (list) => <main>{list}</main>],
])('a long list in %s draws the rows that are in sight', async (_place, around) => {
  await renderPart(around(<LongList />));
  const last = page.getByText('Строка 499');
  await expect.element(page.getByText('Строка 0')).toBeVisible();
  await expect.element(last).not.toBeInTheDocument();
  // Falls back to the root element where no `data-scroll-box` surrounds the list, as `scrollBoxOf`
  // does when the main area does not scroll by itself.
  const box = page.getByText('Строка 0').element().closest('[data-scroll-box]') ?? document.documentElement;
  await expect
    .poll(() => {
      // Scrolls again on each attempt, as new rows are drawn after a scroll and the height may
      // change with them. `query()` gives null for a missing row where `element()` would throw.
      box.scrollTo(0, box.scrollHeight);
      return last.query();
    })
    .not.toBeNull();
});
