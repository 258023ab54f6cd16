/*
 * Drives three route dialogs in a real browser page: changing the order of stops, publishing a
 * draft and checking the route. Each test renders a component with fixed props, works it through
 * its visible buttons and reads the result from the page. The callbacks are stubs, so whatever a
 * parent would change, such as the jobs or an error text, is handed in by a rerender. The steps
 * within a test build on each other and cannot be reordered.
 */
import type { ComponentProps } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { PickupJobStatus, PickupResource, PickupRoute } from '@/lib/pickup/records';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart } from '@/testing/render';
import { PICKUP_SNAPSHOT_EMPTY } from '../daySnapshot';
import { RouteCheckButton } from './check/RouteCheckDialog';
import { PublishRouteDialog } from './PublishRouteDialog';
import { StopOrderButton } from './StopOrderDialog';

/**
 * Version 7 comes back as the second argument of `onSave`, and the 08:00 start is what the
 * driver's shift is held against when publishing.
 */
const ROUTE = {
  id: 'r',
  name: 'Юг',
  status: 'started',
  version: 7,
  driver_id: 'd',
  vehicle_id: 'v',
  depot_id: 's',
  start_time: '08:00',
  snapshot: {},
} as PickupRoute;
/**
 * Each stop carries 900 kg, so two of them exceed the 1500 kg vehicle of the publishing test. The
 * id ends the address, which is how the buttons of one row are found.
 */
const stop = (id: string, status: PickupJobStatus = 'pending') =>
  pickupJob({ id, status }, { senderName: `Отправитель ${id}`, address: `Улица ${id}`, weightKg: 900, volumeM3: 1 });
const button = (name: string) => page.getByRole('button', { name });

test('the stops ahead change their order until the route itself changes', async () => {
  // Resolving to false stands for a save that did not go through; the dialog is expected to stay
  // open after it.
  const onSave = vi.fn(async () => false);
  const dialog = (jobs: ReturnType<typeof stop>[], error: string | null = null) => (
    <StopOrderButton route={ROUTE} jobs={jobs} disabled={false} busy={false} error={error} onSave={onSave} />
  );
  const { rerender } = await renderPart(dialog([stop('A', 'arrived'), stop('B'), stop('C')]));
  await button('Изменить порядок точек').click();
  const save = button('Сохранить порядок');
  // Nothing has moved yet, so there is no new order to save.
  await expect.element(save).toBeDisabled();
  await expect.element(button('Перетащить: Улица A')).toBeDisabled();
  // B is pending, but the place above it belongs to A, where the driver has arrived, and
  // moveStopBefore refuses such a target.
  await expect.element(button('Выше: Улица B')).toBeDisabled();

  // Focus is set directly, without a click, so that the arrow keys act on the drag handle of C.
  button('Перетащить: Улица C').element().focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.element(page.getByText('Точка перемещена на позицию 2. Сохраните порядок.')).toBeVisible();
  // Up and down again brings back A, B, C, which equals the order at the start, so saving is off
  // once more.
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(save).toBeDisabled();
  // By mouse or finger the order can be saved as soon as the row is let go.
  await userEvent.dragAndDrop(button('Перетащить: Улица C'), button('Перетащить: Улица B'));
  await expect.element(page.getByText('Точка перемещена на позицию 2. Сохраните порядок.')).toBeVisible();
  await expect.element(save).toBeEnabled();
  // After the drop the order is A, C, B. Moving C down gives A, B, C, and moving B down gives A,
  // C, B again, which is what `onSave` must receive.
  await button('Ниже: Улица C').click();
  await button('Ниже: Улица B').click();
  await save.click();
  expect(onSave).toHaveBeenCalledExactlyOnceWith(['A', 'C', 'B'], 7);
  await expect.element(save).toBeVisible();

  // The route keeps version 7 and the stops keep their places; A's status alone differs. That is
  // enough to make the order being edited outdated and to lock the dialog.
  await rerender(dialog([stop('A', 'picked_up'), stop('B'), stop('C')]));
  await expect.element(page.getByText(/^Маршрут обновился\./)).toBeVisible();
  await expect.element(save).toBeDisabled();
  await expect.element(button('Выше: Улица B')).toBeDisabled();
});

test('a route goes out with an overloaded vehicle, but not with a driver who is off duty', async () => {
  const resource = (kind: string, id: string, data: object) =>
    ({ kind, id, name: id, active: true, data }) as PickupResource;
  const vehicle = resource('vehicle', 'v', { capacityKg: '1500', capacityM3: '', plate: 'К001КК 39' });
  const depot = resource('depot', 's', { address: 'Подольск', to: '20:00' });
  // The first publication is refused and later ones succeed, so one dialog shows both outcomes: it
  // stays open after the first click and closes after the second.
  const onPublish = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
  const open = (shift: object, rest: Partial<ComponentProps<typeof PublishRouteDialog>> = {}) => (
    <PublishRouteDialog
      route={{ ...ROUTE, status: 'draft' }}
      jobs={[stop('A'), stop('B')]}
      resources={[resource('driver', 'd', shift), vehicle, depot]}
      snapshot={PICKUP_SNAPSHOT_EMPTY}
      call={async () => ({})}
      stale={false}
      busy={false}
      error={null}
      onPublish={onPublish}
      onApplyRouteOrder={async () => true}
      {...rest}
    />
  );
  // The 08:00 start lies before a shift that begins at 12:00, which blocks publishing.
  const { rerender } = await renderPart(open({ from: '12:00', to: '20:00' }));
  await button('Опубликовать').click();
  const publish = button('Опубликовать водителю');
  await expect.element(page.getByText('Старт вне смены водителя.')).toBeVisible();
  await expect.element(publish).toBeDisabled();

  // Empty shift data means a driver without limits, so the overload is what remains: 2 × 900 =
  // 1800 kg against 1500. It is a warning and leaves the button enabled.
  await rerender(open({}));
  await expect.element(page.getByText(/^Превышена грузоподъёмность автомобиля\. Публикация возможна/)).toBeVisible();
  await publish.click();
  // The stub sets no error itself, so the text arrives as a prop, as it would from the parent.
  await rerender(open({}, { error: 'Маршрут уже изменён' }));
  await expect.element(page.getByRole('dialog').getByRole('alert')).toHaveTextContent('Маршрут уже изменён');
  await publish.click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a check of the route without roads and without a better order is shown all the same', async () => {
  // 59.01 minutes must read as 1 h 0 min, so a part of a minute is rounded up and the carry into
  // hours still works.
  const current = { km: 12, minutes: 59.01, finish: 1440, waiting: 0, unreachable: 0, visits: [], ids: [] };
  const gaps = { proposed: null, ids: null, warnings: null, currentGeometry: null, proposedGeometry: null };
  const call = async () => ({
    status: 'ok',
    message: 'Успевает',
    checkedAt: new Date().toISOString(),
    current,
    ...gaps,
  });
  await renderPart(
    <RouteCheckButton
      route={ROUTE}
      jobs={[stop('A')]}
      snapshot={PICKUP_SNAPSHOT_EMPTY}
      call={call}
      busy={false}
      stale={false}
      onApply={async () => true}
    />,
  );
  await button('2ГИС').click();
  await button('Рассчитать через 2ГИС').click();
  await expect.element(page.getByText('12,0 км · 1 ч 0 мин')).toBeVisible();
  await button('Сравнить на карте').click();
  await expect.element(page.getByText(/^Дорожная геометрия недоступна/)).toBeVisible();
  // With `proposed` and `ids` null there is no order to apply, so the button must be absent, not
  // merely disabled.
  await expect.element(button('Применить порядок')).not.toBeInTheDocument();
});
