/*
 * Measures the order list: its length, the time to the first rows, scrolling, a search and a sort.
 * Counting and searching are shared with the invoices, as both lists mark their rows alike.
 * `sortingTable` comes last, because it turns the list into a table in which the selectors of the
 * others find no rows.
 */
import { size, typing } from './documents.mjs';
import { scrolling, signIn, timeFrom, timeToFirst, WHOLE_SAMPLE, withPage } from './portal.mjs';

/**
 * Gives the text that tells one order of rows from another; it is read before the press.
 */
const firstRow = () => document.querySelector('main tbody[data-index]')?.textContent;

/** "Заявки" as staff use them: service mode, every order of the sample. */
export function measureOrders(baseUrl, chromiumPath) {
  const stored = { ...WHOLE_SAMPLE, 'quarn.docs.tableMode': 'false', 'quarn.docs.section': 'Заявки' };
  return withPage(chromiumPath, { stored, answer: '"ДатаЗабораПлан"' }, async (page) => {
    await signIn(page, baseUrl);
    await page.goto(`${baseUrl}/?tab=docs`);
    const first = await timeToFirst(page, 'main li[data-index]');
    return [
      { name: 'Orders in the list', value: Number(await page.evaluate(size)), unit: '' },
      { name: 'From the answer to the first rows', value: first, unit: 'ms', budget: 400 },
      ...(await scrolling(page)),
      await typing(page),
      await sortingTable(page),
    ];
  });
}

async function sortingTable(page) {
  await page.getByRole('switch', { name: 'Табличный вид документов' }).click();
  await page.locator('main tbody[data-index]').first().waitFor();
  const value = await timeFrom(
    page,
    'click',
    (before) => {
      // A table without rows for a moment must not count as sorted, so a row has to be there and
      // differ.
      const row = document.querySelector('main tbody[data-index]');
      return row && row.textContent !== before;
    },
    () => page.getByRole('columnheader', { name: 'Отправитель' }).getByRole('button').click(),
    await page.evaluate(firstRow),
  );
  return { name: 'A column header to the sorted rows', value, unit: 'ms', budget: 150 };
}
