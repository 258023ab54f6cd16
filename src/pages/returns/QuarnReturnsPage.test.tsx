/*
 * Drives the returns page in a real browser against a sample backend, mostly through situations
 * where answers come late, fail or cross each other. A typical test opens the page on its newest
 * session, holds back or replaces the answer of one address, does something else in the meantime,
 * lets the answer through and checks what is shown. Changes by a colleague are made by calling the
 * client functions directly, so the page is not told of them. Absence is checked after some
 * visible sign that the late answer has been dealt with, because such a check would otherwise pass
 * before anything had happened.
 */
import { excelFile, packingListGrid, shipmentGrid } from '@backend/sample/returns/files';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { clearUnsavedForm, setUnsavedForm } from '@/lib/forms/unsavedForms';
import { fetchFromBackend, holdAnswers, useBackend } from '@/testing/backend';
import { catchDownloads } from '@/testing/downloads';
import { later } from '@/testing/later';
import { renderPart, sampleAuth } from '@/testing/render';
import { packingList, shipment } from '@/testing/returnsWorkbook';
import { exportSheetToExcel } from './exportSheet';
import { QuarnReturnsPage } from './QuarnReturnsPage';
import {
  deleteGlobalStopWord,
  listReturnsJobs,
  loadReturnsJob,
  renameReturnsJob,
  saveReturnsWorkbook,
} from './returnsClient';
import { replaceStored, settleSaves } from './saveQueue';

// Vitest lifts this above the imports, so the page gets the stub as well. No workbook is written:
// the tests look at the sheet handed over, or make a call fail.
vi.mock('./exportSheet', () => ({ exportSheetToExcel: vi.fn(async () => new Blob()) }));

afterEach(() => {
  // The spies sit on objects shared by the whole page, such as window.fetch and window.confirm.
  // One left in place would answer for the next test.
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Answers one address of the server by hand, the others as usual. */
function answer(path: string, reply: (request: () => Promise<Response>) => Promise<Response>): void {
  vi.spyOn(window, 'fetch').mockImplementation((input, init) => {
    // The request is wrapped in a function, so the reply decides when the backend sees it: calling
    // it first and then waiting delays the answer, waiting first delays the change on the server
    // itself. An address that the backend does not know becomes a rejected fetch instead of an
    // undefined response.
    const request = () => fetchFromBackend(input, init) ?? Promise.reject(new Error(`No such address: ${input}`));
    // The path is matched as a part of the address, so the question mark matters:
    // "/quarn-returns/job?" catches the loading of one session, but neither "/quarn-returns/jobs"
    // nor "/quarn-returns/job-workbook".
    return String(input).includes(path) ? reply(request) : request();
  });
}

/**
 * Matches the beginning of the accessible name, so whatever else the button says after the title
 * does not matter. Locators look the element up at each use and therefore outlive redraws.
 */
const session = (title: string) => page.getByRole('button', { name: new RegExp(`^${title}`) });
const status = (text: string) => page.getByRole('status').filter({ hasText: text });
const tab = (name: string | RegExp) => page.getByRole('toolbar', { name: 'Листы' }).getByRole('button', { name });
const newWord = page.getByPlaceholder('Наименование…');

async function openPage(): Promise<void> {
  await renderPart(<QuarnReturnsPage auth={sampleAuth('returns')} />);
  // The newest session opens by itself. Tests go on from here with it loaded and nothing waiting
  // to be saved.
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
}

/** New words stand last, where only a reader who goes there has them drawn. */
function wordsAtEnd() {
  // The text has to be read after scrolling, as rows out of sight are not in the document. Callers
  // poll this function, which scrolls again at each attempt until the last rows are drawn. It
  // gives undefined while there is no scroll box around the table.
  const box = page.getByRole('table', { name: 'Лист «STOP»' }).element().closest('[data-scroll-box]');
  box?.scrollIntoView({ block: 'end' });
  box?.scrollTo(0, box.scrollHeight);
  return box?.textContent;
}

test('of two sessions opened in a row only the second is shown, also when the first answers last', async () => {
  await openPage();
  const { answer: isAnswered, arrive } = later();
  let held = 0;
  let isLate = false;
  answer('/quarn-returns/job?', async (request) => {
    const response = await request();
    // The first answer finds 0 here and goes on to wait, leaving the counter at 1; the next one
    // finds 1 and passes at once.
    if (held++ > 0) return response;
    await isAnswered;
    isLate = true;
    return response;
  });
  await session('Возвраты Самара').click();
  await session('Возвраты Казань').click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  arrive();
  // The session in the title has been right since before the release. Without waiting for this
  // flag, the checks below could pass while the old answer was still held.
  await expect.poll(() => isLate).toBe(true);
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  await expect.element(status('Возвраты Самара')).not.toBeInTheDocument();
});

test('a stored result that does not arrive is not replaced by a new one', async () => {
  // The real answer is kept except for its workbook, so the session exists on the server but its
  // result is missing.
  answer('/quarn-returns/job?', async (request) =>
    Response.json({ ...(await (await request()).json()), workbook: null }),
  );
  // Rendered directly, because openPage would also wait for the session to be shown as saved.
  await renderPart(<QuarnReturnsPage auth={sampleAuth('returns')} />);
  const reason = 'Не удалось загрузить сохранённый результат сессии. Повторите открытие.';
  await expect.element(page.getByRole('alert')).toHaveTextContent(reason);
  // Processing the files again would write a new result over the stored one, so no such request
  // may have been sent.
  expect(vi.mocked(fetch).mock.calls.map(([input]) => String(input))).not.toContainEqual(
    expect.stringContaining('job-process'),
  );
});

test('a name begun anew is not taken away by the answer to the one before', async () => {
  await openPage();
  const rename = page.getByRole('button', { name: 'Переименовать сессию' }).first();
  const name = page.getByLabelText('Название сессии');
  await rename.click();
  await name.fill('Москва, март');
  // The first rename is now under way and its field locked. Cancelling closes the field but does
  // not call the request back, so its answer arrives while the second name is being typed.
  const answerNow = holdAnswers('/quarn-returns/job');
  await userEvent.keyboard('{Enter}');
  await expect.element(name).toBeDisabled();
  await page.getByRole('button', { name: 'Отмена' }).click();
  await rename.click();
  await name.fill('Москва, апрель');
  answerNow();
  // The answer to the first rename has to take effect in the title, while the field keeps the text
  // of the second.
  await expect.element(status('Москва, март · в БД')).toBeVisible();
  await expect.element(name).toHaveValue('Москва, апрель');
});

test('a name given here does not hide the one that a colleague gives later', async () => {
  await openPage();
  await page.getByRole('button', { name: 'Переименовать сессию' }).first().click();
  await page.getByLabelText('Название сессии').fill('Москва, март');
  await userEvent.keyboard('{Enter}');
  await expect.element(status('Москва, март · в БД')).toBeVisible();
  const auth = sampleAuth('returns');
  const [newest] = await listReturnsJobs(auth);
  // Renames the same session past the page, which still shows its own name for it.
  await renameReturnsJob(auth, newest?.id ?? '', 'Москва, апрель');
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  // Deleting another session makes the page take up the list anew, and with it the colleague's
  // name.
  await page.getByRole('button', { name: 'Удалить сессию' }).last().click();
  await expect.element(status('Москва, апрель · в БД')).toBeVisible();
});

test('a word that the server takes late does not land in a session opened meanwhile', async () => {
  await openPage();
  const { answer: isAnswered, arrive } = later();
  let isKept = false;
  answer('/quarn-returns/stop-words', async (request) => {
    // Waits before passing the request on: the server itself takes the word only after the other
    // session is open.
    await isAnswered;
    const response = await request();
    isKept = response.ok;
    return response;
  });
  await tab('STOP').click();
  await newWord.fill('Самокат');
  await page.getByRole('button', { name: 'Добавить STOP' }).click();
  await session('Возвраты Казань').click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  await tab('STOP').click();
  arrive();
  // From here on the word is stored on the server, and its answer is on the way to a page that
  // shows another session.
  await expect.poll(() => isKept).toBe(true);
  // The next word of this session comes after it.
  await newWord.fill('Зонт');
  await page.getByRole('button', { name: 'Добавить STOP' }).click();
  // The second word serves as a marker. Once it is drawn at the end, a first word that had landed
  // here would be drawn near it, so its absence means something.
  await expect.poll(wordsAtEnd).toContain('Зонт');
  await expect.element(page.getByRole('row', { name: /Самокат/ })).not.toBeInTheDocument();
});

test('a word sent twice is added once, and the next one may be begun meanwhile', async () => {
  await openPage();
  await tab('STOP').click();
  const requests = vi.spyOn(window, 'fetch');
  const answerNow = holdAnswers('stop-words');
  await newWord.fill('Самокат');
  // The second Enter comes while the first request is still held. Exactly one request may go out,
  // and the repeated word must not be reported as a duplicate either.
  await userEvent.keyboard('{Enter}{Enter}');
  await newWord.fill('Зонт');
  answerNow();
  await expect.poll(wordsAtEnd).toContain('Самокат');
  // The answer to the first word must not empty the field, which by now holds the next one.
  await expect.element(newWord).toHaveValue('Зонт');
  expect(requests.mock.calls.filter(([address]) => String(address).includes('stop-words'))).toHaveLength(1);
  await expect.element(page.getByText(/уже есть в справочнике/)).not.toBeInTheDocument();
});

test('a word that is deleted is gone for the next sessions, too, and one that the server no longer has can be deleted', async () => {
  await openPage();
  await tab('STOP').click();
  await newWord.fill('Самокат');
  await userEvent.keyboard('{Enter}');
  await expect.poll(wordsAtEnd).toContain('Самокат');
  // Removes a word on the server behind the page's back; its row stays in the open table and must
  // still be deletable without an error.
  await deleteGlobalStopWord(sampleAuth('returns'), { id: 1 });
  for (const word of ['Самокат', 'Фонарь']) {
    const row = page.getByRole('table', { name: 'Лист «STOP»' }).getByRole('row', { name: word });
    await row.getByRole('button', { name: 'Удалить строку' }).click();
    await expect.element(row).not.toBeInTheDocument();
  }
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();

  // One that is made out of its files only now.
  await session('Отправка Калининград').first().click();
  await expect.element(status('Отправка Калининград.xlsx · в БД')).toBeVisible();
  await tab('STOP').click();
  // Seeing a word known to stand at the end proves that the last rows are drawn. Only then does
  // the missing word below count as gone.
  await expect.poll(wordsAtEnd).toContain('Kitchen knife');
  expect(wordsAtEnd()).not.toContain('Самокат');
});

test('a failure is no longer told of once the next attempt has worked', async () => {
  await openPage();
  const saved = catchDownloads();
  // Applies to one call; the next export falls back to the stub's empty blob and succeeds.
  vi.mocked(exportSheetToExcel).mockRejectedValueOnce(new Error('Нет связи с сервером'));
  await page.getByRole('button', { name: 'Скачать Excel' }).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Нет связи с сервером');
  await page.getByRole('button', { name: 'Скачать Excel' }).click();
  await expect.poll(() => saved).toEqual(['итог.xlsx']);
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('why an edit is not saved stands there until it is, whatever else is done', async () => {
  await openPage();
  // From now on saving the workbook fails while the other addresses go on answering, so the export
  // below can succeed beside the failed save.
  useBackend({ failing: ['/api/quarn-returns/job-workbook'] });
  await page.getByRole('button', { name: 'Удалить строку' }).first().click();
  await expect.element(status('Возвраты Москва · не сохранено')).toBeVisible();
  const reason = page.getByRole('alert').filter({ hasText: '[сохранение правок]' });
  await expect.element(reason).toBeVisible();
  const saved = catchDownloads();
  await page.getByRole('button', { name: 'Скачать Excel' }).click();
  await expect.poll(() => saved).toHaveLength(1);
  // A successful export clears the messages of earlier exports, but this one belongs to the save
  // and has to outlast it.
  await expect.element(reason).toBeVisible();

  useBackend({});
  const auth = sampleAuth('returns');
  const [newest] = await listReturnsJobs(auth);
  // With the backend working again, this sends what is still waiting, so the test need not wait
  // for a later attempt by the page.
  await settleSaves(auth, String(newest?.id));
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
  await expect.element(reason).not.toBeInTheDocument();
});

test('a packing list whose rows are still on their way is exported with them', async () => {
  await openPage();
  // Keeps the finished export from starting a real download in the browser.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
  const answerNow = holdAnswers('job-file-download');
  await tab(/^5010001/).click();
  await page.getByRole('button', { name: 'Скачать Excel' }).click();
  // The export has been asked for before the rows are there and must wait for them instead of
  // writing an empty sheet.
  await expect.element(page.getByRole('button', { name: 'Экспорт…' })).toBeVisible();
  answerNow();
  await expect.element(status('108 строк')).toBeVisible();
  // The page counts 108 rows, while the sheet passed to the export holds 109: one entry of the
  // array is not included in the count.
  await expect.poll(() => vi.mocked(exportSheetToExcel).mock.lastCall?.[0].rows.length).toBe(109);
});

test('files chosen the moment the sessions appear are not taken away by one that opens itself', async () => {
  const chosen = new DataTransfer();
  chosen.items.add(new File([await excelFile('Рейс.xlsx', shipmentGrid([]))], 'Рейс.xlsx'));
  // The observer runs right after the change to the document that brings the sessions in. An
  // ordinary click through a locator would come later, when a session might already be opening.
  const choose = new MutationObserver(() => {
    const input = page.getByLabelText(/^Документ отправка/).query();
    if (!session('Возвраты Москва').query() || !(input instanceof HTMLInputElement)) return;
    // Has to come before the change event, whose own redraws would otherwise set this off again.
    choose.disconnect();
    input.files = chosen.files;
    // React listens for this event further up the document, so it has to bubble.
    input.dispatchEvent(new Event('change', { bubbles: true }));
  });
  choose.observe(document.body, { childList: true, subtree: true });
  const isAsked = vi.spyOn(window, 'fetch');
  await renderPart(<QuarnReturnsPage auth={sampleAuth('returns')} />);
  await expect.element(page.getByText('Рейс.xlsx')).toBeVisible();
  await chooseList('5019001');
  await expect.element(page.getByRole('alert')).toHaveTextContent('нет строк с номером посылки');
  // No session was even asked for: the chosen shipment file had kept the automatic opening from
  // starting.
  expect(isAsked.mock.calls.map(([input]) => String(input))).not.toContainEqual(expect.stringContaining('/job?'));
});

test.each([
  ['the sessions are still unknown', '/quarn-returns/jobs', 'Загрузка…'],
  ['a session opens itself', '/quarn-returns/job?', 'Загружаем сохранённую сессию'],
])('a packing list chosen while %s is still there afterwards', async (_when, path, waiting) => {
  const answerNow = holdAnswers(path);
  await renderPart(<QuarnReturnsPage auth={sampleAuth('returns')} />);
  await expect.element(status(waiting)).toBeVisible();
  await chooseList('5019001');
  answerNow();
  // The newest session still opens here: a packing list, unlike a shipment file, does not stand in
  // its way and can be added to it.
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
  await expect.element(page.getByText('УЛ 5019001.xlsx')).toBeVisible();
});

test('of the packing lists only those chosen while a session opens are left for it', async () => {
  await openPage();
  await chooseList('5019001');
  const answerNow = holdAnswers('/quarn-returns/job?');
  await session('Возвраты Казань').click();
  // The first list was chosen for the session being left, this one after the click on the new
  // session, so it belongs to the new one.
  await chooseList('5019002');
  answerNow();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  await expect.element(page.getByText('УЛ 5019002.xlsx')).toBeVisible();
  await expect.element(page.getByText('УЛ 5019001.xlsx')).not.toBeInTheDocument();
});

test('whoever has gone on to another sheet stays there when the totals have been put together anew', async () => {
  await openPage();
  await tab('KGD!').click();
  const answerNow = holdAnswers('job-file-download');
  await page.getByRole('button', { name: 'Пересчитать итог' }).click();
  await tab('STOP').click();
  // Counts requests from here on. The save of the workbook shows that the new totals are in place;
  // checked earlier, the pressed tab would prove nothing.
  const requests = vi.spyOn(window, 'fetch');
  answerNow();
  await expect
    .poll(() => requests.mock.calls.map(([address]) => String(address)))
    .toContainEqual(expect.stringContaining('job-workbook'));
  await expect.element(tab('STOP')).toHaveAttribute('aria-pressed', 'true');
});

test('parcels that were taken out of the totals come back only after a question that names them', async () => {
  await openPage();
  const count = () => page.getByText(/^\d+ строк$/).element().textContent;
  const whole = count();
  const first = page.getByRole('row').filter({ has: page.getByRole('button', { name: 'Удалить строку' }) });
  // Read before the row is deleted, since the question has to name this very parcel.
  const parcel = first.first().getByRole('cell').nth(5).element().textContent;
  await page.getByRole('button', { name: 'Удалить строку' }).first().click();
  const shorter = count();
  expect(shorter).not.toBe(whole);

  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const recalculate = async () => {
    await tab('KGD!').click();
    await page.getByRole('button', { name: 'Пересчитать итог' }).click();
  };
  await recalculate();
  // The question gives the number of parcels and then their names, so for one deleted row it
  // contains "(1): " followed by that parcel.
  await expect.poll(() => question.mock.lastCall?.[0]).toContain(`(1): ${parcel}.`);
  // After a refusal the test goes back to the totals by itself; after consent, below, the page has
  // to bring them forward, which also tells that the recalculation is finished.
  await tab('итог').click();
  expect(count()).toBe(shorter);
  question.mockReturnValue(true);
  await recalculate();
  await expect.element(tab('итог')).toHaveAttribute('aria-pressed', 'true');
  expect(count()).toBe(whole);
});

test.each([
  ['Скачать Excel', 'job-file-download'],
  ['Скачать все документы', 'td-export'],
])('"%s" that fails late says nothing in the session opened since', async (name, path) => {
  await openPage();
  const { answer: isAnswered, arrive } = later();
  // Fails with status 500, but not before the gate opens, when another session is on the screen.
  answer(path, () => isAnswered.then(() => new Response('', { status: 500 })));
  await tab(/^5010001/).click();
  await page.getByRole('button', { name }).click();
  await session('Возвраты Казань').click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  arrive();
  await expect.element(page.getByRole('button', { name: 'Скачать Excel' })).toBeEnabled();
  // One more click with a visible result gives a late message time to appear before its absence is
  // checked.
  await tab('STOP').click();
  await expect.element(newWord).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

async function chooseList(ulNumber: string): Promise<void> {
  const name = `УЛ ${ulNumber}.xlsx`;
  // Builds a real workbook with a single parcel named after the list: 5019001 gives the file "УЛ
  // 5019001.xlsx" with parcel QR5019001. A shipment has to contain that parcel for the two to
  // match.
  const bytes = await excelFile(name, packingListGrid(packingList(ulNumber, [{ parcel: `QR${ulNumber}` }])));
  await page.getByLabelText(/^УЛ — приоритет 1/).upload(new File([bytes], name));
}

test('files that cannot be read do not pass the table of the session before for their preview', async () => {
  await openPage();
  await chooseList('5019001');
  // Plain text under a spreadsheet's name: the file is accepted by the field and fails when it is
  // read.
  await page.getByLabelText(/^Документ отправка/).upload(new File(['Заметка'], 'Заметка.xlsx'));
  await expect.element(page.getByRole('alert')).toHaveTextContent('Заметка.xlsx');
  await expect.element(page.getByRole('toolbar', { name: 'Листы' })).not.toBeInTheDocument();
});

test('a packing list chosen while others are being added is still to be added afterwards', async () => {
  await openPage();
  const add = page.getByRole('button', { name: 'Добавить УЛ в сессию и пересобрать' });
  await chooseList('5019001');
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  const answerNow = holdAnswers('job-process');
  await add.click();
  // The button goes away while lists are being added. It returns at the end because another list
  // has been chosen since.
  await expect.element(add).not.toBeInTheDocument();
  await chooseList('5019002');
  answerNow();
  await expect.element(tab(/^5019001/)).toBeVisible();
  await expect.element(add).toBeVisible();
  await expect.element(page.getByText('УЛ 5019002.xlsx')).toBeVisible();
  await expect.element(page.getByText('УЛ 5019001.xlsx')).not.toBeInTheDocument();
});

test('a session that is being made opens also when an old one is deleted meanwhile', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await openPage();
  await chooseList('5019001');
  const file = await excelFile('Рейс.xlsx', shipmentGrid(shipment('QR5019001')));
  await page.getByLabelText(/^Документ отправка/).upload(new File([file], 'Рейс.xlsx'));
  await expect.element(status('Предпросмотр')).toBeVisible();
  await page.getByRole('button', { name: 'Создать FIX' }).click();
  await tab('итог').click();
  await page.getByRole('button', { name: 'Подготовить ТД' }).click();
  // A preview has no session on the server yet, so customs papers are refused. The message also
  // shows that the test is still before the first save.
  await expect.element(page.getByRole('alert')).toHaveTextContent('Сначала сохраните сессию (обработайте файлы)');
  // Holding the list of sessions makes the deletion fall into the time when the new session is
  // still being made.
  const answerNow = holdAnswers('/quarn-returns/jobs');
  await page.getByRole('button', { name: 'Обработать и сохранить' }).click();
  await page.getByRole('button', { name: 'Удалить сессию' }).last().click();
  answerNow();
  await expect.element(status('Рейс · в БД')).toBeVisible();
});

test('a page that stayed open overnight shows what a colleague has done since, unless it has edits of its own', async () => {
  await openPage();
  const auth = sampleAuth('returns');
  const [newest] = await listReturnsJobs(auth);
  const jobId = newest?.id ?? '';
  const declaration = page.getByRole('textbox', { name: 'Номер ТД' });
  // Stores a new declaration number for one packing list as a colleague would: it loads the
  // current workbook, replaces that one sheet and saves the whole.
  const changeElsewhere = async (tdNumber: string) => {
    const { workbook } = await loadReturnsJob(auth, jobId);
    const sheets = workbook?.sheets.map((sheet) => (sheet.id === 'ul-5010001' ? { ...sheet, tdNumber } : sheet));
    if (workbook && sheets) await saveReturnsWorkbook(auth, jobId, { ...workbook, sheets });
  };
  // Fakes the date alone. Real timers must go on, or the polling below would stand still.
  vi.useFakeTimers({ toFake: ['Date'] });
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  const beginDay = (day: number) => {
    vi.setSystemTime(new Date(2026, 5, day));
    document.dispatchEvent(new Event('visibilitychange'));
  };
  beginDay(1);
  await changeElsewhere('из Калининграда');
  hasFocus.mockReturnValue(true);
  // The network may still be asleep.
  const asleep = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  window.dispatchEvent(new Event('focus'));
  await expect.poll(() => asleep.mock.calls.length).toBeGreaterThan(0);
  asleep.mockRestore();
  // A failed refresh leaves the session as it was and shows no error in its place.
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
  const requests = vi.spyOn(window, 'fetch');
  // The date has not moved since the failed attempt, so that attempt must not count as the refresh
  // of the day.
  window.dispatchEvent(new Event('focus'));
  await expect.poll(() => requests.mock.calls.some(([address]) => String(address).includes('/job?'))).toBe(true);
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
  await tab(/^5010001/).click();
  await expect.element(declaration).toHaveValue('из Калининграда');

  useBackend({ failing: ['/api/quarn-returns/job-workbook'] });
  await declaration.fill('свой');
  // Leaving the field hands the typed number over; the save then fails and the edit exists in this
  // page alone.
  await userEvent.tab();
  await expect.element(status('Возвраты Москва · не сохранено')).toBeVisible();
  // The window's fetch may already be spied on, with earlier calls recorded; they must not count
  // below.
  const further = vi.spyOn(window, 'fetch').mockClear();
  beginDay(2);
  window.dispatchEvent(new Event('focus'));
  await expect.element(status('Возвраты Москва · не сохранено')).toBeVisible();
  await expect.element(declaration).toHaveValue('свой');
  // With unsaved edits a new day may not even start a reload, whose result would replace them.
  expect(further).not.toHaveBeenCalled();
});

test('a saved workbook does not take away the question about a form that is still unsaved', async () => {
  setUnsavedForm('order', 'anna', {});
  // Goes through the save queue with a write that does nothing. When the queue has finished, its
  // own reason to hold the person back is gone, but the form's must remain.
  await replaceStored(sampleAuth('returns'), '1', async () => {});
  // Without cancelable, preventDefault would have no effect and defaultPrevented would stay false.
  const leaving = new Event('beforeunload', { cancelable: true });
  window.dispatchEvent(leaving);
  expect(leaving.defaultPrevented).toBe(true);
  clearUnsavedForm('order');
});
