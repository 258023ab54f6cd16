import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import { CustomerPickerModal } from './CustomerPickerModal';

const BEREG = { inn: '3906204178', customer_name: 'ООО «Янтарный берег»', email: 'office@bereg.example' };
const TKACH = { inn: '7709341261', customer_name: 'ООО «Северный ткач»', email: '' };

const search = page.getByRole('searchbox');
/**
 * A string matches a part of the accessible name, so the tax number and the email in the same
 * button do not get in the way.
 */
const customer = (name: string) => page.getByRole('button', { name });

async function openPicker(fetchCustomers: (text: string) => Promise<CustomerDirectoryEntry[]>) {
  const onSelect = vi.fn();
  const picker = { onSelect, onClose: vi.fn(), fetchCustomers };
  await renderPart(<CustomerPickerModal isOpen {...picker} />);
  return picker;
}

test('several customers are taken one after another, by pointer and by keyboard', async () => {
  const { onSelect, onClose } = await openPicker(async () => [BEREG, TKACH]);
  await customer('Северный ткач').click();
  // Focus is set by hand so that Enter makes the browser click the inner button, and that click
  // has to reach the row.
  customer('Янтарный берег').element().focus();
  await userEvent.keyboard('{Enter}');
  expect(onSelect.mock.calls).toEqual([[TKACH], [BEREG]]);
  await expect.element(page.getByText('Добавлено: 2')).toBeVisible();
  expect(onClose).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalled();
});

test('a typed word is searched once, and an answer to an older text is dropped', async () => {
  const whole = later<CustomerDirectoryEntry[]>();
  // The empty text gets an answer that stays open until whole.arrive; other texts are answered at
  // once.
  const fetchCustomers = vi.fn((text: string) => (text ? Promise.resolve([TKACH]) : whole.answer));
  await openPicker(fetchCustomers);
  // The first load must have begun before the clock is faked, or its timer could be caught too.
  await expect.poll(() => fetchCustomers.mock.calls).toEqual([['']]);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await userEvent.type(search, 'ткач');
  // The old answer arrives while the typed word still waits for its delay, so it belongs to the
  // empty text.
  whole.arrive([BEREG]);
  vi.runAllTimers();
  vi.useRealTimers();
  await expect.element(customer('Северный ткач')).toBeVisible();
  expect(fetchCustomers.mock.calls).toEqual([[''], ['ткач']]);
  expect(customer('Янтарный берег').query()).toBeNull();
});

test('an empty directory, a search without result and a failure are told apart', async () => {
  const fetchCustomers = vi.fn(async (): Promise<CustomerDirectoryEntry[]> => []);
  await openPicker(fetchCustomers);
  await expect.element(page.getByText('Справочник пуст. Проверьте крон refresh-cache')).toBeVisible();
  await search.fill('нет такого');
  await expect.element(page.getByText('Нет совпадений')).toBeVisible();
  // Fails a single call; the retry then gets the answer set after it.
  fetchCustomers.mockRejectedValueOnce(new Error('Справочник обновляется'));
  await search.fill('берег');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Справочник обновляется');
  expect(page.getByText('Нет совпадений').query()).toBeNull();
  fetchCustomers.mockResolvedValue([BEREG]);
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(customer('Янтарный берег')).toBeVisible();
});
