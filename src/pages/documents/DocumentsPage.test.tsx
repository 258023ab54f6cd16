/*
 * Runs the whole documents page in a browser against a sample backend, signed in under one of the
 * sample logins. A test sets the address and the stored filters, then renders, then acts by mouse,
 * keyboard or window events. It checks what a user can perceive, and also the address, the local
 * storage and the endpoints that were called. The calls are gathered by one spy on `fetch` that
 * all tests share; reading them through `asked` also empties it, so the order of those reads
 * matters.
 */
import type { SampleLoginName } from '@backend/sample/logins';
import { truck } from '@backend/sample/vehicles';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { normalizeVehicleNumber } from '@/lib/cargo/vehicleName';
import { DATE_FILTER_STORAGE_KEY } from '@/lib/dates/dateFilterState';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { PULL_REFRESH_EVENT, SERVICE_REFRESH_EVENT } from '@/lib/filters/events';
import { useBackend } from '@/testing/backend';
import { renderPart, sampleAccount, sampleAuth } from '@/testing/render';
import { DocumentsPage } from './DocumentsPage';
import type { DocumentsPageProps } from './page/useDocumentsPage';

const doNothing = () => undefined;

interface ScreenProps extends Partial<DocumentsPageProps> {
  /**
   * Chooses both the auth and the permissions, so the two cannot disagree unless a test overrides
   * one of them.
   */
  as: SampleLoginName;
}

/** The page as the shell shows it: its own part scrolls, only users have permissions, a switch changes the service mode. */
function Screen({ as, useServiceRequest = false, ...props }: ScreenProps) {
  // The prop gives only the first value. A later rerender with another value leaves the mode
  // alone; the button is what changes it.
  const [serviceMode, setServiceMode] = useState(useServiceRequest);
  return (
    <main style={{ height: 700, overflow: 'auto' }}>
      <button type="button" onClick={() => setServiceMode(!serviceMode)}>
        Служ.
      </button>
      <DateFilterProvider>
        <DocumentsPage
          auth={sampleAuth(as)}
          permissions={sampleAccount(as).permissions}
          useServiceRequest={serviceMode}
          onOpenCargo={doNothing}
          onOpenAisWithMmsi={doNothing}
          {...props}
        />
      </DateFilterProvider>
    </main>
  );
}

/**
 * The login goes in twice: to the screen for its props and to `renderPart` for what it sets up
 * around it.
 */
const open = (as: SampleLoginName, props: Partial<DocumentsPageProps> = {}) =>
  renderPart(<Screen as={as} {...props} />, { as });
const switchServiceMode = () => page.getByRole('button', { name: 'Служ.' }).click();

const tabs = () => page.getByRole('toolbar', { name: 'Раздел документов' });
/**
 * Exact, because the name would otherwise match as a part of longer ones.
 */
const tab = (name: string) => tabs().getByRole('button', { name, exact: true });
const shownTab = () => tabs().getByRole('button', { pressed: true });
const parameter = (name: string) => new URL(window.location.href).searchParams.get(name);
/**
 * Replaces the whole query without loading anything or firing an event, so parameters left by an
 * earlier test are gone. Call it before `open`.
 */
const setAddress = (query: string) => history.replaceState(null, '', `?${query}`);

/**
 * Without an implementation of its own the spy only records; the requests still go through.
 */
const send = vi.spyOn(window, 'fetch');
afterEach(() => void send.mockClear());
/** The endpoints asked since the last look, each once. */
function asked(): string[] {
  // The path drops the query, so the same endpoint asked for two periods counts once.
  const paths = send.mock.calls.map(([input]) => new URL(String(input), window.location.href).pathname);
  // Empties the record: a second call right after the first returns an empty list unless something
  // was fetched in between.
  send.mockClear();
  // Sorted, so that expectations do not depend on which request left first. Expected lists must be
  // in the same order.
  return [...new Set(paths)].filter((path) => path.startsWith('/api/')).sort();
}

/**
 * Stores a period from 2000 to 2099 so that the date filter does not narrow the sample. It has to
 * run before the page is rendered.
 */
function showAllDays(): void {
  const period = { dateFilter: 'период', customDateFrom: '2000-01-01', customDateTo: '2099-12-31' };
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify(period));
}

// Storage and address disagree on purpose: "Тарифы" is stored, "Договоры" is in the address, and
// the address wins. The click then stores "Претензии", which the second half relies on.
test('the tab comes from the address, else from the last visit', async () => {
  localStorage.setItem('quarn.docs.section', 'Тарифы');
  setAddress('tab=docs&section=Договоры');
  const { unmount } = await open('twoCompanies');
  await expect.element(shownTab()).toHaveTextContent('Договоры');
  await tab('Претензии').click();
  // Choosing a tab rewrites `section` and must leave other parameters, here `tab`, as they were.
  expect([parameter('tab'), parameter('section')]).toEqual(['docs', 'Претензии']);
  await unmount();

  // A section that does not exist counts as none, so the stored one is taken.
  setAddress('tab=docs&section=Прочее');
  await open('twoCompanies');
  await expect.element(shownTab()).toHaveTextContent('Претензии');
});

test('a tab without its right is neither drawn nor loaded', async () => {
  setAddress('section=Претензии');
  await open('user');
  await expect.element(shownTab()).toHaveTextContent('ЭДО');
  await expect.element(tab('Претензии')).not.toBeInTheDocument();
  // The fallback is written back to both places, so the refused section does not return on the
  // next visit.
  expect([parameter('section'), localStorage.getItem('quarn.docs.section')]).toEqual(['ЭДО', 'ЭДО']);
  expect(asked()).not.toContain('/api/claims');
});

test('"Отправки" goes with the service mode', async () => {
  setAddress('section=Отправки');
  await open('staff', { useServiceRequest: true });
  await expect.element(shownTab()).toHaveTextContent('Отправки');
  // Leaving the mode while its tab is shown takes that tab away, so the page has to move to
  // another and correct the address.
  await switchServiceMode();
  await expect.element(shownTab()).toHaveTextContent('ЭДО');
  expect(parameter('section')).toBe('ЭДО');
});

test('for the keyboard the tabs are one stop, in which arrows move and Enter chooses', async () => {
  await open('twoCompanies');
  await tab('ЭДО').click();
  await userEvent.keyboard('{ArrowLeft}');
  await expect.element(tab('Тарифы')).toHaveFocus();
  // The focus has moved to "Тарифы" but the choice has not: arrows alone must not load a section.
  await expect.element(shownTab()).toHaveTextContent('ЭДО');
  // From the first tab one step to the right is "Счета"; only Enter makes it the shown one.
  await userEvent.keyboard('{Home}{ArrowRight}{Enter}');
  await expect.element(shownTab()).toHaveTextContent('Счета');
  expect(tabs().element().querySelectorAll('[tabindex="0"]')).toHaveLength(1);
});

// Each row holds the full sorted set of endpoints; one too many fails the comparison just as one
// too few does.
test.each([
  ['Счета', ['/api/invoices', '/api/perevozki']],
  ['УПД', ['/api/acts', '/api/invoices', '/api/perevozki']],
  ['Заявки', ['/api/orders']],
  [
    'Отправки',
    [
      '/api/ferries-list',
      '/api/perevozki',
      '/api/sendings',
      '/api/sendings-eor',
      '/api/sendings-ferry',
      '/api/sendings-plan-date',
    ],
  ],
  ['Тарифы', ['/api/tariffs']],
])('"%s" asks for what it shows, and for nothing else', async (section, paths) => {
  setAddress(`section=${section}`);
  const { unmount } = await open('staff', { useServiceRequest: true });
  // Each poll empties the spy, and the requests may be spread over several polls, so the paths are
  // gathered here.
  const seen = new Set<string>();
  await expect
    .poll(() => {
      for (const path of asked()) seen.add(path);
      return [...seen].sort();
    })
    .toEqual(paths);
  // The next test must not see what this page still asks for.
  await unmount();
});

test('a refresh fetches from the accounting system for staff only, and survives its failure', async () => {
  setAddress('section=Заявки');
  await open('staff');
  // Waits for the first load and clears it from the record, so that what follows counts only the
  // refreshes.
  await expect.poll(asked).toContain('/api/orders');
  window.dispatchEvent(new Event(SERVICE_REFRESH_EVENT));
  window.dispatchEvent(new Event(PULL_REFRESH_EVENT));
  await expect.poll(() => send.mock.calls.length).toBeGreaterThan(0);
  // Outside the service mode both events lead to the list alone, without `/api/service-refresh`.
  expect(asked()).toEqual(['/api/orders']);

  await switchServiceMode();
  await expect.poll(asked).toContain('/api/orders');
  // From here on the accounting endpoint fails. The list must be asked for all the same, hence two
  // calls below.
  useBackend({ failing: ['/api/service-refresh'] });
  window.dispatchEvent(new Event(SERVICE_REFRESH_EVENT));
  await expect.poll(() => send.mock.calls.length).toBe(2);
  expect(asked()).toEqual(['/api/orders', '/api/service-refresh']);
});

test('the form of a new order stays open through other tabs and a reload', async () => {
  setAddress('section=Заявки');
  const { unmount } = await open('twoCompanies');
  await page.getByRole('button', { name: 'Новая заявка' }).click();
  const back = page.getByRole('button', { name: 'Назад к заявкам' });
  await expect.element(back).toBeVisible();
  await tab('Тарифы').click();
  await expect.element(back).not.toBeInTheDocument();
  // The open form is remembered apart from the section: `newOrder` stays 1 while "Тарифы" is
  // shown.
  expect([parameter('newOrder'), parameter('section')]).toEqual(['1', 'Тарифы']);
  await unmount();

  // This address has no `newOrder`, so the form can reopen only from the local storage.
  setAddress('section=Заявки');
  await open('twoCompanies');
  await back.click();
  await expect.element(back).not.toBeInTheDocument();
  // The button "Назад" disappears with the form; the focus goes to the button that opens it again.
  await expect.element(page.getByRole('button', { name: 'Новая заявка' })).toHaveFocus();
  expect([parameter('newOrder'), localStorage.getItem('quarn.docs.orders.newFormOpen')]).toEqual([null, null]);
});

test('the form of a new order and a turned list begin at their top', async () => {
  showAllDays();
  setAddress('section=Заявки');
  await open('twoCompanies');
  const main = page.getByRole('main').element();
  const scrollDown = async () => {
    // The cards must be there first: in a box 700 high, scrolling to 300 needs at least 1000 of
    // content, and less would stop short.
    await expect.element(page.getByRole('article').first()).toBeVisible();
    main.scrollTo(0, 300);
    expect(main.scrollTop).toBe(300);
  };
  // Turning the order keeps the same tab, so the return to the top is not a side effect of a new
  // list being mounted.
  await scrollDown();
  await page.getByRole('button', { name: 'Сортировка' }).click();
  await expect.poll(() => main.scrollTop).toBe(0);
  await scrollDown();
  await page.getByRole('button', { name: 'Новая заявка' }).click();
  await expect.element(page.getByRole('button', { name: 'Назад к заявкам' })).toBeInViewport();
  expect(main.scrollTop).toBe(0);
});

test('the invoice of a UPD opens on its own tab', async () => {
  setAddress('section=УПД');
  await open('twoCompanies');
  await page.getByRole('listitem').first().click();
  await page.getByRole('dialog', { name: /^УПД/ }).getByTitle('Открыть счёт').click();
  // One dialog must be left, and its name must now be that of the invoice.
  await expect.element(page.getByRole('dialog')).toHaveAccessibleName(/^Счёт/);
  await expect.element(shownTab()).toHaveTextContent('Счета');
  // The link that opened it is gone.
  await userEvent.keyboard('{Escape}');
  await expect.element(tab('Счета')).toHaveFocus();
});

test('the first UPD of a week find their invoices, which are older', async () => {
  setAddress('section=УПД');
  await open('twoCompanies');
  const cards = page.getByRole('listitem');
  await expect.element(cards.first()).toBeVisible();
  // Kept to tell when the order has turned: the check for missing states would otherwise look at
  // the newest cards.
  const latest = cards.first().element().textContent;
  await page.getByRole('button', { name: 'Сортировка' }).click();
  await expect.element(cards.first()).not.toHaveTextContent(latest ?? '');
  // Every invoice of the sample has a state in the exchange.
  const unknown = () => cards.elements().filter((card) => /Сч\s*—/.test(card.textContent ?? '')).length;
  await expect.poll(unknown).toBe(0);
});

test('a claim is offered the shipments that other tabs have loaded, never those of another mode', async () => {
  setAddress('section=Счета');
  await open('staff', { useServiceRequest: true });
  // The list of suggestions in the claim form; its presence shows that shipments are known there.
  const offered = page.getByRole('listbox', { name: 'Номера перевозок' });
  const writeClaim = async () => {
    await page.getByRole('button', { name: '+ Создать претензию' }).click();
    await page.getByLabelText('Номер перевозки').click();
  };
  // The totals are waited for before leaving, so that this tab has had time to load.
  await expect.element(page.getByText('Итого', { exact: true })).toBeVisible();
  await tab('Претензии').click();
  await writeClaim();
  await expect.element(offered).toBeVisible();

  await page.getByRole('button', { name: 'Закрыть' }).click();
  // The loaded shipments belong to the service mode; after the switch the same form must offer
  // nothing.
  await switchServiceMode();
  await writeClaim();
  await expect.element(offered).not.toBeInTheDocument();
});

test('a text that is typed leaves the chosen vehicle as it is', async () => {
  showAllDays();
  setAddress('section=Отправки');
  const { rerender } = await open('staff', { useServiceRequest: true });
  const vehicle = page.getByRole('button', { name: /^Транспортное средство:/ });
  // Brought into the form in which the menu shows plates, since it is matched exactly.
  const plate = normalizeVehicleNumber(truck(7).plate);
  await vehicle.click();
  await page.getByRole('menu').getByText(plate, { exact: true }).click();
  await expect.element(vehicle).toHaveTextContent(plate);
  // A rerender, not a new page: the chosen vehicle must survive a new search text, even one that
  // leaves the list empty.
  await rerender(<Screen as="staff" useServiceRequest searchText="нет такого" />);
  await expect.element(page.getByText(/^Нет отправок/)).toBeVisible();
  await expect.element(vehicle).toHaveTextContent(plate);
});

test('staff narrow the invoices by a vehicle, also in the next period', async () => {
  showAllDays();
  setAddress('section=Счета');
  await open('staff', { useServiceRequest: true });
  // `Number` turns a match such as ['128'] into 128; text without digits gives 0.
  const count = () =>
    Number(page.getByText('Документов', { exact: true }).element().parentElement?.textContent?.match(/\d+/));
  // More than 100 before the filter and fewer after it prove that the choice narrowed the list,
  // without fixing an exact count.
  await expect.poll(count).toBeGreaterThan(100);

  const plate = normalizeVehicleNumber(truck(7).plate);
  const filter = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}:`) });
  const choice = (name: string) => page.getByRole('menu').getByText(name, { exact: true });
  await filter('Транспортное средство').click();
  await choice(plate).click();
  await expect.poll(count).toBeLessThan(100);

  await filter('Дата').click();
  await choice('Год').click();
  await expect.poll(asked).toContain('/api/sendings');
  await expect.poll(count).toBeGreaterThan(0);
  // A new period reloads the data, but the vehicle stays chosen and still finds papers.
  await expect.element(filter('Транспортное средство')).toHaveTextContent(plate);
});
