/*
 * Works through sessions of returned parcels, from uploaded spreadsheets to the archive of customs
 * papers. The files are generated: makeFiles builds one shipment and its packing lists, and
 * storeSession sends them through the API for tests that start from a processed session. The page
 * then edits such a session, while routes in between delay or refuse its calls, and storedParcels
 * reads back what the server really kept. Each test has its own title and list numbers, so
 * sessions and parcel codes do not overlap.
 */
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { excelFile, packingListGrid, shipmentGrid } from '@backend/sample/returns/files';
import { expect, type Page, test } from '@playwright/test';
import type { PackingListRow, ReturnsSheet } from '@/lib/returns/types';
import { signIn } from './helpers';

const API = '/api/quarn-returns';
const { login, password } = SAMPLE_LOGINS.returns;
/**
 * For the direct API calls, which carry their credentials with each request and do not depend on
 * the page being signed in.
 */
const HEADERS = { 'x-login': login, 'x-password': password };

/**
 * The order matters: the third parcel of each list is the ring. Three of the four names are in
 * English, which is the 3 that the translation button counts.
 */
const GOODS = ['Wireless headphones', 'Кружка керамическая', 'Silver ring', 'Phone case'];

interface SourceFile {
  name: string;
  mimeType: string;
  buffer: Buffer;
}

async function sourceFile(name: string, grid: Parameters<typeof excelFile>[1]): Promise<SourceFile> {
  return { name, mimeType: 'application/octet-stream', buffer: Buffer.from(await excelFile(name, grid)) };
}

/** A shipment of four parcels for each of these packing lists. */
async function makeFiles(title: string, lists: readonly string[]) {
  // List 7710001 gives QR771000101 to QR771000104. The zero before the index is fixed, so the
  // codes keep their length up to nine goods.
  const parcelsOf = (ulNumber: string) => GOODS.map((_, index) => `QR${ulNumber}0${index + 1}`);
  // The shipment names all parcels of all lists, under the same cargo places that the lists use,
  // so the two kinds of file agree.
  const pairs = lists.flatMap((ulNumber) =>
    parcelsOf(ulNumber).map((parcel) => ({ cargoPlace: `K-${ulNumber}`, parcel })),
  );
  const rowsOf = (ulNumber: string): PackingListRow[] =>
    parcelsOf(ulNumber).map((parcel, index) => ({
      rowNum: String(index + 1),
      cargoPlace: `K-${ulNumber}`,
      parcel,
      airport: 'KGD',
      weight: 0.5,
      volume: 0.01,
      category: 'Товары',
      name: GOODS[index] ?? '',
      qty: 1,
      cost: 1000,
    }));
  const listFile = (ulNumber: string) => {
    const fileName = `УЛ ${ulNumber}.xlsx`;
    const sheet = { ulNumber, rows: rowsOf(ulNumber) };
    return sourceFile(fileName, packingListGrid({ fileName, ulNumber, ulDate: '12.03.2026', sheet }));
  };
  return {
    shipment: await sourceFile(`${title}.xlsx`, shipmentGrid(pairs)),
    lists: await Promise.all(lists.map(listFile)),
  };
}

/** A session that somebody has processed before. */
async function storeSession(page: Page, title: string, lists: readonly string[]): Promise<string> {
  // Takes the steps in the order the session needs: create it, upload the files one after another,
  // then process them. The id it returns is for reading the stored sheets later.
  const files = await makeFiles(title, lists);
  const created = await page.request.post(`${API}/jobs`, { headers: HEADERS, data: { title } });
  const { jobId } = await created.json();
  // The role tells the server what a file is: one shipment first, then each packing list.
  for (const [fileRole, file] of [['otpravka', files.shipment], ...files.lists.map((list) => ['ul_prio1', list])] as [
    string,
    SourceFile,
  ][]) {
    await page.request.post(`${API}/job-file`, {
      headers: { ...HEADERS, 'Content-Type': 'application/octet-stream' },
      params: { jobId, fileRole, fileName: file.name },
      data: file.buffer,
    });
  }
  // Runs after the last upload. A failure stops the test here, with the server's answer as the
  // message.
  const processed = await page.request.post(`${API}/job-process`, { headers: HEADERS, params: { jobId }, data: {} });
  expect(processed.ok(), await processed.text()).toBe(true);
  return String(jobId);
}

async function storedParcels(page: Page, jobId: string, sheetId = 'itog'): Promise<unknown[]> {
  const answer = await page.request.get(`${API}/job-sheet`, { headers: HEADERS, params: { jobId, sheetId } });
  const { sheet }: { sheet: ReturnsSheet } = await answer.json();
  // Rows whose parcel does not begin with QR are left out, so the result compares directly with a
  // list of codes.
  return sheet.rows.map(({ parcel }) => parcel).filter((parcel) => String(parcel).startsWith('QR'));
}

/**
 * The separating dot tells the line with the session's title from other status texts.
 */
const status = (page: Page) => page.getByRole('status').filter({ hasText: '·' }).first();
/**
 * Compares the whole text, so a save that is still running does not pass. It returns the
 * assertion's promise, which the caller has to await.
 */
const isSaved = (page: Page, title: string) => expect(status(page)).toHaveText(`${title} · в БД`);
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
/**
 * Looks inside the toolbar only, since a sheet's name may also appear on buttons elsewhere.
 */
const sheetTab = (page: Page, name: string | RegExp) =>
  page.getByRole('toolbar', { name: 'Листы' }).getByRole('button', { name });
const row = (page: Page, parcel: string) => page.getByRole('row').filter({ hasText: parcel });
const deleteRow = (page: Page, parcel: string) =>
  row(page, parcel).getByRole('button', { name: 'Удалить строку' }).click();

async function openSession(page: Page, title: string): Promise<void> {
  await button(page, new RegExp(`^${title}`)).click();
  await isSaved(page, title);
}

test('files become a preview, the preview a session, and the session is there the next day', async ({ page }) => {
  const title = 'Рейс с файлами';
  const files = await makeFiles(title, ['7710001', '7710002']);
  await signIn(page, 'returns');
  // The name of this file, without its ending, becomes the title of the session.
  await page.getByLabel(/^Документ отправка/).setInputFiles(files.shipment);
  await page.getByLabel(/^УЛ — приоритет 1/).setInputFiles(files.lists);
  await expect(page.getByText('Предпросмотр · нажмите «Обработать и сохранить»')).toBeVisible();
  // The third parcel of the second list, which shows that both lists were read.
  await expect(row(page, 'QR771000203')).toBeVisible();

  await deleteRow(page, 'QR771000101');
  await expect(row(page, 'QR771000101')).toBeHidden();
  // The next row's button has the focus: further rows go with the same key.
  await page.keyboard.press('Enter');
  await expect(row(page, 'QR771000102')).toBeHidden();
  await expect(row(page, 'QR771000103')).toBeVisible();

  await button(page, 'Обработать и сохранить').click();
  await isSaved(page, title);
  await deleteRow(page, 'QR771000103');
  await isSaved(page, title);

  await page.reload();
  await openSession(page, title);
  await expect(row(page, 'QR771000104')).toBeVisible();
  // The first two were deleted in the preview and the third after the session was saved; both
  // kinds must survive the reload.
  for (const number of [1, 2, 3]) await expect(row(page, `QR77100010${number}`)).toBeHidden();
});

test('quick edits against a slow server that meets conflicts: it ends with the last state', async ({ page }) => {
  const title = 'Рейс с конфликтами';
  const jobId = await storeSession(page, title, ['7720001']);
  let refusals = 0;
  await page.route('**/job-workbook', async (route) => {
    // The delay leaves time for the second deletion while the first is still being saved.
    await new Promise((resolve) => setTimeout(resolve, 300));
    // The counter rises with each request, let through or not: 1 and 2 are refused, 3 goes to the
    // server, 4 and 5 are refused, 6 goes through. Each save thus has to outlast two conflicts in
    // a row.
    if (++refusals % 3 === 0) await route.continue();
    else await route.fulfill({ status: 409, json: { error: 'workbook_version_conflict' } });
  });
  await signIn(page, 'returns');
  await openSession(page, title);
  await deleteRow(page, 'QR772000101');
  await deleteRow(page, 'QR772000103');
  await expect(status(page)).toHaveText(`${title} · сохранение…`);
  await isSaved(page, title);
  // Read from the server, because the page would show both deletions even if one had not been
  // stored.
  expect(await storedParcels(page, jobId)).toEqual(['QR772000102', 'QR772000104']);
  // Conflicts that were overcome by repeating must not surface as an error.
  await expect(page.getByRole('alert')).toBeHidden();
});

test('what is deleted in a packing list stays deleted, and leaving at once loses nothing', async ({ page }) => {
  const title = 'Рейс с правкой УЛ';
  await storeSession(page, title, ['7730001']);
  await signIn(page, 'returns');
  await openSession(page, title);
  await sheetTab(page, /^7730001/).click();
  await deleteRow(page, 'QR773000102');
  // Leaves without waiting for the deletion to be saved, so the change has to survive the switch
  // to another view.
  await button(page, /^Возвраты Москва/).click();
  await isSaved(page, 'Возвраты Москва');
  await openSession(page, title);
  await sheetTab(page, /^7730001/).click();
  await expect(row(page, 'QR773000101')).toBeVisible();
  await expect(row(page, 'QR773000102')).toBeHidden();
});

test('a row deleted while the descriptions are translated does not come back', async ({ page }) => {
  const title = 'Рейс с переводом';
  const jobId = await storeSession(page, title, ['7740001']);
  // Filled in by the promise below, so that the test itself decides when the translation may go
  // on.
  let answer = () => {};
  const isDeleted = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/translate-itog', async (route) => {
    // Holds the request until the row has been deleted, which makes the overlap certain instead of
    // a matter of timing.
    await isDeleted;
    await route.continue();
  });
  await signIn(page, 'returns');
  await openSession(page, title);
  await button(page, 'Перевести (3)').click();
  // Shows that the translation is under way before the row is deleted.
  await expect(button(page, 'Перевод 0/3…')).toBeVisible();
  await deleteRow(page, 'QR774000101');
  answer();
  // The translated ring proves that the answer was applied; only then does it mean something that
  // the deleted row is absent below.
  await expect(row(page, 'QR774000103')).toContainText('Кольцо');
  await isSaved(page, title);
  expect(await storedParcels(page, jobId)).toEqual(['QR774000102', 'QR774000103', 'QR774000104']);
});

test('from FIX to the archive of customs papers: a list that the company carries itself needs no instruction', async ({
  page,
}) => {
  const title = 'Рейс с документами';
  await storeSession(page, title, ['7750001', '7750002']);
  await signIn(page, 'returns');
  await openSession(page, title);
  await button(page, 'Создать FIX').click();
  await sheetTab(page, 'итог').click();
  await button(page, 'Подготовить ТД').click();
  // Nothing has been entered yet, and the first list without a number is the one named.
  await expect(page.getByRole('alert')).toContainText('Укажите номер ТД для УЛ 7750001.');

  // The second figure has two uses: it picks the carrier by its place in the list and ends the
  // number, as in 10012020/120326/0000001. The carrier in place 1 leads to no instruction, the one
  // in place 2 does.
  for (const [ulNumber, carrier] of [
    ['7750001', 1],
    ['7750002', 2],
  ] as const) {
    await sheetTab(page, new RegExp(`^${ulNumber}`)).click();
    await page.getByLabel('Перевозчик', { exact: true }).last().selectOption({ index: carrier });
    await page.getByLabel('Номер ТД').fill(`10012020/120326/000000${carrier}`);
    // Enter completes the entry before the test moves on to another sheet.
    await page.getByLabel('Номер ТД').press('Enter');
  }
  await sheetTab(page, 'итог').click();
  await button(page, 'Подготовить ТД').click();
  const papers = page.getByRole('region', { name: 'Таможенное оформление' });
  await papers.getByText('Поручение', { exact: true }).click();
  // The list with the second carrier must be there first; an empty region would also lack the
  // other one.
  await expect(papers).toContainText('7750002');
  await expect(papers).not.toContainText('7750001');

  // Waiting starts before the click and is awaited after it, since a download that begins at once
  // would otherwise be missed.
  const download = page.waitForEvent('download');
  await button(page, 'Скачать все документы').click();
  expect((await download).suggestedFilename()).toMatch(/\.zip$/);
});
