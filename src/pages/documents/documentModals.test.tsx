/*
 * Runs the cards of an invoice and a UPD in a browser against the sample back end. The helpers
 * look up sample documents by what the test needs, such as being unpaid or naming a shipment, and
 * each test then draws a card and acts on it as a person would. `useBackend` decides which paths
 * fail, and a spy on `fetch` shows which requests the card did or didn't send. Checks that
 * something is absent come after a wait for something visible, since an undrawn card would pass
 * them too.
 */
import { SPECIAL_CARGO } from '@backend/sample/specialShipments';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { isoDate } from '@/lib/dates/calendar';
import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { DOWNLOAD_PATH } from '@/lib/http/endpoints';
import { fetchActsList, fetchInvoicesList } from '@/lib/lists/documentLists';
import { isInvoicePayableByQr } from '@/lib/payments/invoiceFinance';
import { AppNavigationContext } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { useBackend } from '@/testing/backend';
import { catchDownloads } from '@/testing/downloads';
import { NOWHERE } from '@/testing/nowhere';
import { renderPart, sampleAuth } from '@/testing/render';
import { ActDetailModal } from './ActDetailModal';
import { InvoiceDetailModal, type InvoiceDetailModalProps } from './InvoiceDetailModal';

const auth = sampleAuth('twoCompanies');

/**
 * The range ends today. `setMonth` rolls over when the earlier month is too short: on 30 April it
 * aims at 30 February and lands on 1 or 2 March, so the range can be slightly shorter than two
 * months.
 */
function lastMonths() {
  const from = new Date();
  from.setMonth(from.getMonth() - 2);
  return { auth, dateFrom: isoDate(from), dateTo: isoDate(new Date()) };
}

/**
 * Stops the test with a clear message when the sample lacks the document, and narrows the type for
 * the callers.
 */
function named(row: WireRecord | undefined): WireRecord {
  if (!row) throw new Error('The sample has no such document');
  return row;
}

async function unpaidInvoice() {
  const invoices = await fetchInvoicesList(lastMonths());
  // The digit matters: the lines must name a shipment by number, because tests open it or ask for
  // its papers. Turning `List` into text spares the search from knowing the shape of its lines.
  return named(invoices.find((row) => row.StateBill === 'Не оплачен' && /Перевозка \d/.test(JSON.stringify(row.List))));
}

/**
 * `props` come last and so replace the defaults. The card's props are returned so that a test can
 * check the very spies that were passed.
 */
function renderInvoice(item: unknown, props: Partial<InvoiceDetailModalProps> = {}) {
  const card = { item, isOpen: true, onClose: vi.fn(), onOpenCargo: vi.fn(), auth, ...props };
  return renderPart(<InvoiceDetailModal {...card} />).then(() => card);
}

test('an invoice opened by its number loads itself; it is paid, downloaded and leads to its shipment', async () => {
  // Only number and date are handed on, so the card has to fetch the rest itself.
  const { Number: number, DateDoc } = await unpaidInvoice();
  useBackend({ failing: ['/api/invoices', '/api/download'] });
  const { onOpenCargo, onClose } = await renderInvoice({ Number: number, DateDoc });
  const retry = page.getByRole('button', { name: 'Повторить загрузку' });
  await expect.element(retry).toBeVisible();
  expect(page.getByTitle('Скачать').query()).toBeNull();

  // Now the invoice can be loaded while downloads still fail, which the alert after the click on
  // "ЭР" relies on.
  useBackend({ failing: ['/api/download'] });
  await retry.click();
  await expect.element(page.getByAltText('QR для оплаты в банке')).toBeVisible();
  await expect.element(page.getByText('Остаток к оплате')).toBeVisible();
  await page.getByRole('button', { name: /^ЭР/ }).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Некорректный ответ API');

  const cargo = page.getByTitle('Открыть карточку перевозки').first();
  // Focus and Enter instead of a click: the link must work from the keyboard. Opening the shipment
  // leaves the card open.
  cargo.element().focus();
  await userEvent.keyboard('{Enter}');
  expect(onOpenCargo).toHaveBeenCalledExactlyOnceWith(cargo.element().textContent);
  expect(onClose).not.toHaveBeenCalled();
});

test('an invoice that only its shipments know to be paid is not offered for payment', async () => {
  const invoices = await fetchInvoicesList(lastMonths());
  const paid = named(invoices.find((row) => JSON.stringify(row.List).includes(SPECIAL_CARGO.oneBillFirst)));
  const send = vi.spyOn(window, 'fetch');
  // Compares the end of the address only, so whatever precedes the path doesn't matter.
  const asked = (path: string) => send.mock.calls.filter(([address]) => String(address).endsWith(path)).length;

  // The page's list of shipments has failed or is on its way.
  await renderInvoice(paid, { payments: new Map() });
  await expect.element(page.getByRole('button', { name: /^ЭР/ })).toBeVisible();
  expect([asked('/getperevozka'), asked('/invoice-payment-qr')]).toEqual([0, 0]);

  await renderInvoice(paid);
  // The count was 0 before this card, and the spy hasn't been cleared since. Both shipment
  // requests must be out before the absence of a code means anything.
  await expect.poll(() => asked('/getperevozka')).toBe(2);
  // A request that should not come can't be polled for, so the test gives it 300 ms to show up.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(asked('/invoice-payment-qr')).toBe(0);
  send.mockRestore();
});

test('a number that no shipment has is no reason to offer no payment, a shipment that fails can be asked for again', async () => {
  // Without status and balance the invoice says nothing of its payment, and the card has to ask
  // the shipments.
  const { StateBill: _status, Balance: _balance, ...silent } = await unpaidInvoice();
  const lines = Array.isArray(silent.List) ? silent.List : [];
  useBackend({ failing: ['/api/getperevozka'] });
  // The added line carries a number that belongs to no shipment. It must not block the code once
  // the real shipment has answered.
  await renderInvoice({ ...silent, List: [...lines, { Operation: 'По договору 99887766' }] });
  const retry = page.getByRole('button', { name: 'Повторить' });
  await expect.element(retry).toBeVisible();
  // As long as the shipment's answer is missing, the whole payment region stays away and only the
  // retry is offered.
  expect(page.getByRole('region', { name: 'Оплата по QR' }).query()).toBeNull();
  useBackend({});
  await retry.click();
  await expect.element(page.getByAltText('QR для оплаты в банке')).toBeVisible();
  expect(page.getByRole('alert').query()).toBeNull();
});

// Each row gives the title, the fields laid over an unpaid invoice, and the props of the card. In
// both, the invoice itself says enough for a code to be offered.
test.each([
  ['tells its balance', { Balance: 300 }, {}],
  // The page's list of shipments has failed: only the back end knows how much is due.
  ['is partly paid', { Balance: undefined, StateBill: 'Оплачен частично' }, { payments: new Map() }],
])('an invoice that %s is offered for payment without its shipments', async (_, payment, props) => {
  // The payment fields go last: `Balance: undefined` has to override a balance that the sample may
  // carry.
  const due = { ...(await unpaidInvoice()), ...payment };
  const send = vi.spyOn(window, 'fetch');
  await renderInvoice(due, props);
  await expect.element(page.getByAltText('QR для оплаты в банке')).toBeVisible();
  // Comparing the calls themselves with an empty list, not their number, makes a failure show what
  // was sent.
  expect(send.mock.calls.filter(([address]) => String(address).endsWith('/getperevozka'))).toEqual([]);
  send.mockRestore();
});

test('an invoice that names no shipment has two papers, and says why it has no code', async () => {
  const invoices = await fetchInvoicesList(lastMonths());
  // Picks an invoice with a storage line, which leaves the card without a shipment to ask papers
  // for.
  await renderInvoice(named(invoices.find((row) => /Хранение/.test(JSON.stringify(row.List)))));
  await expect.element(page.getByRole('alert')).toHaveTextContent(/QR не формируется/);
  await expect.element(page.getByRole('button', { name: /^УПД/ })).toBeDisabled();
  expect(page.getByTitle('Скачать').elements()).toHaveLength(2);
});

test('who may see no sums finds none on an unpaid invoice, and no code is asked for', async () => {
  const invoice = await unpaidInvoice();
  // Makes sure of the starting point: if the invoice weren't payable, a missing code would prove
  // nothing about `showSums`.
  expect(isInvoicePayableByQr(invoice)).toBe(true);
  // The spy starts after the invoice is fetched, so that the helper's own request isn't counted.
  const request = vi.spyOn(window, 'fetch');
  await renderInvoice(invoice, { showSums: false });
  await expect.element(page.getByText('Кол-во').first()).toBeVisible();
  await expect.element(page.getByRole('dialog')).not.toHaveTextContent(/₽|Сумма|Цена|QR/);
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});

test('who sees neither sums nor the invoices gets no paper with sums from an invoice in "ЭДО"', async () => {
  const card = {
    item: await unpaidInvoice(),
    isOpen: true,
    auth,
    showSums: false,
    onClose: vi.fn(),
    onOpenCargo: vi.fn(),
  };
  // Only the section "ЭДО" may be opened; for any other section the answer is false.
  const navigation = { ...NOWHERE, mayOpenDocuments: (section: string) => section === 'ЭДО' };
  await renderPart(
    <AppNavigationContext value={navigation}>
      <InvoiceDetailModal {...card} />
    </AppNavigationContext>,
  );
  // "АПП" is still offered. Once it is visible, the missing buttons are a decision and not a card
  // still being drawn.
  await expect.element(page.getByRole('button', { name: /^АПП/ })).toBeVisible();
  expect(page.getByRole('button', { name: /^(?:СЧЕТ|УПД|Реестр)/ }).elements()).toEqual([]);
});

test('in service mode no paper is asked for with the company that the header hides', async () => {
  const item = await unpaidInvoice();
  const card = { item, isOpen: true, auth, useServiceRequest: true, onClose: vi.fn(), onOpenCargo: vi.fn() };
  const send = vi.spyOn(window, 'fetch');
  // Body of the first download call, or undefined before there is one; the poll below keeps trying
  // until it arrives.
  const asked = () => send.mock.calls.find(([path]) => path === DOWNLOAD_PATH)?.[1]?.body;
  for (const Card of [InvoiceDetailModal, ActDetailModal]) {
    const { unmount } = await renderPart(<Card {...card} />);
    await page.getByRole('button', { name: /^ЭР/ }).click();
    await expect.poll(asked).toContain('"metod":"ЭР"');
    expect(asked()).not.toContain('"inn"');
    // Without this the second round would find the first card's request and pass before its own
    // was sent.
    send.mockClear();
    await unmount();
  }
  send.mockRestore();
});

test('of several invoices and UPD for one shipment each downloads itself', async () => {
  const [acts, invoices] = await Promise.all([fetchActsList(lastMonths()), fetchInvoicesList(lastMonths())]);
  const saved = catchDownloads();
  // Draws one card, clicks one paper and returns the saved name. `pop` empties the list again, so
  // the wait for exactly one entry works for the next call, and unmounting keeps a single card on
  // the page.
  const download = async (card: React.ReactNode, type: string) => {
    const { unmount } = await renderPart(card);
    await page.getByRole('button', { name: type }).click();
    await expect.poll(() => saved).toHaveLength(1);
    await unmount();
    return saved.pop();
  };
  const card = { isOpen: true, auth, onClose: vi.fn(), onOpenCargo: vi.fn() };
  // Takes a UPD whose invoice is loaded too, so both papers of one pair can be checked.
  const act = named(acts.find((row) => invoices.some((invoice) => invoice.Number === row.Invoice)));
  const invoice = named(invoices.find((row) => row.Number === act.Invoice));
  expect(await download(<ActDetailModal {...card} item={act} />, 'УПД')).toBe(
    `Akt_${firstCargoNumberOfInvoice(act)}.pdf`,
  );
  expect(await download(<InvoiceDetailModal {...card} item={invoice} />, 'СЧЕТ')).toBe(
    `Schet_${firstCargoNumberOfInvoice(invoice)}.pdf`,
  );

  // The line still names a shipment, but for storage. The file is then named after the document's
  // own number, which keeps it apart from the first paper of that shipment.
  const storage = { List: [{ Operation: `Хранение груза по перевозке ${SPECIAL_CARGO.oneBillFirst}` }] };
  const second = { ...card, item: { ...act, ...storage } };
  expect(await download(<ActDetailModal {...second} />, 'УПД')).toBe(`Akt_${act.Number}.pdf`);
  const secondInvoice = { ...invoice, ...storage };
  expect(await download(<InvoiceDetailModal {...card} item={secondInvoice} />, 'СЧЕТ')).toBe(
    `Schet_${invoice.Number}.pdf`,
  );
  // From a UPD, too.
  expect(await download(<ActDetailModal {...second} invoices={[secondInvoice]} />, 'СЧЕТ')).toBe(
    `Schet_${invoice.Number}.pdf`,
  );
  // With no shipment number in the lines, the name falls back to the document's number as well.
  const ofNoShipment = { ...card, item: { ...act, List: [{ Operation: 'Хранение' }] } };
  expect(await download(<ActDetailModal {...ofNoShipment} />, 'УПД')).toBe(`Akt_${act.Number}.pdf`);
});

test('a UPD leads to its invoice only where that is known', async () => {
  const [acts, invoices] = await Promise.all([fetchActsList(lastMonths()), fetchInvoicesList(lastMonths())]);
  const act = named(acts.find((row) => invoices.some((invoice) => invoice.Number === row.Invoice)));
  const onOpenInvoice = vi.fn();
  const onClose = vi.fn();
  const card = { item: act, isOpen: true, auth, onClose, onOpenInvoice, onOpenCargo: vi.fn() };
  // Without `invoices` the card can't find the one that the UPD names, so there must be no link.
  const alone = await renderPart(<ActDetailModal {...card} />);
  await expect.element(page.getByText('Дата УПД')).toBeVisible();
  expect(page.getByTitle('Открыть счёт').query()).toBeNull();

  // The first card has to go, or the page would hold two.
  await alone.unmount();
  await renderPart(<ActDetailModal {...card} invoices={invoices} />);
  await page.getByTitle('Открыть счёт').click();
  expect(onOpenInvoice).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ Number: act.Invoice }));
  // Unlike a shipment, an invoice takes the place of the card: it is opened and the card closes.
  expect(onClose).toHaveBeenCalledOnce();
});

test('a UPD that its shipment opens by the number has its papers, and no dashes', async () => {
  // Number and shipment are all that is known here; date, sums and lines are missing, and the card
  // must not show placeholders for them.
  const item = { Number: '0000-030023', CargoNumber: SPECIAL_CARGO.oneBillFirst };
  await renderPart(<ActDetailModal item={item} isOpen auth={auth} onClose={vi.fn()} onOpenCargo={vi.fn()} />);
  await expect.element(page.getByTitle('Скачать').last()).toHaveTextContent('УПД');
  await expect.element(page.getByRole('dialog')).not.toHaveTextContent(/—|Нет табличной части/);
});
