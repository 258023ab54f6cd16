/*
 * Runs through the Wildberries section as a seller and as its administrator: looking up a box,
 * importing inventories, recording a returned box and narrowing the summary by a tile. Tables are
 * found by their names and rows by text in them, while recordCount reads the total beside the page
 * number and so tells when a filter has taken effect. The tests change shared data, and the
 * summary shows some of those changes after its refresh button is pressed, so their order matters.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn } from './helpers';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const openTab = (page: Page, name: string) =>
  page.getByRole('toolbar', { name: 'Разделы Wildberries' }).getByRole('button', { name, exact: true }).click();
const table = (page: Page, name: string) => page.getByRole('table', { name, exact: true });
/** Of the outer table; the lines of an open row are a table of their own. */
const row = (page: Page, tableName: string, text: string) => table(page, tableName).getByRole('row', { name: text });
/**
 * Several status lines can be on the screen, such as the one with the sum of the returns; the word
 * "Страница" picks the one that belongs to the paging.
 */
const recordCount = (page: Page, count: number | string) =>
  expect(page.getByRole('status').filter({ hasText: 'Страница' })).toContainText(`записей: ${count}`);

/** Its parcel has been delivered. */
const BOX = '28041350002';

// One after the other: what one journey has put together anew, the next one sees, too.
test.describe.configure({ mode: 'default' });

test('a seller follows a box from its inventory to the status, the timeline and the act', async ({ page }) => {
  await signIn(page, 'marketplace');
  await page.getByLabel('Номер короба').fill(BOX);
  await recordCount(page, 1);
  // The only inventory that is found opens by itself.
  await expect(row(page, 'Строки', BOX).first()).toContainText('Повести о море');

  await openTab(page, 'Сводная');
  const parcel = row(page, 'Сводная', BOX).first();
  await parcel.getByRole('button', { name: 'Доставлена' }).click();
  const timeline = page.getByRole('dialog', { name: 'Статусы перевозки' });
  await expect(timeline.getByRole('listitem')).toHaveCount(6);
  await expect(timeline.getByRole('listitem').last()).toContainText('Доставлена');
  await page.keyboard.press('Escape');
  // The timeline has to be gone before the act's button in the row behind it is used.
  await expect(timeline).toBeHidden();

  const download = page.waitForEvent('download');
  await parcel.getByRole('button', { name: 'АПП' }).click();
  expect((await download).suggestedFilename()).toMatch(/^APP_\d+\.pdf$/);
});

test('two of three files are imported, and deleting the last row of the last page leads back', async ({ page }) => {
  page.on('dialog', (question) => void question.accept());
  await signIn(page, 'marketplaceAdmin');
  // The three files have the same bytes, so the outcome turns on the name: the two with a number
  // in it are imported, "ошибка.csv" is refused.
  const file = (name: string) => ({ name, mimeType: 'text/csv', buffer: Buffer.from('Короб;ШК') });
  await page
    .getByLabel('До 15 файлов')
    .setInputFiles([file('опись 9900001.csv'), file('ошибка.csv'), file('опись 9900002.csv')]);
  const report = page.getByRole('alert');
  await expect(report).toContainText('Готово: 2 из 3. Ошибки:');
  await expect(report).toContainText('«ошибка.csv»: В файле нет колонки «Номер короба» [');
  await expect(row(page, 'Описи', '9900001')).toBeVisible();

  // One is made every other day: with the two there are 21, one more than a page holds.
  const from = new Date(Date.now() - 37 * 86_400_000);
  // The Swedish locale writes a date as year-month-day, the form a date field takes. The fixed
  // time zone keeps the day the same wherever the test runs. From 37 days ago to today are 38
  // days, at one inventory every other day 19, and the two imported make 21.
  await page.getByLabel('Дата с').fill(from.toLocaleDateString('sv', { timeZone: 'Europe/Moscow' }));
  await page.getByLabel('Записей на странице').selectOption('20');
  await recordCount(page, 21);
  await button(page, 'Дата ведомости').click();
  await button(page, 'Далее').click();
  await expect(page.getByText('Страница 2 из 2')).toBeVisible();
  // The second page holds one row, 21 less 20. "990000" is the common beginning of both imported
  // numbers, so it does not matter which of them the sorting has put last.
  await row(page, 'Описи', '990000').getByRole('button', { name: 'Удалить ведомость' }).click();
  // With its only row deleted, page 2 no longer exists; the list must step back and not stay on an
  // empty page.
  await expect(page.getByText('Страница 1 из 1 • записей: 20')).toBeVisible();
  await expect(table(page, 'Описи').getByRole('button', { name: 'Удалить ведомость' }).first()).toBeVisible();
});

test('a box entered by hand counts as returned once the summary is put together anew', async ({ page }) => {
  await signIn(page, 'marketplaceAdmin');
  await openTab(page, 'Сводная');
  // A box not yet returned is taken from the summary itself, since an earlier run may have changed
  // which ones are left. Its number stands in the third cell.
  const kept = table(page, 'Сводная').getByRole('row').filter({ hasText: 'Нет' }).first();
  const box = await kept.getByRole('cell').nth(2).innerText();

  await openTab(page, 'Возвращенный груз');
  // The box number makes the document's name distinct, so the search below finds one record.
  const document = `Акт ${box}`;
  await page.getByLabel('ID короба*').fill(box);
  await page.getByLabel('Номер документа').fill(document);
  await page.getByLabel('Стоимость').fill('12,5');
  await button(page, 'Сохранить запись').click();
  // The emptied field shows that the entry was saved. Searching sooner could miss it.
  await expect(page.getByLabel('ID короба*')).toHaveValue('');
  await page.getByLabel('Поиск по всем полям').fill(document);
  await recordCount(page, 1);
  await expect(page.getByRole('status').filter({ hasText: 'Сумма' })).toContainText('12,50');

  await page.getByLabel('Поиск по всем полям').fill('');
  await openTab(page, 'Сводная');
  await page.getByLabel('Номер короба').fill(box);
  // Still "Нет", although the return is recorded: the summary is kept ready-made and changes when
  // it is put together anew. The same row turns to "Да" after the button.
  await expect(row(page, 'Сводная', box).first()).toContainText('Нет');
  await button(page, 'Обновить').click();
  await expect(row(page, 'Сводная', box).first()).toContainText('Да');
});

test('a tile narrows the summary to its parcels and keeps telling about the whole', async ({ page }) => {
  await signIn(page, 'marketplaceAdmin');
  await openTab(page, 'Сводная');
  // What the partner has said since the night is counted, whoever else has it put together meanwhile.
  await button(page, 'Обновить').click();
  await expect(button(page, 'Обновить')).toBeVisible();
  const tile = page.getByRole('button', { name: 'Доставлена Кол-во мест' });
  // Takes the digits out of the tile, "57" from "Кол-во мест: 57". Should the pattern not match,
  // "none" goes into the expected count, and the check fails instead of passing by accident.
  const count = /Кол-во мест: (\d+)/.exec(await tile.innerText())?.[1] ?? 'none';
  await tile.click();
  await recordCount(page, count);
  await expect(tile).toHaveAttribute('aria-pressed', 'true');
  // The tile for the whole keeps its 1200 while the table is narrowed; a second press on the
  // chosen tile lifts the filter again.
  await expect(page.getByRole('button', { name: 'Все Кол-во мест' })).toContainText('Кол-во мест: 1200');
  await tile.click();
  await recordCount(page, 1200);
});
