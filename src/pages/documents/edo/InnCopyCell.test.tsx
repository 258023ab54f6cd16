/*
 * Presses the copy button first with copying refused and then with it allowed, inside a parent
 * that counts the presses reaching it.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { InnCopyCell } from './InnCopyCell';

test('says that the number was copied only when it was, and keeps the press from its row', async () => {
  const onClick = vi.fn();
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('Not allowed'));
  // The rejected clipboard call leads to this older way, which fails too, so nothing has been
  // copied.
  const copyTheOldWay = vi.spyOn(document, 'execCommand').mockReturnValue(false);
  await renderPart(
    // biome-ignore lint/a11y: stands for a pressable row
    <div onClick={onClick}>
      <InnCopyCell inn="3906204178" />
    </div>,
  );
  await page.getByRole('button', { name: 'Скопировать ИНН' }).click();
  // The label is the same before the press, so checking it proves something only after the last
  // attempt was made.
  await expect.poll(() => copyTheOldWay.mock.calls.length).toBe(1);
  await expect.element(page.getByRole('button', { name: 'Скопировать ИНН' })).toBeVisible();

  write.mockResolvedValue();
  await page.getByRole('button').click();
  await expect.element(page.getByRole('button', { name: 'ИНН скопирован' })).toBeVisible();
  expect(write).toHaveBeenLastCalledWith('3906204178');
  expect(onClick).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});
