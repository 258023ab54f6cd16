/*
 * Puts the administrators' view of users together and leaves nearly all work to others. The
 * section state arrives as props; four hooks take the whole of it and give back registration, the
 * rights editor, bulk actions and activation. The toolbar writes filters into that shared state,
 * the next render derives one filtered and sorted result from it, and both the list and the CSV
 * export read that result. Dialogs stand beside the list and open by what the hooks or the shared
 * state hold.
 */
import { useMemo } from 'react';
import { CardStack } from '../../controls/CardStack';
import { ConfirmDialog } from '../../controls/ConfirmDialog';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import type { ReportError } from '../../sectionTypes';
import { filterAndSortUsers } from '../../users/usersFilters';
import type { UsersSectionState } from '../../users/useUsersSectionState';
import { CustomerPickerModal } from './CustomerPickerModal';
import { exportUsersCsv } from './exportUsersCsv';
import { TopActiveUsersCard } from './TopActiveUsersCard';
import { UserRegistrationForm } from './UserRegistrationForm';
import { UsersList } from './UsersList';
import { UsersToolbar } from './UsersToolbar';
import { useBulkUserActions } from './useBulkUserActions';
import styles from './users.module.css';
import { useUserActivity } from './useUserActivity';
import { useUserPermissionsEditor } from './useUserPermissionsEditor';
import { useUserRegistration } from './useUserRegistration';

interface UsersSectionProps extends UsersSectionState {
  adminToken: string;
  isSuperAdmin: boolean;
  onError: ReportError;
  permissionPresets: readonly PermissionPreset[];
  presetsError: string | null;
  fetchPresets: () => void;
}

/** The portal's users: who they are, what they may do, and whether they may sign in. */
export function UsersSection(props: UsersSectionProps) {
  // The token and the error reporter are named here only to keep them out of the rest object,
  // which goes on to the card, the toolbar and the list. The hooks still get the full props.
  const { adminToken, isSuperAdmin, onError, permissionPresets, presetsError, fetchPresets, ...list } = props;
  const registration = useUserRegistration(props);
  const editor = useUserPermissionsEditor(props);
  const bulk = useBulkUserActions(props);
  // A user waiting for confirmation opens the dialog below. Closing it clears the id in the shared
  // state, not in this hook.
  const { toggleActive, userToDeactivate, deactivating, deactivate } = useUserActivity(props);
  // The form, the toolbar and the list share this object, so a failed load of the presets can be
  // shown and retried from each of them.
  const presetChoice = { presets: permissionPresets, error: presetsError, onRetry: fetchPresets };

  const { foundUsers, now, usersSortBy, usersSortOrder } = list;
  // A group of some page would pass for all users of its customer.
  const visibleCount = list.usersViewMode === 'customer' ? Number.POSITIVE_INFINITY : list.usersVisibleCount;
  // Taken out one by one because the rest object is new on each render: a memo that depended on it
  // would never be reused.
  const { usersFilterBy, usersFilterActive, usersFilterLastLogin, usersFilterPresetId } = list;
  // The time is an input like the filters, so equal inputs give an equal result. A value passed to
  // the filter but left out of the dependencies would leave the list stale after that value
  // changes.
  const found = useMemo(
    () =>
      filterAndSortUsers({
        found: foundUsers,
        permissionPresets,
        now,
        filterBy: usersFilterBy,
        filterActive: usersFilterActive,
        filterLastLogin: usersFilterLastLogin,
        filterPresetId: usersFilterPresetId,
        sortBy: usersSortBy,
        sortOrder: usersSortOrder,
        visibleCount,
      }),
    [
      foundUsers,
      permissionPresets,
      now,
      usersFilterBy,
      usersFilterActive,
      usersFilterLastLogin,
      usersFilterPresetId,
      usersSortBy,
      usersSortOrder,
      visibleCount,
    ],
  );

  // Without an export handler the toolbar draws no export button, which is how other
  // administrators go without it. Both customer pickers load through the registration hook, but
  // each has its own open flag and its own receiver, so a customer picked for the editor cannot
  // land in the registration form.
  return (
    <CardStack>
      <TopActiveUsersCard {...list} />
      {registration.showAddUserForm && (
        <UserRegistrationForm
          registration={registration}
          isSuperAdmin={isSuperAdmin}
          presetChoice={presetChoice}
          customerNames={list.customerDirectoryMap}
        />
      )}
      <section className={`q-card ${styles.listCard}`} aria-label="Пользователи">
        <UsersToolbar
          list={list}
          presetChoice={presetChoice}
          onAddUser={registration.openAddUserForm}
          onExport={isSuperAdmin ? () => exportUsersCsv(found.sorted) : undefined}
        />
        <UsersList
          list={list}
          found={found}
          isSuperAdmin={isSuperAdmin}
          presetChoice={presetChoice}
          editor={editor}
          bulk={bulk}
          onToggleActive={toggleActive}
        />
      </section>
      {userToDeactivate && (
        <ConfirmDialog
          title="Деактивировать пользователя?"
          text={`${userToDeactivate.login} не сможет войти в приложение.`}
          confirm="Деактивировать"
          confirmLabel="Деактивировать пользователя"
          busy={deactivating}
          error={null}
          onConfirm={() => void deactivate()}
          onClose={() => list.setDeactivateConfirmUserId(null)}
        />
      )}
      {/* Not in the editor, which may be drawn several times. */}
      {editor.selectedUser && editor.asksToArchive && (
        <ConfirmDialog
          title="Архивировать профиль?"
          text={`Пользователь ${editor.selectedUser.login} будет деактивирован и перемещён в архив. Профиль можно восстановить повторной активацией.`}
          confirm="Архивировать"
          busy={editor.editorBusy === 'archive'}
          error={editor.editorError?.text ?? null}
          onConfirm={() => void editor.archiveSelectedUser()}
          onClose={editor.cancelArchive}
        />
      )}
      <CustomerPickerModal
        isOpen={registration.customerPickModalOpen}
        onClose={() => registration.setCustomerPickModalOpen(false)}
        onSelect={registration.addSelectedCustomer}
        fetchCustomers={registration.fetchCustomersForModal}
      />
      <CustomerPickerModal
        isOpen={editor.editorCustomerPickOpen}
        onClose={() => editor.setEditorCustomerPickOpen(false)}
        onSelect={editor.addEditorCustomer}
        fetchCustomers={registration.fetchCustomersForModal}
      />
    </CardStack>
  );
}
