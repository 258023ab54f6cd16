/*
 * Measures a workbook of 10,000 returned parcels: opening it, changing sheets, filtering, sorting,
 * deleting a row, scrolling, exporting, and previewing two files made here. Everything happens in
 * one page, in the order of the returned array, and each step finds the sheet as the last one left
 * it. Most timings take the text of the first row before the act and wait until `isOther` sees a
 * different one, so an act has to change the first row to be measured.
 */
import { utils, write } from '@e965/xlsx';
import { scrolling, signIn, timeFrom, withPage } from './portal.mjs';

const RETURNS = { login: 'returns@quarn.example', password: 'returns' };
const TITLE = 'Большой возврат, 10 000 посылок';
const BOX = 'main [data-scroll-box]:has(> table)';
const FILE_ROWS = 10_000;

const firstRow = () =>
  document.querySelector('main table tbody [data-index], main table tbody[data-index]')?.textContent;
/** Whether the first row is another one than before. */
const isOther = (before) => {
  // Repeats the selector of `firstRow`, because the test travels to the page as text and cannot
  // call its neighbours. Without a row the answer is false, so a table that is being redrawn does
  // not end the timing.
  const row = document.querySelector('main table tbody [data-index], main table tbody[data-index]');
  return row !== null && row.textContent !== before;
};

/** The workbook of returned parcels with 10,000 of them in 20 packing lists. */
export function measureReturns(baseUrl, chromiumPath) {
  return withPage(chromiumPath, { answer: '"itog"' }, async (page) => {
    await signIn(page, baseUrl, RETURNS);
    await isOpen(page, 'Возвраты Москва');
    await page.getByRole('button', { name: new RegExp(`^${TITLE}`) }).click();
    // Rows alone are not enough: the status must also name this workbook, or the table of another
    // one could pass. Each big answer overwrites `answerRead`, so the time runs from the last of
    // them.
    const opened = await page.evaluate(async (title) => {
      const isShown = () =>
        document.querySelector('main table tbody') &&
        [...document.querySelectorAll('[role="status"]')].some((status) => status.textContent === `${title} · в БД`);
      const shown = await window.whenShown(isShown, 120_000);
      return shown - window.answerRead;
    }, TITLE);
    // The old first row is read before the act. Waiting for the status afterwards keeps the next
    // step from starting while this one is still being worked on, and that wait is not part of the
    // value.
    const change = async (name, act, budget = 100) => {
      const value = await timeFrom(page, 'click', isOther, act, await page.evaluate(firstRow));
      await isOpen(page, TITLE);
      return { name, value, unit: 'ms', budget };
    };
    const tab = (name) => page.getByRole('toolbar', { name: 'Листы' }).getByRole('button', { name, exact: true });
    return [
      { name: 'From the last answer to the first rows', value: opened, unit: 'ms', budget: 400 },
      await change('A press on another sheet to its rows', () => tab('STOP').click()),
      await change('And back to the long one', () => tab('итог').click()),
      ...(await filtering(page)),
      await change('A sorted column to the new rows', () =>
        page.getByRole('button', { name: 'Сортировать по Номер посылки' }).click({ clickCount: 2, delay: 0 }),
      ),
      await change('× on a row to the new rows', () =>
        page.getByRole('button', { name: 'Удалить строку' }).first().click(),
      ),
      ...(await scrolling(page, BOX)),
      await exporting(page),
      ...(await previewing(page)),
    ];
  });
}

const isOpen = (page, title) =>
  page
    .getByRole('status')
    .filter({ hasText: `${title} · в БД` })
    .waitFor({ timeout: 120_000 });

async function filtering(page) {
  const isListed = () => document.querySelector('input[aria-label="Поиск значения"]');
  const open = () => page.getByRole('button', { name: 'Фильтр: Номер посылки' }).click();
  const listed = await timeFrom(page, 'click', isListed, open);
  // Read while the filter's list is open but nothing is ticked, so the comparison shows the effect
  // of the tick alone.
  const before = await page.evaluate(firstRow);
  const value = page.locator('label[data-index="0"] input');
  const ticked = await timeFrom(page, 'click', isOther, () => value.click(), before);
  // Brings back the full sheet; the steps that follow would otherwise work on the rows of a single
  // value.
  await page.getByRole('button', { name: 'Сбросить фильтр' }).click();
  return [
    { name: 'Filter of 10,000 values: a press to the list', value: listed, unit: 'ms', budget: 150 },
    { name: 'A ticked value to the new rows', value: ticked, unit: 'ms', budget: 100 },
  ];
}

async function exporting(page) {
  // The wait is set up before the press, as a download that began sooner would be missed.
  const download = page.waitForEvent('download', { timeout: 60_000 });
  const start = performance.now();
  await page.getByRole('button', { name: 'Скачать Excel' }).click();
  await download;
  return { name: 'The sheet as an Excel file', value: performance.now() - start, unit: 'ms', budget: 3000 };
}

/** A shipment list and a packing list of the same parcels, chosen from the disk. */
async function previewing(page) {
  // Both files are built from these numbers, so every parcel is in each: index 42 gives
  // QB00000042.
  const parcels = Array.from({ length: FILE_ROWS }, (_, index) => `QB${String(index).padStart(8, '0')}`);
  const start = ['Номер п/п', 'Грузовое место', 'Номер посылки'];
  const goods = ['Аэропорт назначения', 'Вес факт.', 'Объем факт.', 'Категория', 'Наименование', 'кол-во', 'Стоимость'];
  // Eight parcels share a place: indexes 0 to 7 give K-0, 8 gives K-1, and the last, 9,999, gives
  // K-1249.
  const places = parcels.map((parcel, index) => [index + 1, `K-${index >> 3}`, parcel]);
  // The seven values follow the order of `goods`, after the three columns that both files have.
  const list = places.map((place) => [...place, 'KGD', 0.5, 0.01, 'Товары', 'Phone case', 1, 900]);
  const shipment = excelFile('Отправка.xlsx', [start, ...places]);
  const packingList = excelFile('УЛ 7790001.xlsx', [[...start, ...goods], ...list]);
  await page.getByLabel(/^Документ отправка/).setInputFiles(shipment);
  await page.evaluate(() => {
    let last = performance.now();
    // What it takes to hand the page a file belongs to the measuring.
    const begin = () => {
      window.longestFrame = 0;
      last = performance.now();
    };
    // The shipment has been handed over by now, so the one event caught here is that of the
    // packing list, and the longest frame is counted from there.
    window.addEventListener('change', begin, { capture: true, once: true });
    // Whatever keeps the page busy delays the next frame, so the largest gap between two calls is
    // the longest freeze. The loop goes on for as long as the page is open.
    const look = () => {
      const now = performance.now();
      window.longestFrame = Math.max(window.longestFrame, now - last);
      last = now;
      requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  });
  // This is the first parcel in both files, so its number in the table shows that the preview has
  // been drawn.
  const isPreviewed = () => document.querySelector('main table tbody')?.textContent?.includes('QB00000000');
  const choose = () => page.getByLabel(/^УЛ — приоритет 1/).setInputFiles(packingList);
  const value = await timeFrom(page, 'change', isPreviewed, choose);
  const frame = await page.evaluate(() => window.longestFrame);
  return [
    { name: 'Two files of 10,000 rows to the preview', value, unit: 'ms', budget: 3000 },
    { name: 'Longest frame meanwhile', value: frame, unit: 'ms', budget: 200 },
  ];
}

function excelFile(name, rows) {
  // The workbook is written as raw bytes and wrapped in a Buffer, the form in which Playwright
  // takes a file that is not on the disk.
  const buffer = Buffer.from(write(utils.book_new(utils.aoa_to_sheet(rows), 'Лист1'), { type: 'array' }));
  return { name, mimeType: 'application/octet-stream', buffer };
}
