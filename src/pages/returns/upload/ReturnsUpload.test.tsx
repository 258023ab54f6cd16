/*
 * Runs the returns page in a real browser, from choosing Excel files through the preview to a
 * stored session and back. The helpers build the files in memory and find elements by role and
 * visible text, so the tests depend on the page's Russian wording. Where a test needs a lost, late
 * or different answer, it steps in at the requests, and the page itself runs unchanged. The tests
 * wait for a status, tab or row before the next step, because reading files and saving finish at
 * their own pace.
 */
import { excelFile, packingListGrid, shipmentGrid } from '@backend/sample/returns/files';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { holdAnswers, loseAnswer } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { packingList, shipment } from '@/testing/returnsWorkbook';
import { QuarnReturnsPage } from '../QuarnReturnsPage';

// The spies sit on objects that all tests share, `window` and `File.prototype`, so one left in
// place would change the tests after it.
afterEach(() => vi.restoreAllMocks());

const button = (name: string) => page.getByRole('button', { name, exact: true });
const status = (text: string) => page.getByRole('status').filter({ hasText: text });
/**
 * Looks only inside the toolbar of sheets. Number tabs are mostly sought by a pattern such as
 * /^118/, which leaves room for further text after the number.
 */
const tab = (name: string | RegExp) => page.getByRole('toolbar', { name: 'Листы' }).getByRole('button', { name });
const declaration = page.getByRole('textbox', { name: 'Номер ТД' });
/**
 * Matches part of the row's text, so the parcels of one test must not contain each other's names:
 * "QR1" would find a row of "QR12", too.
 */
const parcel = (name: string) => page.getByRole('row').filter({ hasText: name });

async function chooseShipment(...parcels: string[]): Promise<void> {
  const file = new File([await excelFile('Рейс.xlsx', shipmentGrid(shipment(...parcels)))], 'Рейс.xlsx');
  await page.getByLabelText(/^Документ отправка/).upload(file);
}

/**
 * The number goes into the sheet's content and the name onto the file, independently of each
 * other; several tests rest on the two saying different things. Each parcel gets a description
 * with its own name in it, by which its row can be recognized later.
 */
async function chooseList(name: string, ulNumber: string, ...parcels: string[]): Promise<void> {
  const rows = parcels.map((parcelNumber) => ({ parcel: parcelNumber, name: `Фонарь ${parcelNumber}` }));
  const file = new File([await excelFile(name, packingListGrid(packingList(ulNumber, rows)))], name);
  await page.getByLabelText(/^УЛ — приоритет 1/).upload(file);
}

/**
 * Returns a counter that looks at the calls afresh each time, so one spy serves several checks. It
 * matches any part of the address.
 */
function watchRequests() {
  const requests = vi.spyOn(window, 'fetch');
  return (path: string) => requests.mock.calls.filter(([address]) => String(address).includes(path)).length;
}

/**
 * The tests start with the session "Возвраты Москва" open. Waiting for its status keeps the first
 * step of a test from running into the loading.
 */
async function openPage(): Promise<void> {
  await renderPart(<QuarnReturnsPage auth={sampleAuth('returns')} />);
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
}

test('a packing list is read from the file that holds its number, not from one with these digits in its name', async () => {
  await openPage();
  await chooseShipment('QR12', 'QR71');
  // The name holds the digits 12 while the content says 71, and the list that really is 12 comes
  // second under a name without digits. A search by file name would show QR71 under the tab 12.
  await chooseList('УЛ от 12.03.2026.xlsx', '71', 'QR71');
  await chooseList('Список.xlsx', '12', 'QR12');
  await button('Обработать и сохранить').click();
  await expect.element(status('Рейс · в БД')).toBeVisible();
  await expect.element(tab('итог')).toBeInViewport();

  await tab(/^12/).click();
  await expect.element(parcel('QR12')).toBeVisible();
  await tab(/^71/).click();
  await expect.element(parcel('QR71')).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('packing lists of one day keep their numbers, and are found by those that the server gives them', async () => {
  await openPage();
  await chooseShipment('QR1', 'QR2', 'QR3');
  await chooseList('УЛ 118 20270102.xlsx', '118', 'QR1');
  await chooseList('УЛ 119 20270102.xlsx', '119', 'QR2');
  await chooseList('Список.xlsx', '15/1', 'QR3');
  await button('Обработать и сохранить').click();
  await expect.element(status('Рейс · в БД')).toBeVisible();
  await tab(/^118/).click();
  await expect.element(parcel('QR1')).toBeVisible();

  // Opening another session and returning makes the page show the first one from what the server
  // answers, which is altered below.
  await page.getByRole('button', { name: /^Возвраты Казань/ }).click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  // Kept before the spy replaces it, so that the mock can pass requests on to the real function.
  const ask = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (...request) => {
    const answer = await ask(...request);
    if (!String(request[0]).includes('/job?')) return answer;
    // A body can be read only once, so the changed text goes into a new response. The page now
    // gets 15 where the list says 15/1, and an id made of the date in place of `ul-119`; both
    // lists must still open with their own parcels.
    return new Response((await answer.text()).replaceAll('15/1', '15').replaceAll('ul-119', 'ul-20270102'));
  });
  await page.getByRole('button', { name: /^Рейс/ }).click();
  await expect.element(status('Рейс · в БД')).toBeVisible();
  await tab(/^119/).click();
  await expect.element(parcel('QR2')).toBeVisible();
  await tab(/^15/).click();
  await expect.element(parcel('QR3')).toBeVisible();
});

// Neither file name holds a number, so the clash on 15 can come only from the contents. The save
// button is not pressed: the warning has to stand on the preview already.
test('a list that would be left out is named before anything is saved', async () => {
  await openPage();
  await chooseShipment('QR1', 'QR2');
  await chooseList('Январь.xlsx', '15', 'QR1');
  await chooseList('Февраль.xlsx', '15', 'QR2');
  await expect.element(status('Предпросмотр')).toBeVisible();
  await expect.element(page.getByRole('alert')).toHaveTextContent('«Январь.xlsx» и «Февраль.xlsx»: один номер УЛ 15');
});

test('a corrected packing list counts, also when only its heading tells its number', async () => {
  await openPage();
  await chooseShipment('QR1', 'QR2');
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1');
  // Has the same number as the first list, but only inside the file, and a different parcel. That
  // parcel tells which of the two is shown.
  await chooseList('Исправленный.xlsx', '5019001', 'QR2');
  await button('Обработать и сохранить').click();
  await expect.element(status('Рейс · в БД')).toBeVisible();
  // While it is out of reach, the one that it corrects does not stand in.
  vi.spyOn(window, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'));
  await tab(/^5019001/).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Нет связи с сервером');
  await expect.element(parcel('QR1')).not.toBeInTheDocument();
  // The rejection above was for one request only, so a second press on the same tab loads the
  // list.
  await tab(/^5019001/).click();
  await expect.element(parcel('QR2')).toBeVisible();
  await expect.element(parcel('QR1')).not.toBeInTheDocument();
});

test('a session holds what was done on its preview, judged by the words of the server', async () => {
  await openPage();
  await chooseShipment('QR1', 'QR2');
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1', 'QR2');
  await expect.element(status('Предпросмотр')).toBeVisible();
  // The first row is that of QR1, as its absence after saving shows.
  await button('Удалить строку').first().click();
  await tab(/^5019001/).click();
  await declaration.fill('10012020/120326/0000007');
  await tab('итог').click();
  // The preview says OK for QR2 before saving, while the stored session says STOP. The change
  // shows that the verdict has come to follow the server's words.
  await expect.element(parcel('QR2')).toHaveTextContent('OK');
  await button('Обработать и сохранить').click();

  // Used twice, right after saving and again after a visit to another session, so that what the
  // page still remembers cannot pass for what was stored.
  const expectPreview = async () => {
    await expect.element(status('Рейс · в БД')).toBeVisible();
    await expect.element(parcel('QR2')).toHaveTextContent('STOP');
    await expect.element(parcel('QR1')).not.toBeInTheDocument();
    await tab(/^5019001/).click();
    await expect.element(declaration).toHaveValue('10012020/120326/0000007');
  };
  await expectPreview();
  await page.getByRole('button', { name: /^Возвраты Казань/ }).click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  await page.getByRole('button', { name: /^Рейс/ }).click();
  await expectPreview();
});

test('a preview that was worked on is put together anew only when asked, and keeps what was set for its lists', async () => {
  await openPage();
  await chooseShipment('QR1', 'QR2');
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1');
  await expect.element(status('Предпросмотр')).toBeVisible();
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await tab(/^5019001/).click();
  await declaration.fill('10012020/120326/0000007');
  // Moves the focus out of the field, so that the entry is finished before the next file arrives.
  await userEvent.tab();
  await chooseList('УЛ 5019002.xlsx', '5019002', 'QR2');
  // The question comes some time after the upload, so its call is polled for. Only after that does
  // the missing file name mean that the refusal was heeded.
  await expect.poll(() => question.mock.calls.length).toBe(1);
  await expect.element(page.getByText('УЛ 5019002.xlsx')).not.toBeInTheDocument();

  question.mockReturnValue(true);
  // The same file is chosen once more, because the refused one was not kept.
  await chooseList('УЛ 5019002.xlsx', '5019002', 'QR2');
  await expect.element(tab(/^5019002/)).toBeVisible();
  await tab(/^5019001/).click();
  await expect.element(declaration).toHaveValue('10012020/120326/0000007');
});

test('a further list leaves the STOP words of a session as they are, whoever has added them', async () => {
  await openPage();
  await page.getByRole('button', { name: /^Возвраты Казань/ }).click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  await tab('STOP').click();
  // One letter with partial matching is meant to hit many descriptions, so that a lost or doubled
  // word would show in the count on the button.
  await page.getByPlaceholder('Наименование…').fill('а');
  // The name must match exactly: the selects in the rows are labelled "Совпадение: " and the word,
  // and would be found as well.
  await page.getByRole('combobox', { name: 'Совпадение', exact: true }).selectOptions('Частичное совпадение');
  await button('Добавить STOP').click();
  await tab('итог').click();
  // Reads the button at the moment of the call; the text from before the rebuild is compared with
  // the one after it.
  const stopCount = () => page.getByRole('button', { name: /^Удалить STOP/ }).element().textContent;
  const before = stopCount();
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1');
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await button('Добавить УЛ в сессию и пересобрать').click();
  await expect.element(tab(/^5019001/)).toBeVisible();
  await tab('итог').click();
  expect(stopCount()).toBe(before);
});

test('a session that the page had to put together learns the words of its owner with the next list', async () => {
  await openPage();
  await chooseShipment('QR1');
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1');
  // Has to be set before the press, so that the answer to this very save is lost and the page
  // falls back on its local build.
  loseAnswer('job-process');
  await button('Обработать и сохранить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Показана локальная сборка');
  await expect.element(parcel('QR1')).toHaveTextContent('OK');
  await chooseList('УЛ 5019002.xlsx', '5019002', 'QR2');
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await button('Добавить УЛ в сессию и пересобрать').click();
  await expect.element(tab(/^5019002/)).toBeVisible();
  await tab('итог').click();
  // The same parcel read OK in the local build, so STOP shows that the words have arrived with the
  // second list.
  await expect.element(parcel('QR1')).toHaveTextContent('STOP');
});

test('a further list leaves the others as they were, also where the server reads and calls them otherwise', async () => {
  await openPage();
  await chooseShipment('QR1', 'QR2');
  await chooseList('УЛ 118 20270102.xlsx', '118', 'QR1');
  await button('Обработать и сохранить').click();
  await expect.element(status('Рейс · в БД')).toBeVisible();
  await tab(/^118/).click();
  await declaration.fill('10012020/120326/0000007');
  await userEvent.tab();

  const ask = window.fetch;
  // While this is null, `job-process` is answered by the server; once set, the page gets the
  // refusal instead. The request is still passed on first, so the server may have done the work
  // that the page believes refused.
  let refusal: Response | null = null;
  vi.spyOn(window, 'fetch').mockImplementation(async (...request) => {
    const answer = await ask(...request);
    if (String(request[0]).includes('job-process') && refusal) return refusal;
    if (!String(request[0]).includes('/job?')) return answer;
    // Gives the lists 118 and 119 one and the same id, and turns the descriptions into "Итого".
    // The page has to keep its own reading of both lists to pass `expectBoth`.
    return new Response((await answer.text()).replace(/ul-11\d/g, 'ul-20270102').replaceAll('Фонарь', 'Итого'));
  });
  const question = vi.spyOn(window, 'confirm').mockReturnValue(true);
  // Run after adding list 119 and again after its correction, since either step could disturb list
  // 118 or its declaration number.
  const expectBoth = async () => {
    await expect.element(status('Рейс · в БД')).toBeVisible();
    await tab('итог').click();
    await expect.element(parcel('QR1')).toHaveTextContent('Фонарь QR1');
    await expect.element(parcel('QR2')).toHaveTextContent('Фонарь QR2');
    await tab(/^118/).click();
    await expect.element(declaration).toHaveValue('10012020/120326/0000007');
  };
  await chooseList('УЛ 119 20270102.xlsx', '119', 'QR2');
  await button('Добавить УЛ в сессию и пересобрать').click();
  await expect.element(tab(/^119/)).toBeVisible();
  await expectBoth();

  // From here on saving fails with 422, yet QR3 from the corrected list must appear and the rest
  // must stay.
  refusal = Response.json({ error: 'не найдена шапка УЛ' }, { status: 422 });
  await chooseList('Исправленный.xlsx', '119', 'QR2', 'QR3');
  await button('Добавить УЛ в сессию и пересобрать').click();
  await expect.poll(() => question.mock.lastCall?.[0]).toContain('УЛ 119 уже есть в сессии');
  await tab(/^119/).click();
  await expect.element(parcel('QR3')).toBeVisible();
  await expectBoth();
});

test('what a session has been made of stays listed, and is not sent to it again', async () => {
  await openPage();
  await chooseShipment('QR1', 'QR2');
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1');
  await button('Обработать и сохранить').click();
  await expect.element(status('Рейс · в БД')).toBeVisible();
  const add = button('Добавить УЛ в сессию и пересобрать');
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  const countOf = watchRequests();
  // The only list is already part of the session, so this press must end in the alert, with
  // neither a file nor a processing request sent.
  await add.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Выберите УЛ для добавления в сессию');
  expect([countOf('job-file'), countOf('job-process')]).toEqual([0, 0]);

  await chooseList('УЛ 5019002.xlsx', '5019002', 'QR2');
  await add.click();
  await expect.element(tab(/^5019002/)).toBeVisible();
  // One shipment and two packing lists make 3: the files sent earlier are still listed beside the
  // new one.
  await expect.element(page.getByText('3 файлов')).toBeVisible();
});

test('a session is put together anew only when asked, and what was set for its packing lists is still there', async () => {
  await openPage();
  await tab(/^5010001/).click();
  const number = page.getByRole('textbox', { name: 'УЛ №' });
  await declaration.fill('10012020/120326/0000007');
  // The number is changed as well as the declaration, so the list has to be recognized after the
  // rebuild under a number that its file does not hold.
  await number.fill('5010001/2');
  await userEvent.tab();
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1');

  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const countOf = watchRequests();
  await button('Добавить УЛ в сессию и пересобрать').click();
  await expect.poll(() => question.mock.calls.length).toBe(1);
  // Refusing the question must leave the server untouched: no file is uploaded and nothing is
  // processed.
  expect([countOf('job-file?'), countOf('job-process')]).toEqual([0, 0]);

  question.mockReturnValue(true);
  loseAnswer('job-process');
  await button('Добавить УЛ в сессию и пересобрать').click();
  await expect.element(page.getByRole('alert').filter({ hasText: 'Нет связи с сервером' })).toBeVisible();
  const answerNow = holdAnswers('job-process');
  await button('Добавить УЛ в сессию и пересобрать').click();
  // Of the two requests, the first lost its answer and the second is being held. Waiting for the
  // count makes sure that the second is on its way before the session is left.
  await expect.poll(() => countOf('job-process')).toBe(2);
  // Whoever comes back before the server is done finds it, too.
  await page.getByRole('button', { name: /^Возвраты Казань/ }).click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  await page.getByRole('button', { name: /^Возвраты Москва/ }).click();
  // Released only after the return to the session, so the result arrives while the page is already
  // showing it again.
  answerNow();
  await expect.element(tab(/^5019001/)).toBeVisible();
  await tab('5010001/2').click();
  await expect.element(declaration).toHaveValue('10012020/120326/0000007');
});

test('a parcel deleted from a long table stays deleted when a list is added, another session opened and the answer lost', async () => {
  await openPage();
  // Takes the leading digits of the page's own row count, for example 120 from "120 строк", so the
  // rows themselves need not be counted.
  const count = () => Number.parseInt(page.getByText(/^\d+ строк$/).element().textContent ?? '', 10);
  const before = count();
  await button('Удалить строку').first().click();
  await expect.poll(count).toBe(before - 1);
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1');
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  const countOf = watchRequests();
  loseAnswer('job-process');
  // Together with the line above, the answer is first held back and then lost, which lets the loss
  // happen while another session is open.
  const answerNow = holdAnswers('job-process');
  await button('Добавить УЛ в сессию и пересобрать').click();
  await expect.poll(() => countOf('job-process')).toBe(1);
  await page.getByRole('button', { name: /^Возвраты Казань/ }).click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  answerNow();
  await page.getByRole('button', { name: /^Возвраты Москва/ }).click();
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
  // One row fewer than at the start: the deletion has outlived the rebuild, the change of session
  // and the lost answer.
  expect(count()).toBe(before - 1);
});

test('a file that is no packing list does not get into a session, where it would stop every further attempt', async () => {
  await openPage();
  // A shipment grid put into the field for packing lists, so no list number can be found in it.
  const file = new File([await excelFile('Рейс.xlsx', shipmentGrid(shipment('QR1')))], 'Рейс.xlsx');
  await page.getByLabelText(/^УЛ — приоритет 1/).upload(file);
  const question = vi.spyOn(window, 'confirm').mockReturnValue(true);
  const countOf = watchRequests();
  await button('Добавить УЛ в сессию и пересобрать').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('«Рейс.xlsx»: не удалось определить номер УЛ');
  // The check has to come before both the upload and the question, so neither may have happened.
  expect([countOf('job-file?'), question.mock.calls.length]).toEqual([0, 0]);
});

test('a list that was changed after its preview is named before a session is made of its old content', async () => {
  await openPage();
  await chooseShipment('QR1');
  await chooseList('УЛ 5019001.xlsx', '5019001', 'QR1');
  await expect.element(status('Предпросмотр')).toBeVisible();
  // The original method, which the mock below still calls for files whose names do not start with
  // "УЛ".
  const read = File.prototype.arrayBuffer;
  // A plain function, because an arrow function would not receive the file as `this`. It is
  // installed after the preview has read the list, and rejects with the error that browsers give
  // for a file changed on disk.
  vi.spyOn(File.prototype, 'arrayBuffer').mockImplementation(function (this: File) {
    return this.name.startsWith('УЛ') ? Promise.reject(new DOMException('', 'NotReadableError')) : read.call(this);
  });
  const countOf = watchRequests();
  await button('Обработать и сохранить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Файл «УЛ 5019001.xlsx» изменён или удалён');
  // Not one request of the returns service may go out, and the preview must still be there
  // afterwards.
  expect(countOf('/quarn-returns/')).toBe(0);
  await expect.element(parcel('QR1')).toBeVisible();
});
