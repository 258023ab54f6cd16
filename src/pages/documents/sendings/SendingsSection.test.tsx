import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { useBackend } from '@/testing/backend';
import { renderPart, sampleAccount, sampleAuth } from '@/testing/render';
import { DocumentsPage } from '../DocumentsPage';

const doNothing = () => undefined;

async function openSendings({ width = 1280, searchText = '' } = {}) {
  history.replaceState(null, '', '?section=Отправки');
  localStorage.setItem('quarn.docs.tableMode', 'true');
  await page.viewport(width, 900);
  const view = await renderPart(
    <main style={{ height: 900, overflow: 'auto' }}>
      <DateFilterProvider>
        <DocumentsPage
          auth={sampleAuth('staff')}
          permissions={sampleAccount('staff').permissions}
          useServiceRequest
          hasAnalytics
          searchText={searchText}
          onOpenCargo={doNothing}
          onOpenAisWithMmsi={doNothing}
        />
      </DateFilterProvider>
    </main>,
    { as: 'staff' },
  );
  await expect.element(selectAll()).toBeVisible();
  return view;
}

afterEach(() => {
  vi.useRealTimers();
});

const selectAll = () => page.getByRole('checkbox', { name: 'Выбрать все отправки' });
const button = (name: string | RegExp) => page.getByRole('button', { name });
const countIn = (text: string | undefined, pattern: RegExp) => Number(pattern.exec(text ?? '')?.[1]);
const selectedCount = () => countIn(page.getByText('Выбрано отправок').element().textContent ?? '', /отправок: (\d+)/);

test('what a filter hides is no longer selected, also when the filter goes', async () => {
  // In some weeks the sample has a sending without a number, which is known by its place in the list.
  const now = new Date(2026, 4, 20, 12);
  vi.useFakeTimers({ toFake: ['Date'], now });
  useBackend({ now });
  await openSendings();
  await selectAll().click();
  const all = selectedCount();
  const onTheWay = button(/^В пути: .*%/);
  const count = countIn(onTheWay.element().textContent ?? '', /\((\d+)\)/);
  expect(count).toBeLessThan(all);
  await onTheWay.click();
  await expect.poll(selectedCount).toBe(count);
  await expect.element(selectAll()).toBeChecked();
  await onTheWay.click();
  await expect.element(selectAll()).not.toBeChecked();
  expect(selectedCount()).toBe(count);
});

test('what the shipments would tell stays open while they cannot be loaded', async () => {
  useBackend({ failing: ['/api/perevozki'] });
  await openSendings();
  const table = page.getByRole('table', { name: 'Отправки' });
  await expect.element(page.getByRole('alert')).toBeVisible();
  await expect.element(table).not.toHaveTextContent(/(^|\D)0 ₽/);
  await expect.element(button(/^(В пути|Доставлено): .*%/)).not.toBeInTheDocument();
  useBackend({});
  await button('Повторить').click();
  await expect.element(button(/^В пути: .*%/)).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('customs marks that could not be saved are counted', async () => {
  await openSendings();
  for (const place of [0, 1, 2])
    await page
      .getByLabelText(/^Выбрать отправку/)
      .nth(place)
      .click();
  const platformFetch = window.fetch;
  let saves = 0;
  const send = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    const isSecond = String(input).includes('sendings-eor') && ++saves === 2;
    return isSecond ? new Response('{}', { status: 500 }) : platformFetch(input, init);
  });
  await button('EOR').click();
  await page.getByRole('menuitem', { name: 'Разворот' }).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('EOR обновлён частично: 2 из 3.');
  await expect.element(button('EOR')).toHaveFocus();
  expect(selectedCount()).toBe(3);
  send.mockRestore();
});

test('the customs marks of a month are saved a few at a time', async () => {
  await openSendings();
  await selectAll().click();
  const all = selectedCount();
  const platformFetch = window.fetch;
  let underWay = 0;
  let most = 0;
  const send = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    underWay += 1;
    most = Math.max(most, underWay);
    return platformFetch(input, init).finally(() => {
      underWay -= 1;
    });
  });
  await button('EOR').click();
  await page.getByRole('menuitem', { name: 'Разворот' }).click();
  await expect.element(page.getByText(`EOR обновлён для ${all} отправок.`)).toBeVisible();
  expect(most).toBeLessThan(10);
  send.mockRestore();
});

test('what is done for the next truck leaves the first one alone, and each shows its own marks', async () => {
  await openSendings();
  const row = (place: number) => page.getByTitle('Показать посылки').nth(place);
  const marks = ['Полный досмотр', 'Въезд разрешен'];
  for (const [place, mark] of marks.entries()) {
    await row(place).getByRole('checkbox').click();
    await button('EOR').click();
    await page.getByRole('menuitem', { name: mark }).click();
    await expect.element(row(place)).toHaveTextContent(mark);
    expect(selectedCount()).toBe(0);
  }
  await expect.element(row(0)).toHaveTextContent('Полный досмотр');
  await row(1).getByRole('checkbox').click();
  await button('Санкции').click();
  await expect.element(row(1)).toHaveTextContent(/Въезд разрешен\s*(Санкции|Проверить|Без санкций) \S/);
});

test('a truck that was found by one shipment gets the new date for all that its customers have in it', async () => {
  const opened = () => page.getByTitle('Показать посылки').first().click();
  const view = await openSendings();
  await opened();
  await button('По перевозкам').click();
  const shipments = page.getByRole('table', { name: 'Перевозки отправки' }).getByTitle('Открыть карточку перевозки');
  const numbers = shipments.elements().map(({ textContent }) => textContent);
  expect(numbers.length).toBeGreaterThan(1);
  await view.unmount();

  await openSendings({ searchText: numbers[0] });
  await opened();
  await button('По заказчику').click();
  await page.getByRole('checkbox', { name: 'Выбрать всех заказчиков' }).click();
  const send = vi.spyOn(window, 'fetch');
  const queued = () =>
    send.mock.calls.map(([, init]) => JSON.parse(String(init?.body ?? '{}'))).filter(({ date }) => date !== undefined);
  await button('Плановая дата прибытия на терминал').nth(1).click();
  const day = page.getByLabelText('Плановая дата', { exact: true });
  await day.fill('0027-05-12');
  await button('Записать').click();
  expect(queued()).toEqual([]);
  await day.fill('2027-05-12');
  await button('Записать').click();
  await expect.element(page.getByText('Выбрано заказчиков: 0')).toBeVisible();
  expect(queued().map(({ cargoNumbers }) => cargoNumbers.length)).toEqual([numbers.length]);
  send.mockRestore();
});

test('at the usual width of the page each sending is a row, however many columns staff see', async () => {
  // 56rem less the gutters.
  await openSendings({ width: 848 });
  const row = page.getByTitle('Показать посылки').first();
  await expect.element(row.getByRole('checkbox')).toBeVisible();
  expect(row.element().getBoundingClientRect().height).toBeLessThan(90);
});

test('the view of the details stays for the next sending, grouped by customer again', async () => {
  await openSendings();
  const rows = page.getByTitle('Показать посылки');
  await rows.first().click();
  await button('По получателю').click();
  await page
    .getByLabelText(/^Выбрать получателя/)
    .first()
    .click();
  await expect.element(page.getByText('Выбрано получателей: 1')).toBeVisible();
  await rows.first().click();
  await expect.element(page.getByText('Выбрано заказчиков: 0')).toBeVisible();
  await expect.element(button('По заказчику')).toHaveAttribute('aria-pressed', 'true');
});
