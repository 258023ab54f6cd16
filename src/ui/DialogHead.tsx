import { IconX } from '@tabler/icons-react';
import styles from './DialogHead.module.css';
import { IconButton } from './IconButton';

/** Title and close button of a dialog; stays at the top while the content scrolls. */
export function DialogHead({ title, onClose }: { title: string; onClose: () => void }) {
  return (
    <div className={styles.head}>
      <h2>{title}</h2>
      <IconButton title="Закрыть" onClick={onClose}>
        <IconX size={20} stroke={1.75} />
      </IconButton>
    </div>
  );
}
