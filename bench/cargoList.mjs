import { scrolling, signIn, timeFrom, WHOLE_SAMPLE, withPage } from './portal.mjs';

// The cargo list as staff use it: service mode, every shipment of the sample. The budgets are meant for a back end that
// was started with QUARN_SHIPMENTS=20000.

/** Each letter leaves fewer shipments. */
const WORD = 'фар';
const SCROLL_FRAMES = 300;

/**
 * @param {string} baseUrl Address of a built portal with its back end.
 * @param {string} chromiumPath
 * @returns {Promise<{ name: string, value: number, unit: string, budget?: number }[]>}
 */
export function measureCargoList(baseUrl, chromiumPath) {
  const stored = { ...WHOLE_SAMPLE, 'quarn.cargo.tableMode': 'false' };
  return withPage(chromiumPath, { stored, answer: '"DatePrih"' }, async (page) => {
    await page.addInitScript(() => {
      window.firstRowsShown = window.whenShown(() => document.querySelector('main li[data-index]'), 120_000);
    });
    await signIn(page, baseUrl);
    await page.locator('main li[data-index]').first().waitFor({ timeout: 120_000 });
    const figures = await firstRows(page);
    figures.push(...(await scrolling(page)), await slowedFrames(page, 'cards'), ...(await typing(page)));
    figures.push(await openingGroup(page), await slowedFrames(page, 'table'), await memory(page));
    figures.push(await opening(page, baseUrl));
    return figures;
  });
}

async function firstRows(page) {
  const { rows, read, given, shown } = await page.evaluate(async () => ({
    rows: Number(document.querySelector('main li[data-index]').getAttribute('aria-setsize')),
    read: window.answerRead,
    given: performance.getEntriesByName('rows-given')[0].startTime,
    shown: await window.firstRowsShown,
  }));
  return [
    { name: 'Shipments in the list', value: rows, unit: '' },
    { name: 'From the answer to the first rows', value: shown - read, unit: 'ms', budget: 400 },
    { name: '  of that, once the rows are read', value: shown - given, unit: 'ms' },
  ];
}

/** A signed-in start, from the address to the first shipments. */
async function opening(page, baseUrl) {
  const times = [];
  for (let visit = 0; visit < 3; visit += 1) {
    await page.goto(`${baseUrl}/?tab=cargo`);
    times.push(await page.evaluate(() => window.firstRowsShown));
    await page.waitForLoadState('networkidle');
  }
  return {
    name: 'From the navigation to the first rows',
    value: times.sort((one, other) => one - other)[1],
    unit: 'ms',
  };
}

const SLOWED_TIMES = 4;
const SLOWED_MS = 3000;

/** Frames a second on a slow device, at the speed of `scrolling`. */
async function slowedFrames(page, view) {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWED_TIMES });
  const value = await page.locator('main').evaluate(
    async (main, { steps, duration }) => {
      const nextFrame = () => new Promise(requestAnimationFrame);
      const end = main.scrollHeight - main.clientHeight;
      const start = await nextFrame();
      let frames = 0;
      let now = start;
      while (now - start < duration) {
        main.scrollTop = (end * ((frames % steps) + 1)) / steps;
        now = await nextFrame();
        frames += 1;
      }
      return (frames * 1000) / (now - start);
    },
    { steps: SCROLL_FRAMES, duration: SLOWED_MS },
  );
  await session.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await page.locator('main').evaluate((main) => main.scrollTo(0, 0));
  return { name: `Scrolling the ${view}, processor slowed ${SLOWED_TIMES} times`, value, unit: 'fps' };
}

async function typing(page) {
  await page.getByRole('button', { name: 'Поиск', exact: true }).click();
  const field = page.getByPlaceholder('Номер, штрихкод, номенклатура…');
  await field.focus();
  // The field opens slowly, and nobody types before it is there.
  await page.waitForTimeout(500);
  const times = [];
  for (const letter of WORD) {
    const before = await page.locator('main li[data-index]').first().getAttribute('aria-setsize');
    const isNarrower = (size) => document.querySelector('main li[data-index]')?.getAttribute('aria-setsize') !== size;
    times.push(await timeFrom(page, 'input', isNarrower, () => page.keyboard.insertText(letter), before));
  }
  await field.fill('');
  return [
    { name: 'Search: first letter to new rows', value: times[0], unit: 'ms', budget: 100 },
    { name: 'Search: next letters', value: Math.max(...times.slice(1)), unit: 'ms', budget: 100 },
  ];
}

/** From the press on the customer with most shipments to the first of them. */
async function openingGroup(page) {
  await page.getByRole('switch', { name: 'Табличный вид перевозок' }).click();
  await page.getByRole('button', { name: 'Перевозок' }).click();
  await page.getByRole('button', { name: 'Перевозок' }).click();
  const value = await timeFrom(
    page,
    'click',
    () => document.querySelector('main td table [data-index]'),
    () => page.locator('main tbody[data-index] button[aria-expanded]').first().click(),
  );
  return { name: 'Opening the largest customer', value, unit: 'ms', budget: 150 };
}

/** Last, because collecting the garbage also throws away compiled code. */
async function memory(page) {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return { name: 'Memory', value: usedSize / 2 ** 20, unit: 'MB' };
}
