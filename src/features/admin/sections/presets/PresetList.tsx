/*
 * Lists the saved presets with a button to change and one to delete each, and shows the dialog
 * that asks before a deletion. Both buttons only tell the shared `form` object what was chosen:
 * the first fills the form, the second sets the id for which the dialog stands open. Both are
 * locked while a save is running.
 */
import { Button } from '@mantine/core';
import type { Ref } from 'react';
import { ListStateView } from '@/ui/lists/ListStateView';
import { ConfirmDialog } from '../../controls/ConfirmDialog';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import styles from './presets.module.css';
import type { PermissionPresetForm } from './usePermissionPresetForm';

interface PresetListProps {
  ref: Ref<HTMLElement>;
  presets: readonly PermissionPreset[];
  error: string | null;
  onRetry: () => void;
  /**
   * The same object the form works on, so the row of the preset being edited can be marked by its
   * id.
   */
  form: PermissionPresetForm;
}

export function PresetList({ ref, presets, error, onRetry, form }: PresetListProps) {
  // The dialog exists only while an id is waiting for confirmation, and its error is the
  // `formError` that the form shows too. The section has a tabIndex of -1, so that code can move
  // the focus to it while the Tab key passes it by.
  return (
    <section ref={ref} tabIndex={-1} className={styles.list} aria-label="Список пресетов">
      <h3>Список пресетов</h3>
      <ListStateView
        loading={false}
        error={error}
        onRetry={onRetry}
        emptyText="Нет пресетов. Добавьте первый выше."
        hasRows={presets.length > 0}
      />
      <ul>
        {presets.map((preset) => (
          <li key={preset.id} aria-current={preset.id === form.draft.id}>
            <span>{preset.label}</span>
            <Button
              variant="default"
              size="xs"
              aria-label={`Изменить «${preset.label}»`}
              disabled={form.formSaving}
              onClick={() => form.beginEdit(preset)}
            >
              Изменить
            </Button>
            <Button
              variant="subtle"
              color="red"
              size="xs"
              aria-label={`Удалить «${preset.label}»`}
              disabled={form.formSaving}
              onClick={() => form.setDeleteConfirmId(preset.id)}
            >
              Удалить
            </Button>
          </li>
        ))}
      </ul>
      {form.deleteConfirmId !== null && (
        <ConfirmDialog
          title="Удалить пресет?"
          text={`Пресет «${form.deletePresetLabel}» будет удалён. Это не изменит права уже выданные пользователям.`}
          confirm="Удалить"
          confirmLabel="Удалить пресет"
          cancelLabel="Отмена, не удалять пресет"
          busy={form.deleteLoading}
          error={form.formError}
          onConfirm={() => void form.confirmDeletePreset()}
          onClose={() => form.setDeleteConfirmId(null)}
        />
      )}
    </section>
  );
}
