import { VersionInfo } from '@/ui/VersionInfo';
import styles from './profile.module.css';
import type { ProfileViewProps } from './profileView';
import { ViewFrame } from './ViewFrame';

export function VersionView({ title, onBack }: Pick<ProfileViewProps, 'title' | 'onBack'>) {
  return (
    <ViewFrame title={title} onBack={onBack}>
      <div className={styles.narrow}>
        <VersionInfo />
      </div>
    </ViewFrame>
  );
}
