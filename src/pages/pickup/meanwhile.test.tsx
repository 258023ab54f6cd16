/*
 * Runs the pickup page in a browser and lets something else happen in the middle of an action: a
 * held answer arrives late, another dispatcher changes the day, midnight passes, a route is
 * published. `holdAnswers` or a mocked `fetch` decides when the page gets its answers, `poll`
 * makes it ask again, and `call` acts as a second dispatcher on the same data. The checks are
 * about what must survive this: the chosen route, the picked day, typed numbers, a photo, a
 * refusal. The order of the steps is the point of these tests, so moving a hold or a release
 * changes what is tested.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import type { PickupRoute, PickupSnapshot } from '@/lib/pickup/records';
import { type AppNavigation, AppNavigationContext } from '@/lib/shell/useAppNavigation';
import { holdAnswers } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart, sampleAccount } from '@/testing/render';
import { PickupPage } from './PickupPage';
import { createPickupClient } from './pickupClient';

/**
 * Takes the first match, because a locator that fits several buttons would make the click fail.
 */
const press = (name: string | RegExp) => page.getByRole('button', { name }).first().click();
/**
 * Looks inside the list region alone, so a button with the route's name elsewhere on the page is
 * not taken for its tile.
 */
const tileOf = (route: PickupRoute | undefined) =>
  page.getByRole('region', { name: /^Маршруты ·/ }).getByRole('button', { name: route?.name });
/**
 * The name is put into the pattern as it is and must open the region's label; characters with a
 * meaning in regular expressions would be read as such.
 */
const detailOf = (route: PickupRoute | undefined) => page.getByRole('region', { name: new RegExp(`^${route?.name}`) });
/** A poll, without waiting for its time. */
const poll = () => window.dispatchEvent(new Event('online'));

/** What another dispatcher does and sees. */
const call = createPickupClient(sampleAccount('staff'));
/**
 * Asks the backend and not the page, so a test gets the ids and versions that its next change has
 * to name.
 */
const today = async () =>
  (await call({ action: 'snapshot', city: 'moscow', date: pickupCityToday('moscow') })) as unknown as PickupSnapshot;

afterEach(() => {
  // Without this the next test would start with a faked clock or with a `fetch` that is still
  // mocked.
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Opens the dispatcher's route list on a wide screen and returns the day's routes from a request
 * of its own, for use with `tileOf` and `detailOf`.
 */
async function openRoutes(): Promise<PickupSnapshot['routes']> {
  await page.viewport(1280, 900);
  await renderPart(
    <AppNavigationContext value={{} as AppNavigation}>
      <PickupPage account={sampleAccount('staff')} mode="dispatch" onBack={() => {}} />
    </AppNavigationContext>,
    { as: 'staff' },
  );
  await press('Маршруты');
  return (await today()).routes;
}

const openDriver = (name: 'driver' | 'hiredDriver') =>
  renderPart(<PickupPage account={sampleAccount(name)} mode="driver" onBack={() => {}} hideBackNav />, { as: name });

test('a route chosen while another one is being deleted stays chosen', async () => {
  const [, second, third] = await openRoutes();
  await tileOf(second).click();
  await detailOf(second).getByRole('button', { name: 'Удалить маршрут' }).click();
  // Held only now, when the page has loaded and the question is open, so it is the deletion that
  // waits while the third route is chosen.
  const answerNow = holdAnswers('/api/pickup');
  await press('Да, удалить');
  await tileOf(third).click();
  answerNow();
  // The tile's disappearance shows that the deletion has come through; checking the third route's
  // details before that would prove nothing.
  await expect.element(tileOf(second)).not.toBeInTheDocument();
  await expect.element(page.getByText('Маршрут удалён')).toBeVisible();
  await expect.element(detailOf(third)).toBeVisible();
});

// After "Отмена" nothing was sent, so the form opens at once. After "Сохранить" it shows
// "Загрузка…" until the request for the day has ended.
test.each([
  { pressed: 'Отмена', next: 'Изменить маршрут' },
  { pressed: 'Сохранить', next: 'Загрузка…' },
])('only a form that was sent lets the next one wait for the day: "$pressed"', async ({ pressed, next }) => {
  await openRoutes();
  await press('Параметры');
  const online = window.fetch;
  const day = later<never>();
  // Holds back the snapshots and passes the rest, such as the saving itself, to the real `fetch`,
  // which was taken before the spy was set. Requests need a JSON body here, as `JSON.parse` throws
  // on the text "undefined".
  vi.spyOn(window, 'fetch').mockImplementation((input, init) =>
    JSON.parse(String(init?.body)).action === 'snapshot' ? day.answer : online(input, init),
  );
  await press(pressed);
  await press('Параметры');
  await expect.element(page.getByRole('dialog', { name: next })).toBeVisible();
  // The day fails to load with the error that `fetch` gives when the network is down. Even then
  // the waiting must end and the form must open.
  day.arrive(Promise.reject(new TypeError('Failed to fetch')) as never);
  await expect.element(page.getByRole('dialog', { name: 'Изменить маршрут' })).toBeVisible();
});

test("a dispatcher's page that was open overnight leads to the new day", async () => {
  // Timeouts stay real, so whatever waits on them still goes on; only the date and the intervals
  // stand still until the test moves them.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: Date.now() });
  await openRoutes();
  const back = page.getByRole('button', { name: 'Вернуться к сегодняшнему дню' });
  await expect.element(back).not.toBeInTheDocument();
  // Setting the time fires no timers. The 30 seconds after it make the page's intervals run and
  // notice the new date.
  vi.setSystemTime(Date.now() + 24 * 60 * 60_000);
  vi.advanceTimersByTime(30_000);
  await back.click();
  // Read after the clock has moved, so it is the new day, turned from a form like 2027-03-06 into
  // 06.03.2027.
  const today = pickupCityToday('moscow').split('-').reverse().join('.');
  await expect.element(page.getByRole('button', { name: `Дата: ${today}` })).toBeVisible();
  await expect.element(back).not.toBeInTheDocument();
});

test('an answer that was on its way does not take away why a change has failed', async () => {
  const [, second] = await openRoutes();
  await tileOf(second).click();
  await detailOf(second).getByRole('button', { name: 'Удалить маршрут' }).click();
  // The other dispatcher deletes the route first, so the page's own deletion, already waiting for
  // its "Да, удалить", is bound to be refused.
  await call({ action: 'delete_route', id: second?.id, version: second?.version });
  const answerNow = holdAnswers('/api/pickup');
  poll();
  // The poll stays held, but the deletion after it must be answered straight away: its refusal is
  // expected before `answerNow` is called.
  holdAnswers('/api/nothing');
  await press('Да, удалить');
  const refusal = page.getByRole('alert').getByText(/^Маршрут не найден/);
  await expect.element(refusal).toBeVisible();
  answerNow();
  // Once the tile is gone the late poll has been taken in, and the refusal is checked a second
  // time to see that it was not cleared along with it.
  await expect.element(tileOf(second)).not.toBeInTheDocument();
  await expect.element(refusal).toBeVisible();
});

// The page starts with Moscow while the first answer is held. When the answer brings Kaliningrad,
// the city may change but the day picked meanwhile may not.
test('a day that a driver has picked stays when the own city becomes known', async () => {
  const answerNow = holdAnswers('/api/pickup');
  await openDriver('hiredDriver');
  await page.getByText('Сменить день / город').click();
  await press(/^Дата/);
  // A date field is filled in year-month-day order, although the page shows the same day as
  // 04.03.2030.
  await userEvent.fill(page.getByLabelText('Дата', { exact: true }).last(), '2030-03-04');
  await expect.element(page.getByText(/Москва · 04\.03\.2030/)).toBeVisible();
  answerNow();
  await expect.element(page.getByText(/Калининград · 04\.03\.2030/)).toBeVisible();
});

test('a route that is published later does not take the place of the one on the screen', async () => {
  // Fetched before the spy is set, or this request would get the mocked answer too.
  const { routes } = await today();
  const evening = routes.find(({ name }) => name === 'Вечерний рейс');
  const early = { ...evening, id: 'early', name: 'Ранний рейс' };
  // The answers in their order: `days[0]` is given until `shift` drops it. The new route stands in
  // front, so a page that simply took the first one would switch to it.
  const days = [[evening], [early, evening]];
  // Builds a new response for each call, since the body of a response can be read only once.
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ jobs: [], routes: days[0] }));
  await openDriver('driver');
  await page.getByRole('navigation').getByRole('button', { name: 'Маршрут' }).click();
  await expect.element(detailOf(evening)).toBeVisible();
  days.shift();
  poll();
  await expect.element(page.getByRole('heading', { name: 'Маршруты · 2' })).toBeVisible();
  await expect.element(detailOf(evening)).toBeVisible();
});

test('what a driver enters at a stop outlives a change of the route', async () => {
  const { routes, jobs } = await today();
  const [route] = routes;
  const driver = createPickupClient(sampleAccount('driver'));
  const stop = jobs.find(({ route_id, status }) => route_id === route?.id && status === 'pending');
  // Arriving beforehand puts the driver at this stop, so continuing the trip leads straight to its
  // form.
  await driver({ action: 'arrive', id: stop?.id, version: stop?.version });
  await page.viewport(360, 480);
  await openDriver('driver');
  await press('Продолжить рейс');
  await press(/^Забрано по плану/);
  await press('Далее — фото груза');
  const canvas = new OffscreenCanvas(4, 3);
  canvas.getContext('2d');
  const photo = new File([await canvas.convertToBlob()], 'Груз.png', { type: 'image/png' });
  const prepared = later();
  const { decode } = HTMLImageElement.prototype;
  // Holds the photo in preparation until `prepared.arrive()`, then runs the real decoding. It is a
  // `function` and not an arrow because `this` has to be the image.
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockImplementation(async function (this: HTMLImageElement) {
    await prepared.answer;
    await decode.call(this);
  });
  await page.getByLabelText('Добавить фото').upload(photo);
  await expect.element(page.getByText('Подготовка фото…')).toBeVisible();
  // Read anew, as the arrival has changed the stop and the version from the start of the test may
  // no longer fit.
  const seen = (await today()).jobs.find(({ id }) => id === stop?.id);
  await call({ action: 'set_job_status', id: seen?.id, version: seen?.version, status: 'arrived', note: 'Ворота 2' });
  poll();
  const confirm = page.getByRole('button', { name: 'Ознакомился с маршрутом' });
  await expect.element(confirm).toBeVisible();
  // The photo becomes ready while the notice of the changed route is up, so its result has to
  // reach the form behind that notice.
  prepared.arrive();
  await confirm.click();
  await expect.element(page.getByAltText('Фото 1')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Проверил изменения — продолжить' })).toBeInViewport();
});

test('order numbers typed for the warehouse outlive a change of the route', async () => {
  const { routes, jobs } = await today();
  const [route] = routes;
  const driver = createPickupClient(sampleAccount('driver'));
  const stops = jobs.filter(({ route_id, status }) => route_id === route?.id && status === 'pending');
  // Marks all the waiting stops as problems, which leaves the warehouse as the next step. Arriving
  // raises the version by one, so a stop at version 1 is reported as a problem with version 2; the
  // two calls must follow each other.
  for (const { id, version } of stops) {
    await driver({ action: 'arrive', id, version });
    await driver({ action: 'problem', id, version: version + 1, note: 'Закрыто' });
  }
  await openDriver('driver');
  await press('Продолжить рейс');
  const number = page.getByLabelText('Заявка · номер *');
  await number.fill('000123');
  const problem = (await today()).jobs.find(({ id }) => id === stops[0]?.id);
  await call({ action: 'resolve', id: problem?.id, version: problem?.version, note: 'Заберём завтра' });
  poll();
  await press('Ознакомился с маршрутом');
  // The locator searches again here, so this is the field as it stands after the notice has been
  // confirmed.
  await expect.element(number).toHaveValue('000123');
});
