/** Every setting of a build in one place. `.env.example` lists them; a blank variable means the default here. */
const env: Record<string, string | boolean | undefined> = import.meta.env ?? {};

/* @__NO_SIDE_EFFECTS__ */
export function setting(name: string, fallback = ''): string {
  return String(env[`VITE_${name}`] ?? '').trim() || fallback;
}

/* @__NO_SIDE_EFFECTS__ */
function listSetting(name: string, fallback: string[] = []): string[] {
  const items = setting(name)
    .split(/[,;\s]+/)
    .filter(Boolean);
  return items.length > 0 ? items : fallback;
}

export const BRAND_COLOR = '#3655ff';

// Hosts and origins
export const SITE_DOMAIN = setting('SITE_DOMAIN', 'quarn.example');
export const SECOND_DOMAIN = setting('SECOND_DOMAIN', 'quarn-cargo.example');
export const SITE_ORIGIN = `https://${SITE_DOMAIN}`;
/** The address shown to partners. The portal's own requests use `getApiBaseUrl`. */
export const API_ORIGIN = `https://api.${SITE_DOMAIN}`;
export const APP_ORIGIN = `https://app.${SITE_DOMAIN}`;
/** The accounting system behind the back end; named in diagnostics and in the console's reference directories. */
export const ACCOUNTING_SERVICE_ORIGIN = setting('ACCOUNTING_SERVICE_ORIGIN', `https://accounting.${SITE_DOMAIN}`);
/** Blank: the API is reached on the page's own origin, or on the site origin in the native shell. */
export const CONFIGURED_API_ORIGIN = setting('API_ORIGIN');
/** Deployments on hosts with this ending serve the API themselves. Blank: none. */
export const PREVIEW_HOST_SUFFIX = setting('PREVIEW_HOST_SUFFIX');
/** Pages on this domain use the API of the site origin. Blank: none. */
export const HOSTING_PREVIEW_DOMAIN = setting('HOSTING_PREVIEW_DOMAIN');
/** Search engines may index pages on hosts that end with one of these. */
export const PUBLIC_DOMAINS = listSetting('PUBLIC_DOMAINS', [SITE_DOMAIN, SECOND_DOMAIN, `www.${SITE_DOMAIN}`]);
/** The two schemes under which the native shell serves the page: iOS and Android. */
export const NATIVE_SHELL_SCHEMES = listSetting('NATIVE_SHELL_SCHEMES', ['capacitor:', 'ionic:']);

/** Outside scripts are loaded by deployed pages only. */
/* @__NO_SIDE_EFFECTS__ */
function outsideScript(name: string, address = ''): string {
  return setting(name, env.DEV ? '' : address);
}

// Outside scripts. Blank: nothing is loaded.
export const TELEGRAM_SDK_URL = outsideScript('TELEGRAM_SDK_URL', 'https://telegram.org/js/telegram-web-app.js');
export const MAX_SDK_URL = outsideScript('MAX_SDK_URL', 'https://st.max.ru/js/max-web-app.js');
export const CHAT_LOADER_URL = outsideScript('CHAT_LOADER_URL');
export const ANALYTICS_SCRIPT_URL = outsideScript('ANALYTICS_SCRIPT_URL', 'https://mc.yandex.ru/metrika/tag.js');
export const ANALYTICS_COUNTER_ID = Number(setting('ANALYTICS_COUNTER_ID')) || 0;

// Maps
/** The service that shows where a place is, on a page of its own or in a frame of ours. */
export const MAP_ORIGIN = setting('MAP_ORIGIN', 'https://yandex.ru');
/** Blank: its maps are shown without a key. */
export const MAP_API_KEY = setting('MAP_API_KEY');
/** The pictures of which the maps for choosing an address are put together. */
export const MAP_TILES_URL = setting('MAP_TILES_URL', 'https://{s}.tile.openstreetmap.org/{z}/{x}/{y}.png');
/** Shows an area of the street map in a page of its own. */
export const MAP_AREA_ORIGIN = setting('MAP_AREA_ORIGIN', 'https://www.openstreetmap.org');

// Links
export const TELEGRAM_BOT_URL = setting('TELEGRAM_BOT_URL', 'https://t.me/quarn_example_bot');
export const CORPORATE_SITE_URL = setting('CORPORATE_SITE_URL', SITE_ORIGIN);
export const ANDROID_APP_ID = setting('ANDROID_APP_ID', 'example.quarn.app');
export const STORE_PAGE_URL = setting('STORE_PAGE_URL', `https://www.rustore.ru/catalog/app/${ANDROID_APP_ID}`);
export const LATEST_APK_URL = setting('LATEST_APK_URL', `${APP_ORIGIN}/latest.apk`);

// The carrier
export const CONTACT_EMAIL = setting('CONTACT_EMAIL', `info@${SITE_DOMAIN}`);
export const COMPANY_EMAIL_LABEL = CONTACT_EMAIL.toLowerCase();

/** Four digits that open the hidden dashboard layout. Blank: no code opens it. */
export const DASHBOARD_ACCESS_CODE = setting('DASHBOARD_ACCESS_CODE');

/** Logins that administer the marketplace deliveries, in lower case. */
export const WB_ADMIN_LOGINS = listSetting('WB_ADMIN_LOGINS', ['wb_admin', 'wb_админ']);
/** Inventories that stand out in their list. */
export const WB_HIGHLIGHTED_INVENTORIES = listSetting('WB_HIGHLIGHTED_INVENTORIES', []);

/** Tax numbers of the parcel-locker partner; the sample one is invented. */
export const FIVEPOST_CUSTOMER_INNS = listSetting('FIVEPOST_CUSTOMER_INNS', ['5027864137']);

// The carrier's own terminals, as the accounting system's collection points name them.
// A blank id: known by the name only. The name is any part that every point of the terminal has in common.
export const KALININGRAD_TERMINAL_ID = setting('KALININGRAD_TERMINAL_ID');
export const KALININGRAD_TERMINAL_NAME = setting('KALININGRAD_TERMINAL_NAME', 'терминал калининград');
export const MOSCOW_TERMINAL_ID = setting('MOSCOW_TERMINAL_ID');
export const MOSCOW_TERMINAL_NAME = setting('MOSCOW_TERMINAL_NAME', 'терминал москва');

/** By these parts of their names the two terminals are known among the customers' pickup points. */
export const OWN_WAREHOUSE_POINT_MARKERS = {
  moscow: setting('MOSCOW_WAREHOUSE_MARKER', 'подольск').toLowerCase(),
  kaliningrad: setting('KALININGRAD_WAREHOUSE_MARKER', 'причальн').toLowerCase(),
};
