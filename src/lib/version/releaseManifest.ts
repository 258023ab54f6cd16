import { isNativeShell } from '@/lib/http/origins';
import { requestJson } from '@/lib/http/request';
import { nativeGet, readNativeAppInfo } from '@/lib/native/bridge';
import { detectClientPlatform } from '@/lib/platform/clientPlatform';
import { APP_ORIGIN } from '@/lib/settings';
import { asText, isRecord } from '@/lib/wire/record';

export const RELEASE_MANIFEST_URL = `${APP_ORIGIN}/version.json`;

const CHECK_TIMEOUT_MS = 10_000;

/** The newest package of the Android application. */
export interface ReleaseManifest {
  /** The Android build number. */
  versionCode: number;
  versionName: string;
  apkUrl: string;
  releaseNotes?: string;
}

/** True in the native application on Android, the only place where an update is a package to download. */
export function isNativeAndroid(): boolean {
  const { source, platform } = detectClientPlatform();
  return source === 'native' && platform === 'android';
}

/** The newest release; null when there is none or it cannot be asked for. Never throws. */
export async function fetchReleaseManifest(): Promise<ReleaseManifest | null> {
  const giveUp = new AbortController();
  const timer = setTimeout(() => giveUp.abort(), CHECK_TIMEOUT_MS);
  const givenUp = new Promise<null>((resolve) => giveUp.signal.addEventListener('abort', () => resolve(null)));
  try {
    return await Promise.race([requestManifest(giveUp.signal), givenUp]);
  } catch {
    return null;
  } finally {
    clearTimeout(timer);
  }
}

async function requestManifest(signal: AbortSignal): Promise<ReleaseManifest | null> {
  if (isNativeShell()) {
    const { status, data } = await nativeGet({
      url: RELEASE_MANIFEST_URL,
      headers: { Accept: 'application/json' },
      timeoutMs: CHECK_TIMEOUT_MS,
    });
    if (status < 200 || status > 299) return null;
    return readManifest(typeof data === 'string' ? JSON.parse(data) : data);
  }
  return readManifest(await requestJson(RELEASE_MANIFEST_URL, { noStore: true, signal, failure: '' }));
}

function readManifest(answer: unknown): ReleaseManifest | null {
  if (!isRecord(answer)) return null;
  const versionCode = Number(answer.versionCode);
  const apkUrl = asText(answer.apkUrl);
  if (!versionCode || !apkUrl) return null;
  return { versionCode, versionName: asText(answer.versionName), apkUrl, releaseNotes: asText(answer.releaseNotes) };
}

/** A build number as the shell reports it; null for "0" and for anything that is no number. */
export function parseBuildNumber(build: string): number | null {
  const number = Number(build);
  return Number.isFinite(number) && number > 0 ? number : null;
}

export async function getInstalledBuildNumber(): Promise<number | null> {
  if (!isNativeAndroid()) return null;
  try {
    return parseBuildNumber((await readNativeAppInfo()).build);
  } catch {
    return null;
  }
}

/** The release that is newer than the installed Android application; null when there is none. */
export async function checkAndroidUpdate(): Promise<{ installedBuild: number; manifest: ReleaseManifest } | null> {
  const installedBuild = await getInstalledBuildNumber();
  if (installedBuild === null) return null;
  const manifest = await fetchReleaseManifest();
  return manifest && manifest.versionCode > installedBuild ? { installedBuild, manifest } : null;
}
