/*
 * Renders the public pages to HTML strings in Node, so that they can be read without the
 * application. Fixed screens go through drawScreen() and route landings through
 * drawRouteLanding(); both take their head from drawHead() and give a record of file name, head
 * and markup. The not-found page is a whole document of its own. The build plugin loads this
 * module as a program and uses its exports by name, so renaming one means changing the plugin too.
 */
import type { ReactElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { siteUrl } from '@/lib/guest/guestRoutes';
import { COMPANY_EMAIL_LABEL, CONTACT_EMAIL, SITE_ORIGIN } from '@/lib/settings';
import { GuestAboutPage } from '@/pages/guest/GuestAboutPage';
import { GuestAppPage } from '@/pages/guest/GuestAppPage';
import { GuestCalculatorIntro } from '@/pages/guest/GuestCalculatorIntro';
import calculator from '@/pages/guest/GuestCalculatorScreen.module.css';
import { GuestContentSections } from '@/pages/guest/GuestContentSections';
import { GuestFaqPage } from '@/pages/guest/GuestFaqPage';
import { GuestHomePage } from '@/pages/guest/GuestHomePage';
import { GuestWarehousesPage } from '@/pages/guest/GuestWarehousesPage';
import { buildRouteLandingJsonLd, GUEST_HOME_SEO, GUEST_SCREEN_SEO, type GuestScreenSeo } from '@/pages/guest/guestSeo';
import type { GuestFooterNavigation } from '@/pages/guest/guestTables';
import { NotFoundView } from '@/pages/guest/NotFoundPage';
import { RouteLandingPage } from '@/pages/guest/RouteLandingPage';
import { ROUTE_LANDINGS, type RouteLanding } from '@/pages/guest/routeLandings';
import frame from '@/ui/frame.module.css';
import ownStyles from './prerenderGuest.css?inline';

export interface DrawnPage {
  /**
   * Path within the build output, such as seo-shells/faq.html.
   */
  file: string;
  /** What the page's own head says. */
  head: string;
  /** What stands in the application's root element. */
  markup: string;
  /** A part of the live page that it loads by itself. */
  livePart?: string;
}

/** Styles that the live pages don't need. */
export const COPY_STYLES = ownStyles;

/** The texts that the files in `public/` leave open. */
export const OPEN_TEXTS = { SITE_ORIGIN, CONTACT_EMAIL };

/**
 * Pairs of label and path for the link list under each fixed screen. A new route landing joins by
 * itself; a new screen needs a line here as well as in drawGuestPages().
 */
const SITE_SECTIONS = [
  ['Главная', '/'],
  ['Калькулятор', '/kalkulyator'],
  ['FAQ', '/faq'],
  ['Склады', '/sklady'],
  ['О компании', '/o-kompanii'],
  ['Блог', '/blog'],
  ...ROUTE_LANDINGS.map(({ from, to, path }) => [`${from} → ${to}`, path]),
];

/** Without the application a link is a link and a button does nothing. */
const stay = () => {};
const navigation: GuestFooterNavigation = {
  onAbout: stay,
  onWarehouses: stay,
  onFaq: stay,
  onApp: stay,
  onCalculator: stay,
  onLogin: stay,
};

/** The public pages as a visitor without an account finds them when the application has started. */
export function drawGuestPages(): DrawnPage[] {
  // Here calculator is the SEO record and hides the imported style module of the same name, which
  // CalculatorWithoutForm still sees.
  const { calculator, faq, warehouses, about, app } = GUEST_SCREEN_SEO;
  return [
    drawScreen(
      'home',
      GUEST_HOME_SEO,
      <GuestHomePage {...navigation} onRouteCalculator={stay} onRouteLanding={stay} />,
    ),
    {
      ...drawScreen('kalkulyator', calculator, <CalculatorWithoutForm />),
      livePart: 'src/pages/QuarnCalculatorPage.tsx',
    },
    drawScreen('faq', faq, inMain(<GuestFaqPage onBack={stay} />)),
    drawScreen('sklady', warehouses, inMain(<GuestWarehousesPage onBack={stay} />)),
    drawScreen(
      'o-kompanii',
      about,
      inMain(<GuestAboutPage onBack={stay} emailLabel={COMPANY_EMAIL_LABEL} showWarehouses={false} />),
    ),
    drawScreen('app', app, inMain(<GuestAppPage onBack={stay} />)),
    ...ROUTE_LANDINGS.map(drawRouteLanding),
  ];
}

/**
 * Gives everything from the html element on; the caller puts the doctype in front, because React
 * doesn't write one. The page needs its own head, since it isn't set into the start page, and
 * noindex asks search engines not to list it.
 */
export function drawNotFoundPage(): string {
  return renderToStaticMarkup(
    <html lang="ru">
      <head>
        <meta charSet="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1.0, viewport-fit=cover" />
        <meta name="robots" content="noindex, follow" />
        <title>Страница не найдена — QUARN</title>
        <style>{'body { margin: 0 }'}</style>
      </head>
      <body>
        <NotFoundView />
      </body>
    </html>,
  );
}

const inMain = (screen: ReactElement) => <main>{screen}</main>;

/**
 * The introduction and the texts are the real components, while an empty box stands where the form
 * would be. It writes its own main element, so it isn't passed through inMain().
 */
function CalculatorWithoutForm() {
  return (
    <main className="guest-shell">
      <GuestCalculatorIntro />
      <div className="prerender-calculator" />
      <div className={`${frame.frame} ${calculator.sections}`}>
        <GuestContentSections path="/kalkulyator" />
      </div>
    </main>
  );
}

/**
 * Adds links to the site's sections below the screen, inside the same markup. They are real
 * anchors, so a reader without scripts can move on although the screen's own callbacks do nothing.
 */
function drawScreen(name: string, seo: GuestScreenSeo, screen: ReactElement): DrawnPage {
  return {
    file: `seo-shells/${name}.html`,
    head: drawHead(seo),
    markup: renderToStaticMarkup(
      <>
        {screen}
        <nav aria-label="Разделы сайта" className={`${frame.frame} prerender-sections`}>
          {SITE_SECTIONS.map(([label, path]) => (
            <a key={path} href={path}>
              {label}
            </a>
          ))}
        </nav>
      </>,
    ),
  };
}

function drawRouteLanding(route: RouteLanding): DrawnPage {
  // Takes the first landing with another id: of A, B and C, A links to B, while B and C link to A.
  // A single landing would link to itself.
  const other = ROUTE_LANDINGS.find(({ id }) => id !== route.id) ?? route;
  return {
    file: `${route.slug}/index.html`,
    head: drawHead({
      title: route.seoTitle,
      description: route.seoDescription,
      path: route.path,
      jsonLd: buildRouteLandingJsonLd(route),
    }),
    markup: renderToStaticMarkup(
      <RouteLandingPage
        route={route}
        footerNavigation={navigation}
        onBack={stay}
        onCalculator={stay}
        onOtherRoute={stay}
        otherRouteLabel={`${other.from} → ${other.to}`}
        otherRoutePath={other.path}
      />,
    ),
  };
}

function drawHead({ title, description, path, jsonLd }: GuestScreenSeo): string {
  const address = siteUrl(path);
  const tags = renderToStaticMarkup(
    <>
      <title>{title}</title>
      <meta name="description" content={description} />
      <meta name="robots" content="index, follow" />
      <link rel="canonical" href={address} />
      <meta property="og:title" content={title} />
      <meta property="og:description" content={description} />
      <meta property="og:url" content={address} />
      <meta property="og:type" content="website" />
    </>,
  );
  if (!jsonLd) return tags;
  // No text in it may end the element.
  const data = JSON.stringify(jsonLd).replaceAll('<', '\\u003c');
  return `<script id="quarn-guest-jsonld" type="application/ld+json">${data}</script>${tags}`;
}
