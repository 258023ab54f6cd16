/*
 * Draws the panel in which one user's rights are changed: a header, the rights with preset and
 * customers, and a review below. The draft and its handlers all come in through the editor object,
 * so the panel passes values down and calls back up. What it looks after itself is the keyboard
 * focus when it closes.
 */
import { useLayoutEffect, useRef } from 'react';
import { PermissionToggleRows } from '../../permissions/PermissionToggleRows';
import { NO_CUSTOMER_NEEDED } from '../../permissions/permissionModel';
import type { AdminUser } from '../../users/usersApi';
import { type PresetChoice, PresetSelect } from './PresetSelect';
import { SelectedCustomersField } from './SelectedCustomersField';
import { UserEditorHeader } from './UserEditorHeader';
import { UserEditorReview } from './UserEditorReview';
import styles from './UserPermissionsEditor.module.css';
import { useHeldPress } from './useHeldPress';
import type { UserEditor } from './useUserPermissionsEditor';

interface UserPermissionsEditorProps {
  user: AdminUser;
  /**
   * One object for the whole list, so panels of the same user in several places show the same
   * draft.
   */
  editor: UserEditor;
  isSuperAdmin: boolean;
  presetChoice: PresetChoice;
  /** Names of customers by tax number. */
  customerNames: ReadonlyMap<string, string>;
}

/** Unfolds under the user it changes; maybe in several places, when the user works for several customers. */
export function UserPermissionsEditor(props: UserPermissionsEditorProps) {
  const { user, editor, isSuperAdmin, presetChoice, customerNames } = props;
  const { editorPermissions, editorAccessAllInns } = editor;
  const panel = useRef<HTMLElement>(null);

  // Whoever closes it by keyboard goes on from the user's row.
  useLayoutEffect(() => {
    // Both are read while the panel stands, as the ref may be empty by the time of the cleanup.
    // The element before the panel is the user's row, so the two have to stay neighbours in
    // UsersList.
    const place = panel.current;
    const row = place?.previousElementSibling;
    return () => {
      // A layout effect is cleaned up before the panel leaves the page, so the focus can still be
      // found inside it. Focus that is already elsewhere, as after a press on another row, is left
      // alone.
      if (place?.contains(document.activeElement)) row?.querySelector<HTMLElement>('[aria-expanded]')?.focus();
    };
  }, []);
  useHeldPress();

  // Either form of service mode hides the customers' field. Rights that merely need no customer
  // leave it there, with a note.
  return (
    <section ref={panel} className={styles.editor} aria-label={`Редактор пользователя ${user.login || user.id}`}>
      <UserEditorHeader user={user} editor={editor} isSuperAdmin={isSuperAdmin} />
      {/* What is changed while something is being sent would be lost with its success. */}
      <fieldset disabled={editor.editorBusy !== null} className={styles.rights}>
        <PresetSelect {...presetChoice} value={editor.editorSelectedPresetId} onChange={editor.choosePreset} />
        <PermissionToggleRows
          permissions={editorPermissions}
          financial={editor.editorFinancial}
          serviceMode={editorAccessAllInns}
          isSuperAdmin={isSuperAdmin}
          homeKeptOpen={editor.isHomeKeptOpen}
          onToggle={editor.handlePermissionsToggle}
          onServiceMode={editor.setServiceMode}
          onFinancial={editor.toggleFinancial}
        />
        {!editorPermissions.service_mode && !editorAccessAllInns && (
          <SelectedCustomersField
            customers={editor.editorCustomers}
            names={customerNames}
            note={editor.needsCustomer ? undefined : NO_CUSTOMER_NEEDED}
            onPick={() => editor.setEditorCustomerPickOpen(true)}
            onRemove={editor.removeEditorCustomer}
            onClear={editor.clearEditorCustomers}
          />
        )}
      </fieldset>
      <UserEditorReview editor={editor} />
    </section>
  );
}
