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
 * The start page with a screen in it. The styles that the screen needs stand in the page; the sheets follow at its end,
 * where they hold up neither the first paint nor a reader without scripts, and before the application looks for them.
 */
export function fillStartPage(startPage: string, { head, markup }: DrawnPage, assets: GuestAssets): string {
  const [startSheet = ''] = STYLE_SHEET.exec(startPage) ?? [];
  const sheets = [
    startSheet,
    ...assets.styleSheets.map((href) => `<link rel="stylesheet" crossorigin href="${href}">`),
  ];
  const fonts = assets.fonts.map(
    (href) => `<link rel="preload" as="font" type="font/woff2" crossorigin href="${href}">`,
  );
  const scripts = assets.scripts.map((href) => `<link rel="modulepreload" crossorigin href="${href}">`);

  let page = OWN_TAGS.reduce((html, tag) => swap(html, tag, ''), startPage);
  page = swap(page, STYLE_SHEET, '');
  page = swap(page, '<html lang="ru">', '<html lang="ru" class="guest-mode light-mode" data-public-prerender="true">');
  page = swap(page, '<div id="root"></div>', [`<div id="root">${markup}</div>`, ...sheets].join('\n    '));
  const styles = `<style>${stylesInUse(assets.styles, page)}</style>`;
  page = swap(page, START_SCRIPT, [...fonts, styles, START_SCRIPT.exec(page)?.[0]].join('\n    '));
  return swap(page, '</head>', [...scripts, head, '</head>'].join('\n    '));
}

/** A change of the start page must fail the build, not leave half of it in every public page. */
function swap(html: string, place: string | RegExp, replacement: string): string {
  const changed = html.replace(place, () => replacement);
  if (changed === html) throw new Error(`The start page has no ${place}`);
  return changed;
}
