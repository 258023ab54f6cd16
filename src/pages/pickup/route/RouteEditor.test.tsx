/*
 * Renders the route form in a browser and works it by roles and labels, as a user would. One test
 * changes a route whose driver is inactive, the other creates a route for a past day. Both check
 * that nothing is sent until the obstacle is cleared, and then what the command holds.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { PickupResource, PickupRoute } from '@/lib/pickup/records';
import { renderPart } from '@/testing/render';
import { RouteEditor } from './RouteEditor';

/**
 * The name is built from the id, so `driver('new', true)` is picked below as "Водитель new".
 */
const driver = (id: string, active: boolean): PickupResource => ({
  id,
  kind: 'driver',
  name: `Водитель ${id}`,
  active,
  version: 1,
  data: { type: 'own', login: '', phone: '', phoneExtra: '', carrier: '', note: '' },
});

/**
 * Points to the driver `gone`, who is passed in as inactive, and starts from an address of its
 * own, so both selects have something to change.
 */
const ROUTE: PickupRoute = {
  id: 'r1',
  name: 'Юг',
  city: 'kaliningrad',
  date: '2027-03-06',
  status: 'draft',
  version: 3,
  acknowledged_version: 0,
  driver_id: 'gone',
  vehicle_id: 'v1',
  depot_id: '',
  start_time: '07:30',
  snapshot: { start: { mode: 'address', address: 'Гвардейск, стоянка' } },
};

const BLANK = { type: 'own', model: '', bodyType: '', loading: '', permits: '', dimensions: '', lift: '', note: '' };
const CAPACITIES = { capacityKg: '', capacityM3: '', pallets: '' };
const VEHICLE: PickupResource = {
  id: 'v1',
  kind: 'vehicle',
  name: 'ГАЗель',
  active: true,
  version: 1,
  data: { ...BLANK, ...CAPACITIES, plate: 'К001КК 39' },
};

test('a route whose driver has left asks for another one', async () => {
  const call = vi.fn(async () => ({}));
  const done = vi.fn();
  await renderPart(
    <RouteEditor
      route={ROUTE}
      city="kaliningrad"
      date="2027-03-06"
      resources={[driver('gone', false), driver('new', true), VEHICLE]}
      call={call}
      done={done}
    />,
  );
  const save = page.getByRole('button', { name: 'Сохранить' });
  const choice = page.getByRole('combobox', { name: 'Водитель' });
  // The field still holds `gone`, but no option matches it, so the select shows its prompt.
  await expect.element(choice).toHaveDisplayValue('Выберите…');
  await save.click();
  // The required field stops the save and takes the focus before any command is made.
  await expect.element(choice).toHaveFocus();
  expect(call).not.toHaveBeenCalled();

  await choice.selectOptions('Водитель new');
  // This removes the address input but not its text: the command below still carries
  // `start_address` next to the mode `depot`.
  await page.getByRole('combobox', { name: 'Место старта' }).selectOptions('Склад QUARN');
  await expect.element(page.getByLabelText('Адрес старта')).not.toBeInTheDocument();
  await save.click();
  await expect.poll(() => done.mock.calls.length).toBe(1);
  // The id and version are those of the opened route; the request id is random, so only its type
  // is checked.
  expect(call).toHaveBeenCalledExactlyOnceWith({
    action: 'save_route',
    requestId: expect.any(String),
    id: 'r1',
    version: 3,
    city: 'kaliningrad',
    date: '2027-03-06',
    name: 'Юг',
    start_time: '07:30',
    start_mode: 'depot',
    start_address: 'Гвардейск, стоянка',
    driver_id: 'new',
    vehicle_id: 'v1',
  });
});

test('a new route for a day that has passed is saved only when that is meant', async () => {
  // The first question is refused, the second accepted.
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValueOnce(true);
  const call = vi.fn(async () => ({}));
  const resources = [driver('new', true), VEHICLE];
  await renderPart(<RouteEditor city="moscow" date="2020-03-05" resources={resources} call={call} done={vi.fn()} />);
  await page.getByRole('textbox', { name: 'Название маршрута' }).fill('Юг');
  await page.getByRole('combobox', { name: 'Водитель' }).selectOptions('Водитель new');
  // Vehicle options join name and plate, which tells apart cars of one model.
  await page.getByRole('combobox', { name: 'Автомобиль' }).selectOptions('ГАЗель · К001КК 39');
  const save = page.getByRole('button', { name: 'Сохранить' });
  await save.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не сохранено');
  // The question has to name the day, written day first.
  expect(ask).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('05.03.2020'));
  expect(call).not.toHaveBeenCalled();
  // The refusal is not remembered: saving again asks again, and this time the command goes out.
  await save.click();
  await expect.poll(() => call.mock.calls).toMatchObject([[{ action: 'save_route', date: '2020-03-05' }]]);
});
