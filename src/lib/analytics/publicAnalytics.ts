import { ANALYTICS_COUNTER_ID, ANALYTICS_SCRIPT_URL, SITE_ORIGIN } from '@/lib/settings';

type CounterCall = [counterId: number, method: string, ...details: unknown[]];

interface Counter {
  (...call: CounterCall): void;
  /** Calls from before the tag script came, which replays them, and the time when the list was begun. */
  a?: CounterCall[];
  l?: number;
}

declare global {
  interface Window {
    ym?: Counter;
  }
}

const TAG_SCRIPT_ID = 'quarn-public-metrika';
const ORDER_GOAL = 'guest_order_success';
const CALCULATOR_PATH = '/kalkulyator';

const PUBLIC_ANALYTICS_PATHS = [
  '/',
  CALCULATOR_PATH,
  '/faq',
  '/sklady',
  '/o-kompanii',
  '/about',
  '/app',
  '/blog',
  '/perevozka-moskva-kaliningrad',
  '/perevozka-kaliningrad-moskva',
  '/uslugi/sbornye-gruzy',
  '/uslugi/paromnye-perevozki',
  '/uslugi/aviaperevozki',
  '/uslugi/polnaya-zagruzka',
];
const BLOG_ARTICLE_PATH = /^\/blog\/[a-z\d][\w-]{0,120}$/i;

const PRIVATE_PARAMETERS = ['tab', 'profileView', 'admin', 'token', 'login', 'forgot', 'tgWebAppData'];
const CAMPAIGN_PARAMETERS = ['utm_source', 'utm_medium', 'utm_campaign', 'utm_content'];

let initialised = false;
let lastCounted = '';
const reportedOrders = new Set<string>();

/** Counts a view of a public page. Any other page ends the counting. */
export function trackPublicPage(url: string, title: string): void {
  const address = publicAnalyticsUrl(url);
  if (!ANALYTICS_COUNTER_ID || !address || isMessenger()) {
    stopPublicAnalytics();
    return;
  }
  window.ym ??= createStandIn();
  if (!initialised) {
    callCounter('init', {
      defer: true,
      webvisor: false,
      clickmap: false,
      trackLinks: false,
      accurateTrackBounce: false,
      url: address,
      referrer: analyticsReferrer(document.referrer),
    });
    initialised = true;
  }
  if (address !== lastCounted) {
    callCounter('hit', address, { title, referer: lastCounted || analyticsReferrer(document.referrer) });
    lastCounted = address;
  }
  loadTagScript();
}

export function stopPublicAnalytics(): void {
  if (initialised) callCounter('destruct');
  initialised = false;
  lastCounted = '';
}

/** Reports a sent guest order, once for each order. */
export function reachGuestOrderGoal(orderId: string | null | undefined): void {
  if (!initialised || !lastCounted || !orderId || reportedOrders.has(orderId)) return;
  if (window.location.pathname !== CALCULATOR_PATH) return;
  try {
    callCounter('reachGoal', ORDER_GOAL);
    reportedOrders.add(orderId);
  } catch {
    // The order matters, its count does not.
  }
}

/** The address as it may be told to the counter: no private page, no private data in the query. "" when it is not counted. */
export function publicAnalyticsUrl(url: string): string {
  const page = parseUrl(url, SITE_ORIGIN);
  if (page?.origin !== SITE_ORIGIN) return '';
  const path = page.pathname.replace(/\/+$/, '') || '/';
  if (!PUBLIC_ANALYTICS_PATHS.includes(path) && !BLOG_ARTICLE_PATH.test(path)) return '';
  const query = page.searchParams;
  if (PRIVATE_PARAMETERS.some((name) => query.has(name))) return '';

  const kept = new URLSearchParams();
  const direction = query.get('direction') ?? '';
  if (path === CALCULATOR_PATH && /^(?:mow_kgd|kgd_mow)$/.test(direction)) kept.set('direction', direction);
  for (const name of CAMPAIGN_PARAMETERS) {
    const value = query.get(name) ?? '';
    if (/^[\w-]{1,80}$/.test(value)) kept.set(name, value);
  }
  const search = kept.toString();
  return SITE_ORIGIN + path + (search && `?${search}`);
}

/** Where the visitor came from: a public page of ours as it is counted, of any other site only the site. */
export function analyticsReferrer(referrer: string): string {
  const page = parseUrl(referrer);
  // Applications name themselves with schemes of their own, which have no origin.
  if (!page?.protocol.startsWith('http')) return '';
  return page.host === new URL(SITE_ORIGIN).host ? publicAnalyticsUrl(referrer) : `${page.origin}/`;
}

function isMessenger(): boolean {
  return window.location.hash.includes('tgWebAppData') || /telegram|max[^a-z]?app/i.test(navigator.userAgent);
}

function callCounter(method: string, ...details: unknown[]): void {
  window.ym?.(ANALYTICS_COUNTER_ID, method, ...details);
}

function createStandIn(): Counter {
  const calls: CounterCall[] = [];
  return Object.assign((...call: CounterCall) => void calls.push(call), { a: calls, l: Date.now() });
}

function loadTagScript(): void {
  if (!ANALYTICS_SCRIPT_URL || document.getElementById(TAG_SCRIPT_ID)) return;
  const script = document.createElement('script');
  script.id = TAG_SCRIPT_ID;
  script.async = true;
  script.src = `${ANALYTICS_SCRIPT_URL}?id=${ANALYTICS_COUNTER_ID}`;
  document.head.append(script);
}

function parseUrl(url: string, base?: string): URL | null {
  try {
    return new URL(url, base);
  } catch {
    return null;
  }
}
