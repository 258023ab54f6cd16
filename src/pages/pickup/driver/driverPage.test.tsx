import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart, sampleAccount } from '@/testing/render';
import { PickupPage } from '../PickupPage';

afterEach(() => vi.restoreAllMocks());

const open = async () => {
  await page.viewport(390, 844);
  await renderPart(<PickupPage account={sampleAccount('driver')} mode="driver" onBack={() => {}} hideBackNav />, {
    as: 'driver',
  });
  await page.getByRole('button', { name: 'Продолжить рейс' }).click();
};

test('a driver from another city who opens the page without a connection finds the day that the device knows', async () => {
  const driverPage = <PickupPage account={sampleAccount('hiredDriver')} mode="driver" onBack={() => {}} hideBackNav />;
  const trips = page.getByRole('article');
  const online = await renderPart(driverPage, { as: 'hiredDriver' });
  await expect.element(trips.first()).toBeVisible();
  await online.unmount();
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await renderPart(driverPage, { as: 'hiredDriver' });
  await expect.element(page.getByText(/^Сохранённая копия маршрута/)).toBeVisible();
  await expect.element(trips.first()).toBeVisible();
});

const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name }).click();

test('a device that cannot keep marks says why nothing can be marked', async () => {
  vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('denied');
  });
  await open();
  await expect.element(page.getByRole('button', { name: 'Прибыл на точку' })).toBeDisabled();
  await expect.element(page.getByRole('alert').getByText(/^Локальное хранилище недоступно/)).toBeVisible();
});

test('what is typed at a stop outlives the other tabs and keeps the driver on this route', async () => {
  await open();
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByRole('link', { name: /^Позвонить/ }).first()).toHaveFocus();
  await press('Прибыл на точку');
  const places = page.getByLabelText('Фактически забрано мест');
  await userEvent.fill(places, '2');

  await tab('Профиль');
  await expect.element(page.getByText('Сначала сохраните данные точки и дождитесь синхронизации.')).toBeVisible();
  await tab('Главная');
  await page.getByRole('button', { name: /Вечерний рейс/ }).click();
  await expect.element(page.getByText('Сначала сохраните данные текущей точки')).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'Мой день' })).toBeVisible();
  await tab('Маршрут');
  await expect.element(places).toHaveValue('2');
});

test('without a connection the driver works on, and sends the marks when it is back', async () => {
  await open();
  const online = window.fetch;
  const fetch = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await press('Прибыл на точку');
  await expect.element(page.getByRole('status').getByText(/ожидает отправки\. Не выходите/)).toBeVisible();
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
  await page.getByText(/Все остановки/).click();
  await expect.element(page.getByText(/ · Проблема/)).toBeVisible();
});
