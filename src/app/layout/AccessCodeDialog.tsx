/*
 * Shows a four-character code field and leaves everything else to `pin`, which holds the text, the
 * error flag and the visibility and gets the form's submission. The dialog keeps no state of its
 * own, so whatever it changes outlives it.
 */
import { Button, PasswordInput } from '@mantine/core';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './AccessCodeDialog.module.css';
import type { HiddenDashboardPin } from './useHiddenDashboardPin';

export function AccessCodeDialog({ pin }: { pin: HiddenDashboardPin }) {
  const close = () => {
    // All three go back together: the state stays after the dialog is gone, and the next opening
    // would otherwise begin with the old digits or the old error.
    pin.setShowPinModal(false);
    pin.setPinCode('');
    pin.setPinError(false);
  };
  return (
    <ModalDialog title="Код доступа" onClose={close}>
      <DialogHead title="Код доступа" onClose={close} />
      <form className={styles.form} onSubmit={pin.handlePinSubmit}>
        <PasswordInput
          aria-label="Пин-код"
          maxLength={4}
          autoFocus
          autoComplete="off"
          value={pin.pinCode}
          error={pin.pinError && 'Неверный пин-код'}
          onChange={(event) => {
            pin.setPinCode(event.currentTarget.value);
            // The error belongs to the code last submitted, so the first change to the text takes
            // it away.
            pin.setPinError(false);
          }}
        />
        <Button type="submit" fullWidth>
          Войти
        </Button>
      </form>
    </ModalDialog>
  );
}
