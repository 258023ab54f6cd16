import { DialogHead } from '../layers/DialogHead';
import { ModalDialog } from '../layers/ModalDialog';
import styles from './legal.module.css';

interface LegalDocModalProps {
  isOpen: boolean;
  onClose: () => void;
  title: string;
  /** The document's text, with its line breaks. */
  children: string;
}

/** A native dialog: opened from another one, it stands above it. */
export function LegalDocModal({ isOpen, onClose, title, children }: LegalDocModalProps) {
  if (!isOpen) return null;
  return (
    <ModalDialog title={title} onClose={onClose} className={styles.document}>
      <DialogHead title={title} onClose={onClose} />
      <div className={`${styles.text} allow-text-select`}>{children}</div>
    </ModalDialog>
  );
}
