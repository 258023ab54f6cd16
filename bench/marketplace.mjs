/*
 * Times two tables of one page, the lines of the inventory with the most boxes and a summary at
 * its largest page size, then scrolls the summary and sums up the code that the page adds. Both
 * timings go through `timeFromAnswer`, which uses what `withPage` has put into the page.
 * `addedCode` navigates away, so it has to come last.
 */
import { addedCode, scrolling, signIn, withPage } from './portal.mjs';

const LINES = 'table[aria-label="Строки"]';
const SUMMARY = 'table[aria-label="Сводная"]';
const ROWS_ON_PAGE = 1000;

/** The longest inventory, and the summary with as many rows on a page as it offers. */
export function measureMarketplace(baseUrl, chromiumPath) {
  return withPage(chromiumPath, { answer: '"inventoryNumber"' }, async (page) => {
    const address = `${baseUrl}/wildberries`;
    await signIn(page, baseUrl);
    await page.goto(address);
    await page.getByRole('columnheader', { name: 'Кол-во коробов' }).getByRole('button').click();
    // Until the header reports descending order, the first row may be any inventory, and the press
    // below would open the wrong one.
    await page.locator('th[aria-sort="descending"]', { hasText: 'Кол-во коробов' }).waitFor({ timeout: 120_000 });
    await page.waitForLoadState('networkidle');
    const opened = await timeFromAnswer(page, `${LINES} [data-index]`, () =>
      page.locator('main tbody[data-index] button[aria-expanded]').first().click(),
    );
    // The count includes the header row: 1,201 stands for 1,200 lines. The selector for the
    // summary adds 1 to the page size for the same reason.
    const lines = Number(await page.locator(LINES).getAttribute('aria-rowcount')) - 1;

    await page.getByRole('button', { name: 'Сводная', exact: true }).click();
    await page.locator(`${SUMMARY} [data-index]`).first().waitFor({ timeout: 120_000 });
    const listed = await timeFromAnswer(page, `${SUMMARY}[aria-rowcount="${ROWS_ON_PAGE + 1}"] [data-index]`, () =>
      page.getByLabel('Записей на странице').selectOption(String(ROWS_ON_PAGE)),
    );
    const scrolled = await scrolling(page, `[data-scroll-box]:has(> ${SUMMARY})`);
    const added = await addedCode(page, { address, beside: `${baseUrl}/?tab=profile` });
    return [
      { name: 'Lines of the longest inventory', value: lines, unit: '' },
      { name: 'Its lines: from the answer to the first of them', value: opened, unit: 'ms', budget: 300 },
      { name: `Summary of ${ROWS_ON_PAGE} rows: from the answer to the rows`, value: listed, unit: 'ms', budget: 400 },
      ...scrolled,
      { name: 'Scripts and styles beside the signed-in frame', ...added },
    ];
  });
}

/** From the moment at which the big answer is there to what the selector finds. */
async function timeFromAnswer(page, selector, act) {
  // The watch starts before the press. Its promise stays on `window` and is not returned, as
  // `evaluate` would otherwise wait for rows that `act` has yet to bring.
  await page.evaluate((wanted) => {
    window.shown = window.whenShown(() => document.querySelector(wanted), 120_000);
  }, selector);
  await act();
  // The rows are awaited first, so `answerRead` is taken as the answer to this press left it.
  return page.evaluate(async () => (await window.shown) - window.answerRead);
}
