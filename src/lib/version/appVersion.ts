/*
 * Answers two separate questions: whether this page is the build that the server serves, and which
 * application is installed and whether a newer package exists. The first compares build ids. The
 * second runs through `checkAppUpdate`, which takes a snapshot of the installation and the
 * platform, then sets its build number against the release manifest. A failed look at the shell,
 * the manifest or the served build ends as a fallback value, null or 'unavailable' instead of an
 * error. The last two functions act on the page itself, by reloading it or opening a tab.
 */
import { leavePage } from '@/lib/browser/reload';
import { getApiBaseUrl, isNativeShell } from '@/lib/http/origins';
import { requestJson } from '@/lib/http/request';
import { readNativeAppInfo } from '@/lib/native/bridge';
import { type ClientPlatform, detectClientPlatform } from '@/lib/platform/clientPlatform';
import { ANDROID_APP_ID, APP_ORIGIN } from '@/lib/settings';
import { isRecord } from '@/lib/wire/record';
import { BUILD_INFO } from './buildInfo';
import {
  fetchReleaseManifest,
  isNativeAndroid,
  parseBuildNumber,
  RELEASE_MANIFEST_URL,
  type ReleaseManifest,
} from './releaseManifest';

const APP_VERSION_FALLBACK = '1.0.0';
const FRESHNESS_TIMEOUT_MS = 10_000;

export interface InstallInfo {
  versionName: string;
  buildNumber: number | null;
  appId: string | null;
}

/** All that support asks about the application in front of the user. */
export interface AppVersionSnapshot {
  install: InstallInfo;
  platform: ClientPlatform;
  platformLabel: string;
  apiOrigin: string;
  releaseOrigin: string;
  releaseManifestUrl: string;
  isNativeAndroid: boolean;
}

export interface AppUpdateCheck {
  snapshot: AppVersionSnapshot;
  remote: ReleaseManifest | null;
  updateAvailable: boolean;
  checkedAt: string;
}

/** Compares this page with the build that the server serves now. */
export async function checkWebBuildFreshness(): Promise<'current' | 'available' | 'unavailable'> {
  try {
    // The changing `t` makes every request a new address, so a cached copy cannot pass for the
    // served build.
    const served = await requestJson('/build-info.json', {
      query: { t: Date.now() },
      noStore: true,
      signal: AbortSignal.timeout(FRESHNESS_TIMEOUT_MS),
      failure: '',
    });
    // Without this check a record lacking an id would differ from our own id and be announced as a
    // new build.
    if (!isRecord(served) || typeof served.id !== 'string' || !served.id) return 'unavailable';
    return served.id === BUILD_INFO.id ? 'current' : 'available';
  } catch {
    return 'unavailable';
  }
}

export async function getAppVersionSnapshot(): Promise<AppVersionSnapshot> {
  const platform = detectClientPlatform();
  return {
    install: await readInstallInfo(),
    platform,
    platformLabel: platformLabel(platform),
    apiOrigin: getApiBaseUrl(),
    releaseOrigin: APP_ORIGIN,
    releaseManifestUrl: RELEASE_MANIFEST_URL,
    isNativeAndroid: isNativeAndroid(),
  };
}

async function readInstallInfo(): Promise<InstallInfo> {
  // A browser has no package, so the null build number also keeps `updateAvailable` false there.
  if (!isNativeShell()) return { versionName: APP_VERSION_FALLBACK, buildNumber: null, appId: null };
  try {
    const { version, build, id } = await readNativeAppInfo();
    return {
      versionName: version || APP_VERSION_FALLBACK,
      buildNumber: parseBuildNumber(build),
      appId: id || ANDROID_APP_ID,
    };
  } catch {
    // The shell is there but did not answer: the application id is still known, the build number
    // is not.
    return { versionName: APP_VERSION_FALLBACK, buildNumber: null, appId: ANDROID_APP_ID };
  }
}

const PLATFORM_LABELS: Record<ClientPlatform['platform'], string> = {
  ios: 'iOS',
  android: 'Android',
  desktop: 'Компьютер',
  unknown: 'Не определено',
};

const SOURCE_LABELS: Record<ClientPlatform['source'], string> = {
  telegram: 'Telegram',
  max: 'MAX',
  native: 'Приложение QUARN',
  'user-agent': 'Браузер',
  unknown: '',
};

export function platformLabel({ platform, source }: ClientPlatform): string {
  // An empty source label is dropped together with its separator: unknown and unknown give "Не
  // определено", not "Не определено · ".
  return [PLATFORM_LABELS[platform], SOURCE_LABELS[source]].filter(Boolean).join(' · ');
}

/** The installed application beside the newest release; without `fetchManifest` nothing is asked of the server. */
export async function checkAppUpdate(fetchManifest = true): Promise<AppUpdateCheck> {
  const snapshot = await getAppVersionSnapshot();
  const remote = fetchManifest ? await fetchReleaseManifest() : null;
  // Null means unknown, and an unknown build is never called outdated. With 42 installed, a
  // manifest with 43 is an update; with 43 installed it is not.
  const installed = snapshot.install.buildNumber;
  return {
    snapshot,
    remote,
    updateAvailable:
      snapshot.isNativeAndroid && remote !== null && installed !== null && remote.versionCode > installed,
    checkedAt: new Date().toISOString(),
  };
}

/** Loads the page anew under an address that no cache knows. */
export function hardReloadPage(): void {
  const address = new URL(window.location.href);
  // `set` replaces the mark of an earlier reload, so repeated reloads do not lengthen the address;
  // other parameters stay.
  address.searchParams.set('_refresh', String(Date.now()));
  void leavePage(() => window.location.replace(address.href));
}

/** Opens an address in a new tab. A pressed link works where hosts block windows opened by a script. */
export function openExternalUrl(url: string): void {
  const link = document.createElement('a');
  link.href = url;
  link.target = '_blank';
  link.rel = 'noopener noreferrer';
  // The link is in the document only for the click and is removed right after it.
  document.body.append(link);
  link.click();
  link.remove();
}
