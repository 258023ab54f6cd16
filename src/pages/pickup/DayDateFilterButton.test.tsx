/*
 * Walks one date field through its ways of closing: Enter, Escape and a date set without keys.
 * Only a finished date may reach onChange.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { DayDateFilterButton } from './DayDateFilterButton';

test('a day is typed to its end, or picked at once', async () => {
  const onChange = vi.fn();
  await renderPart(<DayDateFilterButton value="2026-03-10" onChange={onChange} />);
  const button = page.getByRole('button', { name: 'Дата: 10.03.2026' });
  const field = page.getByLabelText('Дата', { exact: true });
  await button.click();
  await expect.element(field).toHaveFocus();
  // Day and month, whichever comes first here.
  await userEvent.keyboard('{ArrowUp}{ArrowRight}{ArrowUp}');
  // Both arrows have already changed the date, which is held back until Enter: 10 March with a day
  // and a month more is 11 April.
  expect(onChange).not.toHaveBeenCalled();
  await userEvent.keyboard('{Enter}');
  expect(onChange).toHaveBeenCalledExactlyOnceWith('2026-04-11');
  await expect.element(button).toHaveFocus();

  await button.click();
  await userEvent.keyboard('{ArrowUp}{Escape}');
  expect(onChange).toHaveBeenCalledTimes(1);
  await button.click();
  // Filling presses no key, so the date counts as picked and closes the field.
  await userEvent.fill(field, '2026-05-01');
  expect(onChange).toHaveBeenLastCalledWith('2026-05-01');
  await expect.element(field).not.toBeInTheDocument();
});
