/*
 * Runs the orders journal in a browser together with its real catalog hook, so that sorting,
 * searching, opening and deleting are checked by what the page shows. `Journal` plays the page
 * around the section: it holds the orders and replaces them when the catalog asks for a reload.
 * Answers of the backend are held back or lost on purpose, to see the states in between.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { WireRecord } from '@/lib/wire/record';
import { holdAnswers, loseAnswer } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { OrdersSection } from './OrdersSection';
import { useOrdersCatalog } from './useOrdersCatalog';

/**
 * The cost stays a text with its blank and comma, so that sorting has to make a number of it.
 */
const parcel = (name: string, cost: string) => ({
  ПосылкаНаименование: name,
  Перевозка: '0000-117002',
  Товары: [{ ТМЦ: `Товар ${name}`, ИДОтправления: `${name}-1`, Количество: 2, ОбъявленнаяСтоимостьТовара: cost }],
});

/**
 * `fields` come last and replace the defaults, such as the date.
 */
const order = (number: string, fields: WireRecord = {}): WireRecord => ({
  НомерЗаявки: number,
  Дата: '2026-12-14T09:00:00',
  ЗаказчикНаименование: 'ООО «Янтарный берег»',
  ОтправительНаименование: 'ООО «Склад»',
  ПолучательНаименование: 'АО «Причал»',
  ПунктОтправкиНаименование: 'Москва',
  ПунктНазначенияНаименование: 'Калининград, Портовая улица, 24',
  ...fields,
});

/**
 * By date, newest first, these are 9, 10, ЛК-900001, which is not how they stand here. Only the
 * last one waits, so there is a single delete button unless a test adds another order like it.
 */
const ORDERS = [
  order('10', { Посылки: [parcel('Бочка', '1 200,5'), parcel('Ящик', '990')], Комментарий: 'Позвонить' }),
  order('9', { Дата: '2026-12-15T09:00:00', Посылки: [{ Посылка: 'Короб', Товары: [] }] }),
  order('ЛК-900001', { Дата: '2026-12-13T09:00:00', _pendingOrder: true, _pendingOrderId: 1 }),
];

interface JournalProps {
  rows?: readonly WireRecord[];
  asTable?: boolean;
  serviceMode?: boolean;
  search?: string;
  showSums?: boolean;
}

function Journal({ rows = ORDERS, asTable = false, serviceMode = true, search = '', showSums }: JournalProps) {
  const [orders, setOrders] = useState(rows);
  const catalog = useOrdersCatalog({
    active: true,
    ordersItems: orders,
    auth: sampleAuth('twoCompanies'),
    effectiveActiveInn: '',
    activeCustomerName: 'ООО «Янтарный берег»',
    effectiveServiceMode: serviceMode,
    customerFilter: '',
    effectiveSearchText: search,
    sortBy: 'date',
    sortOrder: 'desc',
    // The reload gives the first two orders whatever `rows` were. None of them waits, so all
    // delete buttons vanish after it, even where two orders were waiting.
    onOrdersMutate: async () => setOrders(ORDERS.slice(0, 2)),
  });
  return (
    <OrdersSection
      {...catalog}
      active
      showSums={showSums}
      ordersLoading={false}
      ordersError={null}
      onRetry={() => undefined}
      tableModeEffective={asTable}
      docsMotionEnabled={false}
      effectiveServiceMode={serviceMode}
      effectiveSearchText={search}
      onDeletePendingOrder={catalog.handleDeletePendingOrder}
      onOpenCargo={() => undefined}
    />
  );
}

test('an order that waits can be deleted after a question, and is gone also when the answer got lost', async () => {
  // The first question is answered with no and the later ones with yes: the first press must leave
  // the order alone, the second deletes it.
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  const tell = vi.spyOn(window, 'alert').mockReturnValue();
  await renderPart(<Journal />);
  const remove = page.getByRole('button', { name: 'Удалить заявку' });
  await expect.element(remove).toBeVisible();
  await remove.click();
  expect(ask).toHaveBeenCalledWith('Удалить заявку?');
  loseAnswer('order-delete');
  await remove.click();
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('Ответ не получен. Проверьте, выполнено ли действие.');
  expect(tell).toHaveBeenCalledOnce();
  await expect.element(remove).not.toBeInTheDocument();
});

test('while one order is being deleted, the others cannot be', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<Journal rows={[...ORDERS, order('ЛК-900002', { _pendingOrder: true, _pendingOrderId: 2 })]} />);
  const remove = page.getByRole('button', { name: 'Удалить заявку' });
  // Held before the press, so the deletion is still under way when the other button is looked at;
  // `arrive()` lets it end.
  const arrive = holdAnswers('order-delete');
  await remove.last().click();
  await expect.element(remove.first()).toBeDisabled();
  arrive();
  await expect.element(remove).not.toBeInTheDocument();
});

/**
 * Finds the orders by their closed buttons, so one that is open would be missing. It reads the
 * page at once without waiting, which is why the sorting test polls it.
 */
const numbers = () =>
  page
    .getByRole('table', { name: 'Заявки' })
    .getByRole('button', { expanded: false })
    .elements()
    .map((button) => button.parentElement?.textContent);

test('staff sort the table by numbers, and open an order by keyboard to what the search has found', async () => {
  await renderPart(<Journal asTable search="Ящик" />);
  const table = page.getByRole('table', { name: 'Заявки' });
  await expect.element(table.getByRole('columnheader', { name: 'Комментарий' })).toBeInTheDocument();
  // Only order 10 has "Ящик" in its parcels; the search has dropped the others.
  expect(numbers()).toEqual(['10']);
  const opener = table.getByRole('button', { name: '10', expanded: false });
  (opener.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  const parcels = page.getByRole('table', { name: 'Посылки' });
  // Row 0 is the head. "Ящик" is the second parcel of the order and leads only because it was
  // found.
  await expect.element(parcels.getByRole('row').nth(1)).toHaveTextContent(/^Ящик/);
  await expect.element(parcels.getByRole('row').nth(2)).toHaveTextContent(/^Бочка/);
});

test.each([true, false])(
  'all that is in a parcel is shown, and what was searched for is marked (table: %s)',
  async (asTable) => {
    const goods = [
      ['Лампа', 3000],
      ['Стол', 15_000],
      ['Диван', 42_000],
    ].map(([name, cost]) => ({ ТМЦ: name, Количество: 1, ОбъявленнаяСтоимостьТовара: cost }));
    const rows = [order('11', { Посылки: [{ Посылка: 'Место 1', Товары: goods }] })];
    await renderPart(<Journal rows={rows} asTable={asTable} search="диван" />);
    // The button is named by the bare number in the table and by "Заявка 11" on a card; a pattern
    // tied to the end fits both.
    await page.getByRole('button', { name: /11$/ }).click();
    const table = page.getByRole('table', { name: 'Посылки' });
    for (const text of ['Лампа', '3000', 'Стол', '15000', 'Диван', '42000']) {
      await expect.element(table).toHaveTextContent(text);
    }
    // The search was in small letters, so this also shows that case does not matter. Nothing waits
    // here: the loop above has waited for the table.
    expect([...table.element().querySelectorAll('mark')].map((mark) => mark.textContent)).toEqual(['Диван']);
  },
);

test('who may see no sums finds none in an order', async () => {
  // The two orders take the two ways of `OrderDetails`: number 10 shows parcels, number 12 the
  // journal table. The sums must be gone from both.
  const places = [{ n: 1, idOtpravleniya: 'К-1', items: [{ name: 'Ваза', quantity: 1, price: 777 }] }];
  const orders = [ORDERS[0] ?? {}, order('12', { _legacyTableRows: places })];
  await renderPart(<Journal asTable showSums={false} rows={orders} />);
  await page.getByRole('button', { name: '10', exact: true }).click();
  await expect.element(page.getByRole('table', { name: 'Посылки' })).toHaveTextContent('Бочка');
  // Neither the head nor a figure may be left; 990 is the cost of "Ящик".
  await expect.element(page.getByRole('table', { name: 'Посылки' })).not.toHaveTextContent(/Стоимость|990/);
  await page.getByRole('button', { name: '12', exact: true }).click();
  await expect.element(page.getByRole('table', { name: /^Табличная часть/ })).toHaveTextContent('Ваза');
  await expect.element(page.getByRole('table', { name: /^Табличная часть/ })).not.toHaveTextContent(/Цена|Сумма|777/);
});

test('what is ordered by the metre keeps its half metre', async () => {
  const places = [{ n: 1, items: [{ name: 'Кабель', quantity: 12.5, price: 40.5 }] }];
  await renderPart(<Journal asTable rows={[order('13', { _legacyTableRows: places })]} />);
  await page.getByRole('button', { name: '13', exact: true }).click();
  // The texts of the cells run together: the name, 12,5, 40,5 and their product, 12.5 × 40.5 =
  // 506.25.
  await expect.element(page.getByRole('row', { name: /Кабель/ })).toHaveTextContent('Кабель12,540,5506,25');
});

test('the journal and the parcels of an order are sorted by what their figures mean', async () => {
  await renderPart(<Journal asTable />);
  // Before any press the order is that of the dates, newest first.
  await expect.poll(numbers).toEqual(['9', '10', 'ЛК-900001']);
  await page.getByRole('button', { name: 'Номер заявки', exact: true }).click();
  // As text, "10" would come before "9". This order equals the one by date, so only the second
  // press shows that the column sorts.
  await expect.poll(numbers).toEqual(['9', '10', 'ЛК-900001']);
  await page.getByRole('button', { name: 'Номер заявки', exact: true }).click();
  await expect.poll(numbers).toEqual(['ЛК-900001', '10', '9']);

  await page.getByRole('button', { name: '10', exact: true }).click();
  const parcels = page.getByRole('table', { name: 'Посылки' });
  // The first press sorts upwards. In the order itself "Бочка" stands first, so the two lines have
  // to change places.
  await parcels.getByRole('button', { name: 'Стоимость' }).click();
  // "1 200,5" is more than 990.
  await expect.element(parcels.getByRole('row').nth(1)).toHaveTextContent(/^Ящик/);
  await expect.element(parcels.getByRole('row').nth(2)).toHaveTextContent(/^Бочка/);
});
