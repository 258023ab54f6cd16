import { IconX } from '@tabler/icons-react';
import { type ReactNode, use } from 'react';
import { IconButton } from '../IconButton';
import styles from './DialogHead.module.css';
import { DialogBusy } from './ModalDialog';

interface DialogHeadProps {
  title: string;
  onClose: () => void;
  /** Buttons before the one that closes the dialog. */
  children?: ReactNode;
}

/** Title and close button of a dialog; stays at the top while the content scrolls. */
export function DialogHead({ title, onClose, children }: DialogHeadProps) {
  return (
    <div className={styles.head}>
      <h2>{title}</h2>
      {children}
      <IconButton title="Закрыть" disabled={use(DialogBusy)} onClick={onClose}>
        <IconX size={20} stroke={1.75} />
      </IconButton>
    </div>
  );
}
