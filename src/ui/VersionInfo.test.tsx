/*
 * Checks which message and which offer `VersionInfo` shows for each kind of device and each answer
 * about updates. `answer` sets the replies of the version module before rendering; the table then
 * presses the check button and reads the status line. The last test covers a card that is blocked
 * from updating.
 */
import { afterEach, expect, test, vi } from 'vitest';
import * as appVersion from '@/lib/version/appVersion';
import { renderPart } from '@/testing/render';
import { VersionInfo } from './VersionInfo';

// With `spy` the module keeps its real functions but lets each be given another result, so
// `answer` replaces just three of them.
vi.mock('@/lib/version/appVersion', { spy: true });
afterEach(() => vi.restoreAllMocks());

const INSTALLED: appVersion.AppVersionSnapshot = {
  install: { versionName: '2.3', buildNumber: 42, appId: 'example.quarn.app' },
  platform: { platform: 'android', source: 'native' },
  platformLabel: 'Android · Приложение QUARN',
  apiOrigin: '',
  releaseOrigin: '',
  releaseManifestUrl: '',
  isNativeAndroid: true,
};
/**
 * The version name stays known here; only the build number is missing, which has a message of its
 * own.
 */
const WITHOUT_NUMBER = { ...INSTALLED, install: { ...INSTALLED.install, buildNumber: null } };
const BROWSER: appVersion.AppVersionSnapshot = {
  ...INSTALLED,
  platform: { platform: 'desktop', source: 'user-agent' },
  isNativeAndroid: false,
};
/**
 * Built on `BROWSER` so that `isNativeAndroid` is false; the native source together with `ios` is
 * what selects the iPhone branch.
 */
const IPHONE: appVersion.AppVersionSnapshot = { ...BROWSER, platform: { platform: 'ios', source: 'native' } };
const RELEASE = { versionCode: 43, versionName: '2.4', apkUrl: 'https://app.quarn.example/quarn.apk' };

/**
 * Must run before the render, because the card asks for the snapshot as soon as it mounts.
 */
function answer(
  snapshot: appVersion.AppVersionSnapshot,
  remote: typeof RELEASE | null,
  web: 'current' | 'available' | 'unavailable' = 'unavailable',
) {
  vi.mocked(appVersion.getAppVersionSnapshot).mockResolvedValue(snapshot);
  vi.mocked(appVersion.checkWebBuildFreshness).mockResolvedValue(web);
  // An unknown build counts as Infinity, so no release is newer: 43 > 42 offers an update, 43 >
  // Infinity does not.
  const updateAvailable = remote !== null && remote.versionCode > (snapshot.install.buildNumber ?? Infinity);
  vi.mocked(appVersion.checkAppUpdate).mockResolvedValue({ snapshot, remote, updateAvailable, checkedAt: '' });
}

// Each row gives a name, the arguments of `answer`, the expected message and, when an update is
// offered, the label of its button.
test.each<[string, Parameters<typeof answer>, string, string?]>([
  ['a newer Android release', [INSTALLED, RELEASE], 'Доступна версия 2.4', 'Скачать обновление Android'],
  ['the same Android release', [INSTALLED, { ...RELEASE, versionCode: 42 }], 'Установлена актуальная версия'],
  ['no Android release', [INSTALLED, null], 'Нет связи с сервером обновлений. Попробуйте позже.'],
  ['an unknown installed build', [WITHOUT_NUMBER, RELEASE], 'Не удалось определить номер установленной сборки.'],
  ['a newer web build', [BROWSER, null, 'available'], 'Доступна новая web-сборка', 'Установить web-обновление'],
  ['the same web build', [BROWSER, null, 'current'], 'Установлена актуальная web-сборка'],
  ['no web build', [BROWSER, null], 'Не удалось проверить обновление. Попробуйте позже.'],
  ['the iPhone application', [IPHONE, RELEASE], 'Откройте TestFlight или App Store, найдите QUARN'],
])('%s', async (_name, answers, message, offer) => {
  answer(...answers);
  const screen = await renderPart(<VersionInfo />);
  await screen.getByRole('button', { name: /Проверить обновление|Как обновить iOS/ }).click();
  await expect.element(screen.getByRole('status')).toHaveTextContent(message);
  // The check button always stays, so an offer makes two buttons and no offer leaves one.
  expect(screen.getByRole('button').all()).toHaveLength(offer ? 2 : 1);
  if (offer) await expect.element(screen.getByRole('button', { name: offer })).toBeEnabled();
});

test('an update waits for unsaved work', async () => {
  answer(INSTALLED, RELEASE);
  const screen = await renderPart(<VersionInfo blockedBy="Сначала сохраните данные точки." />);
  await expect.element(screen.getByText('Версия 2.3 · сборка 42')).toBeVisible();
  await expect.element(screen.getByRole('button')).toBeDisabled();
});
