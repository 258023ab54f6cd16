import { useLayoutEffect, useRef, useState } from 'react';
import { failureText } from '@/lib/http/errorTexts';
import { permissionsToSave, settlePermissions } from '../../permissions/permissionModel';
import type { ReportError } from '../../sectionTypes';
import { type AdminUser, type UserRights, type UserUpdate, updateUser } from '../../users/usersApi';
import type { UsersSectionState } from '../../users/useUsersSectionState';

const NAMED_REFUSALS = 3;

const FAILURE = 'Ошибка обновления';

interface BulkUserActionsOptions extends UsersSectionState {
  adminToken: string;
  isSuperAdmin: boolean;
  onError: ReportError;
}

/** A user whom the back end did not change. */
interface Refusal {
  id: AdminUser['id'];
  login: string;
  reason: string;
}

type BulkRights = Pick<UsersSectionState, 'bulkPermissions' | 'bulkFinancial' | 'bulkAccessAllInns'>;

/** The chosen rights for one user. Ordinary administrators leave the reserved ones as they are stored. */
export function buildBulkUpdate(rights: BulkRights, user: AdminUser | undefined, isSuperAdmin: boolean): UserRights {
  const stored = user?.permissions ?? {};
  return {
    permissions: permissionsToSave(isSuperAdmin, settlePermissions(rights.bulkPermissions), stored),
    financial_access: rights.bulkFinancial,
    access_all_inns: isSuperAdmin ? rights.bulkAccessAllInns : (user?.access_all_inns ?? stored.service_mode === true),
  };
}

/** What is done to all chosen users, one after another. A run goes on while the administrator looks at another tab. */
export function useBulkUserActions(options: BulkUserActionsOptions) {
  const { isSuperAdmin, onError, users, selectedUserIds, setSelectedUserIds } = options;
  const { setBulkSelectedPresetId, setBulkLoading, setBulkError, setBulkDeactivateConfirmOpen } = options;
  const [progress, setProgress] = useState<string | null>(null);
  // A long run may outlive the token it began with.
  const session = useRef(options);
  useLayoutEffect(() => {
    session.current = options;
  });

  const updateChosen = async (updateFor: (user: AdminUser | undefined) => UserUpdate): Promise<Refusal[]> => {
    const known = new Map(users.map((user) => [user.id, user]));
    const refused: Refusal[] = [];
    setBulkLoading(true);
    setBulkError(null);
    onError(null);
    for (const [place, id] of selectedUserIds.entries()) {
      setProgress(`${place} из ${selectedUserIds.length}`);
      const user = known.get(id);
      try {
        await updateUser(session.current.adminToken, id, updateFor(user), FAILURE);
      } catch (failure) {
        refused.push({ id, login: user?.login || String(id), reason: failureText(failure, FAILURE) });
      }
    }
    setProgress(null);
    await session.current.fetchUsers();
    setBulkLoading(false);
    return refused;
  };

  const showRefusals = (refused: readonly Refusal[], text: string) => {
    setBulkError(text + listRefusals(refused));
    // The panel with the text is there only while somebody is chosen, and the choice may have been taken back meanwhile.
    setSelectedUserIds((ids) => (ids.length > 0 ? ids : refused.map(({ id }) => id)));
  };

  /** Whoever was chosen during the run is still to be dealt with. */
  const releaseChosen = () => {
    const done = new Set(selectedUserIds);
    setSelectedUserIds((ids) => ids.filter((id) => !done.has(id)));
  };

  const handleBulkApplyPermissions = async () => {
    if (selectedUserIds.length === 0) return;
    const refused = await updateChosen((user) => buildBulkUpdate(options, user, isSuperAdmin));
    if (refused.length > 0) showRefusals(refused, `Не удалось применить к ${refused.length}: `);
    else releaseChosen();
  };

  const handleBulkDeactivate = async () => {
    if (selectedUserIds.length === 0) return;
    setBulkDeactivateConfirmOpen(false);
    const refused = await updateChosen(() => ({ active: false }));
    if (refused.length > 0) showRefusals(refused, `Не удалось деактивировать: ${refused.length}. `);
    else {
      releaseChosen();
      setBulkSelectedPresetId('');
    }
  };

  return {
    handleBulkApplyPermissions,
    handleBulkDeactivate,
    /** How many users the run has dealt with. */
    progress,
  };
}

export type BulkUserActions = ReturnType<typeof useBulkUserActions>;

/** The ids of the first refused users, and a line for each that says who it is and why. */
function listRefusals(refused: readonly Refusal[]): string {
  const first = refused.slice(0, NAMED_REFUSALS);
  const ids = first.map(({ id }) => id).join(', ') + (refused.length > first.length ? '…' : '');
  return [ids, ...first.map(({ login, reason }) => `${login}: ${reason}`)].join('\n');
}
