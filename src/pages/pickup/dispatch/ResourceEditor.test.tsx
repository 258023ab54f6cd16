/*
 * Runs the resource form in a real browser page and checks the command that a save hands to the
 * mocked call. One test changes an existing driver, the other fills in a new vehicle, so both the
 * stored and the blank starting data are covered.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { DriverResource } from '@/lib/pickup/records';
import { renderPart } from '@/testing/render';
import { ResourceEditor } from './ResourceEditor';

/**
 * The exact name matters: a looser match for "Полезный объём, м³" would also fit the field for
 * one's own variant, whose label begins with the same words.
 */
const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const save = () => page.getByRole('button', { name: 'Сохранить' }).click();

test('a changed driver keeps what the form does not show', async () => {
  // The key "from" has no field in the form. It stands for data that a save must carry along
  // untouched.
  const driver: DriverResource = {
    id: 'd1',
    kind: 'driver',
    name: 'Олег Ким',
    active: true,
    version: 4,
    data: { type: 'hired', login: '', phone: '+7 911 000-00-00', phoneExtra: '', carrier: '', note: '', from: '08:00' },
  };
  const call = vi.fn(async () => ({}));
  const done = vi.fn();
  await renderPart(<ResourceEditor kind="driver" resource={driver} city="moscow" call={call} done={done} />);
  // Spaces around the address and capital letters are typed on purpose; the command below must
  // hold it trimmed and in lower case.
  await field('Логин (email) в приложении').fill(' Kim@QUARN.example ');
  await page.getByRole('checkbox', { name: 'Доступен для назначения' }).click();
  await save();
  await expect.poll(() => done.mock.calls.length).toBe(1);
  expect(call).toHaveBeenCalledExactlyOnceWith({
    action: 'save_resource',
    requestId: expect.any(String),
    id: 'd1',
    version: 4,
    kind: 'driver',
    city: 'moscow',
    name: 'Олег Ким',
    active: false,
    data: { ...driver.data, login: 'kim@quarn.example' },
  });
});

test('a new vehicle is described from the lists', async () => {
  const call = vi.fn(async () => ({}));
  await renderPart(<ResourceEditor kind="vehicle" city="moscow" call={call} done={() => undefined} />);
  await field('Название').fill('ГАЗель 12');
  await field('Госномер').fill('А001АА 77');
  await page.getByRole('combobox', { name: 'Грузоподъёмность, кг' }).selectOptions('1 500 кг');
  await page.getByRole('combobox', { name: 'Полезный объём, м³' }).selectOptions('Свой вариант…');
  // A figure typed the Russian way, with a space and a comma, must arrive as "1250.5".
  await field('Полезный объём, м³: свой вариант').fill('1 250,5');
  await save();
  await expect.poll(() => call.mock.calls.length).toBe(1);
  // Ownership and lift are never touched in this test, so their values show that the blank
  // defaults are sent too.
  const data = { type: 'own', plate: 'А001АА 77', capacityKg: '1500', capacityM3: '1250.5', lift: 'Нет' };
  expect(call).toHaveBeenCalledWith(
    expect.objectContaining({ name: 'ГАЗель 12', active: true, data: expect.objectContaining(data) }),
  );
});
