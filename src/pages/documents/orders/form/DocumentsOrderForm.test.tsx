/*
 * Drives the order form in a real browser by labels, buttons and keys, and counts requests with a
 * spy on `fetch`. A small parent component takes the form off the page and puts it back, because
 * much of what is checked has to outlive the form: drafts, orders on their way, late answers.
 * Helpers fill in an order, press until it goes out and attach a workbook. Tests about timing hold
 * an answer back, act in the meantime and then let it arrive, so the hold has to come before the
 * press that sends the request.
 */
import { COMPANIES } from '@backend/sample/companies';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { getUnsavedForm, pruneUnsavedForms, unsavedFormKey } from '@/lib/forms/unsavedForms';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { workbookBytes } from '@/testing/workbook';
import { DocumentsOrderFormHost } from './DocumentsOrderFormHost';

/** The form beside another tab. */
function Documents({ customer }: { customer: string }) {
  // The button names the tab it leads to: «Счета» while the form is open, «Заявки» once it is
  // gone. Closing unmounts the form, so whatever is still there after reopening was kept outside
  // the component.
  const [isOpen, setIsOpen] = useState(true);
  // Going back and finishing an order both end here, so after «Понятно» a test has to press
  // «Заявки» to get a form again.
  const leave = () => setIsOpen(false);
  return (
    <>
      <button type="button" onClick={() => setIsOpen(!isOpen)}>
        {isOpen ? 'Счета' : 'Заявки'}
      </button>
      {isOpen && (
        <DocumentsOrderFormHost
          auth={sampleAuth('twoCompanies')}
          activeInn={COMPANIES.yantar.inn}
          activeCustomerName={customer}
          onBack={leave}
          onSuccess={leave}
        />
      )}
    </>
  );
}

/**
 * Without `exact` a name would also match as a part of a longer one, and in any letter case.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const ownNumber = () => page.getByLabelText('Номер заявки заказчика');
const placed = () => page.getByRole('dialog', { name: 'Заявка создана в 1С' });

/**
 * Has to be read before the spy goes on: the route test passes the requests it does not fake to
 * `answer`, and through the spy that would call itself without end.
 */
const answer = window.fetch;
const send = vi.spyOn(window, 'fetch');
afterEach(() => {
  // One test moves the date three days ahead; later tests would otherwise start on that day.
  vi.useRealTimers();
  // Drops the recorded calls, so that `requestsTo` starts from zero in the next test, and the fake
  // answers of the route test with them.
  send.mockReset();
  // They live as long as the page, and all tests order for the same company.
  pruneUnsavedForms([]);
});
/**
 * A request counts from the moment it is sent, whether its answer is held back, fails or succeeds.
 */
const requestsTo = (path: string) => send.mock.calls.filter(([input]) => String(input).includes(path)).length;

/** All that an order from warehouse to warehouse needs. */
async function fillOrder(): Promise<void> {
  // The pickup date is not touched here, so tests that place an order rely on the one the form
  // starts with.
  await button('Указать другой ИНН').click();
  await userEvent.fill(page.getByLabelText('ИНН отправителя'), COMPANIES.sklad.inn);
  // Nobody types the name: it appears as a result of the ИНН. Waiting for it makes sure that step
  // is over before the order is pressed.
  await expect.element(page.getByLabelText('Наименование', { exact: true })).toHaveValue(COMPANIES.sklad.name);
  await userEvent.fill(ownNumber(), 'ЗК-17');
}

/** Presses until the order goes out: while the price is being worked out, the button only says so. */
async function placeOrder(press: 'click' | 'dblClick' = 'click'): Promise<void> {
  // Counts from what went out earlier, so the helper also works for a second order in one test:
  // after one failed order `before` is 1, and the poll ends when the total is 2.
  const before = requestsTo('order-submit');
  const sent = async () => {
    // The button may go with an order that is on its way but not counted yet.
    const pressed = () =>
      button('Оформить')
        [press]({ timeout: 2000 })
        .catch(() => {});
    // Each round of the poll comes through here, so a press is made only while nothing has gone
    // out; otherwise the poll itself could order twice.
    if (requestsTo('order-submit') === before) await pressed();
    return requestsTo('order-submit') - before;
  };
  // Exactly one, not at least one: a double click that sent two orders would give 2, and the poll
  // would run into its timeout.
  await expect.poll(sent).toBe(1);
}

/**
 * Stops before the places are made; the tests press «Создать места» themselves, since some look at
 * what the form says before that.
 */
async function attachGoods(placeCount: string): Promise<void> {
  await page.getByRole('switch', { name: 'Прикрепить заявку' }).click();
  const goods = workbookBytes([
    ['Наименование товара', 'Количество', 'Цена'],
    ['Кружка керамическая', 12, 250],
  ]);
  // Finds the picker only while no goods file is chosen, because afterwards it is labelled with
  // the file's name.
  await userEvent.upload(page.getByLabelText('Загрузить УПД'), new File([goods], 'УПД.xlsx'));
  await userEvent.fill(page.getByLabelText('Кол-во мест'), placeCount);
}

test('an order that fails loses nothing, and one that is left on its way is placed once and shows its number', async () => {
  await renderPart(<Documents customer="Первый" />);
  await expect.element(page.getByText('Заказчик: Первый')).toBeVisible();
  await fillOrder();
  // Set after the form is filled, so that only the order itself meets the failure.
  useBackend({ failing: ['/api/documents/order-submit'] });
  await placeOrder();
  await expect.element(page.getByRole('alert')).toHaveTextContent('HTTP 503');
  await button('Счета').click();
  await button('Заявки').click();
  await expect.element(ownNumber()).toHaveValue('ЗК-17');
  // The form was unmounted in between, so the refusal has to be kept along with the draft and not
  // in the component.
  await expect.element(page.getByRole('alert')).toHaveTextContent('HTTP 503');

  useBackend({});
  // Held until `arrive()`, which leaves time to go away and come back while the order has no
  // answer yet.
  const arrive = holdAnswers('order-submit');
  await placeOrder('dblClick');
  await button('Счета').click();
  await button('Заявки').click();
  await expect.element(button('Оформление…')).toBeDisabled();
  await expect.element(button('Удалить черновик')).toBeDisabled();
  arrive();
  await expect.element(placed()).toHaveTextContent(/Создана заявка № ЛК-\d+/);
  // One that failed and one that went through: neither the double click nor the return to the form
  // added another.
  expect(requestsTo('order-submit')).toBe(2);

  await placed().getByRole('button', { name: 'Понятно' }).click();
  await button('Заявки').click();
  // A placed order takes its draft with it, so the next form starts empty and offers no draft to
  // delete.
  await expect.element(ownNumber()).toHaveValue('');
  await expect.element(button('Удалить черновик')).not.toBeInTheDocument();
});

test('the back gesture of a phone leaves the form, but not while its order is on its way', async () => {
  // Kept from before the spy, which calls it for the real answer, and bound because `matchMedia`
  // has to be called on `window`.
  const matchMedia = window.matchMedia.bind(window);
  // The query 'all' matches on any device, so the page believes it has no hover, while other
  // queries keep their true answers.
  vi.spyOn(window, 'matchMedia').mockImplementation((query) => matchMedia(query === '(hover: none)' ? 'all' : query));
  await renderPart(<Documents customer="Восьмой" />);
  await fillOrder();
  const arrive = holdAnswers('order-submit');
  await placeOrder();
  // On a desktop the browser's close request is this key.
  await userEvent.keyboard('{Escape}');
  // The dialog is rendered by the form. Had Escape closed the form while the order was running,
  // there would be nothing to show the number in.
  arrive();
  await placed().getByRole('button', { name: 'Понятно' }).click();
  await button('Заявки').click();
  await expect.element(ownNumber()).toBeVisible();
  // The same key with no order running does leave, which shows that the first press was held back
  // by the order and not simply lost.
  await userEvent.keyboard('{Escape}');
  await expect.element(ownNumber()).not.toBeInTheDocument();
});

test('nothing is fetched on a day that has passed while the form stood open', async () => {
  await renderPart(<Documents customer="Девятый" />);
  await fillOrder();
  // The price has to be there before the clock moves; otherwise the press could be turned down for
  // the pending price instead of the date.
  await expect.element(page.getByText('Итого')).toBeVisible();
  await expect.element(button('Оформить')).toBeVisible();
  // Only `Date` is faked: the timers behind polling and the form's own waiting have to keep
  // running. Three days are enough to put the date the form started with in the past.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3 * 24 * 60 * 60_000 });
  await button('Оформить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Укажите дату забора');
  // `submit` gives back the name of the missing field, and the button moves the focus there.
  await expect.element(page.getByLabelText('Дата забора')).toHaveFocus();
  expect(requestsTo('order-submit')).toBe(0);
});

test('an order without its number brings the field for it into view', async () => {
  await renderPart(<Documents customer="Седьмой" />);
  await fillOrder();
  await userEvent.fill(ownNumber(), '');
  // Presses again on each round of the poll, because a press during the price calculation does not
  // move the focus.
  const focusedAfterPress = async () => {
    await button('Оформить').click();
    return document.activeElement === ownNumber().element();
  };
  // While the price is being worked out, the button only says so.
  await expect.poll(focusedAfterPress).toBe(true);
  await expect.element(ownNumber()).toBeInvalid();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Укажите номер заявки клиента');
  // The missing number must not put its own field into a part of the page marked as stale.
  expect(ownNumber().element().closest('[data-stale]')).toBeNull();
});

test('an order waits for the workbook that is still being read', async () => {
  await renderPart(<Documents customer="Второй" />);
  await fillOrder();
  await attachGoods('1');
  // Keeps the making of places unfinished, so the order is pressed in the middle of it.
  const arrive = holdAnswers('allocate-sending-ids');
  await button('Создать места').click();
  await expect.element(page.getByText('Дождитесь чтения файла')).toBeVisible();
  await button('Оформить').click();
  // The same words stood beside the button as a hint; the press turns them into an alert.
  await expect.element(page.getByRole('alert')).toHaveTextContent('Дождитесь чтения файла');
  arrive();
  await expect.element(page.getByText('Табличная часть (1 мест)')).toBeInTheDocument();
  // Checked before `placeOrder`, so it covers the refused press alone.
  expect(requestsTo('order-submit')).toBe(0);
  await placeOrder();
  await placed().getByRole('button', { name: 'Понятно' }).click();
});

test('nothing is fetched from the pickup point before while the one chosen last is being located', async () => {
  await renderPart(<Documents customer="Четвёртый" />);
  await fillOrder();
  const from = page.getByRole('region', { name: 'Отправить' });
  await from.getByRole('button', { name: 'Курьером' }).click();
  const points = from.getByLabelText('Пункт из справочника');
  await expect.element(points).toBeEnabled();
  await userEvent.selectOptions(points, from.getByRole('option', { name: 'Шоурум на Пятницкой, 41' }));
  // The first point is located and priced by now. The form therefore holds a complete earlier
  // answer that the next choice has to make unusable.
  await expect.element(page.getByText('Итого')).toBeVisible();
  await expect.element(button('Оформить')).toBeVisible();

  // From here the second point stays without coordinates until `arrive()`.
  const arrive = holdAnswers('geocode');
  await userEvent.selectOptions(points, from.getByRole('option', { name: 'Фулфилмент' }));
  await button('Оформить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Дождитесь адреса ПВЗ');
  expect(requestsTo('order-submit')).toBe(0);

  // The answer finds nobody there, but the form knows what is missing.
  await button('Счета').click();
  // Arrives while the form is unmounted. The reopened form must not wait for it forever, but say
  // that the coordinates are missing and offer to try again.
  arrive();
  await button('Заявки').click();
  await expect.element(from.getByRole('alert')).toHaveTextContent('Не удалось определить координаты ПВЗ');
  await from.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(from.getByText(/Рябиновая улица, 55$/)).toBeVisible();
});

test('places go with their file and their number, and the order waits until there are some', async () => {
  await renderPart(<Documents customer="Третий" />);
  await fillOrder();
  await attachGoods('2');
  // Run in three states: before any places are made, after their number changes, and after another
  // file is chosen. Each time the table has to be gone and the order refused.
  const asksForPlaces = async () => {
    await expect.element(page.getByText(/^Табличная часть/)).not.toBeInTheDocument();
    await button('Оформить').click();
    await expect.element(page.getByRole('alert')).toHaveTextContent('Нажмите «Создать места»');
  };
  await asksForPlaces();
  await button('Создать места').click();
  await expect.element(page.getByText('Табличная часть (2 мест)')).toBeVisible();
  await userEvent.fill(page.getByLabelText('Кол-во мест'), '3');
  await asksForPlaces();
  await button('Создать места').click();
  await expect.element(page.getByText('Табличная часть (3 мест)')).toBeVisible();

  const arriveLate = holdAnswers('allocate-sending-ids');
  await button('Создать места').click();
  // Requests one and two made the 2 and the 3 places. The third has to be on its way before the
  // file is swapped, or it would no longer be a late answer for the old file.
  await expect.poll(() => requestsTo('allocate-sending-ids')).toBe(3);
  await userEvent.upload(page.getByLabelText('УПД.xlsx'), new File(['%PDF'], 'Другой.xls'));
  arriveLate();
  // The places that came late belong to the replaced file, so they must not show up as a table.
  await asksForPlaces();
  // Pressable again: the answer for the other file has come.
  await button('Создать места').click();
  // The content is no workbook. Whether reading fails or finds no rows, either message will do.
  await expect.element(page.getByText(/не найдено строк|Не удалось прочитать файл/)).toBeVisible();
  await button('Убрать файл').click();
  // With no file there is nothing to make places from, so the form stops asking for them.
  await expect.element(page.getByText('Нажмите «Создать места»')).not.toBeInTheDocument();
  expect(requestsTo('order-submit')).toBe(0);
});

test('what the other route does not have goes with the route', async () => {
  // Gives the opposite route an empty list of extras and lets every other request through, so an
  // extra chosen on the first route has no counterpart there.
  send.mockImplementation(async (input, init) =>
    String(input).includes('order-options?direction=kgd_mow')
      ? Response.json({ options: { extras: [] } })
      : answer(input, init),
  );
  await renderPart(<Documents customer="Шестой" />);
  // A locator searches anew on each use, so after a change of route it finds whichever switch is
  // first then, or none.
  const extra = page.getByRole('region', { name: 'Может пригодиться' }).getByRole('switch').first();
  await extra.click();
  await expect.element(extra).toBeChecked();
  const from = page.getByRole('region', { name: 'Отправить' });
  await from.getByRole('button', { name: 'Курьером' }).click();
  const points = from.getByLabelText('Пункт из справочника');
  await expect.element(points).toBeEnabled();
  await userEvent.selectOptions(points, from.getByRole('option', { name: 'Павильон 14-Б' }));
  await expect.element(from.getByRole('alert')).toHaveTextContent('Адрес не найден');

  await page.getByRole('tab', { name: 'КГД → МСК' }).click();
  await expect.element(extra).not.toBeInTheDocument();
  await expect.element(from.getByRole('alert')).not.toBeInTheDocument();
  await page.getByRole('tab', { name: 'МСК → КГД' }).click();
  // The extra is offered again but not chosen: the change of route removed the choice and did not
  // just hide it.
  await expect.element(extra).not.toBeChecked();
});

test('an order file is saved also when the form was left meanwhile', async () => {
  await renderPart(<Documents customer="5 POST" />);
  await page.getByRole('switch', { name: 'Прикрепить заявку' }).click();
  // The saving begins in the first form and is answered only after a second one has taken its
  // place, where the result has to appear.
  const arrive = holdAnswers('fivepost-save');
  const order = workbookBytes([
    ['Номер заказа клиента', 'Артикул вложения (название)'],
    ['FP-1', 'Кружка'],
  ]);
  await userEvent.upload(page.getByLabelText('Загрузить файл'), new File([order], 'заявка.xlsx'));
  await expect.element(page.getByText(/сохранение в базу/)).toBeVisible();
  await button('Счета').click();
  await button('Заявки').click();
  arrive();
  await expect.element(page.getByText('5 POST: 1 строк сохранено, перевод не требуется.')).toBeVisible();

  // Switched off for a look at the places, and on again.
  await page.getByRole('switch', { name: 'Прикрепить заявку' }).click();
  // The switch changes which view is shown and leaves the rows that were read in the cargo state,
  // so they are back without another upload.
  await expect.element(page.getByRole('group', { name: 'Место 1' })).toBeVisible();
  await page.getByRole('switch', { name: 'Прикрепить заявку' }).click();
  await expect.element(page.getByText('5 POST (1 строк)')).toBeVisible();
});

test('a new address in the other city turns the route round, and its field goes on', async () => {
  await renderPart(<Documents customer="Десятый" />);
  const from = page.getByRole('region', { name: 'Отправить' });
  await from.getByRole('button', { name: 'Курьером' }).click();
  await from.getByRole('button', { name: 'Новый адрес' }).click();
  await from.getByRole('button', { name: 'Калининград', exact: true }).click();
  // The form starts with «МСК → КГД»; a sender's address in Калининград only fits the opposite
  // direction.
  await expect.element(page.getByRole('tab', { name: 'КГД → МСК' })).toHaveAttribute('aria-selected', 'true');
  // The turn must not rebuild the address field in a way that loses the focus, or typing would
  // break off.
  await expect.element(from.getByRole('combobox', { name: 'Адрес' })).toHaveFocus();
  await expect.element(page.getByRole('region', { name: 'Вручить' })).toHaveTextContent('Подольск');
});

test('what was entered stays when the company gets its number, or another spelling', async () => {
  // The host falls back on the login's own ИНН when none is passed. Without removing it here, the
  // draft would be kept under a number from the start.
  const { inn: _inn, ...auth } = sampleAuth('twoCompanies');
  const form = (activeInn: string, name = 'Пятый') => (
    <DocumentsOrderFormHost
      auth={auth}
      activeInn={activeInn}
      activeCustomerName={name}
      onBack={() => undefined}
      onSuccess={() => undefined}
    />
  );
  const { rerender } = await renderPart(form(''));
  await userEvent.fill(ownNumber(), 'ЗК-18');
  // The key changes from the customer's name to the number, which mounts a new form, so the draft
  // has to move along to the new key.
  await rerender(form(COMPANIES.yantar.inn));
  await expect.element(ownNumber()).toHaveValue('ЗК-18');
  // Moved and not copied: nothing may stay behind under the name.
  expect(getUnsavedForm(unsavedFormKey(auth.login, '', 'Пятый'))).toBeUndefined();
  // Once there is a number the name is no part of the key, so another spelling leaves the same
  // form in place.
  await rerender(form(COMPANIES.yantar.inn, 'ООО «Пятый»'));
  await expect.element(ownNumber()).toHaveValue('ЗК-18');
});
