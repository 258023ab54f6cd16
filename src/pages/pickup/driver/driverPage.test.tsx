/*
 * Renders the pickup page in a browser as a driver and works it through its buttons, fields and
 * tabs, checking what is on the screen. Requests go through window.fetch, so a rejected fetch
 * plays a lost connection. Where a test needs a day of its own, a client with the dispatcher's
 * account plans it first, and the page is opened afterwards so that it reads the finished plan.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import { BLANK_PICKUP_PLACE } from '@/lib/pickup/jobData';
import type { PickupJobData } from '@/lib/pickup/records';
import { renderPart, sampleAccount } from '@/testing/render';
import { readSnapshot } from '../daySnapshot';
import { PickupPage } from '../PickupPage';
import { createPickupClient } from '../pickupClient';

// Puts window.fetch and indexedDB.open back; otherwise the next test would begin without a
// connection or without storage.
afterEach(() => vi.restoreAllMocks());

/**
 * The size is set before rendering, so that the page is laid out for a phone from the start.
 */
const openDay = async () => {
  await page.viewport(390, 844);
  await renderPart(<PickupPage account={sampleAccount('driver')} mode="driver" onBack={() => {}} hideBackNav />, {
    as: 'driver',
  });
};

/**
 * Goes on to a route that is already under way, for the button continues a route rather than
 * starting one.
 */
const open = async () => {
  await openDay();
  await page.getByRole('button', { name: 'Продолжить рейс' }).click();
};

test('a driver from another city who opens the page without a connection finds the day that the device knows', async () => {
  const driverPage = <PickupPage account={sampleAccount('hiredDriver')} mode="driver" onBack={() => {}} hideBackNav />;
  const trips = page.getByRole('article');
  const online = await renderPart(driverPage, { as: 'hiredDriver' });
  // The trips have to be on the screen before the page is closed: until the day has arrived there
  // is nothing that the device could keep for the second opening.
  await expect.element(trips.first()).toBeVisible();
  await online.unmount();
  // A TypeError is what fetch itself rejects with when the network fails, so the page meets the
  // same failure as on a real device without a connection.
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await renderPart(driverPage, { as: 'hiredDriver' });
  await expect.element(page.getByText(/^Сохранённая копия маршрута/)).toBeVisible();
  await expect.element(trips.first()).toBeVisible();
});

const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name }).click();

test('a device that cannot keep marks says why nothing can be marked', async () => {
  // Opening the database throws at once instead of reporting an error later. It has to be replaced
  // before the page is rendered, as the page may use the storage from its first moment.
  vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('denied');
  });
  await open();
  await expect.element(page.getByRole('button', { name: 'Прибыл на точку' })).toBeDisabled();
  await expect.element(page.getByRole('alert').getByText(/^Локальное хранилище недоступно/)).toBeVisible();
});

test('what is typed at a stop outlives the other tabs and keeps the driver on this route', async () => {
  await open();
  // One press of Tab must lead to the call link, so this checks where opening the route has left
  // the focus.
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByRole('link', { name: /^Позвонить/ }).first()).toHaveFocus();
  await press('Прибыл на точку');
  const places = page.getByLabelText('Фактически забрано мест');
  // A typed number makes the draft one that has something to lose; a step alone would not count,
  // and the refusals below would not be tested.
  await userEvent.fill(places, '2');

  await tab('Профиль');
  await expect.element(page.getByText('Сначала сохраните данные точки и дождитесь синхронизации.')).toBeVisible();
  // The main tab may be opened with unsent input, unlike the profile; what is refused there is
  // changing to another route.
  await tab('Главная');
  await page.getByRole('button', { name: /Вечерний рейс/ }).click();
  await expect.element(page.getByText('Сначала сохраните данные текущей точки')).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'Мой день' })).toBeVisible();
  // Back on the route the field must show the typed number again, although other tabs have been on
  // the screen in between.
  await tab('Маршрут');
  await expect.element(places).toHaveValue('2');
});

/** A route of the driver's with one stop, as a dispatcher plans it. Gives that stop as it is by the time of asking. */
async function planRoute(name: string, stop: Partial<PickupJobData>) {
  const call = createPickupClient(sampleAccount('staff'));
  const day = { city: 'moscow', date: pickupCityToday('moscow') };
  // The day is read anew each time, because assigning and publishing name the version they are
  // based on, and an earlier call may have raised it.
  const read = async () => readSnapshot(await call({ action: 'snapshot', ...day }));
  // The stop is found by its sender, who gets the name of the route. The name must therefore not
  // occur as a sender on that day already.
  const stopNow = async () => (await read()).jobs.find(({ data }) => data.senderName === name);
  const { resources } = await read();
  // Not every resource has a login, so its presence is checked before it is compared.
  const driver = resources.find(({ data }) => 'login' in data && data.login === sampleAccount('driver').login);
  const vehicle = resources.find(({ kind, active }) => kind === 'vehicle' && active);
  const route = { driver_id: driver?.id, vehicle_id: vehicle?.id, start_time: '09:00', start_mode: 'depot' };
  const { id: route_id } = await call({ action: 'save_route', ...day, name, ...route });
  const data = { customerName: 'Заказчик', senderName: name, address: 'Склад, 1', ...stop };
  await call({ action: 'save_job', ...day, data });
  const job = await stopNow();
  // The order matters: the route and the stop must exist before one is assigned to the other, and
  // publishing comes last, with the route's version as read after the assignment.
  await call({ action: 'assign', id: job?.id, version: job?.version, route_id });
  const version = (await read()).routes.find(({ id }) => id === route_id)?.version;
  await call({ action: 'publish', id: route_id, version });
  return stopNow;
}

test('what the dispatcher has written about a stop is there from before the start to the hand-over', async () => {
  // Two pallets and seven boxes make the 9 places that the plan must show after the arrival.
  const stopNow = await planRoute('Рейс в Химки', {
    zayavkaNumber: 'ЛК-1',
    instructions: 'КПП 2, спросить Олега',
    directionsUrl: 'https://maps.example/gate',
    places: [
      { ...BLANK_PICKUP_PLACE, kind: 'Паллета', count: 2 },
      { ...BLANK_PICKUP_PLACE, kind: 'Короб', count: 7 },
    ],
    defaultPlaceMode: 'courier',
    defaultPlaceAddress: 'Химки, Центральная улица, 7',
  });
  await openDay();
  await page.getByRole('button', { name: /Рейс в Химки/ }).click();
  await page.getByText('Все остановки · 1').click();
  await expect.element(page.getByRole('listitem').getByText('КПП 2, спросить Олега')).toBeVisible();

  await press('Маршрут проверен — начать');
  const stop = page.getByRole('region', { name: 'Точка 1 из 1' });
  // Called before and after the arrival, since the screen changes with the step and the
  // dispatcher's notes must be there in both.
  const expectNotes = async () => {
    await expect.element(stop.getByText('КПП 2, спросить Олега')).toBeVisible();
    await expect.element(stop.getByText('Место выгрузки: Химки, Центральная улица, 7')).toBeVisible();
    const directions = stop.getByRole('link', { name: 'Схема проезда' });
    await expect.element(directions).toHaveAttribute('href', 'https://maps.example/gate');
  };
  await expectNotes();
  await press('Прибыл на точку');
  await expect.element(stop.getByText('План: 9 мест (Паллета: 2, Короб: 7)')).toBeVisible();
  await expectNotes();

  // Read after the arrival, so that the version is the one that the pickup has to name.
  const { id, version } = (await stopNow()) ?? {};
  const photos = ['data:image/jpeg;base64,AAAA'];
  // The pickup is sent past the page, which spares the test the photo steps. 9 places equal the
  // plan, so no reason for a difference is given.
  await createPickupClient(sampleAccount('driver'))({ action: 'complete', id, version, actual_places: 9, photos });
  // The page has not seen that pickup. The event makes it read the day again, and as the only stop
  // is done, the hand-over follows.
  window.dispatchEvent(new Event('online'));
  const handOver = page.getByRole('region', { name: 'Сдача на склад' });
  await expect.element(handOver.getByText(/место выгрузки: Химки, Центральная улица, 7/)).toBeVisible();
});

test('without a connection the driver works on, and sends the marks when it is back', async () => {
  await open();
  // The working fetch is taken before the spy replaces it, because the connection is brought back
  // with it later.
  const online = window.fetch;
  const fetch = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await press('Прибыл на точку');
  await expect.element(page.getByRole('status').getByText(/ожидает отправки\. Не выходите/)).toBeVisible();
  // The stop must still be open to the driver although its arrival is only on the device. Arrival
  // and problem then make two kept marks.
  await press('Не удалось забрать');
  await userEvent.fill(page.getByLabelText('Что помешало забрать груз?'), 'Ворота закрыты');
  await press('Зафиксировать и продолжить');
  const kept = page.getByRole('region', { name: 'Сохранённые отметки' });
  await expect.element(kept.getByRole('heading', { name: 'Ожидают отправки: 2' })).toBeVisible();
  // The next stop is on the screen already.
  await expect.element(page.getByText(/Точка 4 из 4/)).toBeVisible();

  fetch.mockImplementation(online);
  await kept.getByRole('button', { name: 'Отправить отметки' }).click();
  await expect.element(page.getByText('Все отметки отправлены')).toBeVisible();
  await expect.element(kept).not.toBeInTheDocument();
  // Nothing is kept any more, so the problem in the list no longer comes from a waiting mark.
  await page.getByText(/Все остановки/).click();
  await expect.element(page.getByText(/ · Проблема/)).toBeVisible();
});
