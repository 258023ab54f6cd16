/*
 * Checks which driver the monitor selects as routes set out between two renders, reading the
 * selection from `aria-pressed`.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { PickupRoute } from '@/lib/pickup/records';
import { renderPart } from '@/testing/render';
import { PICKUP_SNAPSHOT_EMPTY } from '../daySnapshot';
import { RouteMonitor } from './RouteMonitor';

/**
 * A route with an empty `snapshot`, so it has neither driver nor vehicle and its button is found
 * by the route's name.
 */
const route = (name: string, status: PickupRoute['status']): PickupRoute => ({
  ...{ id: name, name, status, city: 'moscow', date: '2027-03-06', start_time: '08:00', snapshot: {} },
  ...{ version: 1, acknowledged_version: 1, driver_id: '', vehicle_id: '', depot_id: '' },
});
const monitor = (...routes: PickupRoute[]) => (
  <RouteMonitor
    snapshot={{ ...PICKUP_SNAPSHOT_EMPTY, routes }}
    now={new Date('2027-03-06T08:00Z')}
    stale={false}
    onOpenRoute={() => {}}
  />
);

// After the second render "Север" is started as well and moves to the front of the list. "Юг"
// stays selected because its id was kept from the first render.
test('the driver who is looked at stays when another one sets out', async () => {
  const screen = await renderPart(monitor(route('Север', 'published'), route('Юг', 'started')));
  const south = page.getByRole('button', { name: /Юг/ });
  await expect.element(south).toHaveAttribute('aria-pressed', 'true');
  await screen.rerender(monitor(route('Север', 'started'), route('Юг', 'started')));
  await expect.element(page.getByText('В пути: 2')).toBeVisible();
  await expect.element(south).toHaveAttribute('aria-pressed', 'true');
});

// With nobody on the way no id is kept, and the first in the list is shown. That is "Север" at
// first, then "Юг", which starting moves to the front.
test('the first driver who sets out is shown to whoever has chosen none', async () => {
  const screen = await renderPart(monitor(route('Север', 'published'), route('Юг', 'published')));
  await screen.rerender(monitor(route('Север', 'published'), route('Юг', 'started')));
  await expect.element(page.getByRole('button', { name: /Юг/ })).toHaveAttribute('aria-pressed', 'true');
});
