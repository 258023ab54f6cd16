/*
 * Changes a user's active flag on the back end and then in the loaded list. Switching on happens
 * at once, while switching off first stores the user's id as an open question and waits for
 * deactivate.
 */
import { useAction } from '@/lib/async/useAction';
import { failureText } from '@/lib/http/errorTexts';
import type { ReportError } from '../../sectionTypes';
import { type AdminUser, updateUser } from '../../users/usersApi';
import type { UsersSectionState } from '../../users/useUsersSectionState';

interface UserActivityOptions
  extends Pick<UsersSectionState, 'users' | 'setUsers' | 'deactivateConfirmUserId' | 'setDeactivateConfirmUserId'> {
  adminToken: string;
  onError: ReportError;
}

const FAILURE = 'Ошибка обновления';

/** Switches users on and off. Whoever is switched off can no longer sign in, so that asks first. */
export function useUserActivity(options: UserActivityOptions) {
  const { adminToken, onError, users, setUsers, deactivateConfirmUserId, setDeactivateConfirmUserId } = options;
  const { busyKey, run } = useAction();

  const setActive = async ({ id }: AdminUser, active: boolean) => {
    onError(null);
    try {
      await updateUser(adminToken, id, { active }, FAILURE);
      // Reached only after the update succeeded, so a failure leaves the row as it was.
      setUsers((known) => known.map((user) => (user.id === id ? { ...user, active } : user)));
    } catch (failure) {
      onError(failureText(failure, FAILURE));
    }
    // Runs after a failure too, but leaves a question that meanwhile concerns another user.
    setDeactivateConfirmUserId((asked) => (asked === id ? null : asked));
  };

  // Looked up in the present list, so the question vanishes if the user does.
  const userToDeactivate = users.find(({ id }) => id === deactivateConfirmUserId);
  return {
    // Switching on bypasses run, so it does not set deactivating.
    toggleActive: (user: AdminUser) => (user.active ? setDeactivateConfirmUserId(user.id) : setActive(user, true)),
    /** While it is there, the question stands on the screen. */
    userToDeactivate,
    deactivating: busyKey !== null,
    deactivate: () => run('deactivate', () => userToDeactivate && setActive(userToDeactivate, false)),
  };
}
