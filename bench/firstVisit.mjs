/*
 * Launches a browser of its own and visits the site twice, each time in a fresh context: as a
 * guest on a throttled screen of phone size, then as a signed-in customer on a larger one at full
 * speed. `countTransfer` must be attached before the navigation that it is to count, because it
 * fills its map from network events while the page loads. `kilobytes` sums the chosen kinds once
 * loading is over. The browser is closed even when a visit fails.
 */
import { chromium } from 'playwright';
import { signIn } from './portal.mjs';

/**
 * The protocol wants bytes a second: 1.6 megabits are 1,677,721.6 bits, and an eighth of that is
 * 209,715.2 bytes.
 */
const SLOW_PHONE = { cpuSlowdown: 4, latencyMs: 150, bytesPerSecond: (1.6 * 1024 * 1024) / 8 };

/** What a first visit loads, and how soon the page is there: a guest on a slow phone, a customer at the desk. */
export async function measureFirstVisit(baseUrl, executablePath) {
  const browser = await chromium.launch({ executablePath });
  try {
    const guest = await visit(browser, `${baseUrl}/`, { viewport: { width: 390, height: 844 }, slow: SLOW_PHONE });
    const customer = await signedInVisit(browser, baseUrl);
    return [
      { name: 'Guest home: scripts and styles', value: guest.codeKb, unit: 'KB', budget: 180 },
      { name: 'Guest home: pictures above the fold', value: guest.picturesKb, unit: 'KB', budget: 100 },
      { name: 'Guest home on a slow phone: largest paint', value: guest.largestPaintMs, unit: 'ms', budget: 1500 },
      { name: 'Guest home on a slow phone: layout shift', value: guest.layoutShift, unit: '', budget: 0.02 },
      { name: 'Cargo list: scripts and styles', value: customer.codeKb, unit: 'KB', budget: 300 },
      { name: 'Signed-in start: frame on screen', value: customer.frameMs, unit: 'ms' },
    ];
  } finally {
    await browser.close();
  }
}

async function visit(browser, address, { viewport, slow }) {
  const context = await browser.newContext({ viewport });
  const page = await context.newPage();
  const transferred = await countTransfer(context, page, slow);
  // An init script runs before the page's own, so the observers and the object they write to are
  // there from the start.
  await page.addInitScript(() => {
    window.measured = { paint: 0, shift: 0 };
    // The browser reports a new candidate only when a larger one is painted, so overwriting leaves
    // the largest so far.
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) window.measured.paint = entry.startTime;
    }).observe({ type: 'largest-contentful-paint', buffered: true });
    // Shifts add up over the whole visit, except those that the browser puts down to recent input.
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) if (!entry.hadRecentInput) window.measured.shift += entry.value;
    }).observe({ type: 'layout-shift', buffered: true });
  });
  await page.goto(address, { waitUntil: 'networkidle' });
  await page.waitForTimeout(1000);
  // These figures live in the page and must be read before the context closes; `transferred` is
  // kept in this process and outlasts it.
  const { paint, shift } = await page.evaluate(() => window.measured);
  await context.close();
  return {
    codeKb: kilobytes(transferred, 'Script', 'Stylesheet'),
    picturesKb: kilobytes(transferred, 'Image'),
    largestPaintMs: Math.round(paint),
    layoutShift: Number(shift.toFixed(3)),
  };
}

/** Signs in, then opens the portal again with an empty cache. */
async function signedInVisit(browser, baseUrl) {
  const context = await browser.newContext({ viewport: { width: 1280, height: 800 } });
  const page = await context.newPage();
  await signIn(page, baseUrl, { login: 'two@client.example', password: 'two' });
  // The frame is there before its section, whose files would count twice.
  await page.goto('about:blank');

  // Attached only after the sign-in, so nothing that the login loaded is counted.
  const transferred = await countTransfer(context, page);
  await page.goto(`${baseUrl}/?tab=cargo`);
  await page.getByRole('button', { name: 'Выйти' }).waitFor();
  // The page's clock starts with its navigation, so its reading once the button is seen is the
  // time that the frame took.
  const frameMs = await page.evaluate(() => Math.round(performance.now()));
  await page.waitForLoadState('networkidle');
  await context.close();
  return { codeKb: kilobytes(transferred, 'Script', 'Stylesheet'), frameMs };
}

/** Counts the bytes on the wire by kind of resource, without the browser's cache. */
async function countTransfer(context, page, slow) {
  const session = await context.newCDPSession(page);
  const kinds = new Map();
  const bytes = new Map();
  // The type comes with the response and the byte count with the end of loading, so the request id
  // has to join the two.
  session.on('Network.responseReceived', ({ requestId, type }) => kinds.set(requestId, type));
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    const kind = kinds.get(requestId);
    // A request without a recorded type is added under undefined, a kind that `kilobytes` is not
    // asked for.
    bytes.set(kind, (bytes.get(kind) ?? 0) + encodedDataLength);
  });
  await session.send('Network.enable');
  await session.send('Network.setCacheDisabled', { cacheDisabled: true });
  if (slow) {
    await session.send('Emulation.setCPUThrottlingRate', { rate: slow.cpuSlowdown });
    await session.send('Network.emulateNetworkConditions', {
      offline: false,
      latency: slow.latencyMs,
      downloadThroughput: slow.bytesPerSecond,
      uploadThroughput: slow.bytesPerSecond,
    });
  }
  return bytes;
}

function kilobytes(bytes, ...kinds) {
  // A kind that was not loaded adds 0. With 150,000 bytes of scripts and 20,000 of styles, 170,000
  // / 1024 rounds to 166.
  return Math.round(kinds.reduce((sum, kind) => sum + (bytes.get(kind) ?? 0), 0) / 1024);
}
