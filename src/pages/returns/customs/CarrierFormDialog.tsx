/*
 * Shows a dialog for the texts of one carrier and hands them to onSave as a whole. The typed texts
 * are held here until then, while the saving itself, the error and the decision to close belong to
 * the parent. CarrierFormDialog mounts OpenForm only while open is true, so each opening starts
 * from initial or from the empty form.
 */
import { Button, Textarea, TextInput } from '@mantine/core';
import { useState } from 'react';
import { BusyFields } from '@/ui/forms/BusyFields';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { type CarrierForm, EMPTY_CARRIER_FORM } from './carriers';
import styles from './customs.module.css';

interface CarrierFormDialogProps {
  open: boolean;
  title: string;
  /** Of the carrier that is being edited. */
  initial?: CarrierForm;
  /**
   * While true, the fields and both buttons are locked, so the texts being sent cannot change.
   */
  saving: boolean;
  /** Why the last attempt failed. */
  error: string | null;
  onClose: () => void;
  onSave: (carrier: CarrierForm) => void;
}

/**
 * The inner form is unmounted on closing, and its state goes with it. Hiding it instead would
 * bring back the old texts at the next opening.
 */
export function CarrierFormDialog({ open, ...form }: CarrierFormDialogProps) {
  return open ? <OpenForm {...form} /> : null;
}

function OpenForm(props: Omit<CarrierFormDialogProps, 'open'>) {
  const { title, initial = EMPTY_CARRIER_FORM, saving, error, onClose, onSave } = props;
  // Read at mounting only: another initial that arrives while the form is open does not replace
  // what was typed.
  const [carrier, setCarrier] = useState(initial);
  // Gives an input its value and its change handler. A change copies the carrier and replaces the
  // one named text, so the other fields keep theirs.
  const field = (name: keyof CarrierForm) => ({
    value: carrier[name],
    onChange: ({ currentTarget }: { currentTarget: { value: string } }) =>
      setCarrier({ ...carrier, [name]: currentTarget.value }),
  });
  return (
    <ModalDialog title={title} onClose={onClose}>
      <DialogHead title={title} onClose={onClose} />
      <form
        className={styles.form}
        onSubmit={(event) => {
          event.preventDefault();
          // The texts go out as typed; trimming is used only to keep a blank name from being
          // submitted.
          onSave(carrier);
        }}
      >
        <BusyFields className={styles.form} busy={saving}>
          <TextInput autoFocus label="Название компании" placeholder="ООО «КВАРН»" {...field('name')} />
          <Textarea
            label="Юридический адрес"
            placeholder="101000, г. Москва, ..."
            rows={3}
            {...field('legalAddress')}
          />
          <div className={styles.codes}>
            <TextInput label="ИНН" {...field('inn')} />
            <TextInput label="КПП" {...field('kpp')} />
          </div>
          <Textarea
            label="Факт. адрес загрузки"
            placeholder="Россия, г. Калининград, ..."
            rows={2}
            {...field('loadingAddress')}
          />
          <Textarea
            label="Факт. адрес выгрузки"
            placeholder="Россия, г. Москва, ..."
            rows={2}
            {...field('unloadingAddress')}
          />
        </BusyFields>
        <FormError>{error}</FormError>
        <div className={styles.answers}>
          <Button variant="default" disabled={saving} onClick={onClose}>
            Отмена
          </Button>
          <Button type="submit" disabled={saving || !carrier.name.trim()}>
            {saving ? 'Сохранение…' : 'Сохранить'}
          </Button>
        </div>
      </form>
    </ModalDialog>
  );
}
