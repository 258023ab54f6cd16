import { Button } from '@mantine/core';
import type { ReactNode } from 'react';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { BusyButton } from './BusyButton';
import styles from './controls.module.css';

interface ConfirmDialogProps {
  title: string;
  /** What will happen. */
  text: ReactNode;
  /** The button that does it. */
  confirm: string;
  /** Names of the two buttons for screen readers, where their texts say too little. */
  confirmLabel?: string;
  cancelLabel?: string;
  busy: boolean;
  error: string | null;
  onConfirm: () => void;
  onClose: () => void;
}

/** Asks before something that is hard to take back. Rendered while it is open; its failure stands in it. */
export function ConfirmDialog(props: ConfirmDialogProps) {
  const { title, text, confirm, confirmLabel, cancelLabel, busy, error, onConfirm, onClose } = props;
  return (
    <ModalDialog title={title} busy={busy} onClose={onClose}>
      <DialogHead title={title} onClose={onClose} />
      <p>{text}</p>
      <FormError>{error}</FormError>
      <div className={styles.answers}>
        <BusyButton color="red" busy={busy} aria-label={confirmLabel} onClick={onConfirm}>
          {confirm}
        </BusyButton>
        <Button variant="default" disabled={busy} aria-label={cancelLabel} onClick={onClose}>
          Отмена
        </Button>
      </div>
    </ModalDialog>
  );
}
