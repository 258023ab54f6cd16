import { COMPANIES } from '@backend/sample/companies';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { getUnsavedForm, unsavedFormKey } from '@/lib/forms/unsavedForms';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { workbookBytes } from '@/testing/workbook';
import { DocumentsOrderFormHost } from './DocumentsOrderFormHost';

/** The form beside another tab. Drafts live as long as the page, so each test orders for a customer of its own. */
function Documents({ customer }: { customer: string }) {
  const [isOpen, setIsOpen] = useState(true);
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

const button = (name: string) => page.getByRole('button', { name, exact: true });
const ownNumber = () => page.getByLabelText('Номер заявки заказчика');
const placed = () => page.getByRole('dialog', { name: 'Заявка создана в 1С' });

const send = vi.spyOn(window, 'fetch');
afterEach(() => void send.mockClear());
const requestsTo = (path: string) => send.mock.calls.filter(([input]) => String(input).includes(path)).length;

/** All that an order from warehouse to warehouse needs. */
async function fillOrder(): Promise<void> {
  await button('Указать другой ИНН').click();
  await userEvent.fill(page.getByLabelText('ИНН отправителя'), COMPANIES.sklad.inn);
  await expect.element(page.getByLabelText('Наименование', { exact: true })).toHaveValue(COMPANIES.sklad.name);
  await userEvent.fill(ownNumber(), 'ЗК-17');
}

/** Presses until the order goes out: while the price is being worked out, the button only says so. */
async function placeOrder(press: 'click' | 'dblClick' = 'click'): Promise<void> {
  const before = requestsTo('order-submit');
  const sent = async () => {
    // The button may go with an order that is on its way but not counted yet.
    const pressed = () =>
      button('Оформить')
        [press]({ timeout: 2000 })
        .catch(() => {});
    if (requestsTo('order-submit') === before) await pressed();
    return requestsTo('order-submit') - before;
  };
  await expect.poll(sent).toBe(1);
}

async function attachGoods(placeCount: string): Promise<void> {
  await page.getByRole('switch', { name: 'Прикрепить заявку' }).click();
  const goods = workbookBytes([
    ['Наименование товара', 'Количество', 'Цена'],
    ['Кружка керамическая', 12, 250],
  ]);
  await userEvent.upload(page.getByLabelText('Загрузить УПД'), new File([goods], 'УПД.xlsx'));
  await userEvent.fill(page.getByLabelText('Кол-во мест'), placeCount);
}

test('an order that fails loses nothing, and one that is left on its way is placed once and shows its number', async () => {
  await renderPart(<Documents customer="Первый" />);
  await fillOrder();
  useBackend({ failing: ['/api/documents/order-submit'] });
  await placeOrder();
  await expect.element(page.getByRole('alert')).toHaveTextContent('HTTP 503');
  await button('Счета').click();
  await button('Заявки').click();
  await expect.element(ownNumber()).toHaveValue('ЗК-17');
  await expect.element(page.getByRole('alert')).toHaveTextContent('HTTP 503');

  useBackend({});
  const arrive = holdAnswers('order-submit');
  await placeOrder('dblClick');
  await button('Счета').click();
  await button('Заявки').click();
  await expect.element(button('Оформление…')).toBeDisabled();
  await expect.element(button('Удалить черновик')).toBeDisabled();
  arrive();
  await expect.element(placed()).toHaveTextContent(/Создана заявка № ЛК-\d+/);
  expect(requestsTo('order-submit')).toBe(2);

  await placed().getByRole('button', { name: 'Понятно' }).click();
  await button('Заявки').click();
  await expect.element(ownNumber()).toHaveValue('');
  await expect.element(button('Удалить черновик')).not.toBeInTheDocument();
});

test('what arrives after the order was placed does not hide its number', async () => {
  await renderPart(<Documents customer="Второй" />);
  await fillOrder();
  await attachGoods('1');
  const arrive = holdAnswers('allocate-sending-ids');
  await button('Создать места').click();
  await expect.poll(() => requestsTo('allocate-sending-ids')).toBe(1);
  await placeOrder();
  await expect.element(placed()).toBeVisible();
  arrive();
  await expect.element(page.getByText('Табличная часть (1 мест)')).toBeInTheDocument();
  await expect.element(placed()).toBeVisible();
});

test('nothing is fetched from the pickup point before while the one chosen last is being located', async () => {
  await renderPart(<Documents customer="Четвёртый" />);
  await fillOrder();
  const from = page.getByRole('region', { name: 'Отправить' });
  await from.getByRole('button', { name: 'Курьером' }).click();
  const points = from.getByLabelText('Пункт из справочника');
  await expect.element(points).toBeEnabled();
  await userEvent.selectOptions(points, from.getByRole('option', { name: 'Шоурум на Пятницкой, 41' }));
  await expect.element(page.getByText('Итого')).toBeVisible();
  await expect.element(button('Оформить')).toBeVisible();

  const arrive = holdAnswers('geocode');
  await userEvent.selectOptions(points, from.getByRole('option', { name: 'Фулфилмент' }));
  await button('Оформить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Укажите адреса отправки и назначения');
  expect(requestsTo('order-submit')).toBe(0);

  // The answer finds nobody there, but the form knows what is missing.
  await button('Счета').click();
  arrive();
  await button('Заявки').click();
  await expect.element(from.getByRole('alert')).toHaveTextContent('Не удалось определить координаты ПВЗ');
  await from.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(from.getByText(/Рябиновая улица, 55$/)).toBeVisible();
});

test('places are made beside what is entered meanwhile, and only of the file that is still attached', async () => {
  await renderPart(<Documents customer="Третий" />);
  await attachGoods('2');
  const arrive = holdAnswers('allocate-sending-ids');
  await button('Создать места').click();
  await userEvent.fill(page.getByLabelText('Кол-во мест'), '3');
  arrive();
  await expect.element(page.getByText('Табличная часть (2 мест)')).toBeVisible();
  await expect.element(page.getByLabelText('Кол-во мест')).toHaveValue(3);

  const arriveLate = holdAnswers('allocate-sending-ids');
  await button('Создать места').click();
  await expect.poll(() => requestsTo('allocate-sending-ids')).toBe(2);
  await page.getByLabelText('Тип вложения').selectOptions('');
  await page.getByLabelText('Тип вложения').selectOptions('upd');
  arriveLate();
  await userEvent.fill(page.getByLabelText('Кол-во мест'), '1');
  await userEvent.upload(page.getByLabelText('Загрузить УПД'), new File(['%PDF'], 'УПД.xls'));
  // Pressable again: the answer for the other file has come.
  await button('Создать места').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent(/не найдено строк|Не удалось прочитать файл/);
  await expect.element(page.getByText(/^Табличная часть/)).not.toBeInTheDocument();
});

test('an order file is saved also when the form was left meanwhile', async () => {
  await renderPart(<Documents customer="5 POST" />);
  await page.getByRole('switch', { name: 'Прикрепить заявку' }).click();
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
});

test('what was entered before the company was known stays when it is', async () => {
  const { inn: _inn, ...auth } = sampleAuth('twoCompanies');
  const form = (activeInn: string) => (
    <DocumentsOrderFormHost
      auth={auth}
      activeInn={activeInn}
      activeCustomerName="Пятый"
      onBack={() => undefined}
      onSuccess={() => undefined}
    />
  );
  const { rerender } = await renderPart(form(''));
  await userEvent.fill(ownNumber(), 'ЗК-18');
  await rerender(form(COMPANIES.yantar.inn));
  await expect.element(ownNumber()).toHaveValue('ЗК-18');
  expect(getUnsavedForm(unsavedFormKey(auth.login, '', 'Пятый'))).toBeUndefined();
});
