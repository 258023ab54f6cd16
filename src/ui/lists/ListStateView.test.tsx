/*
 * Draws `ListStateView` in a browser and checks which messages may stand together: an error keeps
 * the empty text away, and so do rows on the screen. The retry button is followed through one
 * call, whose end the test decides itself.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { ListStateView } from './ListStateView';

test('a failure stands alone and can be repeated, one try at a time', async () => {
  let finish = () => {};
  const retry = vi.fn(
    () =>
      new Promise<void>((resolve) => {
        // Kept outside so that the promise stays pending until the test calls `finish`. A retry
        // that resolved at once could leave the button enabled again before anybody saw it
        // disabled.
        finish = resolve;
      }),
  );
  await renderPart(<ListStateView loading={false} error="Нет связи" emptyText="Записей нет" onRetry={retry} />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Нет связи');
  expect(page.getByText('Записей нет').query()).toBeNull();
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(page.getByRole('button')).toBeDisabled();
  finish();
  await expect.element(page.getByRole('button')).toBeEnabled();
  expect(retry).toHaveBeenCalledOnce();
});

test('with rows below it says what is with them, and else nothing', async () => {
  const state = { emptyText: 'Записей нет', hasRows: true };
  const { rerender } = await renderPart(<ListStateView {...state} loading={false} error="Нет связи" />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Показаны ранее загруженные данные');
  expect(page.getByText('Записей нет').query()).toBeNull();
  await rerender(<ListStateView {...state} loading={false} error={null} />);
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  expect(page.getByText('Записей нет').query()).toBeNull();
});
