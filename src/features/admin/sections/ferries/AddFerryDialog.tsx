/*
 * Shows the form for a new ferry, with a name and an MMSI. It keeps no state itself: both drafts,
 * the busy flag and the error live in the directory state that it is given, and the fields write
 * back through its setters. Submitting calls submitAddFerry there, which closes the dialog on
 * success; after a refusal the dialog stays with the typed text and the error.
 */
import { Button, TextInput } from '@mantine/core';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { BusyButton } from '../../controls/BusyButton';
import styles from './ferries.module.css';
import type { FerriesDirectoryState } from './useFerriesDirectory';

const TITLE = 'Добавить паром';

export function AddFerryDialog({ directory }: { directory: FerriesDirectoryState }) {
  const { ferryAddLoading, ferryAddName, ferryAddMmsi } = directory;
  // The guard learns whether there is a draft to lose, which is so as soon as either field has
  // text, and whether an add is running.
  const close = useCloseGuard(directory.closeAddModal, ferryAddName + ferryAddMmsi !== '', ferryAddLoading);
  return (
    <ModalDialog title={TITLE} busy={ferryAddLoading} onClose={close}>
      <DialogHead title={TITLE} onClose={close} />
      <form
        className={styles.form}
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          void directory.submitAddFerry();
        }}
      >
        <TextInput
          autoFocus
          label="Наименование"
          placeholder="Преголя"
          value={ferryAddName}
          onChange={(event) => directory.setFerryAddName(event.currentTarget.value)}
        />
        <TextInput
          label="MMSI (9 цифр)"
          placeholder="273900101"
          inputMode="numeric"
          autoComplete="off"
          value={ferryAddMmsi}
          onChange={(event) => directory.setFerryAddMmsi(event.currentTarget.value)}
        />
        <FormError>{directory.ferryAddError}</FormError>
        <div className={styles.answers}>
          <BusyButton type="submit" busy={ferryAddLoading} disabled={!directory.canAddFerry}>
            Добавить
          </BusyButton>
          <Button variant="default" disabled={ferryAddLoading} onClick={close}>
            Отмена
          </Button>
        </div>
      </form>
    </ModalDialog>
  );
}
