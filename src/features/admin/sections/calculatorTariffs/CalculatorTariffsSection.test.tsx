/*
 * Drives the tariffs section in a browser page, with a sample backend whose answers can be held
 * back, lost or refused. Prices are saved as versions that hold from a date, so the tests follow
 * edits through saving, reloading, switching tabs and changing the date. They check both what the
 * fields show and what was sent. A spy or a held answer has to be set up before the click whose
 * request it should catch.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { moscowToday } from '@/lib/dates/periods';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { holdAnswers, loseAnswer, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { workbookBytes } from '@/testing/workbook';
import { CalculatorTariffsSection } from './CalculatorTariffsSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/**
 * The addresses for saving versions and loading rings are built from this one by a suffix.
 */
const TARIFFS = '/api/admin-quarn-calculator';
/**
 * Without `exact` a name would also match as part of a longer one.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const openTab = (name: string) => page.getByRole('tab', { name }).click();
const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const versionDate = page.getByLabelText('Новая версия с даты');
const fee = (step: number) => field(`По городу, Москва, ступень ${step}`);

const open = () => renderPart(<CalculatorTariffsSection adminToken={TOKEN} />);

// Spies on `fetch` and `confirm` and the shifted clock would otherwise leak into the next test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** The bodies that were sent to save versions. */
function sentVersions(requests: { mock: { calls: Parameters<typeof fetch>[] } }): unknown[] {
  // Other requests give an empty array, which `flatMap` drops, so the length of the result is the
  // number of saves since the spy was set.
  return requests.mock.calls.flatMap(([address, init]) =>
    address === `${TARIFFS}-tariffs` && init?.method === 'POST' ? JSON.parse(String(init.body)) : [],
  );
}

test('prices are changed like in a spreadsheet, and hold from the chosen day on', async () => {
  await open();
  await expect.element(page.getByText('Добавлены наборы магистрали «Авиа»')).toBeVisible();
  await fee(1).click();
  // Enter and the down arrow both go one step down: 950,5 lands in step 1, 0 in step 2, and the
  // focus ends in step 3.
  await userEvent.keyboard('950,5{Enter}0{ArrowDown}');
  await expect.element(fee(3)).toHaveFocus();
  await expect.element(fee(1)).toHaveValue('950,5');
  await expect.element(fee(2)).toHaveValue('0');
  await field('Ставка за км, вес до 50 кг, последний диапазон').first().fill('40');

  const requests = vi.spyOn(window, 'fetch');
  // With the answer held back, the double click and the click after two tab changes all fall into
  // one running save. Just one version may be sent.
  const arrive = holdAnswers(`${TARIFFS}-tariffs`);
  await button('Сохранить версию забора').dblClick();
  await openTab('Коробки');
  await openTab('Забор');
  await button('Сохранить версию забора').click();
  // The page is scrolled while the save is under way, and the message must still come into view.
  await button('Обновить всё').element().scrollIntoView();
  arrive();
  const today = moscowToday();
  await expect.element(page.getByText(`Новая версия «pickup_matrix» с ${today} сохранена`)).toBeInViewport();
  await expect.element(page.getByText(`актуально с ${today}`)).toBeVisible();
  await expect.element(fee(1)).toHaveValue('950,5');
  expect(sentVersions(requests)).toHaveLength(1);
  expect(sentVersions(requests)).toMatchObject([{ effective_from: today, payload: { scope: 'pickup' } }]);

  // A version for a far day must not touch today's price: the field shows 2000 for that day and
  // 950,5 again once the date is today.
  await versionDate.fill('2999-12-31');
  await fee(1).fill('2000');
  await expect.element(page.getByText(/^Вступит в силу 31 декабря 2999.г\., до этого цены прежние/)).toBeVisible();
  await button('Сохранить версию забора').click();
  await expect.element(page.getByText('с 2999-12-31 сохранена')).toBeVisible();
  await expect.element(fee(1)).toHaveValue('2000');
  await versionDate.fill(today);
  await expect.element(fee(1)).toHaveValue('950,5');

  await openTab('История версий');
  await page.getByLabelText('Раздел тарифов').selectOptions('Забор (Москва и Калининград)');
  // Row 0 is the header, so the versions start at row 1, with the latest starting day on top.
  const rows = page.getByRole('table', { name: 'Версии' }).getByRole('row');
  await expect.element(rows.nth(1)).toHaveTextContent(/^31 декабря 2999.*от 2 000 ₽ по городу/);
  await expect.element(rows.nth(2)).toHaveTextContent(/сейчас.*от 950,5 ₽ по городу/);
});

test('a planned price is corrected twice and taken back, whatever is planned after it', async () => {
  await open();
  await openTab('Коробки');
  const box = (size: string) => field(`₽ за коробку ${size}`);
  // The date is set before the price, because changing it also changes which prices the fields
  // show.
  const publish = async (size: string, price: string, day: string) => {
    await versionDate.fill(day);
    await box(size).fill(price);
    await button('Сохранить коробки').click();
    await expect.element(page.getByText(`Новая версия «calc_boxes» с ${day}`)).toBeVisible();
  };
  const requests = vi.spyOn(window, 'fetch');
  // The later day is planned first. Its 99 for S must not slip into the February versions that
  // follow.
  await publish('S', '99', '2999-03-01');
  await publish('L', '250', '2999-02-01');
  await publish('XL', '420', '2999-02-01');
  // The second February save changes only XL, yet has to carry the 250 for L from the first one.
  // The box size S keeps its earlier price.
  const sizes = [{ price_rub: 60 }, { price_rub: 90 }, { price_rub: 140 }, { price_rub: 250 }, { price_rub: 420 }];
  expect(sentVersions(requests).at(-1)).toMatchObject({ payload: { sizes } });
  await publish('L', '220', '2999-02-01');
  // Index 3 is L: correcting it to 220 leaves the 420 for XL in place.
  expect(sentVersions(requests).at(-1)).toMatchObject({ payload: { sizes: sizes.with(3, { price_rub: 220 }) } });
  // Today's prices know nothing of the plans, so XL reads 380 and not 420.
  await versionDate.fill(moscowToday());
  await expect.element(box('XL')).toHaveValue('380');
  await versionDate.fill('2999-03-01');
  await expect.element(box('S')).toHaveValue('99');
});

test('of several new prices of the haul each is saved by itself, and none falls back', async () => {
  await open();
  await openTab('Магистраль');
  const price = (name: string) => field(`₽/кг, ${name}`);
  // Two routes are edited but only the first is saved. The second must keep its 22 and go on
  // counting as unsaved work until its own button is pressed.
  await price('Москва – Калининград, паром').fill('27');
  await price('Калининград – Москва, паром').fill('22');
  await button('Версия: Москва – Калининград, паром').click();
  await expect.element(page.getByText('Новая версия «mainline_mow_kgd_ferry»')).toBeVisible();
  await expect.element(price('Москва – Калининград, паром')).toHaveValue('27');
  await expect.element(price('Калининград – Москва, паром')).toHaveValue('22');
  expect(hasUnsavedWork()).toBe(true);
  await button('Версия: Калининград – Москва, паром').click();
  await expect.element(page.getByText('Новая версия «mainline_kgd_mow_ferry»')).toBeVisible();
  expect(hasUnsavedWork()).toBe(false);
});

test('an edit outlives a refused save, a longer session and the save of another tab', async () => {
  const { rerender } = await open();
  await openTab('Коробки');
  const box = field('₽ за коробку L');
  await box.fill('250');
  // An empty date is refused with a message, and the typed price has to survive that.
  await versionDate.fill('');
  await button('Сохранить коробки').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Укажите дату, с которой действует версия');
  const requests = vi.spyOn(window, 'fetch');
  // A new token for the same login stands for the longer session. It may neither reset the field
  // nor cause a request.
  await rerender(<CalculatorTariffsSection adminToken={issueConsoleToken(SAMPLE_LOGINS.admin.login, 99_000)} />);
  await expect.element(box).toHaveValue('250');
  expect(requests).not.toHaveBeenCalled();

  await versionDate.fill(moscowToday());
  await openTab('Настройки');
  // The refusal belonged to the boxes tab and must not show on another one.
  expect(page.getByRole('alert').query()).toBeNull();
  await field('Мин. платный вес магистрали (кг)').fill('0');
  await field('Коэффициент объёмного веса (кг/м³)').fill('250');
  await button('Сохранить настройки').click();
  await expect.element(page.getByText('Новая версия «calc_settings»')).toBeVisible();
  // The 0 typed above is expected to read 20 after the save, while the 250 stays as typed.
  await expect.element(field('Мин. платный вес магистрали (кг)')).toHaveValue('20');
  await expect.element(field('Коэффициент объёмного веса (кг/м³)')).toHaveValue('250');
  await openTab('Коробки');
  // Saving the settings loads new data, but the price typed in the boxes tab was never sent and
  // has to remain.
  await expect.element(box).toHaveValue('250');
});

test('prices whose answer got lost may hold already; without a connection nothing was sent', async () => {
  await open();
  await fee(1).fill('950');
  // Here the request goes out and only its answer is missing, so the text asks to check whether
  // the change was made.
  loseAnswer(`${TARIFFS}-tariffs`);
  await button('Сохранить версию забора').click();
  const alert = page.getByRole('alert');
  await expect.element(alert).toHaveTextContent('Ответ не получен. Проверьте, выполнено ли действие.');
  // This time `fetch` itself fails, and the text speaks of the connection instead.
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await button('Сохранить версию забора').click();
  await expect.element(alert).toHaveTextContent('Нет связи с сервером');
});

test('a text that is no price is refused at its field, also when its tab was left', async () => {
  await open();
  await openTab('Коробки');
  const box = field('₽ за коробку L');
  const requests = vi.spyOn(window, 'fetch');
  // A comma and a dot in one number are refused rather than interpreted, and the text stays as
  // typed so that it can be corrected.
  await box.fill('1,234.50');
  await button('Сохранить коробки').click();
  await expect.element(box).toHaveValue('1,234.50');
  await expect.element(box).toHaveAccessibleDescription('Нужно число от 0');
  await openTab('Настройки');
  const factor = field('Коэффициент объёмного веса (кг/м³)');
  // A second faulty field, in another tab, must not make the first one lose its mark.
  await factor.fill('2-');
  await button('Сохранить настройки').click();
  await openTab('Коробки');
  await expect.element(box).toBeInvalid();
  await button('Сохранить коробки').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Исправьте отмеченные поля');
  // None of the three attempts to save has sent a version.
  expect(sentVersions(requests)).toEqual([]);
  // A space between thousands and a decimal comma are accepted; the field then shows the plain
  // form 1234,5.
  await box.fill('1 234,50');
  await button('Сохранить коробки').click();
  await expect.element(page.getByText('Новая версия «calc_boxes»')).toBeVisible();
  await expect.element(box).toHaveValue('1234,5');
});

test('prices count as saved once they were accepted, also when they cannot be loaded anew', async () => {
  // Kept before the spy replaces it, so that the mock can still pass requests on to the backend.
  const answered = window.fetch;
  await open();
  await fee(1).fill('950');
  expect(hasUnsavedWork()).toBe(true);
  let isAccepted = false;
  // Requests pass through up to and including the first POST. That one sets the flag, and whatever
  // is asked afterwards gets a 503, so the save succeeds and the reload fails.
  vi.spyOn(window, 'fetch').mockImplementation(async (address, request) => {
    if (isAccepted) return Response.json({ error: 'Тарифы недоступны' }, { status: 503 });
    isAccepted = request?.method === 'POST';
    return answered(address, request);
  });
  await button('Сохранить версию забора').click();
  await expect.element(page.getByText('Тарифы недоступны')).toBeVisible();
  await expect.element(fee(1)).toHaveValue('950');
  // The typed 950 equals what was accepted, so nothing is unsaved even though no fresh prices
  // arrived. A further edit to 960 counts again.
  expect(hasUnsavedWork()).toBe(false);
  await fee(1).fill('960');
  expect(hasUnsavedWork()).toBe(true);
});

test('the usual settings never replace real ones that could not be loaded', async () => {
  // With the load refused, the button stays disabled, so that default values can't be saved over
  // the stored ones. It is enabled after a successful retry.
  useBackend({ failing: [TARIFFS] });
  await open();
  await openTab('Настройки');
  await expect.element(page.getByRole('alert')).toHaveTextContent('HTTP 503');
  await expect.element(button('Сохранить настройки')).toBeDisabled();
  useBackend({});
  await button('Повторить загрузку').click();
  await expect.element(button('Сохранить настройки')).toBeEnabled();
});

test('a load that began before a save does not bring the old prices back', async () => {
  await open();
  await openTab('Жёсткая упаковка');
  const height = field('Макс. высота упаковки, м');
  await height.click();
  // One Backspace still leaves '1,8' in the field; a second one followed by typing must give '0,9'
  // with nothing of the old number left.
  await userEvent.keyboard('{Backspace}');
  await expect.element(height).toHaveValue('1,8');
  await userEvent.keyboard('{Backspace}0,9');
  await expect.element(height).toHaveValue('0,9');
  // Declining the question keeps the edit, and the question names the tab that has it.
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await button('Обновить всё').click();
  expect(ask).toHaveBeenCalledWith('Несохранённые правки пропадут: «Жёсткая упаковка». Продолжить?');
  await expect.element(height).toHaveValue('0,9');
  ask.mockReturnValue(true);
  const arrive = holdAnswers(`${TARIFFS}-tariffs`);
  await button('Обновить всё').click();
  await button('Сохранить жёсткую упаковку').click();
  // Waits for the reload to end while the save's answer is still held back. The older load thus
  // finishes first, and its prices must not replace the 0,9.
  await expect.element(button('Обновить всё')).toBeEnabled();
  arrive();
  await expect.element(page.getByText('Новая версия «calc_rigid_packaging»')).toBeVisible();
  await expect.element(height).toHaveValue('0,9');
});

test('an untouched date moves on with the day', async () => {
  await open();
  await expect.element(versionDate).toHaveValue(moscowToday());
  // Only `Date` is faked; real timers are still needed for the waiting in `expect.element`. The
  // clock moves on by 24 hours.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 60 * 60_000 });
  // The date is looked at anew when the window gets the focus, so the test sends that event
  // itself.
  window.dispatchEvent(new Event('focus'));
  await expect.element(versionDate).toHaveValue(moscowToday());
});

test('the exits of a ring are loaded, shown and added to', async () => {
  await open();
  await openTab('МКАД / КАД');
  await expect.element(button('Москва (МКАД) — 47')).toBeVisible();
  await button('Загрузить КАД (20 съездов)').click();
  await expect.element(page.getByText('КАД: загружено 20 съездов')).toBeVisible();
  // Loading a ring also chooses it, and the count of the other ring gives way to an ellipsis.
  await expect.element(button('Калининград (КАД) — 20')).toHaveAttribute('aria-pressed', 'true');
  await expect.element(button('Москва (МКАД) — …')).toBeVisible();
  await field('Код').fill('KAD_021');
  await field('Название').fill('Новый съезд');
  // The latitude has a decimal comma and the longitude below a dot; both are accepted. Without a
  // longitude the exit is refused.
  await field('Широта').fill('54,71');
  await button('Добавить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('проверьте широту и долготу');
  await field('Долгота').fill('20.45');
  // Enter in a field adds the exit as the button does, and the count goes from 20 to 21.
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Калининград (КАД) — 21')).toBeVisible();
  // Saved under the code of the last one, the next exit would replace it.
  await expect.element(field('Код')).toHaveValue('');
});

test('a workbook brings both grids, another file is refused', async () => {
  await open();
  await openTab('Импорт');
  await expect.element(button('Загрузить')).toBeDisabled();
  // The name ends in .xlsx but the content is plain text, so the refusal must come from the
  // content.
  await page.getByRole('button', { name: /^Файл/ }).upload(new File(['текст'], 'пикап.xlsx'));
  await button('Загрузить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Файл не похож на книгу Excel');
  // The button is now named after the chosen file, hence the other pattern.
  await page.getByRole('button', { name: /^пикап.xlsx/ }).upload(new File([workbookBytes([['Вес']])], 'пикап-2.xlsx'));
  await button('Загрузить').click();
  await expect.element(page.getByText(/^Импорт выполнен \(версия с /)).toBeVisible();
  await expect.element(page.getByText(`актуально с ${moscowToday()}`)).toBeVisible();
});

test('a ring that is chosen while another one is being loaded stays on the screen', async () => {
  await open();
  await openTab('МКАД / КАД');
  await expect.element(button('Москва (МКАД) — 47')).toBeVisible();
  const arrive = holdAnswers(`${TARIFFS}-ring`);
  await button('Загрузить КАД (20 съездов)').click();
  // A pattern without the number, because the count in the button's name can change while a ring
  // is being loaded.
  await page.getByRole('button', { name: /^Москва \(МКАД\)/ }).click();
  arrive();
  await expect.element(page.getByText('КАД: загружено 20 съездов')).toBeVisible();
  // The late answer for the other ring is reported but must not switch the choice back.
  await expect.element(button('Москва (МКАД) — 47')).toHaveAttribute('aria-pressed', 'true');
});
