import { Button, TextInput } from '@mantine/core';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { BusyButton } from '../../controls/BusyButton';
import styles from './ferries.module.css';
import type { FerriesDirectoryState } from './useFerriesDirectory';

const TITLE = 'Добавить паром';

export function AddFerryDialog({ directory }: { directory: FerriesDirectoryState }) {
  const { ferryAddLoading, closeAddModal } = directory;
  return (
    <ModalDialog title={TITLE} busy={ferryAddLoading} onClose={closeAddModal}>
      <DialogHead title={TITLE} onClose={closeAddModal} />
      <form
        className={styles.form}
        onSubmit={(event) => {
          event.preventDefault();
          void directory.submitAddFerry();
        }}
      >
        <TextInput
          autoFocus
          label="Наименование"
          placeholder="Преголя"
          value={directory.ferryAddName}
          onChange={(event) => directory.setFerryAddName(event.currentTarget.value)}
        />
        <TextInput
          label="MMSI (9 цифр)"
          placeholder="273900101"
          inputMode="numeric"
          autoComplete="off"
          value={directory.ferryAddMmsi}
          onChange={(event) => directory.setFerryAddMmsi(event.currentTarget.value)}
        />
        <FormError>{directory.ferryAddError}</FormError>
        <div className={styles.answers}>
          <BusyButton type="submit" busy={ferryAddLoading} disabled={!directory.canAddFerry}>
            Добавить
          </BusyButton>
          <Button variant="default" disabled={ferryAddLoading} onClick={closeAddModal}>
            Отмена
          </Button>
        </div>
      </form>
    </ModalDialog>
  );
}
