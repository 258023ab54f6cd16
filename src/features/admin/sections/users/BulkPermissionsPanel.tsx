/*
 * Edits one set of rights for all chosen users and hands it to the bulk actions. The values live
 * in the list's state, not here: a preset fills in the permissions, the financial right and the
 * service mode together, and a later change of any single one clears the preset's id, so that the
 * select does not name a preset that no longer fits. Applying starts at once, while switching off
 * goes through a dialog.
 */
import { Button } from '@mantine/core';
import { useLayoutEffect, useRef } from 'react';
import type { Permissions } from '@/lib/accounts/types';
import { FormError } from '@/ui/forms/FormError';
import { useScrollBox } from '@/ui/useScrollBox';
import { BusyButton } from '../../controls/BusyButton';
import { ConfirmDialog } from '../../controls/ConfirmDialog';
import { PermissionToggleRows } from '../../permissions/PermissionToggleRows';
import { applySendingsRule, flipPermission } from '../../permissions/permissionModel';
import type { UsersSectionState } from '../../users/useUsersSectionState';
import styles from './BulkPermissionsPanel.module.css';
import { type PresetChoice, PresetSelect } from './PresetSelect';
import type { BulkUserActions } from './useBulkUserActions';
import { useHeldPress } from './useHeldPress';

/** The id of the panel's heading, to which the count of the chosen leads. */
export const BULK_PANEL_TITLE = 'bulk-permissions';

interface BulkPermissionsPanelProps {
  /** Of it the selection and what begins with `bulk`. */
  list: UsersSectionState;
  actions: BulkUserActions;
  isSuperAdmin: boolean;
  presetChoice: PresetChoice;
}

/** Stands above the list while users are chosen: gives them all the same rights, or switches them all off. */
export function BulkPermissionsPanel({ list, actions, isSuperAdmin, presetChoice }: BulkPermissionsPanelProps) {
  const { selectedUserIds, bulkPermissions, bulkLoading } = list;
  const count = selectedUserIds.length;
  // Holds only the users now in the list. With "a1" known as "cook" and "b2" not in it, the chosen
  // are shown as "cook, b2".
  const logins = new Map(list.users.map(({ id, login }) => [id, login]));
  // Some may have been chosen in an earlier search.
  const chosen = <ChosenUsers names={selectedUserIds.map((id) => logins.get(id) || id).join(', ')} />;
  const panel = useRef<HTMLElement>(null);
  useHeldPress();

  // It goes with the last of the chosen, and the pressed button with it: the keyboard goes on from the list.
  useLayoutEffect(() => {
    // Both elements are taken while the panel stands in the document: at the time of the clean-up
    // the ref may already be empty. The next sibling is what gets the focus, so the element after
    // this panel has to be the list and be able to take focus.
    const place = panel.current;
    const list = place?.nextElementSibling;
    return () => {
      const { activeElement } = document;
      // The focus counts as lost when it has fallen back to the body or is still inside the panel.
      // If somebody has moved it elsewhere, it stays there.
      const isLost = activeElement === document.body || place?.contains(activeElement);
      if (isLost && list instanceof HTMLElement) list.focus({ preventScroll: true });
    };
  }, []);

  /** The rights are no longer those of the chosen preset. */
  const changeRights = (permissions: Permissions) => {
    list.setBulkPermissions(permissions);
    list.setBulkSelectedPresetId('');
  };
  const choosePreset = (id: string) => {
    list.setBulkSelectedPresetId(id);
    const preset = presetChoice.presets.find((known) => known.id === id);
    // The id is stored even if no preset has it; the rights then stay as they are.
    if (!preset) return;
    // The switches get what applySendingsRule returns, not the preset's permissions as they are
    // stored, so what is shown here is also what will be applied.
    list.setBulkPermissions(applySendingsRule(preset.permissions, isSuperAdmin, false));
    list.setBulkFinancial(preset.financial);
    list.setBulkAccessAllInns(preset.serviceMode);
  };

  return (
    <section ref={panel} className={styles.panel} aria-labelledby={BULK_PANEL_TITLE}>
      <h2 id={BULK_PANEL_TITLE} tabIndex={-1}>
        Групповое изменение прав ({count})
      </h2>
      {chosen}
      {/* A run gives everybody the rights it began with. */}
      <fieldset disabled={bulkLoading}>
        <PresetSelect {...presetChoice} value={list.bulkSelectedPresetId} onChange={choosePreset} />
        <PermissionToggleRows
          permissions={bulkPermissions}
          financial={list.bulkFinancial}
          serviceMode={list.bulkAccessAllInns}
          isSuperAdmin={isSuperAdmin}
          onToggle={(key) => changeRights(flipPermission(bulkPermissions, key))}
          onServiceMode={(on) => {
            // One switch stands for two values: service_mode within the permissions, and
            // bulkAccessAllInns, from which the rows show its state. Both have to change together,
            // or the switch and the rights would disagree.
            changeRights({ ...bulkPermissions, service_mode: on });
            list.setBulkAccessAllInns(on);
          }}
          onFinancial={() => {
            // This right is kept apart from the permissions, so changeRights does not cover it and
            // the preset's id is cleared here as well.
            list.setBulkFinancial((on) => !on);
            list.setBulkSelectedPresetId('');
          }}
        />
      </fieldset>
      {!isSuperAdmin && <p className={styles.note}>«Дашборды» получат только те, у кого есть «Аналитика».</p>}
      <div className={styles.buttons}>
        <BusyButton busy={bulkLoading} busyText="Применяем…" onClick={() => void actions.handleBulkApplyPermissions()}>
          Применить к выбранным
        </BusyButton>
        {list.bulkProgress && <span>{list.bulkProgress}</span>}
        <Button variant="default" onClick={list.clearSelection}>
          Снять выделение
        </Button>
        <Button
          className={styles.deactivate}
          variant="subtle"
          color="red"
          disabled={bulkLoading}
          onClick={() => list.setBulkDeactivateConfirmOpen(true)}
        >
          Деактивировать выбранных
        </Button>
      </div>
      <FormError>{list.bulkError}</FormError>
      {list.bulkDeactivateConfirmOpen && (
        <ConfirmDialog
          title="Деактивировать выбранных?"
          text={
            <>
              {`Пользователи (${count}) не смогут входить в приложение. Права и заказчики сохранятся; повторная активация возможна через редактирование.`}
              {chosen}
            </>
          }
          confirm="Деактивировать"
          confirmLabel="Деактивировать выбранных пользователей"
          cancelLabel="Отмена"
          busy={bulkLoading}
          error={null}
          onConfirm={() => void actions.handleBulkDeactivate()}
          onClose={() => list.setBulkDeactivateConfirmOpen(false)}
        />
      )}
    </section>
  );
}

/** There may be hundreds. */
function ChosenUsers({ names }: { names: string }) {
  // A component of its own because the names stand in two places, the panel and the dialog, and
  // each needs its own box from the hook.
  const box = useScrollBox<HTMLSpanElement>('Выбранные пользователи');
  return (
    <span {...box} className={styles.chosen}>
      {names}
    </span>
  );
}
