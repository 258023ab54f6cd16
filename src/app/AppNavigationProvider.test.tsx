/*
 * Tests in a real browser how the navigation provider opens cards and switches tabs. A small
 * portal puts the provider around a probe screen, which hands the navigation to the tests and
 * prints the resulting state as text. Tests open the portal under a sample login, call the
 * navigation directly, and then look at the dialogs, the printed state or the recorded requests.
 */
import type { SampleLoginName } from '@backend/sample/logins';
import { useState } from 'react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { postPerevozki } from '@/lib/cargo/cargoRequests';
import { type AppNavigation, useAppNavigation } from '@/lib/shell/useAppNavigation';
import { useAppShell } from '@/lib/shell/useAppShell';
import { rowsOf } from '@/lib/wire/record';
import { renderPart, sampleAuth } from '@/testing/render';
import { AppNavigationProvider } from './AppNavigationProvider';
import { AppShellProvider } from './AppShellProvider';
import { ActDetailModal, CargoDetailsModal, InvoiceDetailModal } from './lazyScreens';

// The module loads well and fails only when the card is drawn, which is the case that the error
// card has to catch.
vi.mock('@/pages/documents/ActDetailModal', () => ({
  ActDetailModal: () => {
    throw new Error('Нет поля List');
  },
}));

/**
 * Set anew on each render of the probe, so it is of use only after `openPortal` has been awaited.
 */
let go: AppNavigation;

/**
 * Prints tab, search text, shipment number and vessel, parted by `|`. `join` leaves unset values
 * empty, so a fresh portal reads `cargo|||`. An `output` has the role `status`, by which `place`
 * finds it.
 */
function Screen({ searchText }: { searchText: string }) {
  const navigation = useAppNavigation();
  const { activeTab } = useAppShell();
  go = navigation;
  return (
    <output>{[activeTab, searchText, navigation.contextCargoNumber, navigation.aisOpenWithMmsi].join('|')}</output>
  );
}

/**
 * The search text lives outside the provider, which only gets its setter.
 */
function Portal() {
  const [searchText, setSearchText] = useState('');
  return (
    <AppShellProvider>
      <AppNavigationProvider setSearchText={setSearchText} useServiceRequest={false}>
        <Screen searchText={searchText} />
      </AppNavigationProvider>
    </AppShellProvider>
  );
}

const openPortal = (as: SampleLoginName = 'twoCompanies') => renderPart(<Portal />, { as });
const place = () => page.getByRole('status').first();
const card = (name: string) => page.getByRole('dialog', { name });
const names = () =>
  page
    .getByRole('dialog')
    .elements()
    .map((dialog) => dialog.ariaLabel);

/**
 * Without an implementation of its own the spy lets requests through and merely records them.
 */
const requests = vi.spyOn(window, 'fetch');

/** Bodies of the requests for one shipment. */
const asked = () =>
  requests.mock.calls
    .filter(([path]) => path === '/api/getperevozka')
    .map(([, init]) => JSON.parse(String(init?.body)));

// The first request for a bundle takes the development server a while.
beforeAll(() => Promise.all([CargoDetailsModal, InvoiceDetailModal, ActDetailModal].map((screen) => screen.preload())));
// Forgets the recorded calls but keeps the spy, so `asked()[0]` belongs to the current test.
beforeEach(() => requests.mockClear());
// Otherwise the link set by the messenger test would open its shipment in later portals too.
afterEach(() => Reflect.deleteProperty(window, 'WebApp'));

test('a shipment opened by number is asked for with the company that was named', async () => {
  const year = new Date().getFullYear();
  const auth = sampleAuth('twoCompanies');
  const list = await postPerevozki({
    ...auth,
    dateFrom: `${year - 1}-01-01`,
    dateTo: `${year}-12-31`,
    mode: 'Customer',
  });
  // Takes a number that the sample data really has. `Number` strips its leading zeros, so the test
  // can see them put back.
  const number = Number(rowsOf(await list.json())[0]?.Number);
  await openPortal();
  // A string as second argument is the company's INN; the other tests pass the row itself there.
  go.openCargoInPlace(String(number), '7700000000');
  await expect.element(card(`Перевозка ${number}`)).toBeVisible();
  const { login, password } = auth;
  // The request pads the number to nine digits, 117001 to 000117001, while the card's title leaves
  // the zeros out.
  expect(asked()[0]).toEqual({ login, password, number: String(number).padStart(9, '0'), inn: '7700000000' });
});

test('a row that is at hand is shown without a request, one that is unknown is named as it was asked for', async () => {
  await openPortal();
  go.openCargoInPlace('0007', { State: 'В пути' });
  await expect.element(card('Перевозка 7')).toBeVisible();
  // An object with a bare `id` doesn't do as a row. The card then keeps the zeros of the number,
  // unlike the 7 shown for 0007 above.
  go.openCargoInPlace('0000999', { id: 5 });
  await expect.element(card('Перевозка не найдена')).toHaveTextContent('№ 0000999');
  await page.getByRole('button', { name: 'Закрыть' }).click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a shipment that could not be asked for is not called unknown, and can be asked for again', async () => {
  // Used up by the very next `fetch`, so the retry below reaches the server and gets a real
  // answer.
  requests.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  await openPortal();
  go.openCargoInPlace('0000999');
  await expect.element(card('Ошибка')).toHaveTextContent('Нет связи с сервером');
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(card('Перевозка не найдена')).toBeVisible();
});

test('an answer for a shipment that has been replaced is dropped', async () => {
  // Becomes the means to settle the held request once `fetch` is called; hence the wait for the
  // loading card before it is used.
  let answer = () => {};
  requests.mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        answer = () => resolve(Response.json({ Number: '5', State: 'В пути' }));
      }),
  );
  await openPortal();
  go.openCargoInPlace('5');
  await expect.element(card('Загрузка карточки')).toBeVisible();
  go.openCargoInPlace('6', { State: 'В пути' });
  await expect.element(card('Перевозка 6')).toBeVisible();
  answer();
  // Nothing visible should follow, so there is no change to wait for; the pause gives the late
  // answer time to do harm.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(names()).toEqual(['Перевозка 6']);
});

test('the card opened last lies on top and closes first', async () => {
  await openPortal();
  // Asks the browser what is painted at a point near the upper edge, as all the open dialogs are
  // in the document whatever their order.
  const top = () => document.elementFromPoint(window.innerWidth / 2, 60)?.closest('[role="dialog"]')?.ariaLabel;

  go.openCargoInPlace('5', { State: 'В пути' });
  await expect.element(card('Перевозка 5')).toBeVisible();
  go.openInvoiceInPlace({ Number: '77' });
  await expect.poll(top).toContain('77');
  // Shipment 5 is replaced by 6, and the new card has to rise above the invoice that was opened in
  // between.
  go.openCargoInPlace('6', { State: 'В пути' });
  await expect.poll(top).toBe('Перевозка 6');
  await userEvent.keyboard('{Escape}');
  await expect.poll(top).toContain('77');
});

test.each<[SampleLoginName, boolean]>([
  ['user', true],
  ['withoutSums', false],
])('the invoice card of %s shows money: %s', async (login, shown) => {
  await openPortal(login);
  go.openInvoiceInPlace({ Number: '77', Sum: 1500, List: [{ Name: 'Перевозка 000117001', Quantity: 1, Sum: 1500 }] });
  await expect.element(card('Счёт 77')).toHaveTextContent('117001');
  // Read only after the row's text has appeared: on a card not yet filled, the absence of `₽`
  // would prove nothing.
  expect(card('Счёт 77').element().textContent?.includes('₽')).toBe(shown);
});

test('a card that cannot be drawn leaves the screen and the other cards alone', async () => {
  // React reports the caught error to the console as well.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await openPortal();
  go.openCargoInPlace('5', { State: 'В пути' });
  await expect.element(card('Перевозка 5')).toBeVisible();
  go.openActInPlace({ Number: '8' });
  await expect.element(card('Ошибка')).toHaveTextContent('Нет поля List');
  // Closing the error card must take away that card alone.
  await card('Ошибка').getByRole('button', { name: 'Закрыть' }).click();
  await expect.poll(names).toEqual(['Перевозка 5']);
});

// Spaces at the ends are dropped. Search text is also put in lower case, ` МСК ` to `мск`, while a
// shipment's number keeps its case and a vessel's the spaces within.
test.each([
  { name: 'a shipment', open: () => go.openCargoFromDocuments?.(' 00АБ '), shown: 'cargo||00АБ|' },
  { name: 'a filter', open: () => go.openCargoWithFilters({ search: ' МСК ' }), shown: 'cargo|мск||' },
  { name: 'an order', open: () => go.openOrderByNumber?.(' ЗК-5'), shown: 'docs|зк-5||' },
  { name: 'a vessel', open: () => go.openAisWithMmsi('273 123 456'), shown: 'profile|||273 123 456' },
])('the way to $name leads to $shown', async ({ open, shown }) => {
  await openPortal();
  open();
  await expect.element(place()).toHaveTextContent(shown);
});

// A way that is closed to a login is missing from the navigation altogether, so callers can hide
// its button. Documents are asked about by the name of their section instead.
test.each<[SampleLoginName, object]>([
  ['oneCompany', { shipment: true, order: true, claim: true, invoices: true }],
  ['user', { shipment: true, order: true, claim: false, invoices: true }],
  ['cargoAndDispatch', { shipment: true, order: false, claim: false, invoices: false }],
  ['dispatcher', { shipment: false, order: false, claim: false, invoices: false }],
])('%s is offered only the ways to what is open to them', async (login, ways) => {
  await openPortal(login);
  expect({
    shipment: Boolean(go.openCargoFromDocuments && go.openCargoFromChat),
    order: Boolean(go.openOrderByNumber),
    claim: Boolean(go.openClaimFromCargo),
    invoices: go.mayOpenDocuments('Счета'),
  }).toEqual(ways);
});

test('a number that names nothing leads nowhere', async () => {
  await openPortal();
  go.openOrderByNumber?.('  ');
  // Eight digits, where an MMSI has nine.
  go.openAisWithMmsi('27312345');
  go.openCargoFromChat?.('');
  go.openCargoInPlace('');
  await new Promise((resolve) => setTimeout(resolve, 50));
  // Still the state of a fresh portal, with no dialog open.
  expect([place().element().textContent, names()]).toEqual(['cargo|||', []]);
});

test('a messenger link opens its shipment', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // Has to be there before the portal is drawn. The part after `delivery_` is the number, and its
  // zeros are kept.
  window.WebApp = { initDataUnsafe: { start_param: 'delivery_000118386' } };
  await openPortal();
  await expect.element(place()).toHaveTextContent('cargo||000118386|');
});
