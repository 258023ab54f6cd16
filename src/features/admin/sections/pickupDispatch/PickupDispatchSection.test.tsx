/*
 * Checks in the browser how completed routes are deleted: after a question, with a failure, two at
 * a time and across a change of date. A sample backend with its clock at 09:00 UTC is set before
 * each test; one test answers `fetch` itself. `window.confirm` is mocked in each, as a real dialog
 * would wait for a person.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { getTodayDate } from '@/lib/dates/periods';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { PickupDispatchSection } from './PickupDispatchSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const row = (name: string) => page.getByRole('row').filter({ hasText: name });
const remove = (name: string) => page.getByRole('button', { name: `Удалить завершённый маршрут «${name}»` });

// The section opens on today here, which late in the evening is yesterday in the cities.
const noon = { now: new Date(`${getTodayDate()}T09:00Z`) };
beforeEach(() => useBackend(noon));
// Takes back the spies on `confirm` and `fetch`, which would otherwise go on answering in the next
// test.
afterEach(() => vi.restoreAllMocks());

test('a completed route goes after a question, others cannot', async () => {
  // The first answer is no, so the route must outlast the first press; the second press is
  // answered with yes.
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await renderPart(<PickupDispatchSection adminToken={TOKEN} />);
  await expect.element(row('Кольцо, первый рейс')).toHaveTextContent('Выполняется');
  await expect.element(row('Кольцо, первый рейс')).toHaveTextContent('2 / 4');
  // Just one of the sample routes is completed, so a second button would belong to a route that
  // must not be deleted.
  expect(page.getByRole('button', { name: /^Удалить/ }).elements()).toHaveLength(1);

  await remove('Утренний рейс').click();
  expect(ask.mock.lastCall?.[0]).toContain('Удалить завершённый маршрут «Утренний рейс»?');
  await expect.element(row('Утренний рейс')).toBeVisible();
  ask.mockReturnValue(true);
  await remove('Утренний рейс').click();
  await expect.element(page.getByText('Маршрут удалён')).toBeVisible();
  // `query()` gives null once the row is gone, where `element()` would throw.
  await expect.poll(() => row('Утренний рейс').query()).toBeNull();
  await expect.element(row('Кольцо, первый рейс')).toBeVisible();

  // A day without routes in the sample, to see the text for an empty list.
  await page.getByLabelText('Дата').fill('2020-02-29');
  await expect.element(page.getByText('На выбранную дату маршрутов нет.')).toBeVisible();
});

test('a failed deletion leaves the routes, a failed load does not pass for an empty day', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<PickupDispatchSection adminToken={TOKEN} />);
  await expect.element(row('Утренний рейс')).toBeVisible();
  // Set after the routes are on screen, so that the failure meets the deletion and not the first
  // load.
  useBackend({ ...noon, failing: ['/api/admin-pickup'] });
  await remove('Утренний рейс').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка запроса диспетчеризации');
  await expect.element(row('Утренний рейс')).toBeVisible();

  // Another city needs a load of its own, which fails too; a retry must then be offered.
  await page.getByLabelText('Город').selectOptions('kaliningrad');
  await expect.element(page.getByRole('button', { name: 'Повторить' })).toBeVisible();
  useBackend(noon);
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(page.getByRole('table')).toBeVisible();
});

test('a route can be deleted while another one still is', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  const routes = ['Утро', 'Вечер'].map((name) => ({ id: name, name, status: 'completed', version: 1 }));
  const deleted: string[] = [];
  // The body's `action` tells the requests apart: `snapshot` gets the two routes, and any other is
  // noted as a deletion by its id.
  vi.spyOn(window, 'fetch').mockImplementation(async (_, init) => {
    const { action, id } = JSON.parse(String(init?.body));
    if (action === 'snapshot') return Response.json({ routes });
    deleted.push(id);
    // Never settles, so the first deletion is still running when the second button is pressed.
    return new Promise(() => {});
  });
  await renderPart(<PickupDispatchSection adminToken={TOKEN} />);
  await remove('Утро').click();
  await expect.element(remove('Утро')).toBeDisabled();
  await remove('Вечер').click();
  // Both requests have gone out although neither was answered.
  await expect.poll(() => deleted).toEqual(['Утро', 'Вечер']);
});

test('a deletion that fails on another day says which route it was about', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<PickupDispatchSection adminToken={TOKEN} />);
  await expect.element(row('Утренний рейс')).toBeVisible();
  useBackend({ ...noon, failing: ['/api/admin-pickup'] });
  // Holds the refusal back until the date has changed. The route is then no longer among those
  // shown, so the message has to name it.
  const answerNow = holdAnswers('/api/admin-pickup');
  await remove('Утренний рейс').click();
  await page.getByLabelText('Дата').fill('2020-02-29');
  answerNow();
  await expect.element(page.getByText(/^Маршрут «Утренний рейс»: Ошибка/)).toBeVisible();
});
