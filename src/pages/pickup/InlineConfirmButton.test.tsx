/*
 * Runs the question of InlineConfirmButton through a real delete button, by keyboard and then by
 * mouse. The delete's answer is held back until the test releases it.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { DeleteRouteButton } from './deleteButtons';

test('a delete asks first, and goes away with its answer whatever that is', async () => {
  const answer = later<boolean>();
  const act = vi.fn(() => answer.answer);
  const route = {
    id: 'r1',
    version: 2,
    status: 'started',
    name: 'Юг',
    city: 'moscow',
    date: '2027-03-06',
    acknowledged_version: 2,
    driver_id: '',
    vehicle_id: '',
    depot_id: '',
    start_time: '08:00',
    snapshot: {},
  } as const;
  await renderPart(<DeleteRouteButton route={route} busy={false} act={act} />);
  const button = page.getByRole('button', { name: 'Удалить маршрут' });
  button.element().focus();
  // The first Enter opens the question with the focus on its cancel button, which the second one
  // presses; the focus then returns.
  await userEvent.keyboard('{Enter}{Enter}');
  expect(act).not.toHaveBeenCalled();
  await expect.element(button).toHaveFocus();

  await button.click();
  await expect.element(page.getByText(/^Маршрут выполняется\./)).toBeVisible();
  await page.getByRole('button', { name: 'Да, удалить' }).click();
  expect(act).toHaveBeenCalledExactlyOnceWith({ action: 'delete_route', id: 'r1', version: 2 }, 'Маршрут удалён');
  // Even a refused delete closes the question, and the first button is back.
  answer.arrive(false);
  await expect.element(button).toBeVisible();
});
