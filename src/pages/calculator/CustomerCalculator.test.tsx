/*
 * Runs the whole calculator page in a browser against a sample backend and checks what becomes of
 * orders, drafts and offers when the user leaves, switches login or keeps typing meanwhile. Form
 * and order state outlive the mounted page, so many tests unmount and render again to see what was
 * kept. Answers are held back and released by the test, which fixes the order of events. The
 * weight field shows which form is present: 10 for a fresh one, 25 after L, 50 after XL.
 */
import { COMPANIES } from '@backend/sample/companies';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { forgetCalcOrder, forgetLostCalcOrder } from '@/lib/calculator/calcOrderRun';
import { fetchCalcDrafts, saveCalcDraft } from '@/lib/calculator/client';
import { ListContextProvider } from '@/lib/shell/listContext';
import { AppNavigationContext } from '@/lib/shell/useAppNavigation';
import { holdAnswers, holdRequests, loseAnswer, useBackend } from '@/testing/backend';
import { NOWHERE } from '@/testing/nowhere';
import { renderPart, sampleAuth } from '@/testing/render';
import { QuarnCalculatorPage } from '../QuarnCalculatorPage';

const nothing = () => undefined;
const AUTH = sampleAuth('twoCompanies');
/**
 * Each call makes a new element, with the draft id as it is at that moment; a later change of the
 * id needs another render.
 */
const calculator = (draftId: string | null = null, onDraftConsumed: () => void = nothing, auth = AUTH) => (
  <AppNavigationContext value={NOWHERE}>
    <QuarnCalculatorPage auth={auth} onBack={nothing} restoreDraftId={draftId} onDraftConsumed={onDraftConsumed} />
  </AppNavigationContext>
);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const weight = () => page.getByRole('textbox', { name: 'Вес, кг' });
const placed = () => page.getByText(/^Создана заявка №/);

/**
 * Taken before the spy is installed. refuseOrders calls it from inside the spy, and going through
 * window.fetch there would call itself without end.
 */
const answer = window.fetch;
const send = vi.spyOn(window, 'fetch');
/**
 * Counts since the last mockReset, and so within the current test.
 */
const ordersSent = () => send.mock.calls.filter(([input]) => String(input).endsWith('quarn-calculator/order')).length;

// A fixed size, because the page places its buttons differently on narrow screens.
beforeEach(() => page.viewport(1280, 800));
afterEach(() => {
  // Undoes the faked date, the refusals and the recorded calls, so that none of them reaches the
  // next test.
  vi.useRealTimers();
  send.mockReset();
  // It lives as long as the page.
  forgetCalcOrder(AUTH.login);
});

/** A box of 25 kg with its price. */
async function enterBox(): Promise<void> {
  await button('L').click();
  await expect.element(page.getByText('Итого')).toBeVisible();
  await expect.element(page.getByText('Пересчёт…')).not.toBeInTheDocument();
}

/** The answer comes when the test says so. */
async function orderSlowly(): Promise<() => void> {
  await enterBox();
  // The hold has to be in place before the press, or the answer could slip through.
  const arrive = holdAnswers('quarn-calculator/order');
  await button('Оформить').click();
  // The disabled draft button is the sign that the order is under way; returning sooner would let
  // a test act before it has begun.
  await expect.element(button('Сохранить черновик')).toBeDisabled();
  return arrive;
}

/**
 * The request is still sent and just its response is replaced, so a refusal can be held back like
 * an ordinary answer. Other addresses get their real response.
 */
function refuseOrders(status = 409): void {
  send.mockImplementation(async (input, init) => {
    const response = await answer(input, init);
    return String(input).endsWith('quarn-calculator/order')
      ? Response.json({ error: 'Приём заявок закрыт' }, { status })
      : response;
  });
}

// The last column is the weight expected at the end: a placed order leaves a fresh form with 10, a
// refused one gives back the 25 that was entered.
test.each([
  ['placed', nothing, placed, '10'],
  ['refused', () => refuseOrders(), () => page.getByText('Приём заявок закрыт'), '25'],
])('whoever looks elsewhere while an order is on its way learns that it was %s', async (_, prepare, outcome, kept) => {
  prepare();
  const first = await renderPart(calculator());
  const arrive = await orderSlowly();
  await button('Назад').click();
  await first.unmount();
  const second = await renderPart(calculator());
  await expect.element(weight()).toHaveValue('25');
  await expect.element(button('Оформить')).toBeDisabled();
  // Unmounted before the answer is released, so the outcome arrives while no page is there to
  // receive it.
  await second.unmount();

  arrive();
  await renderPart(calculator());
  await expect.element(outcome()).toBeVisible();
  // The table holds the function itself, which is why comparing by identity tells the two cases
  // apart. After a refusal there is no such button to press.
  if (outcome === placed) await button('Новый расчёт').click();
  await expect.element(weight()).toHaveValue(kept);
  await expect.element(button('Оформить')).toBeEnabled();
  // Three pages were mounted, yet the order went out once.
  expect(ordersSent()).toBe(1);
});

test.each([
  ['placed', nothing, placed],
  ['refused', () => refuseOrders(), () => page.getByText('Приём заявок закрыт')],
])('what is entered while an order is on its way stays when it is %s', async (_, prepare, outcome) => {
  prepare();
  const first = await renderPart(calculator());
  const arrive = await orderSlowly();
  // Changes the form from 25 to 50 after the order has left, so the form no longer matches what
  // was ordered and has to survive either outcome.
  await button('XL').click();
  arrive();
  await expect.element(outcome()).toBeVisible();
  if (outcome === placed) await button('Новый расчёт').click();
  await expect.element(weight()).toHaveValue('50');
  await first.unmount();
  await renderPart(calculator());
  await expect.element(weight()).toHaveValue('50');
});

test('a placed order does not stay in the form after a press on what was chosen already', async () => {
  await renderPart(calculator());
  const arrive = await orderSlowly();
  // The same box again leaves the content equal to what was ordered. Unlike a press on XL, this
  // must not count as new input, so the form ends at 10.
  await button('L').click();
  arrive();
  await button('Новый расчёт').click();
  await expect.element(weight()).toHaveValue('10');
});

test('what is being ordered does not stand in the form of the login that is chosen meanwhile', async () => {
  const other = calculator(null, nothing, sampleAuth('oneCompany'));
  const { rerender } = await renderPart(calculator());
  const arrive = await orderSlowly();
  await rerender(other);
  // 10 and not 25: the other login sees its own fresh form.
  await expect.element(weight()).toHaveValue('10');
  await button('XL').click();
  // The answer for the first login arrives while the second one is on screen. It has to show up
  // after the switch back, and the 50 entered under the second login has to stay.
  arrive();
  await rerender(calculator());
  await expect.element(placed()).toBeVisible();
  await button('Новый расчёт').click();
  await expect.element(weight()).toHaveValue('10');
  await rerender(other);
  await expect.element(weight()).toHaveValue('50');
});

test('an order and its outcome belong to their login, whatever another one does meanwhile', async () => {
  const { rerender, unmount } = await renderPart(calculator());
  await enterBox();
  // The first login ends with an order whose answer is lost, the second with one that is placed.
  // Neither outcome may replace the other.
  loseAnswer('quarn-calculator/order');
  await button('Оформить').click();
  await expect.element(button('Расчёты и заявки')).toBeVisible();
  await rerender(calculator(null, nothing, sampleAuth('oneCompany')));
  const arrive = await orderSlowly();
  await rerender(calculator());
  await button('XL').click();
  arrive();
  // By then the answer is there.
  await weight().click();
  await unmount();
  await renderPart(calculator());
  await expect.element(weight()).toHaveValue('50');
  await expect.element(button('Расчёты и заявки')).toBeVisible();
});

test('who has looked for an order without an answer reads no more of it, but a refusal waits to be read', async () => {
  // A 502 leaves open whether the order was accepted, so the alert says that no answer came. The
  // default 409 further down is a clear refusal, and forgetLostCalcOrder must leave that one
  // standing.
  refuseOrders(502);
  await renderPart(calculator());
  await enterBox();
  await button('Оформить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent(/^Ответ не получен.*Приём заявок закрыт$/);
  forgetLostCalcOrder(AUTH.login);
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();

  refuseOrders();
  await button('Оформить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Приём заявок закрыт');
  forgetLostCalcOrder(AUTH.login);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Приём заявок закрыт');
});

test('in service mode the page names the customer for whom it orders', async () => {
  const { name: activeCustomerName, inn: activeInn } = COMPANIES.mebel;
  // Supplied through the context, since the page takes the active customer from there and not from
  // a prop.
  const list = { useServiceRequest: true, searchText: '', activeInn, activeCustomerName, showCustomerColumn: true };
  await renderPart(<ListContextProvider value={list}>{calculator()}</ListContextProvider>);
  await expect.element(page.getByText(`Заказчик: ${activeCustomerName}`)).toBeVisible();
});

test('nothing is fetched on a day that has passed while the form stood open', async () => {
  await renderPart(calculator());
  await enterBox();
  // Fakes Date alone; with the timers faked too, the waiting inside expect.element could stall.
  // Three days ahead, the pickup day in the open form lies in the past.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3 * 24 * 60 * 60_000 });
  await button('Оформить').click();
  await expect.element(page.getByText('Укажите дату забора')).toBeVisible();
  // The page has to stop the order itself, before a request is made.
  expect(ordersSent()).toBe(0);
});

test('a weight that is no number is still there after a look elsewhere, and neither ordered nor saved', async () => {
  const first = await renderPart(calculator());
  // Text that does not parse as a number has to be kept as typed; storing just the number would
  // lose it on the way to the next page.
  await userEvent.fill(weight(), '150 кг');
  await first.unmount();
  await renderPart(calculator());
  await expect.element(weight()).toBeInvalid();
  await expect.element(page.getByText('Исправьте отмеченные поля груза')).toBeVisible();
  await expect.element(button('Оформить')).toBeDisabled();
  await expect.element(button('Сохранить черновик')).toBeDisabled();
});

test('an offer is that of the calculation for which it was opened', async () => {
  await renderPart(calculator());
  const arrive = await orderSlowly();
  // The form starts anew when the order is placed.
  await expect.element(button('Коммерческое предложение')).toBeDisabled();
  arrive();
  await button('Новый расчёт').click();

  // Holds the request itself and not its answer, so the backend can still be told to fail before
  // it gets there.
  const arriveLate = holdRequests('quarn-calculator/quote');
  await button('XL').click();
  await button('Коммерческое предложение').click();
  const recipient = page.getByRole('textbox', { name: 'Email получателя' });
  await userEvent.fill(recipient, 'buh@mail.example');
  // Has to come before arriveLate, which lets the waiting price request through to fail. The open
  // offer must keep its recipient nonetheless.
  useBackend({ failing: ['/api/quarn-calculator/quote'] });
  arriveLate();
  await expect.element(page.getByText(/^Сервис временно недоступен/)).toBeInTheDocument();
  await expect.element(recipient).toHaveValue('buh@mail.example');
});

test('a calculation that is left while it is being saved makes room for the next one', async () => {
  const first = await renderPart(calculator());
  await button('L').click();
  // The page is gone before the save is answered, so the cleared form at the end cannot come from
  // a component that was still mounted.
  const arrive = holdAnswers('quarn-calculator/drafts');
  await button('Сохранить черновик').click();
  await button('Назад').click();
  await first.unmount();
  arrive();
  // Asks the backend directly, as no page is left on which the saved draft could be seen.
  await expect.poll(() => fetchCalcDrafts(AUTH)).toHaveLength(1);
  await renderPart(calculator());
  await expect.element(weight()).toHaveValue('10');
});

test('a draft that could not be opened does not come over what was entered instead', async () => {
  const { id } = await saveCalcDraft(AUTH, { status: 'draft', formState: {}, quote: null });
  // Plays the part of the page's owner, who holds the wanted draft id until onDraftConsumed is
  // called.
  let wanted: string | null = id;
  const dropDraft = () => {
    wanted = null;
  };
  // Set after the draft is saved, because saving uses the same address.
  useBackend({ failing: ['/api/quarn-calculator/drafts'] });
  const first = await renderPart(calculator(wanted, dropDraft));
  await expect.element(page.getByRole('alert')).toBeVisible();
  // A failed load does not use up the id. Typing something else does, and so the next page opens
  // with the 50 instead of asking for the draft again.
  expect(wanted).toBe(id);
  await button('XL').click();
  await expect.poll(() => wanted).toBeNull();
  await first.unmount();
  await renderPart(calculator(wanted, dropDraft));
  await expect.element(weight()).toHaveValue('50');
});

test('each offer is kept by itself, and so is what is saved beside them', async () => {
  await renderPart(calculator());
  for (const [box, email] of [
    ['L', 'first@mail.example'],
    ['XL', 'second@mail.example'],
  ] as const) {
    await button(box).click();
    // Waits for the price of the new box, so that the offer is not made from the one before.
    await expect.element(page.getByText('Пересчёт…')).not.toBeInTheDocument();
    await button('Коммерческое предложение').click();
    await userEvent.fill(page.getByRole('textbox', { name: 'Email получателя' }), email);
    await button('Отправить').click();
    await expect.element(page.getByText(`КП отправлено на ${email}`)).toBeVisible();
    await button('Закрыть').click();
  }
  await button('Сохранить черновик').click();
  await expect.element(page.getByText('Черновик сохранён')).toBeVisible();
  // The newest comes first, and the plain draft has no recipient. Three entries show that neither
  // the second offer nor the draft overwrote an earlier one.
  const kept = (await fetchCalcDrafts(AUTH)).map(({ recipientEmail }) => recipientEmail);
  expect(kept).toEqual(['', 'second@mail.example', 'first@mail.example']);
});

test('a look at a saved calculation does not cost what is being typed', async () => {
  const save = (weightKg: number) =>
    saveCalcDraft(AUTH, { status: 'draft', formState: { places: [{ weightKg, volumeM3: 2 }] }, quote: null });
  // Saved one after the other, not in parallel; their weights of 700 and 800 tell them apart in
  // the form.
  const [{ id }, other] = [await save(700), await save(800)];
  const first = await renderPart(calculator());
  await button('XL').click();
  await first.unmount();
  // The first question is answered with no, which keeps the typed 50, and later ones with yes,
  // which lets the draft with 700 in.
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  const second = await renderPart(calculator(id));
  await expect.element(weight()).toHaveValue('50');
  await second.unmount();
  const third = await renderPart(calculator(id));
  await expect.element(weight()).toHaveValue('700');
  await third.unmount();
  // Nothing has been typed since.
  await renderPart(calculator(other.id));
  await expect.element(weight()).toHaveValue('800');
  // Three drafts were opened but two questions asked: an untouched saved calculation may be
  // replaced without one.
  expect(ask).toHaveBeenCalledTimes(2);
});
