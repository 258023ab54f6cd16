import { createElement, type ReactElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { describe, expect, it } from 'vitest';
import { GuestAboutPage } from './GuestAboutPage';
import { GuestAppPage } from './GuestAppPage';
import { GuestCalculatorIntro } from './GuestCalculatorIntro';
import { GuestFaqPage } from './GuestFaqPage';
import { GuestHomePage } from './GuestHomePage';
import { GuestWarehousesPage } from './GuestWarehousesPage';
import { NotFoundView } from './NotFoundPage';
import { RouteLandingPage } from './RouteLandingPage';
import { ROUTE_LANDINGS } from './routeLandings';

const stay = () => {};
const navigation = {
  onAbout: stay,
  onWarehouses: stay,
  onFaq: stay,
  onApp: stay,
  onCalculator: stay,
  onLogin: stay,
};

/** The public pages are written to files before anybody opens them, where there is no window. */
const PAGES: [string, () => ReactElement][] = [
  ['home', () => createElement(GuestHomePage, { ...navigation, onRouteLanding: stay })],
  ['app', () => createElement(GuestAppPage, { onBack: stay })],
  ['faq', () => createElement(GuestFaqPage, { onBack: stay })],
  ['warehouses', () => createElement(GuestWarehousesPage, { onBack: stay })],
  ['about', () => createElement(GuestAboutPage, { onBack: stay, showWarehouses: false })],
  ['calculator', () => createElement(GuestCalculatorIntro)],
  ['not found', () => createElement(NotFoundView)],
  ...ROUTE_LANDINGS.map((route): [string, () => ReactElement] => [
    route.id,
    () =>
      createElement(RouteLandingPage, {
        route,
        footerNavigation: navigation,
        onBack: stay,
        onCalculator: stay,
        onOtherRoute: stay,
        otherRouteLabel: '',
        otherRoutePath: '/',
      }),
  ]),
];

describe('a public page without a window', () => {
  it.each(PAGES)('%s', (_, page) => {
    const markup = renderToStaticMarkup(page());
    expect(markup.match(/<h1/g)).toHaveLength(1);
    // A picture without its measures moves the text below it when it arrives.
    expect(markup.match(/<img(?![^>]*width="\d+"[^>]*height="\d+")[^>]*>/g)).toBeNull();
  });
});
