/*
 * Plays pickup work from several sides at once: the browser page acts as one person, while direct
 * posts to /api/pickup act as colleagues who plan, edit or bill the same pickup. Those posts leave
 * outside the page, so a test can cut the page off from the server and still change or read the
 * server's state. Routes carry a timestamp in their names, which keeps one run's rows apart from
 * another's. Most edits send the version last read, so the tests read a new snapshot before they
 * write.
 */
import { SAMPLE_LOGINS, type SampleLoginName } from '@backend/sample/logins';
import { type Browser, devices, expect, type Page, test } from '@playwright/test';
import type { CityKey } from '@/lib/calculator/transportModes';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import type { PickupSnapshot } from '@/lib/pickup/records';
import { signIn, signOut, signOutButton } from './helpers';

/**
 * Without the exact match a name also matches as part of a longer one: "Маршрут" would find
 * "Маршруты" too, and "Опубликовать" would find "Опубликовать водителю", and a click on two
 * matches fails.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const refresh = (page: Page) => button(page, 'Обновить').click();
const card = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text });
const keptMarks = (page: Page) => page.getByRole('region', { name: 'Сохранённые отметки', exact: true });
const planRow = (page: Page, number: string) => page.getByRole('listitem').filter({ hasText: number });

/**
 * Built in memory, so the upload step depends on no file on disk.
 */
const PHOTO = {
  name: 'груз.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
};

/** One command of somebody who works elsewhere at the same time. */
async function command<Answer = unknown>(page: Page, as: SampleLoginName, body: object): Promise<Answer> {
  const { login, password } = SAMPLE_LOGINS[as];
  // The credentials travel in the body, so the sender need not be the person signed in on the
  // page. They are spread last and win over fields of the same name in the body.
  const answer = await page.request.post('/api/pickup', { data: { ...body, login, password } });
  // A refused command stops the test here, with the server's own answer as the failure message.
  expect(answer.ok(), await answer.text()).toBe(true);
  return answer.json();
}

/**
 * Asks the server again on each call, so it also serves to pick up versions that an earlier
 * command has changed. The date is today's in the given city, not on the machine that runs the
 * tests.
 */
const today = (page: Page, city: CityKey) =>
  command<PickupSnapshot>(page, 'dispatcher', { action: 'snapshot', city, date: pickupCityToday(city) });

/** Ids are figures, and the last one made is the highest. */
const newest = <Row extends { id: string }>(rows: readonly Row[]): Row =>
  rows.reduce((one, other) => (Number(other.id) > Number(one.id) ? other : one));

/**
 * Finds the driver by login, since that is what the sample accounts and the resources share. Gives
 * an empty string when no driver has this login.
 */
function driverId(resources: PickupSnapshot['resources'], driver: SampleLoginName): string {
  const { login } = SAMPLE_LOGINS[driver];
  return resources.find((one) => one.kind === 'driver' && one.data.login === login)?.id ?? '';
}

/** A published route of today with one stop of its own. */
async function planRoute(page: Page, driver: SampleLoginName, city: CityKey, name: string) {
  const date = pickupCityToday(city);
  const { resources, jobs } = await today(page, city);
  const driver_id = driverId(resources, driver);
  // The first active vehicle will do. If there is none the value is undefined and the field drops
  // out of the JSON that is sent.
  const vehicle_id = resources.find(({ kind, active }) => kind === 'vehicle' && active)?.id;
  const route = { city, date, name, driver_id, vehicle_id, start_time: '09:00', start_mode: 'depot' };
  const { id: route_id } = await command<{ id: string }>(page, 'dispatcher', { action: 'save_route', ...route });
  const senderName = `Склад «${name}»`;
  // A pending job serves as a template, so that the new one has its remaining fields filled; the
  // spread copes with there being none.
  const waiting = jobs.find(({ status }) => status === 'pending');
  const data = { ...waiting?.data, senderName, windowFrom: '10:00', windowTo: '17:00' };
  // No id is sent, unlike in the later save_job that changes an existing pickup. The answer is not
  // used, so the new job is found again below by its sender name, which is unique because the
  // route name is.
  await command(page, 'dispatcher', { action: 'save_job', city, date, data });
  const job = (await today(page, city)).jobs.find((one) => one.data.senderName === senderName);
  if (!job) throw new Error(`${senderName} has no job`);
  await command(page, 'dispatcher', { action: 'assign', id: job.id, version: job.version, route_id });
  // Read again after the assignment, so that publishing carries the version the route has by then
  // and not an older one.
  const version = (await today(page, city)).routes.find(({ id }) => id === route_id)?.version;
  await command(page, 'dispatcher', { action: 'publish', id: route_id, version });
  return { jobId: job.id, address: job.data.address };
}

/** Opens the route of the day as its driver. */
async function openRoute(page: Page, driver: SampleLoginName, name: string): Promise<void> {
  await signIn(page, driver);
  // The name has to single out one card with one button in it, since a click on several matches
  // fails.
  await card(page, name).getByRole('button').click();
  await expect(page.getByRole('heading', { name: 'Мой маршрут' })).toBeVisible();
}

/**
 * Walks the three steps of a collection: cargo as planned, photo, confirmation. The stop must
 * already be marked as arrived. It does not wait for a result after the last click, because the
 * outcome differs with and without a connection; the caller checks it.
 */
async function takeCargo(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^Забрано по плану/ }).click();
  await button(page, 'Далее — фото груза').click();
  await page.getByLabel('Добавить фото').setInputFiles(PHOTO);
  // Waits for the preview, so that the next step is not taken before the photo has been read.
  await expect(page.getByAltText('Фото 1')).toBeVisible();
  await button(page, 'Далее — подтверждение').click();
  await button(page, 'Подтвердить: груз забран').click();
}

/**
 * A context of its own gives the driver separate cookies and storage, so the dispatcher stays
 * signed in on the other page.
 */
const onPhone = async (browser: Browser) =>
  (await browser.newContext({ ...devices['Pixel 7'], locale: 'ru-RU', timezoneId: 'Europe/Moscow' })).newPage();

test('a pickup goes from the plan through its driver’s hands into an invoice', async ({ page, browser }) => {
  await signIn(page, 'dispatcher');
  const { jobs, resources } = await today(page, 'moscow');
  // The customer, the sender and the order number of this job are reused below, so it must have
  // both an order number and a linked transport for the searches and the order check to find
  // something.
  const known = jobs.find(({ data, linked_transport_number }) => data.zayavkaNumber && linked_transport_number);
  if (!known) throw new Error('No job of today belongs to an order');
  const { customerInn, senderInn, zayavkaNumber } = known.data;

  await button(page, 'Забор').click();
  const form = page.getByRole('dialog', { name: 'Новый забор' });
  for (const [label, inn] of [
    ['Поиск: Заказчик', customerInn],
    ['Поиск: Отправитель', senderInn],
  ] as const) {
    await form.getByRole('searchbox', { name: label }).fill(inn);
    await form.getByRole('searchbox', { name: label }).press('Enter');
    await form.getByRole('list', { name: label }).getByRole('button').first().click();
  }
  await form.getByText(/^Ранее использованные адреса отправителя · /).click();
  await button(page, 'Подставить адрес и контакты').first().click();
  // The earlier window may end before the route sets out.
  await form.getByLabel('Забрать с').fill('10:00');
  await form.getByLabel('Забрать до').fill('18:00');
  await form.getByText('Стоимость и документы').click();
  await form.getByRole('switch', { name: 'Выставлять счёт заказчику' }).click();
  await form.getByRole('button', { name: 'Сохранить' }).click();
  await expect(form).toBeHidden();
  // Read only after the form has closed, which marks the end of saving. The ids are compared as
  // numbers: as text "9" would rank above "10".
  const { job_number: number } = newest((await today(page, 'moscow')).jobs);

  const routeName = `Рейс ${Date.now()}`;
  await button(page, 'Маршрут').click();
  const routeForm = page.getByRole('dialog', { name: 'Новый маршрут' });
  await routeForm.getByLabel('Название маршрута').fill(routeName);
  // Selects by option value, which is the driver's id from the snapshot taken at the start.
  await routeForm.getByLabel('Водитель').selectOption(driverId(resources, 'driver'));
  // Options count from zero, so this takes the second one.
  await routeForm.getByLabel('Автомобиль').selectOption({ index: 1 });
  await routeForm.getByRole('button', { name: 'Сохранить' }).click();
  await button(page, 'Маршруты').click();
  await page.getByRole('button', { name: routeName }).first().click();
  await card(page, number)
    .getByRole('button', { name: `В «${routeName}»` })
    .click();
  await button(page, 'Опубликовать').click();
  await button(page, 'Опубликовать водителю').click();
  await expect(page.getByText('Маршрут опубликован водителю')).toBeVisible();
  await button(page, 'План дня').click();

  const phone = await onPhone(browser);
  await openRoute(phone, 'driver', routeName);
  await button(phone, 'Маршрут проверен — начать').click();
  await button(phone, 'Прибыл на точку').click();
  await expect(phone.getByRole('button', { name: /^Забрано по плану/ })).toBeVisible();
  // The dispatcher's page is refreshed by hand before each check of the driver's progress.
  await refresh(page);
  await expect(planRow(page, number)).toContainText('На точке');

  await takeCargo(phone);
  await phone.getByLabel('Заявка · номер').fill(zayavkaNumber);
  await button(phone, 'Проверить заявку').click();
  await refresh(page);
  // Checked before the handover is confirmed, while the cargo is collected but not yet at the
  // warehouse.
  await expect(planRow(page, number)).toContainText('Груз забран');
  await button(phone, 'Сохранить заявки и подтвердить сдачу').click();
  await expect(phone.getByText('Маршрут завершён')).toBeVisible();
  await refresh(page);
  await expect(planRow(page, number)).toContainText('Сдан на склад');

  await page.getByRole('button', { name: /^Выставление счетов/ }).click();
  const bill = page.getByRole('rowgroup').filter({ hasText: number });
  await bill.getByRole('button', { name: 'Выставить счёт' }).click();
  // The invoice number is not known beforehand, so the pattern accepts any that is not empty.
  await expect(page.getByText(new RegExp(`Забор ${number}: счёт № .+ создан в 1С`))).toBeVisible();
});

test('a stop worked without a connection is sent later, over a reload and a change by the dispatcher', async ({
  page,
}) => {
  // Without a listener Playwright dismisses native dialogs, which would answer no to every
  // question the page asks.
  page.on('dialog', (question) => void question.accept());
  const name = `Без связи ${Date.now()}`;
  const { jobId, address } = await planRoute(page, 'hiredDriver', 'kaliningrad', name);
  await openRoute(page, 'hiredDriver', name);
  await button(page, 'Маршрут проверен — начать').click();
  // Starting the route has to be through before the connection is cut; otherwise it would wait as
  // a third mark and the counts below would be off.
  await expect(button(page, 'Прибыл на точку')).toBeVisible();

  // Aborts the page's own calls only. The document still loads, so the reload works, and commands
  // sent through page.request still reach the server.
  await page.route('**/api/pickup', (request) => request.abort());
  await button(page, 'Прибыл на точку').click();
  await takeCargo(page);
  // The two marks are the arrival and the collection.
  await expect(keptMarks(page)).toContainText('Ожидают отправки: 2');
  await page.reload();
  await expect(keptMarks(page)).toContainText('Ожидают отправки: 2');
  await expect(page.getByText('Сохранённая копия маршрута.')).toBeVisible();

  const { jobs } = await today(page, 'kaliningrad');
  const job = jobs.find(({ id }) => id === jobId);
  // Builds on the job as the server has it, which is still without the driver's marks, and changes
  // only the address. The kept marks now refer to an older version of the pickup.
  const data = { ...job?.data, address: `${address}, ворота 2` };
  const { city, date, version } = job ?? {};
  await command(page, 'dispatcher', { action: 'save_job', id: jobId, version, city, date, data });
  await page.unroute('**/api/pickup');

  const send = keptMarks(page).getByRole('button', { name: 'Отправить отметки' });
  const confirmVersion = keptMarks(page).getByRole('button', { name: 'Подтвердить новую версию для отправки' });
  await send.click();
  // The first attempt delivers neither mark: both are held back until the driver has seen the new
  // address.
  await expect(page.getByText('Требуют проверки: 2.')).toBeVisible();
  await expect(keptMarks(page)).toContainText('ворота 2');
  await confirmVersion.click();
  await send.click();
  // Each round of confirming and sending clears one mark, so the count goes from 2 to 1 and then
  // to none, and the confirmation is needed twice.
  await expect(keptMarks(page)).toContainText('Ожидают отправки: 1');
  await confirmVersion.click();
  await send.click();
  await expect(page.getByText('Все отметки отправлены')).toBeVisible();
  await expect(keptMarks(page)).toBeHidden();
  // Asks the server instead of the page, to show that the photo taken offline arrived along with
  // the status.
  expect((await today(page, 'kaliningrad')).jobs.find(({ id }) => id === jobId)).toMatchObject({
    status: 'picked_up',
    photo_count: 1,
  });
});

test('of two people who change one pickup, the slower one keeps the input and decides', async ({ page, context }) => {
  const name = `Вдвоём ${Date.now()}`;
  const { jobId } = await planRoute(page, 'hiredDriver', 'kaliningrad', name);
  await signIn(page, 'dispatcher');
  // The pickup lies in Kaliningrad while the dispatcher's view opens on Moscow.
  await button(page, 'Город: Москва').click();
  await page.getByRole('menu', { name: 'Город' }).getByText('Калининград').click();
  await page.getByRole('button', { name: new RegExp(`^Открыть забор: Склад «${name}»`) }).click();
  const drawer = page.getByRole('dialog');
  await drawer
    .getByText(/^Расчёты с заказчиком/)
    .first()
    .click();
  // Nothing gets through, so that the other one is faster.
  await context.setOffline(true);
  await drawer.getByLabel('Оплата').fill('Наличными водителю');
  // The offer to repeat shows that a save was tried and failed, so the drawer now holds input that
  // the server lacks.
  await expect(drawer.getByText('Повторить сохранение')).toBeVisible();

  const job = (await today(page, 'kaliningrad')).jobs.find(({ id }) => id === jobId);
  const data = { ...job?.data, payment: 'По счёту' };
  // Gets through although the context is offline, because page.request does not use the browser's
  // network. The drawer is left with an outdated version.
  await command(page, 'staff', { action: 'set_job_billing', id: jobId, version: job?.version, data });
  await context.setOffline(false);
  // Shows the colleague's value next to the field, which still holds the dispatcher's own, so that
  // the two can be compared before deciding.
  await expect(drawer.getByText('Данные забора изменились. Ваш ввод сохранён.')).toContainText('Оплата: По счёту');
  await expect(drawer.getByLabel('Оплата')).toHaveValue('Наличными водителю');
  // Keeping the input only settles the conflict; saving it takes a second click.
  await drawer.getByRole('button', { name: 'Оставить мой ввод' }).click();
  await drawer.getByRole('button', { name: 'Повторить сохранение' }).click();
  await expect(drawer.getByText('Сохранено')).toBeVisible();
  expect((await today(page, 'kaliningrad')).jobs.find(({ id }) => id === jobId)?.data.payment).toBe(
    'Наличными водителю',
  );
});

test('signing out asks before marks are lost that only the device has', async ({ page }) => {
  const name = `Выход ${Date.now()}`;
  await planRoute(page, 'hiredDriver', 'kaliningrad', name);
  await openRoute(page, 'hiredDriver', name);
  await page.route('**/api/pickup', (request) => request.abort());
  // With the calls aborted this mark stays on the device, which gives signing out something to
  // lose.
  await button(page, 'Маршрут проверен — начать').click();
  await expect(keptMarks(page)).toContainText('Приступил к выполнению');

  const questions: string[] = [];
  // The listener must be in place before the click that raises the question. Dismissing it is the
  // answer no, after which the marks must still be there.
  page.once('dialog', (question) => {
    questions.push(question.message());
    void question.dismiss();
  });
  await signOutButton(page).click();
  // Polled because the question arrives as an event some time after the click; until then the list
  // is empty.
  await expect.poll(() => questions).toEqual([expect.stringContaining('неотправленные отметки')]);
  await expect(keptMarks(page)).toBeVisible();

  page.once('dialog', (question) => void question.accept());
  await signOut(page);
  await page.unroute('**/api/pickup');
  await openRoute(page, 'hiredDriver', name);
  // The start is offered again because the server never heard of the first one, and the mark went
  // with the sign-out.
  await expect(button(page, 'Маршрут проверен — начать')).toBeVisible();
  await expect(keptMarks(page)).toBeHidden();
});
