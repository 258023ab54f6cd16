import { PUBLIC_DOMAINS } from '@/lib/settings';
import { currentLaunch, isMaxLaunch, isNativeScheme, isTelegramLaunch, type Launch } from './launchSigns';

const ROBOTS_META_IDS = ['quarn-robots', 'quarn-googlebot', 'quarn-yandex'];
const PRIVATE_PATH = /^\/(?:admin|cms|wildberries|red-returns)(?:\/|$)/;

/** Tells search engines whether they may index this page. Pre-rendered pages carry a robots rule of their own and are left alone. */
export function setRobotsMeta(): void {
  const content = isIndexable(currentLaunch()) ? 'index, follow' : 'noindex, nofollow';
  for (const id of ROBOTS_META_IDS) document.getElementById(id)?.setAttribute('content', content);
}

export function isIndexable(launch: Launch): boolean {
  const { hostname, pathname, search } = launch.location;
  if (isTelegramLaunch(launch) || isMaxLaunch(launch) || isNativeScheme(launch)) return false;
  if (PRIVATE_PATH.test(pathname) || new URLSearchParams(search).getAll('tab').includes('cms')) return false;
  const host = hostname.toLowerCase();
  return host === 'localhost' || host === '127.0.0.1' || PUBLIC_DOMAINS.some((domain) => host.endsWith(domain));
}
