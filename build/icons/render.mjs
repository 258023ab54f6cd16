// Draws the icons of the start page and the manifest from icon.svg: node build/icons/render.mjs
import { readFile } from 'node:fs/promises';
import { chromium } from 'playwright';
import { findChromium } from '../../scripts/chromium.mjs';

const FONT = '@fontsource-variable/golos-text/files/golos-text-latin-wght-normal.woff2';

// In a browser tab the ribs would only blur the letter. The large icons may be cut to a circle, so their letter keeps clear of the edge.
const TAB = { letter: 540, weight: 700, corner: 96, ribs: 'none' };
const HOME_SCREEN = { letter: 400, weight: 900, corner: 0, ribs: 'inline' };
const ICONS = [
  { file: 'favicon-16.png', size: 16, ...TAB },
  { file: 'favicon-32.png', size: 32, ...TAB },
  { file: 'apple-touch-icon.png', size: 180, ...HOME_SCREEN },
  { file: 'pwa-192.png', size: 192, ...HOME_SCREEN },
  { file: 'pwa-512.png', size: 512, ...HOME_SCREEN },
];

const drawing = await readFile(new URL('./icon.svg', import.meta.url), 'utf8');
const font = (await readFile(new URL(import.meta.resolve(FONT)))).toString('base64');

const browser = await chromium.launch({ executablePath: findChromium() ?? undefined });
const page = await browser.newPage();
for (const { file, size, letter, weight, corner, ribs } of ICONS) {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<style>
    @font-face { font-family: Golos; font-weight: 400 900; src: url(data:font/woff2;base64,${font}); }
    body { margin: 0; }
    svg { display: block; width: 100vw; }
    text { font: ${weight} ${letter}px Golos; }
    .side { rx: ${corner}px; }
    .ribs { display: ${ribs}; }
  </style>${drawing}`);
  await page.evaluate(() => document.fonts.ready);
  await page.screenshot({ path: new URL(`../../public/${file}`, import.meta.url).pathname, omitBackground: true });
}
await browser.close();
