import { IconX } from '@tabler/icons-react';
import { use } from 'react';
import styles from './DialogHead.module.css';
import { IconButton } from './IconButton';
import { DialogBusy } from './ModalDialog';

/** Title and close button of a dialog; stays at the top while the content scrolls. */
export function DialogHead({ title, onClose }: { title: string; onClose: () => void }) {
  return (
    <div className={styles.head}>
      <h2>{title}</h2>
      <IconButton title="Закрыть" disabled={use(DialogBusy)} onClick={onClose}>
        <IconX size={20} stroke={1.75} />
      </IconButton>
    </div>
  );
}
