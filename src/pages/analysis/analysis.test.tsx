/*
 * Drives the three analysis pages in a real browser against a sample back end, with the date fixed
 * so that periods and sample data agree. Each test renders one page, uses it through its visible
 * roles and labels, and reads the recorded fetch calls to see what was asked for and how often.
 * Between steps the back end is switched to failing or held answers to reach the error and loading
 * states. The stored period has to be set before rendering, because the pages start from it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { DateFilterKey } from '@/lib/dates/dateFilterState';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { QuarnSendingsAnalysisPage } from './sendings/QuarnSendingsAnalysisPage';
import { QuarnCargoTimelinePage } from './timeline/QuarnCargoTimelinePage';
import { QuarnDeliveredWithoutAppPage } from './withoutApp/QuarnDeliveredWithoutAppPage';

// Just Date is faked: real timers keep running, so the retrying assertions and the page's own
// waits still work. Month 4 is May, as months count from zero.
beforeEach(() => {
  // The sample hangs on its day, and so do the periods.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 20, 18) });
  useBackend({});
});
afterEach(() => {
  vi.useRealTimers();
});

const STAFF = { auth: sampleAuth('staff'), useServiceRequest: true, onBack: () => undefined };
const button = (name: string | RegExp) => page.getByRole('button', { name });
const item = (name: string) => page.getByRole('menuitemradio', { name });
const table = (name: string | RegExp) => page.getByRole('table', { name });
const row = (text: string) => page.getByRole('row').filter({ hasText: text });
const failure = page.getByRole('alert');

/**
 * Call this before the page is rendered; the date filter state is read from this entry.
 */
const storePeriod = (key: string, dateFilter: DateFilterKey) =>
  localStorage.setItem(key, JSON.stringify({ dateFilter }));

/** The bodies sent to a path. */
function requestsTo(path: string) {
  // Clearing the spy forgets earlier calls, so counting starts here. The returned function reads
  // the calls afresh each time, and each matching request must have a JSON body or the parsing
  // throws.
  const requests = vi.spyOn(window, 'fetch').mockClear();
  return () =>
    requests.mock.calls
      .filter(([address]) => String(address).endsWith(path))
      .map(([, init]) => JSON.parse(String(init?.body)));
}

test('sendings: a type opens to as many as it counts; while others load, the old counts are dimmed', async () => {
  storePeriod('quarn.dateFilterState', 'год');
  const bodies = requestsTo('/api/sendings');
  await renderPart(
    <DateFilterProvider>
      <QuarnSendingsAnalysisPage {...STAFF} />
    </DateFilterProvider>,
  );
  const selection = page.getByText(/^Выборка: /);
  // The pattern wants a count that starts with 1 to 9, so an empty result cannot pass as a loaded
  // one.
  await expect.element(selection).toHaveTextContent(/2025-05-20 — 2026-05-20.*Завершённых отправок: [1-9]/);
  // Nothing to compare with: of the latest only the quick ones have arrived.
  expect(bodies()).toHaveLength(1);
  expect(bodies()[0]).toMatchObject({ serviceMode: true, isRegisteredUser: true });
  // Staff ask across all customers, so no company may be named in the request.
  expect(bodies()[0]).not.toHaveProperty('inn');

  // The count is read before the row opens and must then reappear in the name of the drilldown
  // table, which ties the statistics to the list.
  const counted = row('Авто').first().getByRole('cell').nth(1).element().textContent;
  // Opening by keyboard also proves that the type is a real button that can take the focus.
  button('Авто').element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(table(`Авто: ${counted} отпр.`)).toBeVisible();
  await button('Маршрут:').click();
  await item('MSK – KGD').click();
  // Choosing a route closes the open list, and the unchanged request count below shows that the
  // route is filtered from rows already loaded.
  await expect.element(table(/отпр\./)).not.toBeInTheDocument();
  await expect.element(selection).toHaveTextContent('маршрут MSK – KGD.');
  expect(bodies()).toHaveLength(1);

  // Only the text from the counts on is kept, since the part before it names the period, which is
  // about to change.
  const before = selection.element().textContent?.split('Завершённых')[1];
  // Answers are held until the returned function is called; otherwise the loading state could pass
  // before it is checked.
  const answer = holdAnswers();
  await button('Дата:').click();
  await item('Сегодня').click();
  await expect.element(page.getByText('Загрузка отправок…')).toBeVisible();
  await expect.element(selection).toHaveTextContent(String(before).trim());
  await expect.element(selection).toHaveAttribute('data-stale', 'true');
  answer();
  await expect.element(selection).toHaveTextContent('Завершённых отправок: 0');
  await expect.element(page.getByText(/^За выбранный период нет завершённых отправок/)).toBeVisible();
});

test('timelines: always a week; a late stage is told in the row, on its steps and beside its norm', async () => {
  // A stored month has to give way to a week. The single request below shows that the month itself
  // was never asked for.
  storePeriod('quarn.cargoTimelineDateFilter', 'месяц');
  const bodies = requestsTo('/api/cargo-timeline-report');
  await renderPart(<QuarnCargoTimelinePage {...STAFF} />);
  await expect.element(table('Таймлайн перевозок')).toBeVisible();
  expect(bodies()).toHaveLength(1);
  // Seven days, both ends included, up to the fixed 20 May.
  expect(bodies()[0]).toMatchObject({
    dateFrom: '2026-05-14',
    dateTo: '2026-05-20',
    routeFilter: 'MSK-KGD',
    delayFilter: 'all',
    serviceMode: true,
  });
  expect(bodies()[0]).not.toHaveProperty('inn');

  await button('Отбор:').click();
  await item('Опоздание на отгрузке').click();
  // The request follows the click with a delay, so the latest body is polled rather than read
  // once.
  await expect.poll(() => bodies().at(-1)?.delayFilter).toBe('loading');
  await table('Таймлайн перевозок').getByRole('button').first().click();
  // An outer row that holds the opened details would contain this text too; the last match is the
  // innermost one.
  const gap = row('Отгрузка ≤ 24 ч').last();
  // The hours must lie between 25 and 99, which is over the 24-hour norm, as in "1.3 д (30 ч)".
  await expect.element(gap).toHaveTextContent(/^ПолученаЗагружена в ТС[\d.]+\sд \((2[5-9]|[3-9]\d)\sч\)/);
  await expect.element(page.getByRole('region', { name: 'Статусы перевозки' })).toHaveTextContent('MSK → KGD');

  useBackend({ failing: ['/api/cargo-timeline-report'] });
  await button('Маршрут:').click();
  await item('KGD – MSK').click();
  await expect.element(failure).toBeVisible();
  // After a failure neither the old counts nor the message for an empty period may stand, as both
  // would pass for an answer.
  await expect.element(page.getByText(/^Период: /)).not.toHaveTextContent('перевозок с таймлайном');
  await expect.element(page.getByText(/^За выбранный период нет/)).not.toBeInTheDocument();
  useBackend({});
  await button('Повторить').click();
  await expect.element(table('Таймлайн перевозок')).toBeVisible();
});

test('without an act: counts and list belong to the chosen month, and half an answer is none', async () => {
  // Takes the digits from the text around a label, so it works only for labels that contain no
  // digits themselves.
  const count = (label: string) =>
    Number(page.getByText(label, { exact: true }).last().element().parentElement?.textContent?.replace(/\D/g, ''));
  // Invoices alone fail here. Without them, signed shipments would look unsigned, so the page must
  // show no counts.
  useBackend({ failing: ['/api/invoices'] });
  await renderPart(<QuarnDeliveredWithoutAppPage {...STAFF} />);
  await expect.element(failure).toBeVisible();
  await expect.element(page.getByText('С АПП')).not.toBeInTheDocument();

  useBackend({});
  const bodies = requestsTo('/api/invoices');
  await page.getByRole('combobox', { name: 'Месяц' }).selectOptions('Апрель');
  await expect.element(table('Доставлено без АПП')).toBeVisible();
  // Invoices are asked for from 120 days before 1 April until today, not just for April, so those
  // dated outside the chosen month can still be linked. The array also demands exactly one
  // request.
  expect(bodies()).toMatchObject([{ dateFrom: '2025-12-02', dateTo: '2026-05-20', serviceMode: true }]);
  expect(count('Доставлено')).toBe(count('Без АПП') + count('С АПП'));
  // The row count announced to assistive technology includes the header, hence the one added.
  expect(table('Доставлено без АПП').element().getAttribute('aria-rowcount')).toBe(String(count('Без АПП') + 1));
});
