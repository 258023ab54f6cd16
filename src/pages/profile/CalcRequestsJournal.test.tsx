/*
 * Checks the journal of calculator requests in a real browser, through the eyes of managers,
 * customers and a partner. Most tests first create requests through the client functions, then
 * render the journal with `open` and find the card by its order number. `holdAnswers` and
 * `loseAnswer` disturb chosen backend answers to show what the page does in between.
 */
import type { SampleLoginName } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import {
  fetchCalcDrafts,
  saveCalcDraft,
  submitCalcOrder,
  submitGuestQuarnCalculatorOrder,
} from '@/lib/calculator/client';
import type { CalcOrderRequest } from '@/lib/calculator/records';
import { warehousePickedAddress } from '@/lib/calculator/warehouses';
import { postOrderRequest } from '@/lib/orders/orderApi';
import { ListContextProvider } from '@/lib/shell/listContext';
import { isRecord } from '@/lib/wire/record';
import { holdAnswers, loseAnswer } from '@/testing/backend';
import { renderPart, sampleAccount, sampleAuth } from '@/testing/render';
import { CalcRequestsJournal } from './CalcRequestsJournal';

// Takes back the stubbed `window.confirm`, which would otherwise go on answering in later tests.
afterEach(() => vi.restoreAllMocks());

const NOBODY = { mode: 'point', phone: '', fullName: '' };
/**
 * The numbers matter to the first test: the weights add up to 42.5, the volumes to 0.35, and the
 * pickup date is a Monday.
 */
const ORDER: CalcOrderRequest = {
  direction: 'kgd_mow',
  mainlineMode: 'auto',
  from: { ...warehousePickedAddress('kaliningrad'), fullAddress: 'Калининград, Портовая улица, 24' },
  to: warehousePickedAddress('moscow'),
  fromParty: { mode: 'courier', phone: '+7 (912) 345-67-89', fullName: 'Анна Лис' },
  toParty: NOBODY,
  customerParty: { mode: 'courier', inn: '', companyName: '' },
  places: [
    { weightKg: 30, volumeM3: 0.1, lengthCm: 0, widthCm: 0, heightCm: 0, boxRequired: false },
    { weightKg: 12.5, volumeM3: 0.25, lengthCm: 0, widthCm: 0, heightCm: 0, boxRequired: false },
  ],
  declaredValueRub: 0,
  extraCodes: [],
  dataZabora: '2026-12-21',
};
/**
 * The same login is opened as 'twoCompanies' below, so the customer sees the very request that was
 * placed here.
 */
const CUSTOMER = sampleAuth('twoCompanies');

/** The request of a customer, as its manager sees it among those of others. */
async function placeOrder() {
  const { nomerZayavki } = await submitCalcOrder(CUSTOMER, ORDER);
  // A locator searches anew at each use, so it can be made before the page is rendered and still
  // works after a second `open`. The order number tells the card apart from those of other tests.
  return page.getByRole('article').filter({ hasText: nomerZayavki });
}

/**
 * Renders the journal for one sample login. Only 'staff' gets `useServiceRequest`, in line with
 * the account that is passed.
 */
const open = (as: SampleLoginName = 'staff') =>
  renderPart(
    <ListContextProvider
      value={{
        useServiceRequest: as === 'staff',
        searchText: '',
        activeInn: '',
        activeCustomerName: '',
        showCustomerColumn: true,
      }}
    >
      <CalcRequestsJournal title="Расчёты и заявки" account={sampleAccount(as)} onBack={vi.fn()} onOpenView={vi.fn()} />
    </ListContextProvider>,
  );

// Follows one request through its whole life: read, agreed, sent and at last removed. Each step
// relies on the status that the one before it left.
test('a manager reads what is to be fetched, when and from whom, and decides on it', async () => {
  const request = await placeOrder();
  // Stands for a user who agrees wherever the page asks through `window.confirm`.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await open();
  // The pattern fixes the order of the facts as well: route, number of places, summed weight 30 +
  // 12.5, summed volume 0.1 + 0.25, date with weekday, contact.
  await expect.element(request).toHaveTextContent(/KGD – MSK.*2 места.*42,5 кг.*0,35 м³.*пн, 21\.12\.2026.*Анна Лис/);
  await expect.element(request.getByRole('link', { name: '+7 (912) 345-67-89' })).toBeVisible();
  const status = request.getByLabelText('Статус заявки');
  await expect.element(status.getByRole('option', { name: 'Отправлена в 1С' })).toBeDisabled();
  // `query()` looks once and does not wait, so it is used only after an awaited check has shown
  // that the card is there.
  expect(status.getByRole('option', { name: 'Черновик' }).query()).toBeNull();
  await status.selectOptions('Согласована');
  // Waits until the new status has come back, since the select shows the request's status and not
  // the press itself.
  await expect.element(status).toHaveValue('agreed');
  // Its customer waits for somebody.
  expect(request.getByRole('button', { name: 'Удалить' }).query()).toBeNull();
  await request.getByRole('button', { name: 'Отправить в 1С' }).click();
  await expect.element(request).toHaveTextContent(/Отправлена в 1С, заявка № \S+/);
  await expect.element(status).toHaveValue('submitted');
  // It would say something else than what has been sent.
  await expect.element(status).toBeDisabled();
  // Once sent, the request is no longer live, so the remove button that was missing above is there
  // now.
  await request.getByRole('button', { name: 'Удалить' }).click();
  await expect.element(request).not.toBeInTheDocument();
});

test('a rejected request can be tidied away by its customer, and not be sent', async () => {
  const request = await placeOrder();
  const { unmount } = await open();
  await request.getByLabelText('Статус заявки').selectOptions('Отклонена');
  await expect.element(request.getByRole('button', { name: 'Удалить' })).toBeEnabled();
  await expect.element(request.getByRole('button', { name: 'Отправить в 1С' })).toBeDisabled();
  // With both journals on the page the locator would match two cards and fail.
  await unmount();
  await open('twoCompanies');
  // In small letters, because the customer gets the badge and not the manager's select.
  await expect.element(request).toHaveTextContent('отклонена');
  await expect.element(request.getByRole('button', { name: 'Удалить' })).toBeEnabled();
});

test('who sends a request that its customer has just deleted is told so', async () => {
  const request = await placeOrder();
  await open();
  // The list must be loaded before the deletion below; otherwise the page would never show the
  // request that is to be sent.
  await expect.element(request).toBeVisible();
  // Takes the first draft in the list to be the order that was just placed.
  const [draft] = await fetchCalcDrafts(CUSTOMER);
  const order = isRecord(draft?.documentsOrderJournal) ? draft.documentsOrderJournal : {};
  const scope = { ...CUSTOMER, inn: '', customerName: '' };
  // Deletes through the API, past the open page, which therefore still offers the request for
  // sending.
  await postOrderRequest(scope, 'order-delete', { pendingOrderId: order._pendingOrderId });
  await request.getByRole('button', { name: 'Отправить в 1С' }).click();
  // Looked for on the page and not in the card, because the card itself goes away.
  await expect.element(page.getByRole('alert')).toHaveTextContent('Эту запись уже удалили');
  await expect.element(request).not.toBeInTheDocument();
});

// Covers three kinds of entry: a customer's private draft, a manager's own draft and a placed
// order, each seen from both sides where that matters.
test('what customers have only saved for themselves is no request; an order is not theirs to tidy away here', async () => {
  const formState = { direction: 'mow_kgd', places: [{ weightKg: 700 }] };
  await saveCalcDraft(CUSTOMER, { title: 'Прикинул для себя', status: 'draft', formState, quote: null });
  await saveCalcDraft(sampleAuth('staff'), { title: 'Расчёт менеджера', status: 'draft', formState, quote: null });
  const request = await placeOrder();
  const { unmount } = await open();
  const own = page.getByRole('article').filter({ hasText: 'Расчёт менеджера' });
  // The manager's own draft has the badge of a customer's card, and so neither select nor send
  // button.
  await expect.element(own).toHaveTextContent(/черновик.*MSK – KGD.*700 кг/);
  await expect.element(own.getByRole('button', { name: 'Удалить' })).toBeVisible();
  expect(own.getByRole('button', { name: 'Отправить в 1С' }).query()).toBeNull();
  await expect.element(request).toBeVisible();
  // The awaited order above proves that the list has arrived; without it this check would pass on
  // a page still loading.
  expect(page.getByText('Прикинул для себя').query()).toBeNull();
  await unmount();

  await open('twoCompanies');
  const saved = page.getByRole('article').filter({ hasText: 'Прикинул для себя' });
  await expect.element(saved.getByRole('button', { name: 'Удалить' })).toBeVisible();
  // The placed order is still live, so its customer gets no remove button, unlike for the saved
  // draft.
  expect(request.getByRole('button', { name: 'Удалить' }).query()).toBeNull();
});

test('an address that would add recipients to the letter is text only', async () => {
  const contactPhone = '+7 912 345-67-89';
  for (const guestContactEmail of ['client@b.example?subject=Счёт', 'other@b.example']) {
    const formState = { guestContactPhone: contactPhone, guestContactEmail };
    // `contactEmail` stays the same in both rounds; only the address inside `formState` differs,
    // and that is the one the card reads.
    await submitGuestQuarnCalculatorOrder({ ...ORDER, formState, contactPhone, contactEmail: 'other@b.example' });
  }
  await open();
  await expect.element(page.getByRole('link', { name: 'other@b.example' })).toBeVisible();
  await expect.element(page.getByText('client@b.example?subject=Счёт')).toBeVisible();
  // The name matches as part of a text, so a link with the whole suspicious address would be found
  // as well.
  await expect.element(page.getByRole('link', { name: 'client@b.example' })).not.toBeInTheDocument();
});

test('a change whose answer got lost is told at its own request, which shows what has become of it', async () => {
  // Two requests are needed to show that the failure appears at one and not at the other.
  const [other, changed] = [await placeOrder(), await placeOrder()];
  await open();
  await expect.element(changed).toBeVisible();
  loseAnswer('submit-pending-1c');
  await changed.getByRole('button', { name: 'Отправить в 1С' }).click();
  await expect.element(changed.getByRole('alert')).toHaveTextContent('Ответ не получен');
  // The change took effect although its answer was lost, and the card shows the status it really
  // has now.
  await expect.element(changed.getByLabelText('Статус заявки')).toHaveValue('submitted');
  await expect.element(changed.getByRole('button', { name: 'Отправить в 1С' })).toBeDisabled();
  await expect.element(other.getByRole('alert')).not.toBeInTheDocument();
});

test('a request that has become an order shows its route and what its workbook held', async () => {
  await open('partner');
  // No filter by number here: the check needs this login to have exactly one request.
  const request = page.getByRole('article');
  await expect.element(request).toHaveTextContent('MSK – KGD');
  await expect.element(request.getByRole('table', { name: '5 POST (12 строк)' })).toBeVisible();
});

test('a request sent to 1C cannot be sent again while the list still shows it as new', async () => {
  const request = await placeOrder();
  await open();
  await expect.element(request).toBeVisible();
  // Held back only after the first list is on the screen, so that just the reload after sending
  // has to wait.
  const answerNow = holdAnswers('drafts-manager');
  await request.getByRole('button', { name: 'Отправить в 1С' }).click();
  await expect.element(request).toHaveTextContent(/Отправлена в 1С, заявка № \S+/);
  await expect.element(request.getByLabelText('Статус заявки')).toHaveValue('new');
  // The status is still 'new' and thus live, so only `busy` can keep the button disabled during
  // this gap.
  await expect.element(request.getByRole('button', { name: 'Отправить в 1С' })).toBeDisabled();
  // Lets the held list through, after which the status itself takes over the blocking.
  answerNow();
  await expect.element(request.getByLabelText('Статус заявки')).toHaveValue('submitted');
});
