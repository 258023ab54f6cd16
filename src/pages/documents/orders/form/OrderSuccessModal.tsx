/*
 * Tells the user that an order was created and shows its number, which the user can select and
 * copy. The same text names the dialog and fills its visible head, and the dialog, the head and
 * the button share one close handler, so the owner decides what closing does.
 */
import { Button } from '@mantine/core';
import { IconCircleCheck } from '@tabler/icons-react';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './orderForm.module.css';

const TITLE = 'Заявка создана в 1С';

export function OrderSuccessModal({ number, onClose }: { number: string; onClose: () => void }) {
  return (
    <ModalDialog title={TITLE} onClose={onClose}>
      <DialogHead title={TITLE} onClose={onClose} />
      <div className={styles.placed}>
        <IconCircleCheck size={40} stroke={1.5} aria-hidden="true" />
        <p>
          Создана заявка № <b className="allow-text-select">{number}</b>. Документ записан в 1С без проведения. Полные
          данные появятся в списке после обновления по расписанию.
        </p>
      </div>
      <Button fullWidth onClick={onClose}>
        Понятно
      </Button>
    </ModalDialog>
  );
}
