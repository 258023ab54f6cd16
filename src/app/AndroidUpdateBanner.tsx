/*
 * Offers the download of a newer Android version, with all it shows taken from the release
 * manifest. It keeps no state, so whether it appears, and for how long it stays away after
 * «Позже», is for the parent to decide.
 */
import { Button } from '@mantine/core';
import type { ReleaseManifest } from '@/lib/version/releaseManifest';
import styles from './AndroidUpdateBanner.module.css';

interface AndroidUpdateBannerProps {
  manifest: ReleaseManifest;
  /**
   * Without it there is no «Позже» button, and the person cannot put the banner away.
   */
  onDismiss?: () => void;
}

export function AndroidUpdateBanner({ manifest, onDismiss }: AndroidUpdateBannerProps) {
  return (
    <div className={styles.banner} role="status">
      <div className={styles.text}>
        <strong>Доступна версия {manifest.versionName}</strong>
        {manifest.releaseNotes && <p className={styles.notes}>{manifest.releaseNotes}</p>}
      </div>
      <div className={styles.buttons}>
        <Button component="a" href={manifest.apkUrl} target="_blank" rel="noopener noreferrer">
          Скачать
        </Button>
        {onDismiss && (
          <Button variant="default" onClick={onDismiss}>
            Позже
          </Button>
        )}
      </div>
    </div>
  );
}
