/*
 * Runs the whole integrations section in a browser against the test backend and checks what the
 * cards do together. The tests follow which requests an action sends, which answer wins when two
 * overlap, and what remains on the page after an error. Most first wait until the cards have
 * loaded, and only then spy on fetch, so that the opening requests are not counted. The spies are
 * removed after each test.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { IntegrationsSection } from './IntegrationsSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.manager.login);
/**
 * With exact, a name given as a string must match whole, so a button whose longer name contains it
 * is not found by mistake.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const card = (name: string | RegExp) => page.getByRole('region', { name });
const open = (adminToken = TOKEN) => renderPart(<IntegrationsSection adminToken={adminToken} />);

const HEALTH = '2FA / Telegram / Email / Голосовой помощник';

afterEach(() => vi.restoreAllMocks());

/** What has been asked since then, without the common beginnings of the addresses. */
function watchRequests() {
  const requests = vi.spyOn(window, 'fetch');
  return {
    // '/api/admin-integration-health?days=1' becomes 'integration-health?days=1', and
    // '/api/partner/v1/health' becomes 'partner/v1/health'. Requests sent together have no fixed
    // order, so the list is sorted and expected lists must be sorted too.
    paths: () => requests.mock.calls.map(([path]) => String(path).replace(/^.*\/api\/(admin-)?/, '')).sort(),
    lastBody: () => JSON.parse(String(requests.mock.lastCall?.[1]?.body)),
  };
}

/**
 * Each line waits for the first answer of a different card. Leaving one out would let its opening
 * request slip into the counts of a test that starts watching afterwards.
 */
async function openLoaded() {
  await open();
  await expect.element(page.getByText('Привязано: 48')).toBeVisible();
  await expect.element(page.getByText(/^Цепочка работает/)).toBeVisible();
  await expect.element(page.getByText(/^След. шаг с:/)).toBeVisible();
  await expect.element(page.getByText('ZVONOBOT_API_KEY: настроен (zb…7f2)')).toBeVisible();
  await expect.element(page.getByText('YANDEX_TRANSLATE_API_KEY: настроен (AQVN…k4)')).toBeVisible();
  await expect.element(page.getByText('Активных4')).toBeVisible();
  await expect.element(page.getByLabelText('Ответ Partner API')).toHaveValue(expect.stringContaining('"ok": true'));
}

test('a refresh and an export load three things anew, a period the figures alone', async () => {
  await openLoaded();
  const refreshed = ['document-cache-backfill', 'integration-health?days=1', 'partner/v1/health'];
  let requests = watchRequests();
  await page.getByLabelText('Период:').selectOptions('1 день');
  // The new figure is awaited first, so by the time the requests are compared the change of period
  // has run its course.
  await expect.element(page.getByText('Ошибки `/api/tg-webhook`: 0')).toBeVisible();
  expect(requests.paths()).toEqual(['integration-health?days=1']);

  // Removing the spy and setting a new one starts the count from nothing. The same is done again
  // before the export.
  vi.restoreAllMocks();
  requests = watchRequests();
  await card(HEALTH).getByRole('button', { name: 'Обновить' }).click();
  // The page already shows these figures, so no new text marks the end of the refresh. The list is
  // polled until all three requests are in it.
  await expect.poll(requests.paths).toEqual(refreshed);

  vi.restoreAllMocks();
  requests = watchRequests();
  await button('Выгрузить активных в 1С (SendLK)').click();
  await expect.element(page.getByText(/^Выгрузка завершена: выбрано \d+, отправлено \d+, ошибок 2$/)).toBeVisible();
  await expect.element(page.getByText(/запусков bulk 4$/)).toBeVisible();
  // The export adds its own request to the three of a refresh. 'sendlk-sync' sorts after
  // 'partner/v1/health', so it belongs at the end.
  expect(requests.paths()).toEqual([...refreshed, 'sendlk-sync']);
  // The button was taken off the page while the figures reloaded, so having focus here shows that
  // it was given back.
  await expect.element(button('Выгрузить активных в 1С (SendLK)')).toHaveFocus();
});

test('without a session only the partner API is asked', async () => {
  const requests = watchRequests();
  await open('');
  await expect.element(page.getByLabelText('Ответ Partner API')).toHaveValue(expect.stringContaining('"ok": true'));
  await expect.element(page.getByText(/^Нет данных по интеграциям/)).toBeVisible();
  expect(requests.paths()).toEqual(['partner/v1/health']);
  expect(page.getByText(/^Журнал API-ключей/).query()).toBeNull();
});

test('a report that cannot be had is not taken for one of zeros, and a failed status may carry one', async () => {
  useBackend({ failing: ['/api/admin-integration-health', '/api/admin-zvonobot'] });
  await open();
  await expect.element(card(HEALTH).getByRole('alert')).toBeVisible();
  expect(page.getByText(/^Нет данных по интеграциям/).query()).toBeNull();
  await expect.element(card(/^Zvonobot/).getByRole('alert')).toHaveTextContent('Ошибка сервера');
  await expect.element(page.getByText('ZVONOBOT_API_KEY: —')).toBeVisible();
  // A body can be read once, so each call builds a new response. It has status 500 and yet carries
  // a figure, which the card is expected to show.
  const broken = () => Response.json({ telegram: { linked_total: 5 } }, { status: 500 });
  vi.spyOn(window, 'fetch').mockImplementation(async () => broken());
  await card(HEALTH).getByRole('button', { name: 'Повторить' }).click();
  await expect.element(page.getByText('Привязано: 5')).toBeVisible();
});

test('steps fill the cache to its end, and no older answer takes them back', async () => {
  await openLoaded();
  const { lastBody } = watchRequests();
  page
    .getByText(/^Покрытие по месяцам/)
    .element()
    .scrollIntoView();
  // The page was scrolled to the heading alone. That the current month is in view as well is due
  // to the table scrolling its own box.
  await expect.element(page.getByText(/ · сейчас$/)).toBeInViewport();
  await expect.element(page.getByText(/^Backfill начался позже/)).toBeVisible();
  await page.getByLabelText('Глубина:').selectOptions('730 дней (с 01.01.2025)');
  await page.getByLabelText('Шаг:', { exact: true }).selectOptions('90 дней');
  await button('Сброс + шаг').click();
  await expect.element(page.getByText(/^Backfill начался позже/)).not.toBeInTheDocument();
  // The number of steps was not touched, so 3 is the value the card starts with. The other two
  // arrive as numbers although the selects deal in strings.
  expect(lastBody()).toEqual({ action: 'reset_and_run', historyDays: 730, stepDays: 90, maxSteps: 3 });

  // The status is asked for, steps are done meanwhile, and only then does it arrive.
  const { answer, arrive } = later<Response>();
  // This answer is fetched before any further step and kept, so it describes the cache as it was
  // then.
  const early = await fetch('/api/admin-document-cache-backfill', { headers: { Authorization: `Bearer ${TOKEN}` } });
  // Just the next request gets the held promise, and that is the status refresh clicked below. The
  // steps after it reach the backend as usual.
  vi.mocked(window.fetch).mockReturnValueOnce(answer);
  await button('Обновить статус').click();
  await page.getByLabelText('Шагов за клик:').selectOptions('13 (весь год)');
  // The steps are clicked while the status request is still open. Each text is awaited before the
  // next click, so the runs follow one another.
  for (const progress of [/· перевозки$/, /· отправки$/, 'Завершено']) {
    await button('Следующий шаг').click();
    await expect.element(page.getByText(progress)).toBeVisible();
  }
  // The refresh button is usable again although its request has not been answered, so the steps
  // have ended that wait.
  await expect.element(button('Обновить статус')).toBeEnabled();
  arrive(early);
  // Asking for the balance takes a full round trip, which gives the old status time to be handled.
  // Without this wait the last check could pass before the old answer had any effect.
  await button('Баланс').click();
  await expect.element(page.getByLabelText('Ответ Zvonobot')).toHaveValue(expect.stringContaining('balance'));
  await expect.element(page.getByText('Завершено')).toBeVisible();
});

test('a translation needs a line, and the answer before stays without one', async () => {
  await openLoaded();
  const { lastBody, paths } = watchRequests();
  const lines = page.getByLabelText('Строки для перевода');
  const translated = page.getByLabelText('Ответ Yandex Translate');
  await lines.fill('  usb adapter \n\n');
  await button('Yandex напрямую').click();
  await expect.element(translated).toHaveValue(expect.stringContaining('USB-адаптер'));
  // The spaces around the line and the empty lines after it are gone from what is sent.
  expect(lastBody()).toEqual({ mode: 'direct', texts: ['usb adapter'] });
  await lines.fill(' \n ');
  await button('Как productNames').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Введите хотя бы одну строку для перевода');
  await expect.element(translated).toHaveValue(expect.stringContaining('USB-адаптер'));
  // The one request is the first translation. Blank lines were refused on the page without asking
  // the server, and the earlier answer was left in place.
  expect(paths()).toHaveLength(1);
});

test('a refusal of the robocall service is told in its own words', async () => {
  await openLoaded();
  // The number has seven digits where the label asks for eleven.
  await page.getByLabelText('Телефон (11 цифр)').fill('+7 (000) 000');
  await button('Создать звонок').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Неверный номер телефона');
});
