/*
 * Shows a pickup's card in a modal that closes only after the unsaved-changes guard agrees.
 * `states` goes down to the editors through a context, and each way out, be it the dialog, its
 * head, the question or `closeWhen`, asks `canClose` before it calls `onClose`.
 */
import { Button } from '@mantine/core';
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import type { PickupJob } from '@/lib/pickup/records';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { UnsavedChangesContext, useUnsavedChangesGuard } from '../editor/unsavedChanges';
import styles from './JobDrawer.module.css';

interface JobDrawerProps {
  job: PickupJob;
  /** Turning true, it asks the drawer to go. */
  closeWhen: boolean;
  onClose: () => void;
  children: ReactNode;
}

/** The card of a pickup over the plan. Its editors save themselves: what is unsaved keeps it open. */
export function JobDrawer({ job, closeWhen, onClose, children }: JobDrawerProps) {
  const { states, canClose, notice, confirmClose, cancelClose } = useUnsavedChangesGuard();
  const close = () => {
    if (canClose()) onClose();
  };
  // An effect event sees the latest guard and `onClose` without being a dependency, so the effect
  // below runs when `closeWhen` changes and not after each render.
  const askToClose = useEffectEvent(close);
  useEffect(() => {
    // Asks once. If the guard refuses, the drawer stays, and the next request comes when
    // `closeWhen` has been false and turns true again.
    if (closeWhen) askToClose();
  }, [closeWhen]);
  // The outer trim drops the space left over when the job has no number yet.
  const title = `Карточка забора ${job.job_number.trim()}`.trim();
  return (
    <ModalDialog title={`Забор: ${job.data.senderName}`} onClose={close} className={styles.drawer}>
      <DialogHead title={title} onClose={close} />
      {notice && <p role="status">{notice}</p>}
      {confirmClose && (
        <div className={styles.question} role="alert">
          <p>Номер заявки или расчёты изменены, но ещё не сохранены.</p>
          <Button autoFocus onClick={cancelClose}>
            Продолжить редактирование
          </Button>
          <Button variant="default" data-one-press onClick={() => canClose(true) && onClose()}>
            Закрыть без сохранения
          </Button>
        </div>
      )}
      <UnsavedChangesContext value={states}>
        <div className={styles.content}>{children}</div>
      </UnsavedChangesContext>
    </ModalDialog>
  );
}
