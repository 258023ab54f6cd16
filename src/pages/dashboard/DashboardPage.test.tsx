import type { SampleLoginName } from '@backend/sample/logins';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { DATE_FILTER_STORAGE_KEY } from '@/lib/dates/dateFilterState';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { DATE_FILTER_SYNC_EVENT } from '@/lib/filters/events';
import { ListContextProvider } from '@/lib/shell/listContext';
import { holdAnswers, holdRequests, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { DashboardPage, type DashboardPageProps } from './DashboardPage';

const doNothing = () => undefined;

/** The whole sample: from 2000 on. */
beforeEach(() => {
  const period = { dateFilter: 'период', customDateFrom: '2000-01-01', customDateTo: '2099-12-31' };
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify(period));
});

afterEach(() => void vi.useRealTimers());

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
  await expect.element(heading('Предпочтения по типу доставки')).toBeVisible();
  await expect.element(page.getByRole('main')).not.toHaveTextContent('₽');
  for (const name of ['ABC-анализ клиентов', 'Lifetime Value', 'Старение дебиторки']) {
    await expect.element(heading(name)).not.toBeInTheDocument();
  }
});

test('staff go from a step of the funnel to a customer and to a shipment', async () => {
  const onOpenCargo = vi.fn();
  await open('staff', { useServiceRequest: true, onOpenCargo });
  await page.getByRole('button', { name: /^Доставлен / }).click();
  const customers = page.getByRole('table', { name: 'Заказчики по статусу' });
  await customers.getByText('Янтарный берег').click();
  await customers.getByTitle('Открыть карточку перевозки').first().click();
  expect(onOpenCargo).toHaveBeenCalledOnce();
});

/** The whole sample again, by other dates: another period for the portal, the same figures. */
function changePeriod() {
  const period = { dateFilter: 'период', customDateFrom: '2000-01-02', customDateTo: '2099-12-31' };
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify(period));
  window.dispatchEvent(new Event(DATE_FILTER_SYNC_EVENT));
}

test('no debt is counted from the invoices of another period, nor while they load or after they failed', async () => {
  await open('staff', { useServiceRequest: true });
  const oldest = page.getByRole('button', { name: /^30\+ дн\./ });
  await expect.element(oldest).toBeVisible();

  const arrive = holdRequests('/api/invoices');
  changePeriod();
  await expect.element(heading('Воронка статусов')).not.toBeInTheDocument();
  await expect.element(heading('Воронка статусов')).toBeVisible();
  await expect.element(oldest).not.toBeInTheDocument();
  await expect.element(page.getByText('ЭДО…')).toBeVisible();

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
  await expect.element(strip.getByRole('listitem').first()).toBeVisible();
  useBackend({ failing: ['/api/perevozki'] });
  changePeriod();
  await expect.element(strip.getByText('—', { exact: true })).toBeVisible();
  await expect.element(strip.getByRole('listitem')).not.toBeInTheDocument();
});

test('a list that fails says so where its cards would be, and can be asked for again', async () => {
  useBackend({ failing: ['/api/perevozki'] });
  await open('twoCompanies');
  const retry = page.getByRole('button', { name: 'Повторить загрузку' });
  await expect.element(retry.first()).toBeVisible();
  await expect.element(heading('Грузовой поток')).not.toBeInTheDocument();
  useBackend({});
  await retry.first().click();
  await expect.element(heading('Грузовой поток')).toBeVisible();
});

test('after a failed refresh all figures stay, also while it is tried again', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  await open('staff', { useServiceRequest: true });
  await page.getByRole('button', { name: 'Выдано' }).click();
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
  const arrive = holdAnswers();
  for (const button of retry.elements()) await userEvent.click(button);
  await expect.poll(() => page.getByRole('button', { name: 'Загрузка…' }).elements()).toHaveLength(4);
  await expectFigures();
  arrive();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});
