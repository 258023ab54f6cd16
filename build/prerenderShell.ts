import type { DrawnPage } from './prerenderGuest.tsx';
import { stylesInUse } from './prerenderStyles.ts';

/** What a public page loads. Addresses, but for `styles`. */
export interface GuestAssets {
  fonts: string[];
  styleSheets: string[];
  /** The text of all style sheets. */
  styles: string;
  /** Those that the start page doesn't name already. */
  scripts: string[];
}

const REPLACED_TAGS = [
  /<title>.*?<\/title>/s,
  /<meta\s+name="description".*?>/s,
  /<meta\s+name="robots".*?>/s,
  /<meta\s+name="googlebot".*?>/s,
  /<meta\s+name="yandex".*?>/s,
  /<link rel="stylesheet".*?>/gs,
];
const START_SCRIPT = /<script type="module".*?>/s;

/** The styles then hide the screen: somebody with an account here waits for the portal, not for the public page. */
const MARK_SIGNED_IN = `<script>try{localStorage.getItem('quarn.accounts')&&document.documentElement.setAttribute('data-signed-in','')}catch{}</script>`;

/**
 * The start page with a screen in it. The styles that the screen needs stand in the page itself, so that it is painted with
 * the first bytes; the style sheets come after that, without holding it up.
 */
export function fillStartPage(startPage: string, { head, markup }: DrawnPage, assets: GuestAssets): string {
  const [startScript = ''] = START_SCRIPT.exec(startPage) ?? [];
  const sheets = assets.styleSheets.map((href) => `<link rel="stylesheet" crossorigin href="${href}">`);
  // The renderer puts the preload of the first picture in front of the screen.
  const [, picture = '', screen = ''] = /^((?:<link rel="preload"[^>]*>)*)(.*)$/s.exec(markup) ?? [];

  let page = REPLACED_TAGS.reduce((html, tag) => swap(html, tag, ''), startPage);
  page = swap(page, '<html lang="ru">', '<html lang="ru" class="guest-mode light-mode" data-public-prerender="true">');
  page = swap(page, '<div id="root"></div>', `<div id="root">${screen}</div>`);
  // In the order in which they are needed.
  page = swap(page, START_SCRIPT, [
    picture,
    ...assets.fonts.map((href) => `<link rel="preload" as="font" type="font/woff2" crossorigin href="${href}">`),
    `<style>${stylesInUse(assets.styles, page)}</style>`,
    ...sheets.map(withoutWaiting),
    `<noscript>${sheets.join('')}</noscript>`,
    MARK_SIGNED_IN,
    startScript,
  ]);
  const scripts = assets.scripts.map((href) => `<link rel="modulepreload" crossorigin href="${href}">`);
  return swap(page, '</head>', [...scripts, head, '</head>']);
}

/**
 * A style sheet in the head holds up the first paint, unless it becomes one only when it is there. At the end of the body it
 * would do neither, but would win over the sheets of further screens, which are appended to the head.
 */
function withoutWaiting(sheet: string): string {
  return sheet.replace('rel="stylesheet"', `rel="preload" as="style" onload="this.onload=null;this.rel='stylesheet'"`);
}

/** A change of the start page must fail the build, not leave half of it in every public page. */
function swap(html: string, place: string | RegExp, replacement: string | string[]): string {
  const changed = html.replace(place, () => [replacement].flat().join('\n'));
  if (changed === html) throw new Error(`The start page has no ${place}`);
  return changed;
}
