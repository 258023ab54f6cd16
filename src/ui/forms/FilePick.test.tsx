/*
 * Drives the file field by keyboard, by upload and by made-up drop events, and reads through
 * `picked` what reached the shared `onPick` mock. Its calls add up within a test, so an
 * expectation lists the picks since the last reset.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { FilePick } from './FilePick';

const onPick = vi.fn<(files: File[]) => void>();
/**
 * One inner list for each call: [['a', 'b']] is one pick of two files, [['a'], ['b']] are two
 * picks.
 */
const picked = () => onPick.mock.calls.map(([files]) => files.map(({ name }) => name));
const file = (name: string, type = '') => new File(['1'], name, { type });
const field = () => page.getByLabelText('Загрузить УПД');

beforeEach(() => onPick.mockReset());

/** Lets files go over the field, as from a folder's window. Gives whether the browser keeps its hands off them. */
function drop(...files: File[]): boolean {
  const dataTransfer = new DataTransfer();
  for (const one of files) dataTransfer.items.add(one);
  // `dispatchEvent` gives false once a handler has called `preventDefault`, hence the negation;
  // that needs `cancelable`. The handler sits on the label around the input, so the event has to
  // bubble.
  return !field()
    .element()
    .dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true }));
}

test('the same file can be chosen again, and the keyboard reaches the field', async () => {
  await renderPart(<FilePick label="Загрузить УПД" accept=".xlsx" onPick={onPick} />);
  await userEvent.keyboard('{Tab}');
  await expect.element(field()).toHaveFocus();
  await userEvent.upload(field(), file('упд.xlsx'));
  await userEvent.upload(field(), file('упд.xlsx'));
  expect(picked()).toEqual([['упд.xlsx'], ['упд.xlsx']]);
});

test('dropped files are taken as far as they fit', async () => {
  const { rerender } = await renderPart(<FilePick label="Загрузить УПД" accept=".xlsx, image/*" onPick={onPick} />);
  expect(drop(file('УПД.XLSX'))).toBe(true);
  drop(file('фото', 'image/png'));
  drop(file('акт.docx', 'application/msword'));
  await expect.element(page.getByText('Не подходит: акт.docx')).toBeVisible();
  // Both fit, but without `multiple` neither is taken, so the list below stays at two picks.
  drop(file('1.xlsx'), file('2.xlsx'));
  await expect.element(page.getByText('Можно выбрать только один файл')).toBeVisible();
  expect(picked()).toEqual([['УПД.XLSX'], ['фото']]);

  onPick.mockReset();
  await rerender(<FilePick label="Загрузить УПД" accept=".xlsx" multiple onPick={onPick} />);
  // With `multiple` the fitting two arrive together in one call, and the third is only named in
  // the message.
  drop(file('1.xlsx'), file('readme.txt'), file('2.xlsx'));
  await expect.element(page.getByText('Не подходит: readme.txt')).toBeVisible();
  expect(picked()).toEqual([['1.xlsx', '2.xlsx']]);

  await rerender(<FilePick label="Загрузить УПД" accept="" onPick={onPick} />);
  drop(file('скан.tiff', 'image/tiff'));
  expect(picked().at(-1)).toEqual(['скан.tiff']);
});

test('while a file is worked on, no other one is taken', async () => {
  await renderPart(<FilePick label="Загрузить УПД" accept=".xlsx" busy onPick={onPick} />);
  await expect.element(field()).toBeDisabled();
  // The drop is still cancelled, else the browser would open the file, but it ends before
  // `onPick`.
  expect(drop(file('упд.xlsx'))).toBe(true);
  expect(onPick).not.toHaveBeenCalled();
});
