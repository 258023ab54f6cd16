/*
 * Holds the state behind the preset form and the deletion dialog, and carries out saving and
 * deleting. The draft is kept beside `opened`, the state it began with: their difference tells
 * whether work is unsaved and which edits are to be saved. A save or deletion that succeeds asks
 * the parent to load the list anew; one that fails leaves the draft as it is. Both share one busy
 * key and one error text.
 */
import { useRef, useState } from 'react';
import type { PermissionKey } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { holdPageDuring, useUnsavedWork } from '@/lib/forms/unsavedWork';
import { useSectionReport } from '../../controls/useSectionReport';
import { editsToSave } from '../../mergeEdits';
import { defaultUserPermissions, PERMISSION_LABELS, settlePermissions } from '../../permissions/permissionModel';
import {
  DEFAULT_PRESET_PERMISSIONS,
  deletePermissionPreset,
  fetchPermissionPresets,
  type PermissionPreset,
  type PresetDraft,
  savePermissionPreset,
} from '../../permissions/permissionPresets';
import type { ReportError } from '../../sectionTypes';

/**
 * Has no id, so saving a draft that began here creates a preset.
 */
const EMPTY_PRESET: PresetDraft = {
  label: '',
  permissions: DEFAULT_PRESET_PERMISSIONS,
  financial: false,
  serviceMode: false,
};

const NOT_SAVED = 'Ошибка сохранения';
const WORDINGS: Readonly<Record<string, string>> = { ...PERMISSION_LABELS, label: 'Название', permissions: '' };

/** The preset being written, and the one about to be deleted. */
export function usePermissionPresetForm(
  adminToken: string,
  presets: readonly PermissionPreset[],
  fetchPresets: () => void,
  onError: ReportError,
) {
  const [draft, setDraft] = useState<PresetDraft>({ ...EMPTY_PRESET, permissions: defaultUserPermissions() });
  /** What the form began with. */
  const [opened, setOpened] = useState(draft);
  const place = useRef<HTMLFormElement>(null);
  const [formError, setFormError] = useState<string | null>(null);
  const [deleteConfirmId, setDeleteConfirmId] = useState<string | null>(null);
  const report = useSectionReport(setFormError, onError);
  const { busyKey, run } = useAction((text) => report(`Пресет «${draft.label.trim()}»`, text));
  // A save on its way goes on when the tab is left.
  useUnsavedWork(busyKey !== 'save' && JSON.stringify(draft) !== JSON.stringify(opened));

  const change = (changes: Partial<PresetDraft>) => setDraft((old) => ({ ...old, ...changes }));
  /** Switched back, a right is as it was stored: off, or not there at all. */
  const withRight = (key: PermissionKey, on: boolean) => {
    // Take a right that is not stored. Switched on it becomes true; switched off again it becomes
    // undefined, which JSON.stringify leaves out, so the draft equals `opened` once more. A stored
    // true goes to false and back to true.
    const stored = opened.permissions[key];
    return { ...draft.permissions, [key]: on === Boolean(stored) ? stored : on };
  };
  // Draft and `opened` get the same value, so a form just begun has no unsaved work.
  const begin = (preset: PresetDraft) => {
    setDraft(preset);
    setOpened(preset);
    setFormError(null);
  };
  const resetForm = () => begin(EMPTY_PRESET);

  const savePreset = async () => {
    setFormError(null);
    const save = async () => {
      // Another administrator may have changed it since it was opened.
      const isNew = draft.id === undefined;
      // A failed load throws here, before anything is written, and is told in the same words as a
      // failed save.
      const all = isNew ? [] : await fetchPermissionPresets(adminToken, NOT_SAVED);
      // Undefined when the preset is no longer among those loaded. A new one has no stored state,
      // so what it began with stands in.
      const present = isNew ? opened : all.find(({ id }) => id === draft.id);
      const mine = { ...draft, label: draft.label.trim() };
      const toSave = editsToSave({ opened, mine, present, wordings: WORDINGS });
      // Without a result nothing is sent, and the form stays open with what was written.
      if (!toSave) return;
      // Rights are settled only on the way out; until then the draft keeps each of them as it was
      // set.
      await savePermissionPreset(adminToken, { ...toSave, permissions: settlePermissions(toSave.permissions) });
      resetForm();
      fetchPresets();
    };
    await run('save', () => holdPageDuring(save), NOT_SAVED);
  };

  const confirmDeletePreset = async () => {
    if (deleteConfirmId === null) return;
    setFormError(null);
    const remove = async () => {
      // The lines after this run only on success, so a refused deletion leaves the dialog open
      // with its error.
      await deletePermissionPreset(adminToken, deleteConfirmId);
      setDeleteConfirmId(null);
      // A preset still in the form would otherwise be edited under an id that is gone. Another
      // draft is left alone.
      if (draft.id === deleteConfirmId) resetForm();
      fetchPresets();
    };
    await run('delete', remove, 'Не удалось удалить пресет');
  };

  return {
    /** Without an id it becomes a new preset. */
    draft,
    setFormLabel: (label: string) => change({ label }),
    togglePermission: (key: PermissionKey) => change({ permissions: withRight(key, !draft.permissions[key]) }),
    toggleFinancial: () => change({ financial: !draft.financial }),
    setServiceMode: (on: boolean) => change({ serviceMode: on, permissions: withRight('service_mode', on) }),
    beginEdit: (preset: PermissionPreset) => {
      begin(preset);
      // "Изменить" may stand far below it.
      place.current?.focus({ preventScroll: true });
      // The focus above was told not to scroll, so this call alone decides where the page comes to
      // rest.
      place.current?.scrollIntoView();
    },
    /** For the form itself. */
    place,
    resetForm,
    savePreset,
    formSaving: busyKey === 'save',
    /** Also of a deletion. */
    formError,
    deleteConfirmId,
    deletePresetLabel: presets.find(({ id }) => id === deleteConfirmId)?.label ?? deleteConfirmId,
    deleteLoading: busyKey === 'delete',
    setDeleteConfirmId: (id: string | null) => {
      // The error is shared with the form: the message of a refused save would otherwise stand in
      // a dialog just opened.
      setFormError(null);
      setDeleteConfirmId(id);
    },
    confirmDeletePreset,
  };
}

export type PermissionPresetForm = ReturnType<typeof usePermissionPresetForm>;
