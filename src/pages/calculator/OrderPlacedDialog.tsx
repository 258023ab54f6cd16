/*
 * Confirms an order with its number, or with a text of its own when the number is empty. From here
 * the customer returns to the calculator or, where the navigation allows it, goes on to the list
 * of orders.
 */
import { Button } from '@mantine/core';
import { useAppNavigation } from '@/lib/shell/useAppNavigation';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './dialog.module.css';

const TITLE = 'Заявка оформлена';

export function OrderPlacedDialog({ number, onClose }: { number: string; onClose: () => void }) {
  const { openDocumentsWithSection, mayOpenDocuments } = useAppNavigation();
  return (
    <ModalDialog title={TITLE} onClose={onClose}>
      <DialogHead title={TITLE} onClose={onClose} />
      <div className={styles.form}>
        <p>
          {number ? (
            <>
              Создана заявка № <b>{number}</b>.
            </>
          ) : (
            'Заявка принята, номер появится в списке заявок.'
          )}
        </p>
        {mayOpenDocuments('Заявки') && (
          <Button
            onClick={() => {
              // Closes through the same handler as the other buttons before navigating, so the
              // dialog is dismissed whichever way the customer takes.
              onClose();
              openDocumentsWithSection('Заявки');
            }}
          >
            Открыть заявки
          </Button>
        )}
        <Button variant="default" onClick={onClose}>
          Новый расчёт
        </Button>
      </div>
    </ModalDialog>
  );
}
