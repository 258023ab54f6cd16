import type { DrawnPage } from './prerenderGuest.tsx';
import { stylesInUse } from './prerenderStyles.ts';

/** What the bundle holds for the public pages, besides what the start page loads already. Addresses, but for `styles`. */
export interface GuestAssets {
  fonts: string[];
  scripts: string[];
  styleSheets: string[];
  /** The text of all style sheets, the start page's first. */
  styles: string;
}

const OWN_TAGS = [
  /<title>.*?<\/title>/s,
  /<meta\s+name="description".*?>/s,
  /<meta\s+name="robots".*?>/s,
  /<meta\s+name="googlebot".*?>/s,
  /<meta\s+name="yandex".*?>/s,
];
const START_SCRIPT = /<script type="module".*?>/s;
const STYLE_SHEET = /<link rel="stylesheet".*?>/s;

/**
 * The start page with a screen in it. The styles that the screen needs stand in the page itself, so that it is painted with
 * the first bytes; the style sheets come after that, without holding it up.
 */
export function fillStartPage(startPage: string, { head, markup }: DrawnPage, assets: GuestAssets): string {
  const [startScript = ''] = START_SCRIPT.exec(startPage) ?? [];
  const [startSheet = ''] = STYLE_SHEET.exec(startPage) ?? [];
  const sheets = [
    startSheet,
    ...assets.styleSheets.map((href) => `<link rel="stylesheet" crossorigin href="${href}">`),
  ];
  // The renderer puts the preload of the first picture in front of the screen.
  const [, picture = '', screen = ''] = /^((?:<link rel="preload"[^>]*>)*)(.*)$/s.exec(markup) ?? [];

  let page = OWN_TAGS.reduce((html, tag) => swap(html, tag, ''), startPage);
  page = swap(page, '<html lang="ru">', '<html lang="ru" class="guest-mode light-mode" data-public-prerender="true">');
  page = swap(page, '<div id="root"></div>', `<div id="root">${screen}</div>`);
  // What is seen first is fetched first.
  page = swap(page, START_SCRIPT, [
    picture,
    ...assets.fonts.map((href) => `<link rel="preload" as="font" type="font/woff2" crossorigin href="${href}">`),
    `<style>${stylesInUse(assets.styles, page)}</style>`,
    startScript,
  ]);
  // They stay in the head: those of further screens are appended there, and must come after them.
  page = swap(page, STYLE_SHEET, [...sheets.map(withoutWaiting), `<noscript>${sheets.join('')}</noscript>`]);
  const scripts = assets.scripts.map((href) => `<link rel="modulepreload" crossorigin href="${href}">`);
  return swap(page, '</head>', [...scripts, head, '</head>']);
}

/** For no medium at first, a style sheet keeps nobody waiting. */
function withoutWaiting(sheet: string): string {
  return sheet.replace('<link ', `<link media="not all" onload="this.media='all'" fetchpriority="high" `);
}

/** A change of the start page must fail the build, not leave half of it in every public page. */
function swap(html: string, place: string | RegExp, replacement: string | string[]): string {
  const changed = html.replace(place, () => [replacement].flat().join('\n'));
  if (changed === html) throw new Error(`The start page has no ${place}`);
  return changed;
}
