/*
 * Puts the shared version details into the common profile frame, with the title and the way back
 * given by the caller.
 */
import { VersionInfo } from '@/ui/VersionInfo';
import styles from './profile.module.css';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

export function VersionView({ title, onBack }: Pick<ProfileViewProps, 'title' | 'onBack'>) {
  return (
    <ViewFrame title={title} onBack={onBack}>
      <div className={styles.narrow}>
        <VersionInfo />
      </div>
    </ViewFrame>
  );
}
