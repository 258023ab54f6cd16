/*
 * Measures the home tab: how soon its first tiles and its last card appear, how fast a filter and
 * a tile respond, and what code the tab adds. Watchers installed before the sign-in note when the
 * cards appear, and the page reads those moments afterwards. The interactions follow on the same
 * loaded page, so each one starts from the state the previous one left.
 */
import { addedCode, LAST_YEAR, signIn, timeFrom, WHOLE_SAMPLE, withPage } from './portal.mjs';

/** Its heading stands at the end of the page. */
const LAST_CARD = '[aria-label="Предпочтения по типу доставки"]';

/** The home tab as staff see it: service mode, the shipments of a year. */
export function measureDashboard(baseUrl, chromiumPath) {
  const stored = { ...WHOLE_SAMPLE, 'quarn.dateFilterState': LAST_YEAR };
  return withPage(chromiumPath, { stored, answer: '"DatePrih"' }, async (page) => {
    // An init script runs anew in each document, so the `goto` after the sign-in gets fresh
    // watchers, in place before the page's own scripts run.
    await page.addInitScript((last) => {
      const isShown = (selector) => window.whenShown(() => document.querySelector(selector), 120_000);
      window.shown = Promise.all([isShown('#quarn-dispatch-dashboard button[aria-pressed]'), isShown(last)]);
    }, LAST_CARD);
    await signIn(page, baseUrl);
    await page.goto(`${baseUrl}/?tab=home`);
    const [tiles, last] = await page.evaluate(async () => {
      const moments = await window.shown;
      return moments.map((moment) => moment - window.answerRead);
    });
    await page.waitForLoadState('networkidle');
    const added = await addedCode(page, { address: `${baseUrl}/?tab=home`, beside: `${baseUrl}/?tab=profile` });
    return [
      { name: 'From the answer to the dispatch tiles', value: tiles, unit: 'ms', budget: 400 },
      { name: 'From the answer to the last card', value: last, unit: 'ms', budget: 800 },
      await choosingType(page),
      await openingTable(page),
      { name: 'Scripts and styles beside the signed-in frame', ...added },
    ];
  });
}

/** Until the last card shows the new figures. */
async function choosingType(page) {
  await page.getByRole('button', { name: 'Тип:' }).click();
  const before = await page.locator(LAST_CARD).textContent();
  // The check runs in the browser and cannot see this module's variables, so the selector and the
  // old text are handed over as an argument. The menu is opened beforehand and stays out of the
  // time.
  const value = await timeFrom(
    page,
    'click',
    ([selector, text]) => document.querySelector(selector)?.textContent !== text,
    () => page.getByRole('menu', { name: 'Тип' }).getByText('Паром').click(),
    [LAST_CARD, before],
  );
  return { name: 'A type to new figures on every card', value, unit: 'ms', budget: 200 };
}

/**
 * Runs after the ferry type was chosen, so the table opens on the filtered shipments.
 */
async function openingTable(page) {
  const value = await timeFrom(
    page,
    'click',
    () => document.querySelector('table[aria-label="Перевозки по плану"]'),
    () => page.getByRole('button', { name: /С планом/ }).click(),
  );
  return { name: 'A press on a dispatch tile to its table', value, unit: 'ms', budget: 150 };
}
