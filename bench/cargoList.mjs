import { chromium } from 'playwright';

// The cargo list as staff use it: service mode, every shipment of the sample. The budgets are meant for a back end that
// was started with QUARN_SHIPMENTS=20000.

const STAFF = { login: 'staff@quarn.example', password: 'staff' };
const STORED = {
  [`quarn.serviceMode:${encodeURIComponent(STAFF.login)}`]: '1',
  'quarn.cargo.tableMode': 'false',
  'quarn.dateFilterState': JSON.stringify({
    dateFilter: 'период',
    customDateFrom: '2000-01-01',
    customDateTo: '2099-12-31',
  }),
};
/** Each letter leaves fewer shipments. */
const WORD = 'фар';
const SCROLL_FRAMES = 300;

/**
 * @param {string} baseUrl Address of a built portal with its back end.
 * @param {string} chromiumPath
 * @returns {Promise<{ name: string, value: number, unit: string, budget?: number }[]>}
 */
export async function measureCargoList(baseUrl, chromiumPath) {
  const browser = await chromium.launch({ executablePath: chromiumPath });
  try {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    await page.addInitScript(prepare, STORED);
    await signIn(page, baseUrl);
    const figures = await firstRows(page);
    figures.push(...(await scrolling(page)), await slowedFrames(page, 'cards'), ...(await typing(page)));
    figures.push(await openingGroup(page), await slowedFrames(page, 'table'), await memory(page));
    figures.push(await opening(page, baseUrl));
    return figures;
  } finally {
    await browser.close();
  }
}

/** Runs in the page before its own scripts. */
function prepare(stored) {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  // The answer is there when its text is: how long a body of many megabytes takes to arrive is not the list's doing.
  const parse = JSON.parse;
  JSON.parse = (text, ...rest) => {
    if (text.length > 1_000_000 && text.includes('"DatePrih"', 0)) window.answerRead ??= performance.now();
    return parse(text, ...rest);
  };
  const afterPaint = (done) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => done(performance.now());
    port2.postMessage(null);
  };
  /** The moment at which what the test looks for is on the screen. */
  window.whenShown = (test, patience = 20_000) =>
    new Promise((resolve, reject) => {
      const end = performance.now() + patience;
      const look = () => {
        if (test()) afterPaint(resolve);
        else if (performance.now() > end) reject(new Error(`Not shown: ${test}`));
        else requestAnimationFrame(look);
      };
      requestAnimationFrame(look);
    });
  /** From the next event of this kind to what the test looks for. */
  window.measureFrom = (event, test) => {
    const happened = new Promise((resolve) => {
      window.addEventListener(event, () => resolve(performance.now()), { capture: true, once: true });
    });
    window.measured = Promise.all([happened, window.whenShown(test)]).then(([start, shown]) => shown - start);
  };
  window.firstRowsShown = window.whenShown(() => document.querySelector('main li[data-index]'), 120_000);
}

async function signIn(page, baseUrl) {
  await page.goto(`${baseUrl}/login`);
  await page.getByLabel('Логин (email)').fill(STAFF.login);
  await page.getByLabel('Пароль', { exact: true }).fill(STAFF.password);
  await page.getByRole('button', { name: 'Подтвердить' }).click();
  await page.locator('main li[data-index]').first().waitFor({ timeout: 120_000 });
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

/** The cards from top to bottom in five seconds. */
async function scrolling(page) {
  // The rest of the screen's data has its own answers.
  await page.waitForLoadState('networkidle');
  const { frames, elements } = await page.evaluate(async (count) => {
    const main = document.querySelector('main');
    const nextFrame = () => new Promise(requestAnimationFrame);
    const end = main.scrollHeight - main.clientHeight;
    const frames = [];
    let elements = 0;
    let last = await nextFrame();
    for (let frame = 1; frame <= count; frame += 1) {
      main.scrollTop = (end * frame) / count;
      const now = await nextFrame();
      frames.push(now - last);
      last = now;
      elements = Math.max(elements, document.getElementsByTagName('*').length);
    }
    return { frames, elements };
  }, SCROLL_FRAMES);
  await page.locator('main').evaluate((main) => main.scrollTo(0, 0));
  return [
    { name: 'Scrolling: longest frame', value: Math.max(...frames), unit: 'ms', budget: 50 },
    {
      name: 'Scrolling: dropped frames',
      value: frames.filter((ms) => ms > 25).length,
      unit: `of ${frames.length}`,
    },
    { name: 'Elements in the page', value: elements, unit: '', budget: 1500 },
  ];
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
    await page.evaluate(() => {
      const size = () => document.querySelector('main li[data-index]')?.getAttribute('aria-setsize');
      const before = size();
      window.measureFrom('input', () => size() !== before);
    });
    await page.keyboard.insertText(letter);
    times.push(await page.evaluate(() => window.measured));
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
  await page.evaluate(() => window.measureFrom('click', () => document.querySelector('main td table [data-index]')));
  await page.locator('main tbody[data-index] button[aria-expanded]').first().click();
  const value = await page.evaluate(() => window.measured);
  return { name: 'Opening the largest customer', value, unit: 'ms', budget: 150 };
}

/** Last, because collecting the garbage also throws away compiled code. */
async function memory(page) {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return { name: 'Memory', value: usedSize / 2 ** 20, unit: 'MB' };
}
