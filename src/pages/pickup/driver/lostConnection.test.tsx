/*
 * Follows the driver's marks through connections that break at awkward moments, with the page
 * rendered in a browser. Tests replace window.fetch to decide which request arrives and which
 * answer comes back, and use the dispatcher's account to change stops meanwhile. Some also write
 * the device's cache directly, to set up what a page closed too early would have left. The last
 * table checks the clearing of drafts without a page.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import { readPickupCache, writePickupCache } from '@/lib/pickup/pickupCache';
import type { PickupJob } from '@/lib/pickup/records';
import { later } from '@/testing/later';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart, sampleAccount } from '@/testing/render';
import { readSnapshot } from '../daySnapshot';
import { PickupPage } from '../PickupPage';
import { createPickupClient } from '../pickupClient';
import { driverDraftKey } from './driverDraft';
import { doneStops, forgetSentDrafts } from './driverDraftStore';

// A fetch that was replaced must not outlast its test, or the next one would begin without a
// connection.
afterEach(() => vi.restoreAllMocks());

/**
 * Taken when the module loads, before a spy exists, so that the replacements below can still reach
 * the real thing.
 */
const online = window.fetch;
const driverPage = <PickupPage account={sampleAccount('driver')} mode="driver" onBack={() => {}} hideBackNav />;
const today = async () => {
  const call = createPickupClient(sampleAccount('driver'));
  return readSnapshot(await call({ action: 'snapshot', city: 'moscow', date: pickupCityToday('moscow') }));
};
const button = (name: string | RegExp) => page.getByRole('button', { name });
/**
 * Takes the first match, since a pattern may fit several buttons.
 */
const press = (name: string | RegExp) => button(name).first().click();
const kept = page.getByRole('region', { name: 'Сохранённые отметки', exact: true });

/**
 * Gives the rendered screen, so that a test can close the page and open it again, as a driver
 * would.
 */
async function openRoute(name: string) {
  await page.viewport(390, 844);
  const screen = await renderPart(driverPage, { as: 'driver' });
  await press(new RegExp(name));
  return screen;
}

async function photo(): Promise<File> {
  const canvas = new OffscreenCanvas(4, 3);
  // Some browsers refuse to make a file of a canvas that has no drawing context, so one is asked
  // for although nothing is drawn.
  canvas.getContext('2d');
  // The canvas gives a PNG, while a stored draft keeps JPEG addresses only, so the page has to
  // convert the picture on the way.
  return new File([await canvas.convertToBlob()], 'Груз.png', { type: 'image/png' });
}

/**
 * Ends before the confirmation, so that the test decides when the mark is sent and under which
 * connection.
 */
async function takeCargo() {
  await press(/^Забрано по плану/);
  await press('Далее — фото груза');
  await userEvent.upload(page.getByLabelText('Добавить фото'), await photo());
  await press('Далее — подтверждение');
}

async function reportProblem() {
  await press('Не удалось забрать');
  await userEvent.fill(page.getByLabelText('Что помешало забрать груз?'), 'Ворота закрыты');
  await press('Зафиксировать и продолжить');
}

/** From now on one mark is still accepted, and its answer arrives, but nothing after it. Gives what brings the connection back. */
function loseConnectionAfterMark() {
  let isGone = false;
  const fetch = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    if (isGone) throw new TypeError('Failed to fetch');
    const answer = await online(input, init);
    // Reading the day does not use up the one mark, and neither does a refusal. If a start is
    // accepted, its answer still arrives, but the reading of the day that follows already fails.
    isGone = answer.ok && JSON.parse(String(init?.body)).action !== 'snapshot';
    return answer;
  });
  return () => fetch.mockImplementation(online);
}

/** From now on nothing arrives. Gives what brings the connection back. */
function loseConnection() {
  const fetch = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  return () => fetch.mockImplementation(online);
}

/** The evening's route, from its start to the warehouse. */
const STEPS = [
  { name: 'the start', act: () => press('Маршрут проверен — начать') },
  { name: 'an arrival', act: () => press('Прибыл на точку') },
  { name: 'a pickup', act: () => takeCargo().then(() => press('Подтвердить: груз забран')) },
  { name: 'the next arrival', act: () => press('Прибыл на точку') },
  { name: 'a problem', act: reportProblem },
];

// The break is placed after each step in turn, so every kind of mark is once the last to get
// through.
test.each(STEPS.map(({ name }, place) => ({ name, place })))(
  'the connection goes right after $name was accepted: the driver works on, and everything arrives',
  async ({ place }) => {
    await openRoute('Вечерний рейс');
    // With place 2, for example, the start and the first arrival go through normally, the pickup
    // is the last to be accepted, and the remaining two steps are kept on the device.
    for (const { act } of STEPS.slice(0, place)) await act();
    const reconnect = loseConnectionAfterMark();
    for (const { act } of STEPS.slice(place)) await act();
    // After the last step nothing is left to send. The page can go on to the hand-over, but must
    // not let it be confirmed until the connection is back.
    const isLast = place === STEPS.length - 1;
    const next = isLast ? 'Сдача на склад' : 'Отправьте сохранённые отметки';
    await expect.element(page.getByRole('heading', { name: next })).toBeVisible();
    if (isLast) await expect.element(button('Подтвердить сдачу')).toBeDisabled();

    reconnect();
    // Kept marks are sent with their button. Without any there is no such button, and the
    // browser's online event has to wake the page.
    if (!isLast) {
      await kept.getByRole('button', { name: 'Отправить отметки' }).click();
      await expect.element(page.getByText('Все отметки отправлены')).toBeVisible();
    } else window.dispatchEvent(new Event('online'));
    await expect.element(kept).not.toBeInTheDocument();
    // The hand-over loses its connection too, right after it was accepted, so the page must show
    // the finished route without reading the day again.
    loseConnectionAfterMark();
    await press('Подтвердить сдачу');
    await expect.element(page.getByRole('heading', { name: 'Маршрут завершён' })).toBeVisible();
  },
);

const FIRST_ROUTE = 'Кольцо, первый рейс';
const sendKept = () => kept.getByRole('button', { name: 'Отправить отметки' }).click();

test('the connection goes while kept marks are being sent: what got through is done', async () => {
  await openRoute(FIRST_ROUTE);
  // First nothing arrives, so the arrival is kept. Then the connection returns for just one mark,
  // and the day cannot be read after it.
  const reconnect = loseConnection();
  await press('Прибыл на точку');
  await expect.element(kept).toBeVisible();
  reconnect();
  loseConnectionAfterMark();
  await sendKept();
  await expect.element(kept).not.toBeInTheDocument();
  await expect.element(page.getByText(/^Сохранённая копия маршрута/)).toBeVisible();
  // The screen rests on the saved copy of the route, yet the arrival that got through must count,
  // so the next step is offered.
  await expect.element(button(/^Забрано по плану/)).toBeVisible();
});

/** The dispatcher sets a stop of the first route by hand. */
async function setStatus(stop: Partial<PickupJob>, change: { status: string; actual_places?: number }) {
  // Read just before the change, so that the dispatcher names the version that the stop has now.
  const { routes, jobs } = await today();
  const route = routes.find(({ name }) => name === FIRST_ROUTE);
  // Looked for by id or by status, whichever the caller gives; with a status it is the first such
  // stop of the route. A field left out is undefined and matches no stop.
  const job = jobs.find((one) => one.route_id === route?.id && (one.id === stop.id || one.status === stop.status));
  const dispatcher = createPickupClient(sampleAccount('staff'));
  const note = 'Водитель позвонил';
  await dispatcher({ action: 'set_job_status', id: job?.id, version: job?.version, ...change, note });
  return job?.id ?? '';
}

test('the dispatcher notes an arrival that waits on the device: what was done there is sent all the same, and once', async () => {
  await openRoute(FIRST_ROUTE);
  const reconnect = loseConnection();
  await press('Прибыл на точку');
  await takeCargo();
  await press('Подтвердить: груз забран');
  await expect.element(kept.getByRole('heading', { name: 'Ожидают отправки: 2' })).toBeVisible();
  // The dispatcher's change needs the connection as well, so it has to be back before it. The
  // driver's two marks still wait, because nobody has pressed send.
  reconnect();
  const id = await setStatus({ status: 'pending' }, { status: 'arrived' });
  const next = page.getByRole('region', { name: /^Точка/ });
  await expect.element(next).toBeVisible();
  // Remembered to show later that sending does not throw the driver back to the stop that is
  // already done.
  const nextStop = next.element().getAttribute('aria-label');
  // Only one more mark can be accepted, and it has to be the pickup. The kept arrival, which the
  // dispatcher has noted meanwhile, must not use up that chance.
  const reconnectAgain = loseConnectionAfterMark();
  await sendKept();
  await expect.element(kept).not.toBeInTheDocument();
  await expect.element(page.getByText(/^Сохранённая копия маршрута/)).toBeVisible();
  await expect.element(next).toHaveAccessibleName(nextStop ?? '');
  reconnectAgain();
  // Asks the server itself, for the screen shows only a saved copy at this point.
  expect((await today()).jobs.find((job) => job.id === id)?.status).toBe('picked_up');
});

test('a mark that was left behind on its way is not asked for again, and is shown where the page opens next', async () => {
  const screen = await openRoute(FIRST_ROUTE);
  const answer = later<never>();
  // Only the arrival is left without an answer; the rest works, so the page can be opened a second
  // time.
  vi.spyOn(window, 'fetch').mockImplementation((input, init) =>
    JSON.parse(String(init?.body)).action === 'arrive' ? answer.answer : online(input, init),
  );
  await press('Прибыл на точку');
  await screen.unmount();
  await openRoute(FIRST_ROUTE);
  // The new page must know of the arrival that the closed one has sent, or the driver could mark
  // it twice.
  await expect.element(button('Прибыл на точку')).toBeDisabled();
  // Makes the request that is still waiting fail like a lost connection. The mark must then appear
  // as kept on the new page, though the old one had sent it.
  answer.arrive(Promise.reject(new TypeError('Failed to fetch')) as never);
  await expect.element(kept.getByRole('heading', { name: 'Ожидают отправки: 1' })).toBeVisible();
  await expect.element(button(/^Забрано по плану/)).toBeVisible();
});

test.each([
  { name: 'Маршрут проверен — начать', route: 'Вечерний рейс', before: async () => {} },
  {
    name: 'Подтвердить: груз забран',
    route: FIRST_ROUTE,
    // The pickup can be confirmed only after the arrival and with a photo, so both come first.
    before: () => press('Прибыл на точку').then(takeCargo),
  },
  {
    name: 'Подтвердить сдачу',
    route: 'Вечерний рейс',
    before: async () => {
      for (const { act } of STEPS) await act();
    },
  },
])(
  'the page is loaded anew without a connection while "$name" is on its way: pressed again, it stays one mark',
  async ({ name, route, before }) => {
    const { login } = sampleAccount('driver');
    const screen = await openRoute(route);
    await before();
    // Read before fetch is replaced, since afterwards no answer would come back.
    const { routes, jobs } = await today();
    const ownRoute = routes.find((one) => one.name === route)?.id;
    const stop = jobs.find((job) => job.route_id === ownRoute && job.status === 'arrived');
    const draftKey = driverDraftKey(login, stop?.id ?? '');
    const answer = later<never>();
    let isDone = false;
    // The server receives and carries out the mark, but its answer is held back, so the device
    // cannot know that it got through.
    vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
      isDone = (await online(input, init)).ok;
      return answer.answer;
    });
    await press(name);
    // Waits until the server has accepted the mark. The draft read next is thus the one stored
    // while the mark was on its way.
    await expect.poll(() => isDone).toBe(true);
    const draft = await readPickupCache(draftKey);

    // What the device has kept at this moment is all that the new page knows.
    answer.arrive(Promise.reject(new TypeError('Failed to fetch')) as never);
    // Once the mark is shown as kept, the old page has dealt with the failure. Changing the cache
    // earlier could be undone by its own writes.
    await expect.element(kept).toBeVisible();
    await screen.unmount();
    // Takes away the kept mark and puts the draft back as it was, as if the page had been gone
    // before it learned of the failure.
    await writePickupCache(`outbox:${login}`, null);
    await writePickupCache(draftKey, draft);
    const reconnect = loseConnection();
    await openRoute(route);
    // The server has already done this. Sending it a second time must end as sent and not as a
    // conflict.
    await press(name);
    await expect.element(kept).toBeVisible();
    reconnect();
    await sendKept();
    await expect.element(page.getByText('Все отметки отправлены')).toBeVisible();
  },
);

test('a hand-over that names another order than the one that got through stays for the driver to see', async () => {
  const { login } = sampleAccount('driver');
  const { routes, jobs } = await today();
  // The route is already completed, so another hand-over for it can only be a repetition or a
  // contradiction.
  const { id, version = 0 } = routes.find(({ status }) => status === 'completed') ?? {};
  const stop = jobs.find(({ route_id }) => route_id === id);
  const zayavka_numbers = [{ id: stop?.id, version: stop?.version, number: 'ЛК-7' }];
  // One version below the present one, as a hand-over would have named before the route was
  // completed. The request id is a new one, so it is not the same mark sent again.
  const body = { action: 'deposit', id, version: version - 1, zayavka_numbers, requestId: 'second' };
  const context = { address: '', date: pickupCityToday('moscow'), city: 'moscow' };
  await writePickupCache(`outbox:${login}`, [{ id: 'second', body, title: 'Грузы сданы на склад', context }]);
  await renderPart(driverPage, { as: 'driver' });
  await sendKept();
  await expect.element(page.getByText(/^Требуют проверки: 1/)).toBeVisible();
});

test('photos that never reached the server outlive a stop that the dispatcher has closed by hand', async () => {
  const screen = await openRoute(FIRST_ROUTE);
  await press('Прибыл на точку');
  await takeCargo();
  // Without this wait the page could close before the photo is stored, and the rest of the test
  // would have nothing to find.
  await expect.element(page.getByText('Черновик сохранён на этом устройстве')).toBeVisible();
  await screen.unmount();
  // Closed by hand, the stop has a place count but not the driver's photo. This difference is what
  // keeps the draft.
  const id = await setStatus({ status: 'arrived' }, { status: 'picked_up', actual_places: 1 });
  // The page has closed when the pickup was on its way.
  const key = driverDraftKey(sampleAccount('driver').login, id);
  // Without a request id the draft would stay in any case, and the test would not show that the
  // photos are compared.
  await writePickupCache(key, { ...Object(await readPickupCache(key)), sentAs: 'mark' });

  await openRoute(FIRST_ROUTE);
  await press('Ознакомился с маршрутом');
  await expect.element(button('Прибыл на точку')).toBeEnabled();
  // The stop is given back to the driver, whose draft now rests on an older version. Hence the
  // changes have to be confirmed below before work goes on.
  await setStatus({ id }, { status: 'arrived' });
  window.dispatchEvent(new Event('online'));
  await press('Ознакомился с маршрутом');
  await press('Проверил изменения — продолжить');
  // One photo at the confirmation proves that the draft outlived both changes by the dispatcher.
  await expect.element(page.getByText(/^Забрано .* мест · фото: 1$/)).toBeVisible();
});

const PHOTO = 'data:image/jpeg;base64,AAAA';
const PICKUP = { step: 'pickup_confirm', photos: [PHOTO], sentAs: 'mark' };
/**
 * The space at the end is intended: the stop has the words without it, and the comparison must
 * still find them equal.
 */
const PROBLEM = { step: 'problem', note: 'Ворота закрыты ', sentAs: 'mark' };

// The last value says whether the draft stays. The final row has a matching number of photos but
// an open stop, so its draft is not even looked at.
test.each<[string, object, Partial<PickupJob>, boolean]>([
  ['the stop has its photos', PICKUP, { status: 'deposited', photo_count: 1 }, false],
  ['the stop has none', PICKUP, { status: 'picked_up' }, true],
  ['it was never sent', { ...PICKUP, sentAs: undefined }, { status: 'picked_up', photo_count: 1 }, true],
  ['the stop has its words', PROBLEM, { status: 'resolved', note: 'Ворота закрыты' }, false],
  ['the dispatcher has noted a problem', PROBLEM, { status: 'problem' }, true],
  ['the stop is open', PICKUP, { status: 'arrived', photo_count: 1 }, true],
])('a draft on the device goes only when its mark got through: %s', async (_, draft, job, stays) => {
  // The id must be the one that pickupJob gives when none is named, or no draft would ever be
  // found and removed.
  const key = driverDraftKey('a', '7');
  await writePickupCache(key, draft);
  await forgetSentDrafts('a', doneStops([pickupJob(job)]));
  expect((await readPickupCache(key)) !== undefined).toBe(stays);
});
