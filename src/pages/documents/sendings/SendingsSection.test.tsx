import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { useBackend } from '@/testing/backend';
import { renderPart, sampleAccount, sampleAuth } from '@/testing/render';
import { DocumentsPage } from '../DocumentsPage';

const doNothing = () => undefined;

async function openSendings(width = 1280) {
  history.replaceState(null, '', '?section=Отправки');
  localStorage.setItem('quarn.docs.tableMode', 'true');
  await page.viewport(width, 900);
  await renderPart(
    <main style={{ height: 900, overflow: 'auto' }}>
      <DateFilterProvider>
        <DocumentsPage
          auth={sampleAuth('staff')}
          permissions={sampleAccount('staff').permissions}
          useServiceRequest
          onOpenCargo={doNothing}
          onOpenAisWithMmsi={doNothing}
        />
      </DateFilterProvider>
    </main>,
    { as: 'staff' },
  );
  await expect.element(selectAll()).toBeVisible();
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
  send.mockRestore();
});

test('the customs marks of a month are saved a few at a time', async () => {
  await openSendings();
  await selectAll().click();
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
  const all = selectedCount();
  await expect.element(page.getByText(`EOR обновлён для ${all} отправок.`)).toBeVisible();
  expect(most).toBeLessThan(10);
  await expect.element(selectAll()).toBeChecked();
  send.mockRestore();
});

test('at the usual width of the page each sending is a row, however many columns staff see', async () => {
  // 56rem less the gutters.
  await openSendings(848);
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
