/*
 * Puts the users section's list together: load state, selection bar, bulk panel, then the users by
 * login or by customer. The rows come from found, already filtered and sorted, while choice, view
 * and loading come from list. One drawUser serves both views and unfolds the editor under the row
 * of the open user.
 */
import { Button } from '@mantine/core';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { AdminUser } from '../../users/usersApi';
import { USERS_PAGE_SIZE, type UsersFilterResult } from '../../users/usersFilters';
import type { UsersSectionState } from '../../users/useUsersSectionState';
import { BulkPermissionsPanel } from './BulkPermissionsPanel';
import { CustomerGroups } from './CustomerGroups';
import type { PresetChoice } from './PresetSelect';
import { UserPermissionsEditor } from './UserPermissionsEditor';
import { UserRowCard } from './UserRowCard';
import { UserSelectionBar } from './UserSelectionBar';
import type { BulkUserActions } from './useBulkUserActions';
import styles from './users.module.css';
import type { UserEditor } from './useUserPermissionsEditor';

interface UsersListProps {
  list: UsersSectionState;
  /** The users that pass search and filters. */
  found: UsersFilterResult;
  isSuperAdmin: boolean;
  presetChoice: PresetChoice;
  editor: UserEditor;
  bulk: BulkUserActions;
  onToggleActive: (user: AdminUser) => unknown;
}

export function UsersList(props: UsersListProps) {
  const { list, found, isSuperAdmin, presetChoice, editor, bulk, onToggleActive } = props;
  const { users, loading, selectedUserIds, selectUsers } = list;
  const { sorted, visibleSorted, hasMore } = found;
  // Counts all loaded users and not the found ones. A search without a hit therefore keeps the bar
  // and the rest in place and gets its own message at the end.
  const hasRows = users.length > 0;
  // A set, since each row asks whether it is chosen.
  const chosen = new Set(selectedUserIds);

  // The editor comes right after its row, which the focus on closing relies on. A user drawn under
  // several customers is open under each of them.
  const drawUser = (user: AdminUser, rank: number) => {
    // Compared by id, so the user stays open when a reload brings a new object for the same
    // person. With nobody open, the left side is undefined and no row matches.
    const expanded = editor.selectedUser?.id === user.id;
    return (
      <>
        <UserRowCard
          user={user}
          rank={rank}
          isChosen={chosen.has(user.id)}
          onChoose={() => list.toggleSelectUser(user.id)}
          expanded={expanded}
          onEdit={() => (expanded ? editor.closePermissionsEditor() : editor.openPermissionsEditor(user))}
          onToggleActive={() => onToggleActive(user)}
        />
        {expanded && (
          <UserPermissionsEditor
            user={user}
            editor={editor}
            isSuperAdmin={isSuperAdmin}
            presetChoice={presetChoice}
            customerNames={list.customerDirectoryMap}
          />
        )}
      </>
    );
  };

  // A reload with rows present only changes the style of the state's wrapper; the rows stay
  // mounted, and with them an open editor and its focus. With 120 users found and 50 shown, 'Все
  // на странице' chooses 50 and 'Все по фильтру' 120. The button at the end then raises the
  // visible count by one page, to 100. Once all are shown, a status takes its place, which has no
  // text for a short list that isn't empty.
  return (
    <>
      <div className={loading && hasRows ? styles.reloading : styles.state}>
        <ListStateView
          loading={loading}
          loadingText="Загрузка..."
          error={list.loadError}
          onRetry={list.fetchUsers}
          hasRows={hasRows}
          emptyText="Нет зарегистрированных пользователей"
        />
      </div>
      {hasRows && (
        <>
          <UserSelectionBar
            selectedCount={selectedUserIds.length}
            onSelectAllOnPage={() => selectUsers(visibleSorted)}
            onSelectAllByFilter={() => selectUsers(sorted)}
            onClearSelection={list.clearSelection}
          />
          {selectedUserIds.length > 0 && (
            <BulkPermissionsPanel list={list} actions={bulk} isSuperAdmin={isSuperAdmin} presetChoice={presetChoice} />
          )}
          {/* The keyboard goes on from here when the panel above is gone. */}
          <div tabIndex={-1}>
            {list.usersViewMode === 'login' ? (
              <ul>
                {visibleSorted.map((user, rank) => (
                  <li key={user.id}>{drawUser(user, rank)}</li>
                ))}
              </ul>
            ) : (
              <CustomerGroups list={list} users={visibleSorted} drawUser={drawUser} />
            )}
          </div>
          <div className={styles.end}>
            {hasMore ? (
              <Button variant="default" onClick={() => list.setUsersVisibleCount((count) => count + USERS_PAGE_SIZE)}>
                Показать ещё (показано {visibleSorted.length} из {sorted.length})
              </Button>
            ) : (
              <p role="status">
                {sorted.length === 0 && 'Нет пользователей по запросу'}
                {sorted.length > USERS_PAGE_SIZE && `Показано ${sorted.length} из ${sorted.length}`}
              </p>
            )}
          </div>
        </>
      )}
    </>
  );
}
