/*
 * Renders the guest pages to static markup in two groups of tests. The first draws each page once
 * with do-nothing callbacks and checks its heading and its pictures. The second replaces the
 * warehouse settings, loads the modules again, and compares what the page, the footer and the
 * calculator make of them.
 */
import { createElement, type ReactElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { GuestAboutPage } from './GuestAboutPage';
import { GuestAppPage } from './GuestAppPage';
import { GuestCalculatorIntro } from './GuestCalculatorIntro';
import { GuestFaqPage } from './GuestFaqPage';
import { GuestHomePage } from './GuestHomePage';
import { GuestWarehousesPage } from './GuestWarehousesPage';
import { NotFoundView } from './NotFoundPage';
import { RouteLandingPage } from './RouteLandingPage';
import { ROUTE_LANDINGS } from './routeLandings';

/**
 * Static rendering fires no clicks, so one empty function can stand for every callback.
 */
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
  ['home', () => createElement(GuestHomePage, { ...navigation, onRouteCalculator: stay, onRouteLanding: stay })],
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
  // The element is created and rendered inside the test, so a page that throws fails its own case
  // and leaves the others running.
  it.each(PAGES)('%s', (_, page) => {
    const markup = renderToStaticMarkup(page());
    expect(markup.match(/<h1/g)).toHaveLength(1);
    // A picture without its measures moves the text below it when it arrives.
    expect(markup.match(/<img(?![^>]*width="\d+"[^>]*height="\d+")[^>]*>/g)).toBeNull();
  });
});

describe('the warehouses of a deployment', () => {
  // The names lack the VITE_ prefix, which drawWith adds. The point is written latitude first.
  const SETTINGS = {
    COMPANY_PHONE_MOSCOW: '+7 (495) 111-22-33',
    MOSCOW_WAREHOUSE_ADDRESS: 'Химки, Складская улица, 1',
    MOSCOW_WAREHOUSE_POINT: '55.9 37.4',
    MAP_ORIGIN: 'https://maps.test',
  };

  // Without this the second test would still see the phone, address and map origin of the first.
  afterEach(() => vi.unstubAllEnvs());

  // The order matters: settings are stubbed first, then the module cache is cleared, and only then
  // are the modules imported. The copies loaded at the top of the file were evaluated before the
  // stubs, so dynamic imports are needed to get fresh ones.
  async function drawWith(settings: Record<string, string>) {
    for (const [name, value] of Object.entries(settings)) vi.stubEnv(`VITE_${name}`, value);
    vi.resetModules();
    const { GuestWarehousesPage } = await import('./GuestWarehousesPage');
    const { GuestFooter } = await import('./GuestFooter');
    const { getCalcWarehouse } = await import('@/lib/calculator/warehouses');
    return {
      page: renderToStaticMarkup(createElement(GuestWarehousesPage, { onBack: stay })),
      footer: renderToStaticMarkup(createElement(GuestFooter, navigation)),
      calculator: getCalcWarehouse('moscow'),
    };
  }

  it('are the same in the footer, on their page and in the calculator', async () => {
    const { page, footer, calculator } = await drawWith(SETTINGS);
    for (const place of [page, footer, calculator.phone]) expect(place).toContain(SETTINGS.COMPANY_PHONE_MOSCOW);
    for (const place of [page, calculator.fullAddress]) expect(place).toContain(SETTINGS.MOSCOW_WAREHOUSE_ADDRESS);
    // The text "55.9 37.4" becomes lat 55.9 and lon 37.4.
    expect(calculator.point).toEqual({ lat: 55.9, lon: 37.4 });
    // The map address turns the pair round, longitude first: 37.4, an encoded comma (%2C), then
    // 55.9.
    expect(page).toMatch(/src="https:\/\/maps\.test\/map-widget\/v1\/\?ll=37\.4%2C55\.9/);
  });

  // An unreadable point must fail loudly, and the error has to name the setting so that it can be
  // found.
  it('stop the build when a place cannot be read', async () => {
    await expect(drawWith({ MOSCOW_WAREHOUSE_POINT: 'Химки' })).rejects.toThrow('VITE_MOSCOW_WAREHOUSE_POINT');
  });
});
