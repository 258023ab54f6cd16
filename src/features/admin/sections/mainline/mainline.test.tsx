/*
 * Mounts the mainline section over the test backend and reads its requests through a spy on fetch,
 * then calls buildMainlineDrilldown directly with rows written by hand. The clock and the stored
 * period are set before a test renders. The selection line on the screen doubles as the sign that
 * an answer has arrived.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { AdminMagistralAnalysisSection } from './AdminMagistralAnalysisSection';
import { buildMainlineDrilldown } from './mainlineTransit';

// Date alone is replaced: real timers run on, so the retries of expect.element still work. Months
// count from zero, which makes this 20 May 2026.
beforeEach(() => {
  // The sample hangs on its day, and so does the period.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 20, 18) });
  useBackend({});
  localStorage.setItem('quarn.dateFilterState', JSON.stringify({ dateFilter: 'год' }));
});
afterEach(() => {
  vi.useRealTimers();
});

const button = (name: string) => page.getByRole('button', { name });
const selection = page.getByText(/^Выборка: /);

test('the mainline is measured by the day of delivery or of acceptance, and a type opens to its shipments', async () => {
  const requests = vi.spyOn(window, 'fetch').mockClear();
  // The date field in the body of each request so far. Delivery ('vr') asks twice and acceptance
  // ('prih') once, hence the three entries expected below.
  const bases = () => requests.mock.calls.map(([, init]) => JSON.parse(String(init?.body)).dateField);
  await renderPart(<AdminMagistralAnalysisSection adminToken={issueConsoleToken(SAMPLE_LOGINS.admin.login)} />);
  await expect.element(selection).toHaveTextContent(/фильтр по дате выдачи\. Завершённых перевозок: [1-9]/);
  const ferry = page.getByRole('row').filter({ hasText: 'Паром' }).first();
  // Read before the click, since the name of the opened table must carry the same number.
  const counted = ferry.getByRole('cell').nth(1).element().textContent;
  await ferry.click();
  await expect.element(page.getByRole('table', { name: `Паром: ${counted} перев.` })).toBeVisible();

  await button('Период по дате выдачи').click();
  await page.getByRole('menuitemradio', { name: 'Период по дате приёмки' }).click();
  await expect
    .element(selection)
    .toHaveTextContent(/фильтр по дате приёмки\. Завершённых перевозок: [1-9].* без полной/);
  // What has just been accepted has nothing to be compared with.
  expect(bases()).toEqual(['vr', 'vr', 'prih']);
  await button('Сбросить все фильтры').click();
  await expect.element(selection).toHaveTextContent('фильтр по дате выдачи');
});

test('an expired session is no empty period; without a token nothing is asked', async () => {
  const screen = await renderPart(<AdminMagistralAnalysisSection adminToken="expired.sample" />);
  await expect.element(page.getByRole('alert')).toBeVisible();
  // Forgets the requests made with the expired token, so that one made with the empty token would
  // show.
  const requests = vi.spyOn(window, 'fetch').mockClear();
  await screen.rerender(<AdminMagistralAnalysisSection adminToken="" />);
  await expect.element(page.getByText(/^За выбранный период нет перевозок/)).toBeVisible();
  expect(requests).not.toHaveBeenCalled();
});

test('whole days from acceptance to hand-over, the longest first', () => {
  // Row 2 takes 42 hours, 1.75 days, which rounds to 2. Row 5 starts on an empty date and row 6
  // ends a day before it starts, so both give null and drop out. Row 7 has the dates of row 1; its
  // type alone keeps it out.
  const journeys = buildMainlineDrilldown(
    [
      { Number: '2', DatePrih: '2026-05-01T15:00:00', DateVr: '2026-05-03T09:00:00' },
      { Number: '1', DatePrih: '2026-05-01', DateVr: '2026-05-03' },
      { Number: '3', DatePrih: '2026-05-01', DateVr: '2026-05-11', Customer: 'ООО «Янтарный берег»' },
      { Number: '4', DatePrih: '2026-05-01', DateVr: '', DateDeliveryFact: '2026-05-03' },
      { Number: '5', DatePrih: '0001-01-01T00:00:00', DateVr: '2026-05-03' },
      { Number: '6', DatePrih: '2026-05-04', DateVr: '2026-05-03' },
      { Number: '7', DatePrih: '2026-05-01', DateVr: '2026-05-03', AK: true },
    ],
    'auto',
  );
  // Rows 1 and 2 tie at two days and stand by number, though 2 comes first in the input.
  expect(journeys.map(({ number, days }) => [number, days])).toEqual([
    ['3', 10],
    ['1', 2],
    ['2', 2],
  ]);
});
