/*
 * Measures the invoice list in a real browser: its row count, the time to its first rows,
 * scrolling, a search, a tab change and opening a customer, then the code that the screen adds.
 * The steps share one page and run in order, each from the state that the last one left: `typing`
 * empties its search again, and `openingCustomer` switches the list to a table. `addedCode` loads
 * pages anew, so it comes after all of them.
 */
import { addedCode, scrolling, signIn, timeFrom, timeToFirst, WHOLE_SAMPLE, withPage } from './portal.mjs';

/** Each row of the list knows how many there are. */
export const size = () => document.querySelector('main li[data-index]')?.getAttribute('aria-setsize');

/** "Счета" as staff use them: service mode, every invoice of the sample. */
export function measureDocuments(baseUrl, chromiumPath) {
  const stored = { ...WHOLE_SAMPLE, 'quarn.docs.tableMode': 'false', 'quarn.docs.section': 'Счета' };
  return withPage(chromiumPath, { stored, answer: '"Operation"' }, async (page) => {
    await signIn(page, baseUrl);
    await page.goto(`${baseUrl}/?tab=docs`);
    const first = await timeToFirst(page, 'main li[data-index]');
    const figures = [
      { name: 'Invoices in the list', value: Number(await page.evaluate(size)), unit: '' },
      { name: 'From the answer to the first rows', value: first, unit: 'ms', budget: 400 },
      ...(await scrolling(page)),
      await typing(page),
      await anotherTab(page),
      await openingCustomer(page),
    ];
    const added = await addedCode(page, { address: `${baseUrl}/?tab=docs`, beside: `${baseUrl}/?tab=profile` });
    return [...figures, { name: 'Scripts and styles beside the signed-in frame', ...added }];
  });
}

export async function typing(page) {
  await page.getByRole('button', { name: 'Поиск', exact: true }).click();
  const field = page.getByRole('searchbox', { name: 'Поиск' });
  await field.focus();
  // The field opens slowly, and nobody types before it is there.
  await page.waitForTimeout(500);
  // The test is sent to the page as source text, so it can use nothing from this module; the old
  // count reaches it as `before`. With no row left the count is undefined, which differs from
  // `before` too, so a search that finds nothing also ends the timing.
  const isNarrower = (before) => document.querySelector('main li[data-index]')?.getAttribute('aria-setsize') !== before;
  const before = await page.evaluate(size);
  const value = await timeFrom(page, 'input', isNarrower, () => page.keyboard.insertText('ф'), before);
  await field.fill('');
  return { name: 'Search: a letter to the new rows', value, unit: 'ms', budget: 100 };
}

/** Back to a tab whose lists are there. */
async function anotherTab(page) {
  const tabs = page.getByRole('toolbar', { name: 'Раздел документов' });
  await tabs.getByRole('button', { name: 'УПД' }).click();
  await page.locator('main article[title="Открыть УПД"]').first().waitFor({ timeout: 120_000 });
  await page.waitForLoadState('networkidle');
  // The other tab is on screen and the network is quiet, so only the way back is timed. An article
  // must be there and none of the left tab's, or the old list or an empty screen would end the
  // clock.
  const value = await timeFrom(
    page,
    'click',
    () => document.querySelector('main article') && !document.querySelector('main article[title="Открыть УПД"]'),
    () => tabs.getByRole('button', { name: 'Счета' }).click(),
  );
  return { name: 'Another tab whose lists are loaded', value, unit: 'ms', budget: 200 };
}

async function openingCustomer(page) {
  await page.getByRole('switch', { name: 'Табличный вид документов' }).click();
  const head = page.getByRole('columnheader', { name: /Счетов|Кол-во/ }).getByRole('button');
  await head.click();
  await head.click();
  // The sorting above decides which customer is opened, since the press goes to the first row that
  // can expand.
  const value = await timeFrom(
    page,
    'click',
    () => document.querySelector('main td table [data-index]'),
    () => page.locator('main tbody[data-index] button[aria-expanded]').first().click(),
  );
  return { name: 'Opening the largest customer', value, unit: 'ms', budget: 150 };
}
