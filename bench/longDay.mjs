import { period, signIn, WHOLE_SAMPLE, withPage } from './portal.mjs';

const STEPS = 60;
/** Sections that show the shared lists, by their names in the tab bar. */
const SECTIONS = ['Документы', 'Грузы', 'Главная'];
const DAY_MS = 86_400_000;
/** One answer brings the next request. */
const CALM_MS = 300;

/** In days. */
const PERIODS = [7, 31, 92, 365];

/** A page that stays open: staff go through the sections, each time with a period that they have not looked at before. */
export function measureLongDay(baseUrl, chromiumPath) {
  return withPage(chromiumPath, { stored: WHOLE_SAMPLE }, async (page) => {
    await signIn(page, baseUrl);
    const isCalm = watchRequests(page);
    const tabs = page.getByRole('navigation', { name: 'Разделы' });
    for (let step = 0; step < STEPS; step += 1) {
      await page.evaluate(choosePeriod, periodUpTo(step, PERIODS[step % PERIODS.length]));
      await tabs.getByRole('button', { name: SECTIONS[step % SECTIONS.length] }).click();
      await isCalm();
    }
    const session = await page.context().newCDPSession(page);
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return [{ name: `Memory after ${STEPS} steps`, value: usedSize / 2 ** 20, unit: 'MB', budget: 150 }];
  });
}

function periodUpTo(daysAgo, length) {
  const day = (shift) => new Date(Date.now() - shift * DAY_MS).toISOString().slice(0, 10);
  return period(day(daysAgo + length), day(daysAgo));
}

/** Gives the means to wait until everything that was asked for is there. */
function watchRequests(page) {
  const open = new Set();
  let changed = Date.now();
  const count = (change) => (request) => {
    open[change](request);
    changed = Date.now();
  };
  page.on('request', count('add'));
  page.on('requestfinished', count('delete'));
  page.on('requestfailed', count('delete'));
  return async () => {
    do await page.waitForTimeout(CALM_MS / 2);
    while (open.size > 0 || Date.now() - changed < CALM_MS);
  };
}

/** Runs in the page. As if it had been chosen in another window. */
function choosePeriod(chosen) {
  localStorage.setItem('quarn.dateFilterState', chosen);
  window.dispatchEvent(new Event('quarn-date-filter-sync'));
}
