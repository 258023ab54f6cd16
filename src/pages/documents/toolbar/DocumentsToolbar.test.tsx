/*
 * Runs the whole documents page in a browser against a test backend and works its toolbar as a
 * user would. A test opens a tab through the storage, presses filters found by their accessible
 * names, and reads the result from the page. Later tests hold back or fail single answers, to see
 * what the page says while data is on its way or does not come.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { DATE_FILTER_STORAGE_KEY } from '@/lib/dates/dateFilterState';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { holdAnswers, useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart, sampleAuth } from '@/testing/render';
import { DocumentsPage } from '../DocumentsPage';

const doNothing = () => undefined;
// Takes the spy off window.fetch, so that it does not reach into the next test.
afterEach(() => void vi.restoreAllMocks());

/**
 * A component of its own, so that a test can render it again with another serviceMode and keep the
 * state of the page.
 */
function Documents({ serviceMode }: { serviceMode: boolean }) {
  return (
    <DateFilterProvider>
      <DocumentsPage
        auth={sampleAuth('staff')}
        useServiceRequest={serviceMode}
        onOpenCargo={doNothing}
        onOpenAisWithMmsi={doNothing}
      />
    </DateFilterProvider>
  );
}

/**
 * The tab goes into the storage before the page is rendered, so the page starts on it.
 */
function open(tab: DocumentSectionKey, { serviceMode = true } = {}) {
  localStorage.setItem('quarn.docs.section', tab);
  return renderPart(<Documents serviceMode={serviceMode} />, { as: 'staff' });
}

const choose = (tab: DocumentSectionKey) =>
  page.getByRole('toolbar', { name: 'Раздел документов' }).getByRole('button', { name: tab, exact: true }).click();
/**
 * A locator is a query that runs anew at each use, so one constant serves all tests and outlives a
 * change of tab.
 */
const bar = page.getByRole('toolbar', { name: 'Фильтры' });
/**
 * The button's name goes on with the present choice, as in "Дата: Сегодня". The colon keeps a name
 * from matching a longer one that begins alike.
 */
const filter = (name: string) => bar.getByRole('button', { name: new RegExp(`^${name}:`) });
const choice = (name: string) => page.getByRole('menu').getByText(name, { exact: true });

const FOR_STAFF = ['Заказчик', 'Транспортное средство'];
/** Staff see these grouped by customer, and groups have no order of dates. */
const GROUPED = ['Счета', 'УПД'];

test.each([true, false])('each tab has its own filters; in service mode (%s) some more', async (serviceMode) => {
  await open('ЭДО', { serviceMode });
  // The full set for each tab; what a mode hides is taken away further down.
  const expected: Partial<Record<DocumentSectionKey, string>> = {
    ЭДО: 'Дата, Сортировка, Заказчик, Статус ЭДО, Контрагент, Транспортное средство',
    Счета: 'Дата, Сортировка, Заказчик, Статус ЭДО, Транспортное средство, Статус счёта, Статус перевозки, Маршрут',
    УПД: 'Дата, Сортировка, Заказчик, Статус ЭДО, Транспортное средство',
    Претензии: 'Дата, Сортировка, Заказчик, Статус',
    Договоры: 'Заказчик, Статус ЭДО',
    'Акты сверок': 'Дата, Заказчик, Статус ЭДО',
    Тарифы: 'Дата, Заказчик, Маршрут, Тип',
  };
  const shown: typeof expected = {};
  for (const tab of Object.keys(expected) as DocumentSectionKey[]) {
    await choose(tab);
    // A button counts by its title or, without one, by its text up to the colon.
    const names = bar
      .getByRole('button')
      .elements()
      .map((button) => button.getAttribute('title') ?? button.textContent.split(':')[0]);
    // shift also takes the reset button out of the names, so the expected lists need not mention
    // it.
    expect(names.shift()).toBe('Сбросить все фильтры');
    shown[tab] = names.join(', ');
  }
  for (const [tab, names] of Object.entries(expected)) {
    // For "УПД" staff see "Дата, Заказчик, Статус ЭДО, Транспортное средство", as the sort is
    // dropped from grouped tabs. Outside service mode the same tab has "Дата, Сортировка, Статус
    // ЭДО".
    const visible = names
      .split(', ')
      .filter((name) => (serviceMode ? name !== 'Сортировка' || !GROUPED.includes(tab) : !FOR_STAFF.includes(name)));
    // A path given as an array takes the tab's name as one key.
    expect(shown).toHaveProperty([tab], visible.join(', '));
  }
});

test('a chosen customer holds on other tabs until all filters are reset', async () => {
  await open('Счета');
  await filter('Заказчик').click();
  await choice('Янтарный берег').click();
  await filter('Статус ЭДО').click();
  await choice('Нет статуса').click();
  await userEvent.keyboard('{Escape}');
  await choose('ЭДО');
  const order = bar.getByRole('button', { name: 'Сортировка' });
  await order.click();
  await expect.element(order).toHaveAccessibleDescription('Сначала старые');

  await choose('Заявки');
  await expect.element(filter('Заказчик')).toHaveTextContent('Заказчик: Янтарный берег');
  await choose('Отправки');
  await expect.element(filter('Заказчик')).not.toBeInTheDocument();
  // Pressed on a tab without a customer filter, the reset must still clear the customer, the
  // status and the sort of the other tabs.
  await bar.getByRole('button', { name: 'Сбросить все фильтры' }).click();
  await choose('Счета');
  await expect.element(filter('Заказчик')).toHaveTextContent('Заказчик: Все');
  await expect.element(filter('Статус ЭДО')).toHaveTextContent('Статус ЭДО: Все');
  await expect.element(filter('Дата')).toHaveTextContent('Дата: Сегодня');
  await choose('ЭДО');
  await expect.element(order).toHaveAccessibleDescription('Сначала новые');
});

// The button and the column header must show one and the same order, so the test turns it with the
// button and reads it from both.
test.each(['Заявки', 'Отправки'] as const)('%s: the order of the dates turns the sorted column', async (tab) => {
  await open(tab);
  const dates = page.getByRole('columnheader', { name: /^Дата/ }).first();
  await expect.element(dates).toHaveAttribute('aria-sort', 'descending');
  const order = bar.getByRole('button', { name: 'Сортировка' });
  await order.click();
  await expect.element(dates).toHaveAttribute('aria-sort', 'ascending');
  await expect.element(order).toHaveAccessibleDescription('Сначала старые');
  await bar.getByRole('button', { name: 'Сбросить все фильтры' }).click();
  await expect.element(order).toHaveAccessibleDescription('Сначала новые');
});

test('leaving the service mode lets go of the customer for good', async () => {
  const { rerender } = await open('Счета');
  await filter('Заказчик').click();
  await choice('Янтарный берег').click();
  await rerender(<Documents serviceMode={false} />);
  await expect.element(filter('Заказчик')).not.toBeInTheDocument();
  // Going back to service mode tells a customer that was dropped from one that was merely hidden.
  await rerender(<Documents serviceMode />);
  await expect.element(filter('Заказчик')).toHaveTextContent('Заказчик: Все');
});

test('the state of an invoice and the favourites are chosen in one list', async () => {
  await open('Счета');
  const status = filter('Статус счёта');
  await status.click();
  await choice('Избранные').click();
  await expect.element(status).toHaveTextContent('Статус счёта: Избранные');
  await choice('Оплачен').click();
  await choice('Отменён').click();
  // The favourites and two states make three: a further choice adds to the earlier ones. A single
  // choice is shown by its name, several by their count.
  await expect.element(status).toHaveTextContent('Статус счёта: Выбрано: 3');
  await choice('Все').click();
  await expect.element(status).toHaveTextContent('Статус счёта: Все');
});

test('the vehicles are asked for when somebody wants to see them', async () => {
  await open('Счета');
  await expect.element(page.getByText('Документов', { exact: true })).toBeVisible();
  const note = page.getByRole('status').filter({ hasText: 'Загрузка списка…' });
  // Answers are held before the menu opens. Otherwise the list could arrive before the loading
  // note is seen.
  const arrive = holdAnswers();
  await filter('Транспортное средство').click();
  await expect.element(note).toBeVisible();
  arrive();
  await expect.element(note).not.toBeInTheDocument();
  expect(page.getByRole('menu').getByRole('menuitemradio').elements().length).toBeGreaterThan(1);
});

test('a failed load of the vehicles says so in their list', async () => {
  // Set before the page opens, so the first request for sendings already fails.
  useBackend({ failing: ['/api/sendings'] });
  await open('УПД');
  await filter('Транспортное средство').click();
  await expect.element(page.getByRole('status').filter({ hasText: /сервер/i })).toBeVisible();
});

/**
 * Reads the value beside a label, as the last child of the label's parent. It looks once and does
 * not wait, so a value that is still to change needs expect.poll around it.
 */
const figure = (name: string) => page.getByText(name, { exact: true }).element().parentElement?.lastChild?.textContent;

test('while a vehicle is looked up, nothing is said of its papers', async () => {
  await open('Счета');
  await filter('Дата').click();
  await choice('Год').click();
  await filter('Транспортное средство').click();
  const vehicle = page.getByRole('menu').getByRole('menuitemradio').nth(1);
  await expect.element(vehicle).toBeVisible();
  // Held only after the vehicle is visible; held earlier, the list of vehicles itself would not
  // arrive.
  const arrive = holdAnswers();
  await vehicle.click();
  await expect.poll(() => figure('Документов')).toBe('—');
  await expect.element(page.getByText('Загружаем счета…')).toBeVisible();
  arrive();
  await expect.poll(() => figure('Документов')).toMatch(/\d/);
});

test('totals wait for the shipments that they belong to', async () => {
  await open('УПД');
  // The sum must be there first, so that the dash seen later comes from the new period and not
  // from the first load.
  await expect.poll(() => figure('Мест')).toMatch(/\d/);
  const shipments = later();
  // Kept before the spy is set: calling window.fetch inside the mock would call the mock again.
  const send = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    // Requests for shipments wait here and all others pass, so the documents arrive before their
    // shipments.
    if (String(input).includes('/api/perevozki')) await shipments.answer;
    return send(input, init);
  });
  const documents = figure('Документов');
  await filter('Дата').click();
  await choice('Год').click();
  await expect.poll(() => figure('Документов')).not.toBe(documents);
  // A dash differs from the old number too, so a digit is asked for as proof that the new
  // documents are in.
  await expect.poll(() => figure('Документов')).toMatch(/\d/);
  expect(figure('Мест')).toBe('—');
  shipments.arrive();
  await expect.poll(() => figure('Мест')).toMatch(/\d/);
});

test('totals say nothing of shipments that could not be loaded', async () => {
  await open('УПД');
  await expect.poll(() => figure('Мест')).toMatch(/\d/);
  const documents = figure('Документов');
  // Fails only from here on: the sum of the first load is on the page and must give way to a dash.
  useBackend({ failing: ['/api/perevozki'] });
  await filter('Дата').click();
  await choice('Год').click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  // The documents did load, so their count moves on while the sum of places has nothing to show.
  await expect.poll(() => figure('Документов')).not.toBe(documents);
  expect(figure('Мест')).toBe('—');
});

test('a custom period begins with the one shown, and may end before it starts', async () => {
  const selectedQuarterForFilter = { year: 2025, quarter: 2 };
  // The second quarter of 2025 runs from 1 April to 30 June, the two dates that the dialog must
  // begin with.
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify({ dateFilter: 'квартал', selectedQuarterForFilter }));
  await open('Акты сверок');
  await filter('Дата').click();
  await choice('Период').click();
  const dialog = page.getByRole('dialog', { name: 'Произвольный период' });
  await expect.element(dialog.getByLabelText('Дата с')).toHaveValue('2025-04-01');
  const end = dialog.getByLabelText('Дата по');
  await expect.element(end).toHaveValue('2025-06-30');
  await end.fill('2025-03-01');
  await dialog.getByRole('button', { name: 'Применить' }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // The dates are stored as entered: the end of 1 March stays before the start of 1 April and is
  // not swapped with it.
  expect(JSON.parse(localStorage.getItem(DATE_FILTER_STORAGE_KEY) ?? '')).toMatchObject({
    dateFilter: 'период',
    customDateFrom: '2025-04-01',
    customDateTo: '2025-03-01',
  });
});

test('orders and acts are ordered for a company, so one must be chosen first', async () => {
  await open('Заявки');
  const order = page.getByRole('button', { name: 'Новая заявка' });
  await expect.element(order).toBeDisabled();
  await expect.element(order).toHaveAttribute('title', 'Выберите заказчика в хедере');
  await choose('Акты сверок');
  await expect.element(page.getByRole('button', { name: 'Заказать Акт сверки' })).toBeDisabled();
  await expect.element(page.getByText('Выберите заказчика в хедере')).toBeVisible();
  await choose('Претензии');
  // A claim asks for credentials alone, so its button works with no customer chosen.
  await expect.element(page.getByRole('button', { name: '+ Создать претензию' })).toBeEnabled();
});
