/*
 * Draws the form in which a preset gets its name and rights, for a new preset as well as for one
 * being changed. It keeps no state: draft, busy flag and error come from the `form` object, and
 * each input hands its change back to that object. Whether the draft has an id decides the wording
 * and whether there is a button to cancel.
 */
import { Button, TextInput } from '@mantine/core';
import { BusyFields } from '@/ui/forms/BusyFields';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../controls/BusyButton';
import { PermissionToggleRows } from '../../permissions/PermissionToggleRows';
import styles from './presets.module.css';
import type { PermissionPresetForm } from './usePermissionPresetForm';

interface PresetFormProps {
  form: PermissionPresetForm;
  isSuperAdmin: boolean;
}

export function PresetForm({ form, isSuperAdmin }: PresetFormProps) {
  const { draft, formSaving } = form;
  const isEditing = draft.id !== undefined;
  return (
    <form
      ref={form.place}
      tabIndex={-1}
      className={styles.form}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and leave the page.
        event.preventDefault();
        // The same condition that disables the button: a label of two blanks trims to an empty
        // string, and nothing is sent.
        if (draft.label.trim()) void form.savePreset();
      }}
    >
      <h3>{isEditing ? 'Редактировать пресет' : 'Добавить пресет'}</h3>
      <BusyFields busy={formSaving}>
        <TextInput
          className={styles.label}
          label="Название"
          placeholder="Например: Менеджер"
          value={draft.label}
          onChange={(event) => form.setFormLabel(event.currentTarget.value)}
        />
        <PermissionToggleRows
          permissions={draft.permissions}
          financial={draft.financial}
          serviceMode={draft.serviceMode}
          isSuperAdmin={isSuperAdmin}
          onToggle={form.togglePermission}
          onServiceMode={form.setServiceMode}
          onFinancial={form.toggleFinancial}
        />
      </BusyFields>
      <FormError>{form.formError}</FormError>
      <div className={styles.buttons}>
        <BusyButton type="submit" busy={formSaving} busyText="Сохранение…" disabled={!draft.label.trim()}>
          {isEditing ? 'Сохранить' : 'Добавить'}
        </BusyButton>
        {isEditing && (
          <Button variant="default" disabled={formSaving} onClick={form.resetForm}>
            Отмена
          </Button>
        )}
      </div>
    </form>
  );
}
