import { holdPageDuring } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import { permissionsToSave, settlePermissions } from '../../permissions/permissionModel';
import type { ReportError } from '../../sectionTypes';
import { type AdminUser, fetchAdminUsers, type UserRights, type UserUpdate, updateUser } from '../../users/usersApi';
import type { UsersSectionState } from '../../users/useUsersSectionState';

const NAMED_REFUSALS = 3;

const FAILURE = 'Ошибка обновления';

interface BulkUserActionsOptions extends UsersSectionState {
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
  const stored = user?.storedPermissions ?? {};
  const chosen = settlePermissions(rights.bulkPermissions);
  // Their switch is not there for others, who would take them from everybody without a word.
  if (!isSuperAdmin) chosen.doc_sendings = stored.doc_sendings === true;
  return {
    permissions: permissionsToSave(isSuperAdmin, chosen, stored),
    financial_access: rights.bulkFinancial,
    access_all_inns: isSuperAdmin ? rights.bulkAccessAllInns : (user?.access_all_inns ?? stored.service_mode === true),
  };
}

/** What is done to all chosen users, one after another. A run goes on while the administrator looks at another tab. */
export function useBulkUserActions(options: BulkUserActionsOptions) {
  const { isSuperAdmin, onError, present, users, selectedUserIds, setSelectedUserIds } = options;
  const { setBulkGiven, setBulkLoading, setBulkError, setBulkDeactivateConfirmOpen } = options;

  const updateChosen = async (updateFor: (user: AdminUser | undefined) => UserUpdate): Promise<Refusal[]> => {
    const byId = (all: readonly AdminUser[]) => new Map(all.map((user) => [user.id, user]));
    const listed = byId(users);
    let stored: typeof listed | undefined;
    const refused: Refusal[] = [];
    setBulkLoading(true);
    setBulkError(null);
    onError(null);
    // A reload in the middle would leave nobody knowing who has been dealt with.
    await holdPageDuring(async () => {
      for (const [place, id] of selectedUserIds.entries()) {
        options.setBulkProgress(`${place} из ${selectedUserIds.length}`);
        try {
          // Others may have given or taken something since the list was loaded.
          stored ??= byId((await fetchAdminUsers(present.current.adminToken, FAILURE)).users);
          await updateUser(present.current.adminToken, id, updateFor(stored.get(id) ?? listed.get(id)), FAILURE);
        } catch (failure) {
          refused.push({ id, login: listed.get(id)?.login || String(id), reason: failureText(failure, FAILURE) });
        }
      }
    });
    options.setBulkProgress('');
    await present.current.fetchUsers();
    setBulkLoading(false);
    return refused;
  };

  const endRun = (refused: readonly Refusal[], text: string) => {
    if (refused.length > 0) {
      setBulkError(text + listRefusals(refused));
      // The panel with the text is there only while somebody is chosen, and the choice may have been taken back meanwhile.
      setSelectedUserIds((ids) => (ids.length > 0 ? ids : refused.map(({ id }) => id)));
    } else {
      // Whoever was chosen during the run is still to be dealt with.
      const done = new Set(selectedUserIds);
      setSelectedUserIds((ids) => ids.filter((id) => !done.has(id)));
    }
    setBulkGiven(true);
  };

  const handleBulkApplyPermissions = async () => {
    if (selectedUserIds.length === 0) return;
    const refused = await updateChosen((user) => buildBulkUpdate(options, user, isSuperAdmin));
    endRun(refused, `Не удалось применить к ${refused.length}: `);
  };

  const handleBulkDeactivate = async () => {
    if (selectedUserIds.length === 0) return;
    setBulkDeactivateConfirmOpen(false);
    const refused = await updateChosen(() => ({ active: false }));
    endRun(refused, `Не удалось деактивировать: ${refused.length}. `);
  };

  return { handleBulkApplyPermissions, handleBulkDeactivate };
}

export type BulkUserActions = ReturnType<typeof useBulkUserActions>;

/** The ids of the first refused users, and a line for each that says who it is and why. */
function listRefusals(refused: readonly Refusal[]): string {
  const first = refused.slice(0, NAMED_REFUSALS);
  const ids = first.map(({ id }) => id).join(', ') + (refused.length > first.length ? '…' : '');
  return [ids, ...first.map(({ login, reason }) => `${login}: ${reason}`)].join('\n');
}
