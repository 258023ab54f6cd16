/*
 * Renders the cargo page in a real browser with a sample login, acts on it by clicks, scrolling
 * and refresh events, and checks what is then on the screen. What the server does is switched in
 * the middle of a test through useBackend, or by wrapping window.fetch where an answer has to be
 * held back, altered or counted. Period and table mode are put into localStorage before the page
 * opens, so that it starts from them. The hook at the end takes spies and the faked clock away
 * between tests.
 */
import type { SampleLoginName } from '@backend/sample/logins';
import { SPECIAL_CARGO } from '@backend/sample/specialShipments';
import { truck } from '@backend/sample/vehicles';
import { useState } from 'react';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { normalizeVehicleNumber } from '@/lib/cargo/vehicleName';
import { DATE_FILTER_STORAGE_KEY } from '@/lib/dates/dateFilterState';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { PULL_REFRESH_EVENT, SERVICE_REFRESH_EVENT } from '@/lib/filters/events';
import { rowsOf } from '@/lib/wire/record';
import { useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart, sampleAuth } from '@/testing/render';
import { CargoPage, type CargoPageProps } from './CargoPage';
import { CargoDetailsModal } from './details/CargoDetailsModal';

/**
 * For the callbacks that the page requires and a test has no interest in.
 */
const doNothing = () => undefined;

/** The list as the shell shows it: its own part scrolls. */
function Screen({ as, ...props }: Partial<CargoPageProps> & { as: SampleLoginName }) {
  // The fixed height makes main the scroller, so tests can set its scrollTop and expect few cards
  // in its window. The given props are spread last and so replace the defaults above them.
  return (
    <main style={{ height: 700, overflow: 'auto' }}>
      <DateFilterProvider>
        <CargoPage
          auths={[sampleAuth(as)]}
          onOpenClaim={doNothing}
          onOpenInvoice={doNothing}
          onOpenAct={doNothing}
          onCustomerDetected={doNothing}
          contextCargoNumber={null}
          onClearContextCargo={doNothing}
          CargoDetailsModal={CargoDetailsModal}
          {...props}
        />
      </DateFilterProvider>
    </main>
  );
}

/** A number is handed in as the shell does it: until the list has dealt with it. */
function LinkedScreen({ number, searchText }: { number: string; searchText: string }) {
  // Kept as state so that clearing really turns the prop to null. With a mock for
  // onClearContextCargo the number would stay handed in.
  const [handedIn, setHandedIn] = useState<string | null>(number);
  const clear = () => setHandedIn(null);
  return <Screen as="twoCompanies" searchText={searchText} contextCargoNumber={handedIn} onClearContextCargo={clear} />;
}

/**
 * The login is used twice, for the page's auths and for renderPart, and both have to name the same
 * user.
 */
const open = (as: SampleLoginName, props: Partial<CargoPageProps> = {}) =>
  renderPart(<Screen as={as} {...props} />, { as });

/**
 * Locators look the page up anew at each use, so one made before a change also finds what is drawn
 * after it.
 */
const cards = () => page.getByRole('listitem');
const card = (number: string) => cards().filter({ hasText: formatCargoNumber(number) });
/**
 * A filter button is named by its label and its current value, as in "Статус: В пути". Matching
 * just the start up to the colon finds it whatever is chosen.
 */
const filter = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}:`) });
/**
 * Searches the open menu alone, since the same words also stand on cards and buttons. The filter
 * has to be clicked first.
 */
const choice = (name: string) => page.getByRole('menu').getByText(name, { exact: true });

/**
 * Called before the page opens, because the tests expect the stored period to be the one it starts
 * with.
 */
function storePeriod(state: object) {
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify(state));
}

/**
 * A custom range of a hundred years, for tests in which the date of a shipment must not matter.
 */
const WHOLE_SAMPLE = { dateFilter: 'период', customDateFrom: '2000-01-01', customDateTo: '2099-12-31' };

test('a shipment is found by its number and opens its card', async () => {
  // The search has to leave exactly one card: a locator without first() fails on a second match,
  // both in the check and in the click.
  await open('twoCompanies', { searchText: SPECIAL_CARGO.twoRoles });
  await expect.element(cards()).toHaveTextContent('117001');
  await cards().click();
  const dialog = page.getByRole('dialog', { name: 'Перевозка 117001' });
  await expect.element(dialog).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog).not.toBeInTheDocument();
});

test('filters outlive the screen until they are reset', async () => {
  // Two numbers with a space between them find both shipments, so the status filter has one to
  // hide and one to keep.
  const searchText = `${SPECIAL_CARGO.twoRoles} ${SPECIAL_CARGO.consolidated}`;
  const { unmount } = await open('twoCompanies', { searchText });
  await expect.element(card(SPECIAL_CARGO.consolidated)).toBeVisible();
  await filter('Статус').click();
  await choice('В пути').click();
  await expect.element(card(SPECIAL_CARGO.consolidated)).not.toBeInTheDocument();
  await expect.element(card(SPECIAL_CARGO.twoRoles)).toBeVisible();
  await unmount();

  // A new mount without search text. The status can stand here just because it was kept outside
  // the component that was unmounted.
  await open('twoCompanies');
  await expect.element(filter('Статус')).toHaveTextContent('Статус: В пути');
  // A second filter is set so that the reset has to clear more than the one carried over.
  await filter('Отправитель').click();
  await choice('Янтарный берег').click();
  await page.getByRole('button', { name: 'Сбросить все фильтры' }).click();
  await expect.element(filter('Статус')).toHaveTextContent('Статус: Все');
  await expect.element(filter('Отправитель')).toHaveTextContent('Отправитель: Все');
  // The reset ends with the date at "Сегодня", while the other two filters return to "Все".
  await expect.element(filter('Дата')).toHaveTextContent('Дата: Сегодня');
});

test('a failed load can be repeated, an empty period says so', async () => {
  useBackend({ failing: ['/api/perevozki'] });
  const { unmount } = await open('user');
  const retry = page.getByRole('alert').getByRole('button', { name: 'Повторить' });
  await expect.element(retry).toBeVisible();
  // The back end recovers before the click, so a single repeat must bring the cards.
  useBackend({});
  await retry.click();
  await expect.element(cards().first()).toBeVisible();
  await unmount();

  // The sample has no shipments in the year 2000, so the load succeeds with nothing to show.
  storePeriod({ dateFilter: 'месяц', selectedMonthForFilter: { year: 2000, month: 1 } });
  await open('oneCompany');
  await expect.element(page.getByText('Ничего не найдено')).toBeVisible();
  // This button belongs to the shortcuts inside the empty note. Choosing one must replace the
  // stored month.
  await page.getByRole('button', { name: 'За месяц' }).click();
  await expect.element(cards().first()).toBeVisible();
});

test('no figures stand under a period that they do not belong to', async () => {
  storePeriod(WHOLE_SAMPLE);
  await open('user');
  // The element around label and figure is taken once and checked to the end of the test, so the
  // page has to keep this node. Its text is both parts together, hence "Сумма—" below.
  const sum = page.getByText('Сумма', { exact: true }).element().parentElement;
  await expect.element(cards().first()).toBeVisible();
  await expect.element(sum).toHaveTextContent('₽');

  // The failure starts after the first rows are there, so the change of period leaves old cards
  // under a new date.
  useBackend({ failing: ['/api/perevozki'] });
  await filter('Дата').click();
  await choice('Вчера').click();
  const alert = page.getByRole('alert');
  await expect.element(alert).toHaveTextContent('Показаны ранее загруженные данные');
  await expect.element(sum).toHaveTextContent('Сумма—');
  // The wrapper of the list carries the stale mark, and its computed opacity shows that the style
  // really applies. Without such a wrapper the value is null, which fails the comparison too.
  const faded = cards().first().element().closest('[data-stale="true"]');
  expect(faded && Number(getComputedStyle(faded).opacity)).toBeLessThan(0.6);

  useBackend({});
  await alert.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(alert).not.toBeInTheDocument();
  await expect.element(sum).toHaveTextContent('₽');

  // Nor for the moment in which the new rows are added up.
  const figure = sum?.lastChild;
  // The figure for yesterday, which must be the first text to be replaced when the period changes
  // again.
  const yesterday = figure?.textContent;
  const replaced: unknown[] = [];
  // Collects the text that stood before each change, in order. Going from yesterday's sum to a
  // dash and on to the month's sum makes two changes, with yesterday's sum and the dash as old
  // values.
  const watcher = new MutationObserver((changes) => replaced.push(...changes.map(({ oldValue }) => oldValue)));
  if (figure) watcher.observe(figure, { subtree: true, characterDataOldValue: true });
  await filter('Дата').click();
  await choice('Месяц').click();
  // Waits for the second change as well as for the currency sign, since yesterday's sum already
  // has the sign and would end the wait too early.
  await expect.poll(() => replaced.length > 1 && figure?.textContent?.includes('₽')).toBe(true);
  // An exact comparison: a sum shown in between, or a step straight from one sum to the next,
  // would give another list.
  expect(replaced).toEqual([yesterday, '—']);
});

test('nothing is called missing while the search still runs', async () => {
  storePeriod(WHOLE_SAMPLE);
  // Taken before the spy is set. Inside the mock, window.fetch would be the mock itself and call
  // itself without end.
  const answer = window.fetch;
  let release = () => {};
  // The promise runs its function at once, so release is the real resolver before any request can
  // wait for it.
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    // Requests for single shipments wait here, while the list itself loads as usual. The page thus
    // has its rows but not the end of the search.
    if (String(input).includes('/api/getperevozka')) await held;
    return answer(input, init);
  });
  // A text that no shipment contains, so the list is empty while the search is still open.
  await open('oneCompany', { searchText: 'нет такого' });
  await expect.element(page.getByText('Поиск по штрихкоду и номенклатуре…')).toBeVisible();
  await expect.element(page.getByText('Ничего не найдено')).not.toBeInTheDocument();
  // With the answers in, the same empty list may be called empty.
  release();
  await expect.element(page.getByText('Ничего не найдено')).toBeVisible();
});

test('who sees no sums meets none', async () => {
  await open('withoutSums', { showSums: false });
  await expect.element(cards().first()).toBeVisible();
  // The whole text of the page is searched, head and filters included. Waiting for a card first
  // matters, because an empty page would pass as well.
  expect(page.getByRole('main').element().textContent).not.toMatch(/₽|Сумма|Статус счёта|оплачен/);
});

describe('in service mode', () => {
  const staff = { useServiceRequest: true };
  // Looks inside table rows, so that a filter button or a card with the customer's name is not
  // taken for the group.
  const group = (name: string) => page.getByRole('row').getByRole('button', { name });

  test('the table opens one customer at a time and sorts inside', async () => {
    await open('staff', staff);
    await group('Янтарный берег').click();
    const inner = page.getByRole('table', { name: 'Янтарный берег' });
    // One click on the heading must sort upwards, which the heading then tells through aria-sort.
    await inner.getByRole('button', { name: 'Плат. вес' }).click();
    const sorted = inner.getByRole('columnheader', { name: 'Плат. вес' });
    await expect.element(sorted).toHaveAttribute('aria-sort', 'ascending');
    // The row count comes from the attribute, as the rows in the document are just those near the
    // window. More than ten make the table long enough to push the next customer far down.
    const shipments = inner.element().getAttribute('aria-rowcount');
    expect(Number(shipments)).toBeGreaterThan(10);

    // Far above by now, and not drawn there.
    page.getByRole('main').element().scrollTop = 0;
    await group('Балтийская мебель').click();
    // Opening the second customer must close the first.
    await expect.element(inner).not.toBeInTheDocument();
    await expect.element(page.getByRole('table', { name: 'Балтийская мебель' })).toBeVisible();
    await page.getByRole('switch', { name: 'Табличный вид перевозок' }).click();
    await expect.element(cards().first()).toBeVisible();
  });

  test('a failed refresh costs nobody their place, and an open customer can be closed from there', async () => {
    await open('staff', staff);
    await group('Янтарный берег').click();
    const inner = page.getByRole('table', { name: 'Янтарный берег' });
    await expect.element(inner).toBeVisible();
    const main = page.getByRole('main').element();
    // Scrolls the place above the list out of sight, where the failure will be inserted. Without a
    // correction it would push the table down.
    main.scrollTop = 700;
    // Measured against the window and not the content, so it stays the same just when scrolling
    // makes up for what was inserted above.
    const topOf = () => inner.element().getBoundingClientRect().top;
    const top = topOf();
    // Rows that are measured meanwhile make a few pixels, the failure above them more than a hundred.
    const expectStill = () => expect(Math.abs(topOf() - top)).toBeLessThan(20);

    useBackend({ failing: ['/api/perevozki'] });
    // The list is loaded and scrolled already, so this failure meets a reader in the middle of it.
    window.dispatchEvent(new Event(SERVICE_REFRESH_EVENT));
    const retry = page.getByRole('alert').getByRole('button', { name: 'Повторить' });
    // In the document is enough here: the notice stands above the scrolled part and need not be
    // visible.
    await expect.element(retry).toBeInTheDocument();
    expectStill();
    useBackend({});
    // Now the notice goes away again, and the table must not jump up by its height either.
    window.dispatchEvent(new Event(SERVICE_REFRESH_EVENT));
    await expect.element(retry).not.toBeInTheDocument();
    expectStill();

    // Closing removes the rows that were being read. The customer's own row has to be on screen
    // afterwards, and with a ratio of 1 in full.
    await page.getByTitle('Свернуть детали').last().click();
    await expect.element(inner).not.toBeInTheDocument();
    await expect.element(group('Янтарный берег')).toBeInViewport({ ratio: 1 });
  });

  test('shipments that a refresh brings above do not push away the one that is read', async () => {
    // Cards instead of tables, as the next steps measure single cards.
    localStorage.setItem('quarn.cargo.tableMode', 'false');
    storePeriod(WHOLE_SAMPLE);
    await open('staff', staff);
    await expect.element(cards().first()).toBeVisible();
    const main = page.getByRole('main').element();
    main.scrollTop = 1500;
    // The first card that begins more than 300 pixels below the top of the window, clear of the
    // edge where cards come and go.
    const onScreen = () =>
      cards()
        .elements()
        .find((item) => item.getBoundingClientRect().top > 300);
    // Scrolling draws new cards a little later, so the card is waited for before it is measured.
    await expect.poll(onScreen).toBeTruthy();
    // Settled, not fulfilled: a card that scrolls away takes its entrance along.
    await Promise.allSettled(document.getAnimations().map((entrance) => entrance.finished));
    // Holds the element and not a locator, so that the last checks tell whether this very card
    // survived.
    const read = onScreen();
    const top = read?.getBoundingClientRect().top ?? 0;

    const answer = window.fetch;
    vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
      // The true answer is read and sent on with one more row. Its date, 2099-01-01, still lies
      // within the stored period, which ends with that year, and is meant to put the shipment
      // above the others.
      const response = await answer(input, init);
      if (!String(input).includes('/api/perevozki')) return response;
      const rows = rowsOf(await response.json());
      return Response.json([{ ...rows[0], Number: '999001', DatePrih: '2099-01-01' }, ...rows]);
    });
    window.dispatchEvent(new Event(SERVICE_REFRESH_EVENT));
    // The place can stay the same just if the scroll position grows by the height of what came in
    // above it.
    await expect.poll(() => main.scrollTop).toBeGreaterThan(1500);
    // A card drawn anew in the same place would not do: the old element must still be in the
    // document.
    expect(read?.isConnected).toBe(true);
    // With zero digits the two positions may differ by less than half a pixel.
    expect(read?.getBoundingClientRect().top).toBeCloseTo(top, 0);
  });

  test('a vehicle shows all that it carries, received whenever, or says that something is missing', async () => {
    localStorage.setItem('quarn.cargo.tableMode', 'false');
    await open('staff', staff);
    await expect.element(cards().first()).toBeVisible();
    await filter('Транспортное средство').click();
    // The menu shows plates in their normalized form, so the sample's plate goes through the same
    // function.
    const vehicle = choice(normalizeVehicleNumber(truck(7).plate));
    await expect.element(vehicle).toBeVisible();
    // The list and the menu are complete by now, so the failure hits what is loaded for the
    // vehicle alone.
    useBackend({ failing: ['/api/perevozki'] });
    await vehicle.click();
    const alert = page.getByRole('alert');
    await expect.element(alert).toHaveTextContent('Загружены не все перевозки этого транспортного средства');
    // What the period already holds of this vehicle stays visible beside the warning.
    await expect.element(card(SPECIAL_CARGO.sharedTruckLate)).toBeVisible();

    useBackend({});
    await alert.getByRole('button', { name: 'Повторить' }).click();
    // This shipment appears after the repeat, as it comes with the vehicle's own load.
    await expect.element(card(SPECIAL_CARGO.sharedTruckEarly)).toBeVisible();
    // The filter still applies to the larger set: a shipment that is not on this vehicle stays
    // out.
    await expect.element(card(SPECIAL_CARGO.twoRoles)).not.toBeInTheDocument();
  });

  test('of thousands of shipments only those near the window are drawn', async () => {
    localStorage.setItem('quarn.cargo.tableMode', 'false');
    storePeriod(WHOLE_SAMPLE);
    useBackend({ shipments: 3000 });
    await open('staff', staff);
    // Position and total are told by attributes, since counting the elements would give just the
    // drawn ones.
    await expect.element(cards().first()).toHaveAttribute('aria-posinset', '1');
    // A missing attribute becomes an empty string and then 0, which fails the next check.
    const count = cards().first().element().getAttribute('aria-setsize') ?? '';
    expect(Number(count)).toBeGreaterThan(3000);
    const main = page.getByRole('main').element();
    // The browser limits the value to the lowest possible position, so the full height is enough
    // to reach the end.
    main.scrollTop = main.scrollHeight;
    await expect.element(cards().last()).toHaveAttribute('aria-posinset', count);
    // At the end of more than 3000 shipments fewer than 20 cards exist.
    expect(cards().elements().length).toBeLessThan(20);

    // The filter is set from the very end of the list and must lead back to its first card.
    await filter('Статус').click();
    await choice('Доставлено').click();
    await expect.element(cards().first()).toHaveAttribute('aria-posinset', '1');
  });
});

test.each([
  ['staff in service mode', true, ['/api/service-refresh', '/api/perevozki']],
  ['anybody else', false, ['/api/perevozki']],
])('a refresh by %s', async (_who, useServiceRequest, expected) => {
  localStorage.setItem('quarn.cargo.tableMode', 'false');
  // With the customer role alone, a refresh is expected to ask for one list.
  await open('staff', { useServiceRequest, roleSender: false, roleReceiver: false });
  await expect.element(cards().first()).toBeVisible();
  // Set after the first load, whose requests are therefore not counted. The spy passes every call
  // on to the back end.
  const send = vi.spyOn(window, 'fetch');
  const lists = () => send.mock.calls.map(([path]) => String(path)).filter((path) => /refresh|perevozki/.test(path));
  window.dispatchEvent(new Event(PULL_REFRESH_EVENT));
  // The order counts: in service mode the server is refreshed before the list is read, otherwise
  // the rows would be those from before.
  await expect.poll(lists).toEqual(expected);
});

/** Answers for the lists of whole years, in which a shipment is looked for that the period lacks. */
function answerYearsWith(answerYear: (ask: () => Promise<Response>) => Promise<Response>) {
  const answer = window.fetch;
  // Returned to the caller, who can exchange the answer in the middle of a test or see how the
  // requests ended.
  const year = vi.fn(answerYear);
  vi.spyOn(window, 'fetch').mockImplementation((input, init) => {
    const ask = () => answer(input, init);
    // Tells a whole year by the text of the request body, as in a range from 2026-01-01 to
    // 2026-12-31. Start and end must stand side by side there. WHOLE_SAMPLE would match too, so
    // tests with this helper use a shorter period.
    return /-01-01","dateTo":"\d{4}-12-31/.test(String(init?.body)) ? year(ask) : ask();
  });
  return year;
}

// Here the number comes from outside through contextCargoNumber, and mostly belongs to a shipment
// that the chosen period lacks.
describe('a number handed in', () => {
  test.each([
    ['of this year', new Date(2026, 4, 20)],
    ['of the year that has just ended', new Date(2026, 0, 3)],
  ])('opens its card, also outside the period: one %s', async (_of, now) => {
    // Just the date is faked, so timers and the waiting of the checks go on. Months count from 0:
    // the two cases are 20 May and 3 January 2026, and in January the shipment lies in the year
    // before.
    vi.useFakeTimers({ toFake: ['Date'], now });
    useBackend({ now });
    storePeriod({ dateFilter: 'сегодня' });
    const onClearContextCargo = vi.fn();
    await open('twoCompanies', { contextCargoNumber: '117003', onClearContextCargo });
    const opened = page.getByRole('dialog', { name: 'Перевозка 117003' });
    await expect.element(opened).toBeVisible();
    // The mock does not take the number away, so the page must also bear it staying handed in.
    expect(onClearContextCargo).toHaveBeenCalled();
    // The period is what it was, and the card stays.
    await expect.element(filter('Дата')).toHaveTextContent('Сегодня');
    await expect.element(opened).toBeVisible();
  });

  test('is given up for a card that somebody opens while the year is still loading', async () => {
    const now = new Date(2026, 4, 20);
    vi.useFakeTimers({ toFake: ['Date'], now });
    useBackend({ now });
    // Holds the lists of the year until arrive is called, which leaves time to open another card.
    const year = later();
    const answers = answerYearsWith(async (ask) => {
      await year.answer;
      return ask();
    });
    await renderPart(<LinkedScreen number={SPECIAL_CARGO.late} searchText={SPECIAL_CARGO.twoRoles} />, {
      as: 'twoCompanies',
    });
    await expect.element(page.getByText('Ищем перевозку…')).toBeVisible();
    // The user's own choice comes while the number is still being looked for, and must win.
    await card(SPECIAL_CARGO.twoRoles).click();
    const opened = page.getByRole('dialog', { name: 'Перевозка 117001' });
    await expect.element(opened).toBeVisible();
    year.arrive();
    // Waits until the three requests, made with all three roles on, have been answered. Checked
    // earlier, the dialog would still be right merely because nothing had arrived.
    await expect.poll(() => answers.mock.settledResults.map(({ type }) => type)).toEqual(Array(3).fill('fulfilled'));
    await expect.element(opened).toBeVisible();
  });

  test('is looked for beside the list: who leaves meanwhile finds the period as it was', async () => {
    storePeriod({ dateFilter: 'вчера' });
    // These answers do not come at all, so the page is left for certain while it is searching.
    const year = answerYearsWith(() => new Promise(() => {}));
    const { unmount } = await open('twoCompanies', { contextCargoNumber: '117003' });
    // Ensures that the search has begun. Otherwise the test could leave before there was anything
    // to disturb.
    await expect.poll(() => year).toHaveBeenCalled();
    await expect.element(filter('Дата')).toHaveTextContent('Вчера');
    await unmount();
    // Opened without a number, the page shows the period that was kept, which a search by way of
    // the filter would have changed.
    await open('twoCompanies');
    await expect.element(filter('Дата')).toHaveTextContent('Вчера');
  });

  test('says that it could not be looked for, and looks again', async () => {
    storePeriod({ dateFilter: 'сегодня' });
    // The server's own message is expected in the notice, after the sentence that names the
    // shipment.
    const year = answerYearsWith(async () => Response.json({ error: 'База занята' }, { status: 500 }));
    await open('twoCompanies', { contextCargoNumber: '117003' });
    const failure = page.getByRole('alert');
    await expect.element(failure).toHaveTextContent('Перевозка 117003 не открыта. База занята');
    // From here on the same requests go through to the back end, so the repeat finds the shipment.
    year.mockImplementation((ask) => ask());
    await failure.getByRole('button', { name: 'Повторить' }).click();
    await expect.element(page.getByRole('dialog', { name: 'Перевозка 117003' })).toBeVisible();
  });

  test('is found outside the period also the second time', async () => {
    const now = new Date(2026, 4, 20);
    vi.useFakeTimers({ toFake: ['Date'], now });
    useBackend({ now });
    storePeriod({ dateFilter: 'сегодня' });
    const opened = page.getByRole('dialog', { name: 'Перевозка 117003' });
    // Both renders give the same component, so rerender changes the prop of a mounted page and
    // what it remembers from the first search stays.
    const screen = (number: string | null) => <Screen as="twoCompanies" contextCargoNumber={number} />;
    const { rerender } = await renderPart(screen('117003'), { as: 'twoCompanies' });
    await expect.element(opened).toBeVisible();
    // Taking the number away in between makes the second one a new request, though it is the same
    // number.
    await rerender(screen(null));
    await userEvent.keyboard('{Escape}');
    await expect.element(opened).not.toBeInTheDocument();
    // Shows that the list of the period does not hold the shipment, so the second opening needs
    // the search as well.
    await expect.element(card(SPECIAL_CARGO.late)).not.toBeInTheDocument();
    await rerender(screen('117003'));
    await expect.element(opened).toBeVisible();
  });

  test('is looked for again when the list of the year has failed', async () => {
    const now = new Date(2026, 4, 20);
    vi.useFakeTimers({ toFake: ['Date'], now });
    // The period is the very year in which the shipment lies, so the page's own list is the one
    // that fails.
    storePeriod({ dateFilter: 'год', selectedYearForFilter: 2026 });
    useBackend({ now, failing: ['/api/perevozki'] });
    const onClearContextCargo = vi.fn();
    await open('twoCompanies', { contextCargoNumber: '117003', onClearContextCargo });
    const retry = page.getByRole('alert').getByRole('button', { name: 'Повторить' });
    await expect.element(retry).toBeVisible();
    // A failed list proves nothing about the number, which therefore has to stay handed in until
    // the repeat.
    expect(onClearContextCargo).not.toHaveBeenCalled();
    useBackend({ now });
    await retry.click();
    await expect.element(page.getByRole('dialog', { name: 'Перевозка 117003' })).toBeVisible();
  });

  test('is dropped when nobody knows it, and the period is what it was', async () => {
    storePeriod({ dateFilter: 'сегодня' });
    const onClearContextCargo = vi.fn();
    await open('twoCompanies', { contextCargoNumber: '999999', onClearContextCargo });
    // The number is given back although nothing was found. Kept, it would be looked for again and
    // again.
    await expect.poll(() => onClearContextCargo).toHaveBeenCalled();
    await expect.element(filter('Дата')).toHaveTextContent('Сегодня');
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  });
});

// Registered last, yet it holds for every test above. A fetch left wrapped would be taken by the
// next test for the real one.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});
