import { scrolling, signIn, timeFrom, timeToFirst, WHOLE_SAMPLE, withPage } from './portal.mjs';

/** Each table tells how many rows it has. */
const size = () => document.querySelector('main table[aria-label="Отправки"]')?.getAttribute('aria-rowcount');
/** The first row alone may stay where it is. */
const shownRows = () => document.querySelector('main table[aria-label="Отправки"]')?.textContent;

/** "Отправки" as staff use them: service mode, every departure of the sample. */
export function measureSendings(baseUrl, chromiumPath) {
  const stored = { ...WHOLE_SAMPLE, 'quarn.docs.tableMode': 'true', 'quarn.docs.section': 'Отправки' };
  return withPage(chromiumPath, { stored, answer: '"Посылки"' }, async (page) => {
    await signIn(page, baseUrl);
    await page.goto(`${baseUrl}/?tab=docs`);
    const first = await timeToFirst(page, 'main table[aria-label="Отправки"] tbody[data-index]');
    return [
      { name: 'Sendings in the table', value: Number(await page.evaluate(size)) - 1, unit: '' },
      { name: 'From the answer to the first rows', value: first, unit: 'ms', budget: 400 },
      ...(await scrolling(page)),
      await typing(page),
      await sorting(page),
    ];
  });
}

async function typing(page) {
  await page.getByRole('button', { name: 'Поиск', exact: true }).click();
  const field = page.getByRole('searchbox', { name: 'Поиск' });
  await field.focus();
  // The field opens slowly, and nobody types before it is there.
  await page.waitForTimeout(500);
  const isNarrower = (before) =>
    document.querySelector('main table[aria-label="Отправки"]')?.getAttribute('aria-rowcount') !== before;
  const before = await page.evaluate(size);
  const value = await timeFrom(page, 'input', isNarrower, () => page.keyboard.insertText('ф'), before);
  await field.fill('');
  await page.waitForFunction(`(${size})() === ${JSON.stringify(before)}`);
  return { name: 'Search: a letter to the new rows', value, unit: 'ms', budget: 100 };
}

/** By the hours on the road, which take most to work out. */
async function sorting(page) {
  const head = page.getByRole('columnheader', { name: 'В пути, ч' });
  // The newest lead the list and may well be the shortest, too; the second press brings others to the top.
  await head.getByRole('button').click();
  await page.locator('main th[aria-sort="ascending"]').waitFor();
  const before = await page.evaluate(shownRows);
  const isSorted = (text) => document.querySelector('main table[aria-label="Отправки"]')?.textContent !== text;
  const value = await timeFrom(page, 'click', isSorted, () => head.getByRole('button').click(), before);
  return { name: 'Sorting: a press to the sorted rows', value, unit: 'ms', budget: 150 };
}
