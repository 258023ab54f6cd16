/*
 * Runs the directories of the admin console in a real browser page against a sample back end, and
 * checks what an admin sees. Tests that depend on the order or the form of an answer put a spy
 * over `window.fetch`; the others steer the back end with `useBackend`. The spies are undone after
 * every test, so a mock does not leak into the next one. Most waiting is done by polling the page,
 * since searches, loads and refreshes end at their own time.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { ContractsDirectory } from './ContractsDirectory';
import { PickupPointsDirectory } from './PickupPointsDirectory';
import { ReconciliationActsDirectory } from './ReconciliationActsDirectory';
import { SuppliersDirectory } from './SuppliersDirectory';
import { TariffsDirectory } from './TariffsDirectory';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * The first row is the header and is cut off. This is a function, so that `expect.poll` reads the
 * rows anew at each try.
 */
const rows = () =>
  page
    .getByRole('row')
    .elements()
    .slice(1)
    .map((row) => row.textContent ?? '');
const search = page.getByRole('searchbox');

afterEach(() => vi.restoreAllMocks());

test('suppliers are searched at every letter, and the last search counts', async () => {
  // One answer is held back for each query text, so that the test decides in which order they
  // arrive. The empty text stands for the whole list.
  const answers = new Map(['', 'Кр', 'Кра'].map((text) => [text, later<Response>()]));
  const asked: string[] = [];
  vi.spyOn(window, 'fetch').mockImplementation(async (path) => {
    const { searchParams } = new URL(String(path), window.location.origin);
    // Noted before the wait below, so `asked` keeps the order of the requests and not that of the
    // answers.
    asked.push(String(searchParams));
    const answer = await answers.get(searchParams.get('q') ?? '')?.answer;
    // A response body can be read only once, and some texts are asked for twice, so each request
    // gets its own clone. A text without a prepared answer ends as a network error.
    return answer?.clone() ?? Response.error();
  });
  const arrive = (text: string, ...names: string[]) =>
    answers.get(text)?.arrive(Response.json({ suppliers: names.map((name) => ({ inn: name, supplier_name: name })) }));

  await renderPart(<SuppliersDirectory adminToken={TOKEN} isSuperAdmin={false} />);
  await search.fill('К');
  // Each `fill` replaces the whole text, as if one more letter had been typed.
  await search.fill('Кр');
  await search.fill('Кра');
  // The newest search is answered first. The two older answers come after it and must not replace
  // its row.
  arrive('Кра', 'Кран');
  await expect.poll(rows).toEqual([expect.stringContaining('Кран')]);
  arrive('Кр', 'Крот');
  arrive('', 'Все');
  // The trailing space is trimmed from the query, yet the list is asked for again. The answer for
  // "Кра" has already arrived, so this request ends at once.
  await search.fill('Кра ');
  await expect.poll(rows).toEqual([expect.stringContaining('Кран')]);
  const whole = 'q=&limit=10000';
  // Five requests: the first load, then "К", which is too short to search and asks for the whole
  // list again, then "Кр", "Кра" and "Кра " with the smaller limit. The parameters are
  // percent-encoded in the URL and are decoded to be compared.
  expect(asked.map(decodeURIComponent)).toEqual([whole, whole, 'q=Кр&limit=500', 'q=Кра&limit=500', 'q=Кра&limit=500']);
});

test('suppliers are sorted and filtered on the screen', async () => {
  await renderPart(<SuppliersDirectory adminToken={TOKEN} isSuperAdmin={false} />);
  await search.fill('зелёный');
  await expect.element(page.getByText('Записей: 1')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Только без email' }).click();
  // The checkbox narrows what the search has already brought: one supplier was found and none is
  // left, so both numbers are shown.
  await expect.element(page.getByText('Записей: 0 (из 1)')).toBeVisible();
  await search.fill('Альбатрос');
  const byTaxNumber = page.getByRole('columnheader', { name: 'ИНН' });
  await button('ИНН').click();
  await expect.element(byTaxNumber).toHaveAttribute('aria-sort', 'ascending');
  // Kept before the second click, because the next call of `rows` reads the table in its new
  // order.
  const ascending = rows();
  await button('ИНН').click();
  await expect.element(byTaxNumber).toHaveAttribute('aria-sort', 'descending');
  // A single row would equal its own reverse, so the comparison below needs at least two.
  expect(ascending.length).toBeGreaterThan(1);
  expect(rows()).toEqual(ascending.toReversed());
  await search.fill('нет такого');
  await expect.element(page.getByText('Нет совпадений')).toBeVisible();
  // The button is absent for an admin with `isSuperAdmin` false. `query` looks once and does not
  // wait, which is enough here because the page has long been drawn.
  expect(button('Обновить из 1С').query()).toBeNull();
});

test('a directory that could not be loaded anew stays below the failure', async () => {
  await renderPart(<TariffsDirectory adminToken={TOKEN} />);
  await expect.element(page.getByText('Записей: 154')).toBeVisible();
  // From here on the tariffs fail, while the 154 records of the first load must stay under the
  // alert.
  useBackend({ failing: ['/api/tariffs'] });
  await button('Обновить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки тарифов');
  await expect.element(page.getByText('Записей: 154')).toBeVisible();
  // Takes the failure away again, so that the retry succeeds and the alert goes.
  useBackend({});
  await button('Повторить').click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('a refresh from the accounting system shows its exchange, but no credential', async () => {
  await renderPart(<ReconciliationActsDirectory adminToken={TOKEN} />);
  // Read anew at each call, and over the whole body, so that a credential shown anywhere on the
  // page would fail the test.
  const shown = () => document.body.textContent;
  await button('Обновить из 1С').click();
  await expect.element(page.getByRole('status').getByText('1С не ответила')).toBeVisible();
  expect(shown()).toContain('GETsverki');
  expect(shown()).toContain('Ошибка: 1С не ответила за 60 секунд');
  // The first refresh ends in the timeout message. The second one, with the same button, gets
  // through.
  await button('Обновить из 1С').click();
  await expect.element(page.getByText(/Обновлено: \d+ записей/)).toBeVisible();
  expect(shown()).toContain('HTTP 200');
  expect(shown()).toContain('Auth: Basic ***');
  expect(shown()).not.toMatch(/secret|aW52ZW50ZWQ6c2VjcmV0/);
});

test('the pickup points say only how their refresh ended', async () => {
  await renderPart(<PickupPointsDirectory adminToken={TOKEN} />);
  await expect.element(page.getByText('ООО «5 POST» (5027864137)').first()).toBeVisible();
  await button('Обновить из 1С').click();
  await expect.element(page.getByText(/Обновлено: \d+ записей/)).toBeVisible();
  expect(page.getByText('Запрос:').query()).toBeNull();

  // The working `fetch` is taken before the spy replaces it. Calling `window.fetch` inside the
  // mock would call the mock itself without end.
  const { fetch } = window;
  // The refresh gets an HTML page with status 200 in place of JSON. That must count as a failure,
  // and the success message of the first refresh must go.
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) =>
    String(input).includes('refresh') ? new Response('<!doctype html><title>Портал</title>') : fetch(input, init),
  );
  await button('Обновить из 1С').click();
  await expect.element(page.getByText('Не удалось обновить справочник ПВЗ')).toBeVisible();
  expect(page.getByText(/Обновлено:/).query()).toBeNull();
});

test('a contract is saved under its own name where the answer brings none', async () => {
  const saved: string[] = [];
  const watch = (event: MouseEvent) => {
    if (!(event.target instanceof HTMLAnchorElement)) return;
    // Keeps the browser from really saving a file. The name is read from the link's `download`
    // attribute instead.
    event.preventDefault();
    saved.push(event.target.download);
  };
  // Listens in the capture phase, so the click is seen on its way down to the link, before
  // handlers on the link itself could stop it.
  document.addEventListener('click', watch, true);
  await renderPart(<ContractsDirectory adminToken={TOKEN} />);
  const download = button('Скачать ДТЭ-210').first();
  await expect.element(download).toBeVisible();

  // The directory itself may be asked for meanwhile.
  const others = window.fetch;
  // Taken from the front, one for each download: first a refusal, then a file that comes without a
  // name. A third download would end as a network error.
  const answers = [
    Response.json({ error: 'Файл не найден' }, { status: 404 }),
    Response.json({ data: btoa('<p>Text</p>'), isHtml: true }),
  ];
  const asked: string[] = [];
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    if (!String(input).includes('/api/download')) return others(input, init);
    asked.push(String(init?.body));
    return answers.shift() ?? Response.error();
  });
  await download.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Файл не найден');
  // A disabled button cannot take the focus, so the second try waits until the first has ended.
  await expect.element(download).toBeEnabled();
  download.element().focus();
  await userEvent.keyboard('{Enter}');
  // The name is built from the request: "Договор" and "ДТЭ-210" joined by an underscore. It ends
  // in `.pdf` although the answer is marked as HTML.
  await expect.poll(() => saved).toEqual(['Договор_ДТЭ-210.pdf']);
  // The capture flag must be the same as when the listener was added, or it would stay on the
  // document.
  document.removeEventListener('click', watch, true);

  expect(page.getByRole('alert').query()).toBeNull();
  // The body of the last request, the successful one. The date is checked by its form alone: a day
  // at midnight without a time zone.
  expect(JSON.parse(asked.at(-1) ?? '')).toEqual({
    metod: 'Договор',
    number: 'ДТЭ-210',
    dateDog: expect.stringMatching(/^\d{4}-\d\d-\d\dT00:00:00$/),
    inn: '3906204178',
  });
});
