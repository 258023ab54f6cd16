/*
 * Renders the shipment card in a real browser page against the sample backend and checks what
 * different people see in it. The sample shipments give the rows; `renderCard` fills in the props
 * that a test does not care about and returns them, so that its mocks can be asked afterwards.
 * Where requests matter, `fetch` is watched, and such a test puts it back at its end so that the
 * next one starts with the usual one.
 */
import { cargoRow } from '@backend/sample/cargoRow';
import { SPECIAL_CARGO, specialShipments } from '@backend/sample/specialShipments';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart, sampleAuth } from '@/testing/render';
import { CargoDetailsModal, type CargoDetailsModalProps } from './CargoDetailsModal';
import { NomenclatureTable } from './NomenclatureTable';

/**
 * Looks a shipment up by number and gives it as the chosen role would receive it. Samples are
 * built relative to today, so tests should not expect fixed dates.
 */
function sampleRow(number: string, role: 'Customer' | 'Receiver' = 'Customer'): Perevozka {
  const shipment = specialShipments(new Date()).find((sample) => sample.number === number);
  // Fails at once with the number, instead of rendering a card from an undefined row.
  if (!shipment) throw new Error(`No sample shipment ${number}`);
  return { ...cargoRow(shipment, role), _role: role };
}

function renderCard(item: Perevozka, props: Partial<CargoDetailsModalProps> = {}) {
  // The test's own props come last and win over the defaults, so a test can replace any of them.
  const card = { item, isOpen: true, onClose: vi.fn(), isFavorite: () => false, onToggleFavorite: vi.fn(), ...props };
  // Resolves to the props and not to the rendered part; the page is reached through `page`.
  return renderPart(<CargoDetailsModal auth={sampleAuth('twoCompanies')} {...card} />).then(() => card);
}

test('the customer sees the row at once, then the history, and opens the papers', async () => {
  const connection = later();
  // Taken before the spy is set. Calling `window.fetch` from inside the mock would call the mock
  // again.
  const send = window.fetch;
  const requests = vi.spyOn(window, 'fetch');
  // Holds back every request until `arrive` is called, which makes the state before the first
  // answer long enough to look at.
  requests.mockImplementation((input, init) => connection.answer.then(() => send(input, init)));
  const onOpenInvoice = vi.fn();
  await renderCard(sampleRow(SPECIAL_CARGO.late), { onOpenInvoice });
  const card = page.getByRole('dialog', { name: 'Перевозка 117014' });
  // Payment comes from the row, so it must be there while the history is still loading.
  await expect.element(card.getByRole('region', { name: 'Оплата' })).toBeVisible();
  await expect.element(card.getByText('Загрузка статусов…')).toBeVisible();

  connection.arrive();
  // Later requests go straight through. Those already waiting still finish, as they hold on to
  // `send`.
  requests.mockRestore();
  await expect.element(card.getByText('7 / 7 этапов')).toBeVisible();
  await expect.element(card.getByText('Опоздание')).toBeVisible();
  await card.getByRole('button', { name: 'Номенклатура принятого груза' }).click();
  await expect.element(card.getByRole('columnheader', { name: 'Штрихкод' })).toBeVisible();
  await card.getByTitle('Открыть счёт').click();
  // The invoice is named by four values, not by its number alone. Number and date are matched by
  // shape because the samples move with the calendar.
  expect(onOpenInvoice).toHaveBeenCalledWith({
    Number: expect.stringMatching(/^0000-/),
    Customer: 'ООО «Янтарный берег»',
    INN: '3906204178',
    _invoiceReferenceDate: expect.stringMatching(/^\d{4}-/),
  });
});

test('who only receives the cargo sees no money and one document', async () => {
  await renderCard(sampleRow(SPECIAL_CARGO.twoRoles, 'Receiver'));
  // The pattern is anchored at both ends, so any further field in this group, a money one above
  // all, fails the test.
  await expect
    .element(page.getByRole('region', { name: 'Параметры груза' }))
    .toHaveTextContent(/^Параметры грузаМест\dПлат. вес[\d.]+\sкг$/);
  expect(page.getByTitle('Скачать').all()).toHaveLength(1);
  expect(page.getByRole('region', { name: 'Оплата' }).query()).toBeNull();
});

test('a customer without access to the finances sees no money either', async () => {
  // Money under names other than the usual ones, and inside a list, where hiding only the known
  // fields would let it through.
  const money = { PickupCost: 1350, sum: 1350, Services: [{ Name: 'Экспедирование', Price: 1350 }] };
  const openers = { onOpenInvoice: vi.fn(), onOpenAct: vi.fn() };
  await renderCard({ ...sampleRow(SPECIAL_CARGO.late), ...money }, { showSums: false, ...openers });
  const card = page.getByRole('dialog', { name: 'Перевозка 117014' });
  // Waiting for the service name first matters: the check below would pass on a card that has not
  // drawn these fields yet. It also proves that only the price is taken out.
  await expect.element(card.getByText('Экспедирование')).toBeVisible();
  await expect.element(card).not.toHaveTextContent(/₽|1350|оплач/i);
  // Two of the papers remain, in this order; those that state sums are not offered.
  expect(
    page
      .getByTitle('Скачать')
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(['ЭР', 'АПП']);
  await expect.element(card.getByText('Счёт')).toBeVisible();
  // Both openers were passed in, so it is the missing right to sums, not a missing handler, that
  // leaves the numbers without links.
  expect(card.getByTitle(/^Открыть/).query()).toBeNull();
});

test('customers of the parcel-locker partner get no history', async () => {
  const request = vi.spyOn(window, 'fetch');
  await renderCard(sampleRow(SPECIAL_CARGO.partner));
  await expect.element(page.getByRole('region', { name: 'Документы' })).toBeVisible();
  expect(page.getByRole('region', { name: 'Статусы перевозки' }).query()).toBeNull();
  // It is not enough to hide the panel: the history must not be requested either.
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});

test('a failed history and a failed download say so, and can be tried again', async () => {
  // Both calls fail, each with its own way out: the history offers a retry button, the download
  // shows its message and leaves the button to be pressed again.
  useBackend({ failing: ['/api/getperevozka', '/api/download'] });
  await renderCard(sampleRow(SPECIAL_CARGO.late));
  const retry = page.getByRole('button', { name: 'Повторить загрузку' });
  await expect.element(retry).toBeVisible();
  await page.getByRole('button', { name: 'АПП' }).click();
  await expect.element(page.getByText('Некорректный ответ API')).toBeVisible();
  // Heals the backend before the retry. The same card must recover without being opened anew.
  useBackend({});
  await retry.click();
  await expect.element(page.getByText('7 / 7 этапов')).toBeVisible();
});

test('in service mode neither history nor papers are asked for with the company that the header hides', async () => {
  // Takes the tax number out of the row, so the row itself cannot be where a request gets one
  // from.
  const { INN: _, ...row } = sampleRow(SPECIAL_CARGO.late);
  const request = vi.spyOn(window, 'fetch');
  await renderCard(row, { useServiceRequest: true });
  await expect.element(page.getByText('7 / 7 этапов')).toBeVisible();
  await page.getByRole('button', { name: 'АПП' }).click();
  // Reduces each request to its path and whether its body names a company, which keeps the
  // comparison free of all other parameters.
  const asked = () => request.mock.calls.map(([path, init]) => [path, String(init?.body).includes('"inn"')]);
  // Polled because the download starts only after the press has been handled. The full list also
  // shows that nothing else was asked for.
  await expect.poll(asked).toEqual([
    ['/api/getperevozka', false],
    ['/api/download', false],
  ]);
  request.mockRestore();
});

test('goods are named, whatever the accounting system calls their list', async () => {
  // The list mixes an object with a `Name` and a bare string, under a field called `Goods`. Both
  // must end up in one cell, joined by a comma.
  await renderPart(<NomenclatureTable rows={[{ Package: 'M1', Goods: [{ Name: 'Чайник' }, 'Лампа'] }]} />);
  await page.getByRole('button').click();
  await expect.element(page.getByRole('cell', { name: 'Чайник, Лампа' })).toBeVisible();
});

test('the photo gallery closes alone', async () => {
  const { onClose } = await renderCard(sampleRow(SPECIAL_CARGO.pickupPhotos));
  await page.getByRole('button', { name: 'Показать фото забора' }).first().click();
  await expect.element(page.getByAltText('Фото забора 3')).toBeInTheDocument();
  // The gallery lies over the card and both close on Escape, so the first press must reach the
  // gallery only.
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByAltText('Фото забора 3')).not.toBeInTheDocument();
  expect(onClose).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  // `onClose` is a mock and does not unmount the card. Exactly one call shows that the first press
  // was not passed on late.
  expect(onClose).toHaveBeenCalledOnce();
});
