import { chromium } from 'playwright';

export const STAFF = { login: 'staff@quarn.example', password: 'staff' };

/** Staff in service mode, over every shipment that the sample has. */
export const WHOLE_SAMPLE = {
  [`quarn.serviceMode:${encodeURIComponent(STAFF.login)}`]: '1',
  'quarn.dateFilterState': period('2000-01-01', '2099-12-31'),
};

export function period(customDateFrom, customDateTo) {
  return JSON.stringify({ dateFilter: 'период', customDateFrom, customDateTo });
}

const day = (shift) => new Date(Date.now() - shift * 86_400_000).toISOString().slice(0, 10);
/** With tomorrow: in the evening of this time zone the carrier's day may have begun. */
export const LAST_YEAR = period(day(365), day(-1));

/** Hands over a page whose storage holds these texts before its own scripts run. `answer` marks the big answer that counts. */
export async function withPage(executablePath, { stored = {}, answer = '' }, measure) {
  const browser = await chromium.launch({ executablePath });
  try {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    await page.addInitScript(prepare, { stored, answer });
    return await measure(page);
  } finally {
    await browser.close();
  }
}

/** Runs in the page before its own scripts. */
function prepare({ stored, answer }) {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  // The answer is there when its text is: how long a body of many megabytes takes to arrive is not the screen's doing.
  const parse = JSON.parse;
  JSON.parse = (text, ...rest) => {
    if (answer && text.length > 500_000 && text.includes(answer)) window.answerRead = performance.now();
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
}

export async function signIn(page, baseUrl, { login, password } = STAFF) {
  await page.goto(`${baseUrl}/login`);
  await page.getByLabel('Логин (email)').fill(login);
  await page.getByLabel('Пароль', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Подтвердить' }).click();
  await page.getByRole('button', { name: 'Выйти' }).waitFor({ timeout: 120_000 });
  // The password is stored a moment later. Left before, the page would come back signed out.
  await page.evaluate(() => navigator.locks.request('quarn.passwords', () => undefined));
}

/** From the moment at which the big answer was there to what the selector finds. */
export function timeToFirst(page, selector) {
  return page.evaluate(async (wanted) => {
    const shown = await window.whenShown(() => document.querySelector(wanted), 120_000);
    return shown - window.answerRead;
  }, selector);
}

/** From the press, or the letter, to what the test finds in the page. The test runs there and sees `argument`. */
export async function timeFrom(page, event, test, act, argument) {
  const body = `(${test})(${JSON.stringify(argument ?? null)})`;
  await page.evaluate(([name, code]) => window.measureFrom(name, new Function(`return ${code}`)), [event, body]);
  await act();
  return page.evaluate(() => window.measured);
}

const SCROLL_FRAMES = 300;

/** The page, or a box in it, from top to bottom in five seconds. */
export async function scrolling(page, selector = 'main') {
  // The rest of the screen's data has its own answers.
  await page.waitForLoadState('networkidle');
  const scroller = page.locator(selector).first();
  const { frames, elements } = await scroller.evaluate(async (box, count) => {
    const nextFrame = () => new Promise(requestAnimationFrame);
    const end = box.scrollHeight - box.clientHeight;
    const frames = [];
    let elements = 0;
    let last = await nextFrame();
    for (let frame = 1; frame <= count; frame += 1) {
      box.scrollTop = (end * frame) / count;
      const now = await nextFrame();
      frames.push(now - last);
      last = now;
      elements = Math.max(elements, document.getElementsByTagName('*').length);
    }
    return { frames, elements };
  }, SCROLL_FRAMES);
  await scroller.evaluate((box) => box.scrollTo(0, 0));
  return [
    { name: 'Scrolling: longest frame', value: Math.max(...frames), unit: 'ms', budget: 50 },
    { name: 'Scrolling: dropped frames', value: frames.filter((ms) => ms > 25).length, unit: `of ${frames.length}` },
    { name: 'Elements in the page', value: elements, unit: '', budget: 1500 },
  ];
}

/** Scripts and styles, by address, that an address loads with an empty cache; their compressed sizes. */
async function codeOf(page, address, fill = () => {}) {
  const session = await page.context().newCDPSession(page);
  const addresses = new Map();
  const sizes = new Map();
  session.on('Network.responseReceived', ({ requestId, type, response }) => {
    if (type === 'Script' || type === 'Stylesheet') addresses.set(requestId, response.url);
  });
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (addresses.has(requestId)) sizes.set(addresses.get(requestId), encodedDataLength);
  });
  await session.send('Network.enable');
  await session.send('Network.setCacheDisabled', { cacheDisabled: true });
  await page.goto(address);
  await page.waitForLoadState('networkidle');
  await fill();
  await session.detach();
  return sizes;
}

/**
 * What one screen loads beside another, compressed. `except` leaves out what has a budget of its own, `fill` brings rows to
 * a screen that may open without any.
 */
export async function addedCode(page, { address, beside, except = /leaflet/, fill }) {
  const known = await codeOf(page, beside);
  const loaded = await codeOf(page, address, fill);
  const added = [...loaded].filter(([url]) => !known.has(url) && !except.test(url));
  return { value: added.reduce((sum, [, size]) => sum + size, 0) / 1024, unit: 'KB', budget: 120 };
}
