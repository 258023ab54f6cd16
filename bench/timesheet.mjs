/*
 * Opens the admin timesheet in a real browser and times how long an action takes to show its
 * result, each figure with a budget. One page serves all the steps, and the awaits in the returned
 * array run them from top to bottom. The order matters: the arrow key is pressed wherever the
 * typing left the focus, and the search, which changes the rows, comes last.
 */
import { openConsole } from './console.mjs';
import { scrolling, timeFrom, withPage } from './portal.mjs';

/** A full month of three hundred employees in eight departments. */
export function measureTimesheet(baseUrl, chromiumPath) {
  return withPage(chromiumPath, {}, async (page) => {
    await page.setViewportSize({ width: 1440, height: 900 });
    await openConsole(page, `${baseUrl}/admin?admin=timesheet`);
    const month = page.getByLabel('Месяц табеля');
    await page.waitForSelector('td[data-employee]');
    const lastMonth = previousMonth(await month.inputValue());
    await month.selectOption(lastMonth);
    const shown = await page.evaluate(firstRows, `td[data-column^="${lastMonth}"]`);
    return [
      { name: 'From the later answer to the first rows', value: shown, unit: 'ms', budget: 300 },
      await typing(page, lastMonth),
      await moving(page),
      ...(await scrollingBoth(page)),
      await searching(page),
    ];
  });
}

/** Runs in the page. */
async function firstRows(selector) {
  const shown = await window.whenShown(() => document.querySelector(selector));
  const answers = performance
    .getEntriesByType('resource')
    .filter(({ name }) => /admin-(timesheet|employee-directory)/.test(name));
  // Counts from the end of the last matching response, so the network time before it stays out:
  // rows at 1250 ms after answers that ended at 900 and 1100 give 150. Without a matching request
  // Math.max returns -Infinity and the figure becomes Infinity.
  return shown - Math.max(...answers.map(({ responseEnd }) => responseEnd));
}

function previousMonth(month) {
  // Date.UTC counts months from 0, so number - 2 is the month before; for 2025-01 it is -1, which
  // rolls back to 2024-12.
  const [year, number] = month.split('-').map(Number);
  return new Date(Date.UTC(year, number - 2, 1)).toISOString().slice(0, 7);
}

async function typing(page, month) {
  const field = page.locator(
    `td[data-column^="${month}"]:not([data-paid]) input[aria-label="Количество часов за день"]`,
  );
  // People stand by position; those who are paid by the hour come in the middle.
  await page
    .locator('[data-scroll-box]')
    .first()
    .evaluate((box) => box.scrollTo(0, box.scrollHeight / 2));
  await field.first().click();
  // Read before the key is typed, as the text to differ from. The condition below repeats the
  // expression, since a function sent into the page can't reach this variable.
  const company = () => [...document.querySelectorAll('h3')].at(-1)?.textContent;
  const value = await timeFrom(
    page,
    'input',
    (text) => [...document.querySelectorAll('h3')].at(-1)?.textContent !== text,
    () => page.keyboard.type('1'),
    await page.evaluate(company),
  );
  await page.keyboard.press('Escape');
  return { name: 'A key in an hours field to all totals', value, unit: 'ms', budget: 50 };
}

async function moving(page) {
  const place = () => document.activeElement?.dataset.column;
  const value = await timeFrom(
    page,
    'keydown',
    (column) => document.activeElement?.dataset.column !== column,
    () => page.keyboard.press('ArrowRight'),
    await page.evaluate(place),
  );
  return { name: 'An arrow key to the focus in the next cell', value, unit: 'ms', budget: 50 };
}

async function scrollingBoth(page) {
  const figures = [];
  for (const [title, selector] of [
    ['Page', 'main'],
    ['Table', 'main [data-scroll-box]'],
  ]) {
    for (const figure of await scrolling(page, selector)) {
      // Each day has a code and a field.
      const budget = figure.name === 'Elements in the page' ? 4000 : figure.budget;
      // The budget is chosen by the original name; only this copy gets the prefix and small
      // letters, as in "Table: elements in the page".
      figures.push({ ...figure, name: `${title}: ${figure.name.toLowerCase()}`, budget });
    }
  }
  return figures;
}

async function searching(page) {
  const rows = () => document.querySelector('[role="grid"]')?.textContent;
  const before = await page.evaluate(rows);
  await page.getByPlaceholder('Поиск по сотруднику').focus();
  const value = await timeFrom(
    page,
    'input',
    (text) => document.querySelector('[role="grid"]')?.textContent !== text,
    () => page.keyboard.insertText('м'),
    before,
  );
  return { name: 'A letter in the search to the new rows', value, unit: 'ms', budget: 100 };
}
