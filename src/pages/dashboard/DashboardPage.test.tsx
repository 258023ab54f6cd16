/*
 * Runs the whole dashboard against a sample back end and checks what customers and staff see, what
 * they can open, and what stays or goes when the period changes or a load fails. The period comes
 * from localStorage, so it has to be written before open renders the page; changePeriod switches
 * it afterwards. Failures and delays are set up through the back end helpers, in the middle of a
 * test if need be. Many checks first wait for something visible, because the absence of an element
 * proves nothing while the page is still loading.
 */
import type { SampleLoginName } from '@backend/sample/logins';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { DATE_FILTER_STORAGE_KEY } from '@/lib/dates/dateFilterState';
import { getDateRange } from '@/lib/dates/periods';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { DATE_FILTER_SYNC_EVENT } from '@/lib/filters/events';
import { requestJson } from '@/lib/http/request';
import { ListContextProvider } from '@/lib/shell/listContext';
import { rowsOf } from '@/lib/wire/record';
import { holdAnswers, holdRequests, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { DashboardPage, type DashboardPageProps } from './DashboardPage';

const doNothing = () => undefined;

/** The whole sample: from 2000 on. */
beforeEach(() => {
  // A test that needs another period overwrites this key before it calls open.
  const period = { dateFilter: 'период', customDateFrom: '2000-01-01', customDateTo: '2099-12-31' };
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify(period));
});

// Runs after a failed test too, so faked intervals cannot leak into the next one.
afterEach(() => void vi.useRealTimers());

/**
 * The given props are spread last and so replace the empty handlers. The value of
 * useServiceRequest reaches both the list context and the page, which keeps the two in agreement.
 */
function open(as: SampleLoginName, props: Partial<DashboardPageProps> = {}) {
  const useServiceRequest = props.useServiceRequest ?? false;
  const auth = sampleAuth(as);
  return renderPart(
    <main style={{ height: 800, overflow: 'auto' }}>
      <DateFilterProvider>
        <ListContextProvider
          value={{
            useServiceRequest,
            searchText: '',
            activeInn: auth.inn ?? '',
            activeCustomerName: '',
            showCustomerColumn: useServiceRequest,
          }}
        >
          <DashboardPage
            auth={auth}
            onOpenCargo={doNothing}
            onOpenInvoice={doNothing}
            onOpenDocumentsEdo={doNothing}
            onOpenDocumentsInvoices={doNothing}
            {...props}
          />
        </ListContextProvider>
      </DateFilterProvider>
    </main>,
    { as },
  );
}

const heading = (name: string) => page.getByRole('heading', { name });

test('a customer sees how the cargo stands, and opens a shipment that is due', async () => {
  const onOpenCargo = vi.fn();
  await open('twoCompanies', { onOpenCargo });
  await expect.element(heading('Грузовой поток')).toBeVisible();
  await expect.element(page.getByRole('button', { name: /^В пути/ })).toBeVisible();
  // The funnel is for staff; this account is opened without useServiceRequest.
  await expect.element(heading('Воронка статусов')).not.toBeInTheDocument();

  await page.getByRole('button', { name: /^С планом/ }).click();
  const table = page.getByRole('table', { name: 'Перевозки по плану' });
  await table.getByTitle('Открыть карточку перевозки').first().click();
  expect(onOpenCargo).toHaveBeenCalledWith(
    expect.any(String),
    expect.objectContaining({ Customer: expect.any(String) }),
  );
});

test('nobody without the right sees a rouble', async () => {
  await open('staff', { useServiceRequest: true, showSums: false });
  // Waits for a card that needs no sums, so that the checks below look at a loaded page and not at
  // an empty one.
  await expect.element(heading('Предпочтения по типу доставки')).toBeVisible();
  await expect.element(page.getByRole('main')).not.toHaveTextContent('₽');
  for (const name of ['ABC-анализ клиентов', 'Lifetime Value', 'Старение дебиторки']) {
    await expect.element(heading(name)).not.toBeInTheDocument();
  }
});

test('staff go from a step of the funnel to a customer and to a shipment', async () => {
  const onOpenCargo = vi.fn();
  await open('staff', { useServiceRequest: true, onOpenCargo });
  // The space after the word keeps out names that merely begin with it, such as a longer form of
  // the same word.
  await page.getByRole('button', { name: /^Доставлен / }).click();
  const customers = page.getByRole('table', { name: 'Заказчики по статусу' });
  await customers.getByText('Янтарный берег').click();
  await customers.getByTitle('Открыть карточку перевозки').first().click();
  // Exactly one call also shows that the click on the customer only unfolded the shipments and
  // opened none.
  expect(onOpenCargo).toHaveBeenCalledOnce();
});

/** The whole sample again, by other dates: another period for the portal, the same figures. */
function changePeriod() {
  // The start is one day later than in beforeEach, which is enough to make it another period.
  const period = { dateFilter: 'период', customDateFrom: '2000-01-02', customDateTo: '2099-12-31' };
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify(period));
  // A browser sends no storage event to the window that wrote the value, so the page has to be
  // told by this event.
  window.dispatchEvent(new Event(DATE_FILTER_SYNC_EVENT));
}

test('no debt is counted from the invoices of another period, nor while they load or after they failed', async () => {
  await open('staff', { useServiceRequest: true });
  const oldest = page.getByRole('button', { name: /^30\+ дн\./ });
  await expect.element(oldest).toBeVisible();

  const arrive = holdRequests('/api/invoices');
  changePeriod();
  // The funnel must be seen to go before it is awaited again; otherwise the next check could pass
  // on the cards of the former period. Its return shows that the shipments are there while the
  // invoices are still held.
  await expect.element(heading('Воронка статусов')).not.toBeInTheDocument();
  await expect.element(heading('Воронка статусов')).toBeVisible();
  await expect.element(oldest).not.toBeInTheDocument();
  await expect.element(page.getByText('ЭДО…')).toBeVisible();

  // Set before arrive, so that the held requests end in a failure once they are let go.
  useBackend({ failing: ['/api/invoices'] });
  arrive();
  // The papers in electronic exchange and the debts both say so.
  await expect.element(page.getByRole('button', { name: 'Повторить загрузку' }).nth(1)).toBeVisible();
  await expect.element(oldest).not.toBeInTheDocument();
  await expect.element(page.getByText('Нет счетов')).not.toBeInTheDocument();
});

test('after a failed load the strip keeps no total and no shares of the former period', async () => {
  await open('twoCompanies');
  const strip = page.getByRole('region', { name: 'Итог периода' });
  // Makes sure that there were shares to lose; without it the last check would also pass on a
  // strip that never had any.
  await expect.element(strip.getByRole('listitem').first()).toBeVisible();
  useBackend({ failing: ['/api/perevozki'] });
  changePeriod();
  await expect.element(strip.getByText('—', { exact: true })).toBeVisible();
  await expect.element(strip.getByRole('listitem')).not.toBeInTheDocument();
});

/**
 * Keeps the digits only, so "1 234 ₽" becomes 1234. A decimal comma would be dropped as well,
 * turning "12,50" into 1250, so it suits whole amounts. A missing text gives NaN.
 */
const amount = (text: string | null | undefined) => Number(text?.replace(/\D/g, ''));

test('in the usual week staff see all that is owed and all that is on its way', async () => {
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify({ dateFilter: 'неделя' }));
  await open('staff', { useServiceRequest: true });
  const aging = page.getByRole('region', { name: 'Старение дебиторки' });
  // Waits for an amount that does not begin with zero, because the elements below are read once,
  // without waiting.
  await expect.element(aging.getByRole('button', { name: /^30\+ дн\. [1-9]/ })).toBeVisible();
  const byAge = aging.getByText(/₽$/).elements();
  const owed = byAge.reduce((total, { textContent }) => total + amount(textContent), 0);
  const debt = page.getByRole('region', { name: 'Монитор задолженности' });
  // If the wording does not match, monitored is undefined and its amount NaN, which no finite sum
  // equals, so the test fails instead of passing unnoticed.
  const [, monitored] = /к оплате за 3 мес\. · ([^₽]+)₽/.exec(debt.element().textContent ?? '') ?? [];
  expect(owed).toBe(amount(monitored));

  const flow = page.getByRole('region', { name: /^Грузовой поток/ }).getByRole('button', { name: /^С планом/ });
  // Remembered under the week and compared after the switch to the whole sample: the planned
  // shipments must not depend on the chosen period.
  const awaited = flow.element().textContent;
  changePeriod();
  await expect.element(flow).not.toBeInTheDocument();
  // At once: it has nothing to wait for.
  await expect.element(flow, { timeout: 3000 }).toHaveTextContent(String(awaited));
});

test('a customer sees all deliveries of the week, whenever and in whichever role they were received', async () => {
  const week = getDateRange('неделя');
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify({ dateFilter: 'неделя' }));
  // A set of numbers, because one shipment can come back under several roles. With A and B for the
  // customer and B and C for the receiver, three deliveries are expected, not four.
  const delivered = new Set<unknown>();
  for (const mode of ['Customer', 'Sender', 'Receiver']) {
    const json = { ...sampleAuth('twoCompanies'), ...week, dateField: 'vr', mode };
    const answer = await requestJson('/api/perevozki', { json, failure: '' });
    for (const row of rowsOf(answer)) delivered.add(row.Number);
  }
  await open('twoCompanies');
  const sla = page.getByRole('region', { name: 'монитор срока доставки' });
  await expect.element(sla).toHaveTextContent(`из ${delivered.size} перевозок`);
});

test('a list that fails says so where its cards would be, and can be asked for again', async () => {
  useBackend({ failing: ['/api/perevozki'] });
  await open('twoCompanies');
  const retry = page.getByRole('button', { name: 'Повторить загрузку' });
  await expect.element(retry.first()).toBeVisible();
  await expect.element(heading('Грузовой поток')).not.toBeInTheDocument();
  // The back end has to work again before the click, or the retry would fail like the first load.
  useBackend({});
  await retry.first().click();
  await expect.element(heading('Грузовой поток')).toBeVisible();
});

test('after a failed refresh all figures stay, also while it is tried again', async () => {
  // Only intervals are faked, and before the page is rendered, so that its refresh timer is a fake
  // one; setTimeout goes on as usual.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  await open('staff', { useServiceRequest: true });
  await page.getByRole('button', { name: 'Выдано' }).click();
  // These are locators, not elements: every check searches the page afresh, so a card that was
  // drawn anew still counts.
  const figures = [
    heading('Воронка статусов'),
    page.getByTitle('Открыть монитор ЭДО в документах'),
    page.getByText('Средняя просрочка'),
    page.getByRole('region', { name: 'Загрузка по дням недели' }).getByRole('listitem').first(),
  ];
  const expectFigures = async () => {
    for (const figure of figures) await expect.element(figure).toBeVisible();
  };
  await expectFigures();

  useBackend({ failing: ['/api/perevozki', '/api/invoices'] });
  vi.advanceTimersByTime(60_000);
  const retry = page.getByRole('button', { name: 'Повторить загрузку' });
  // Shipments, papers in electronic exchange, and twice the deliveries.
  await expect.poll(() => retry.elements()).toHaveLength(4);
  await expectFigures();

  useBackend({});
  // Holding the answers keeps all four retries running long enough to check the figures during
  // them.
  const arrive = holdAnswers();
  // The list of buttons is taken once, before the first click. A clicked button changes its name
  // to "Загрузка…" and no longer matches the locator, so looking it up by position each time would
  // skip some.
  for (const button of retry.elements()) await userEvent.click(button);
  await expect.poll(() => page.getByRole('button', { name: 'Загрузка…' }).elements()).toHaveLength(4);
  await expectFigures();
  arrive();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});
