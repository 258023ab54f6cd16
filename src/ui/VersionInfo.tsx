/*
 * Loads a snapshot of the installed application, shows it and, on a press, looks for something
 * newer. `findUpdate` picks the way by platform: advice for the iOS application, a release check
 * for Android, a build check for the rest. Each way ends in an `UpdateOutcome`, whose message goes
 * to the status line and whose optional `update` becomes a second button. Nothing is installed
 * until that button is pressed, and `blockedBy` disables both buttons.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { formatDateTime } from '@/lib/dates/format';
import {
  type AppVersionSnapshot,
  checkAppUpdate,
  checkWebBuildFreshness,
  getAppVersionSnapshot,
  hardReloadPage,
  openExternalUrl,
} from '@/lib/version/appVersion';
import { BUILD_INFO } from '@/lib/version/buildInfo';
import { FormError } from './forms/FormError';
import styles from './VersionInfo.module.css';

const CHECK_FAILED = 'Не удалось проверить обновление. Попробуйте позже.';

/**
 * An outcome without `update` is a plain message; the second button exists only when there is
 * something to start.
 */
interface UpdateOutcome {
  message: string;
  /** The update to offer. */
  update?: { label: string; start: () => void };
}

interface VersionInfoProps {
  /** What to do before an update. */
  hint?: string;
  /** Why an update has to wait; empty when nothing speaks against it. */
  blockedBy?: string;
}

/** What runs on this device, and the way to a newer version. */
export function VersionInfo({ hint, blockedBy }: VersionInfoProps) {
  const { data: snapshot, error } = useLatestLoad(getAppVersionSnapshot, []);
  const [checking, setChecking] = useState(false);
  const [outcome, setOutcome] = useState<UpdateOutcome>({ message: '' });
  // Both parts are needed: a browser on an iPhone has the platform `ios` too, but can take the web
  // update. It is false until the snapshot arrives.
  const isIosShell = snapshot?.platform.source === 'native' && snapshot.platform.platform === 'ios';
  const isBlocked = Boolean(blockedBy);

  // The former outcome is cleared first, so an old offer does not stand beside a running check.
  const check = async () => {
    if (!snapshot) return;
    setChecking(true);
    setOutcome({ message: '' });
    // Any failure turns into an ordinary outcome here, so the next line is reached and the button
    // comes back.
    setOutcome(await findUpdate(snapshot, isIosShell).catch(() => ({ message: CHECK_FAILED })));
    setChecking(false);
  };
  const idleLabel = isIosShell ? 'Как обновить iOS' : 'Проверить обновление';
  return (
    <section className={`q-card ${styles.card}`}>
      <h2>Приложение</h2>
      {error ? (
        <FormError>Не удалось определить версию. Откройте профиль ещё раз.</FormError>
      ) : (
        <p>{snapshot?.platformLabel ?? 'Определяем платформу…'}</p>
      )}
      <p>{versionText(snapshot)}</p>
      {hint && <p className={styles.note}>{hint}</p>}
      <p className={`${styles.note} allow-text-select`}>
        Сборка интерфейса: {BUILD_INFO.id}
        {BUILD_INFO.builtAt && <time>{formatDateTime(BUILD_INFO.builtAt)}</time>}
      </p>
      {isIosShell && (
        <p className={styles.note}>
          Обновите QUARN через TestFlight или App Store — в зависимости от того, откуда установлено приложение.
        </p>
      )}
      {blockedBy && <p>{blockedBy}</p>}
      <div className={styles.buttons}>
        <Button variant="default" disabled={!snapshot || isBlocked || checking} onClick={check}>
          {checking ? 'Проверяем…' : idleLabel}
        </Button>
        {outcome.update && (
          <Button disabled={isBlocked || checking} data-one-press onClick={outcome.update.start}>
            {outcome.update.label}
          </Button>
        )}
      </div>
      <p role="status" className={styles.outcome}>
        {outcome.message}
      </p>
    </section>
  );
}

/**
 * Gives "Версия 2.3 · сборка 42", or "Версия —" before the snapshot has loaded. Only a null build
 * number is left out; a build 0 would be shown.
 */
function versionText(snapshot: AppVersionSnapshot | null): string {
  const { versionName = '', buildNumber = null } = snapshot?.install ?? {};
  return `Версия ${versionName || '—'}${buildNumber === null ? '' : ` · сборка ${buildNumber}`}`;
}

/**
 * The iOS branch comes first and asks no server, since the update is made in TestFlight or the App
 * Store.
 */
async function findUpdate(snapshot: AppVersionSnapshot, isIosShell: boolean): Promise<UpdateOutcome> {
  if (isIosShell) {
    return {
      message: 'Откройте TestFlight или App Store, найдите QUARN и нажмите «Обновить», если доступна новая версия.',
    };
  }
  return snapshot.isNativeAndroid ? findAndroidUpdate() : findWebUpdate();
}

/**
 * An unreachable build check gives the same text as a thrown error, so the user sees one message
 * for both.
 */
async function findWebUpdate(): Promise<UpdateOutcome> {
  switch (await checkWebBuildFreshness()) {
    case 'available':
      return {
        message: 'Доступна новая web-сборка',
        update: { label: 'Установить web-обновление', start: hardReloadPage },
      };
    case 'current':
      return { message: 'Установлена актуальная web-сборка' };
    case 'unavailable':
      return { message: CHECK_FAILED };
  }
}

/**
 * The order of the checks matters: no release, then no installed number, then no update. Only
 * after them does `remote` hold something worth offering.
 */
async function findAndroidUpdate(): Promise<UpdateOutcome> {
  const { snapshot, remote, updateAvailable } = await checkAppUpdate();
  if (!remote) return { message: 'Нет связи с сервером обновлений. Попробуйте позже.' };
  // Tested before `updateAvailable`: a build that cannot be compared must not be reported as up to
  // date.
  if (snapshot.install.buildNumber === null) {
    return { message: 'Не удалось определить номер установленной сборки.' };
  }
  if (!updateAvailable) return { message: 'Установлена актуальная версия' };
  return {
    message: `Доступна версия ${remote.versionName}`,
    update: { label: 'Скачать обновление Android', start: () => openExternalUrl(remote.apkUrl) },
  };
}
