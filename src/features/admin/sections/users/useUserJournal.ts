import { useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import { useLatestLoad } from '@/lib/async/latest';
import { asText } from '@/lib/wire/record';
import { fetchAuditLog } from '../../auditLog';
import type { AdminUser } from '../../users/usersApi';

const JOURNAL_LIMIT = 30;

/** What has been changed of the user, by whomever. */
export function useUserJournal(adminToken: string, user: AdminUser | null) {
  const [userChangeQuery, setUserChangeQuery] = useState('');
  const journal = useLatestLoad(
    // Without a login the entries of everybody would come.
    user?.login.trim() ? () => fetchAuditLog(adminToken, { q: user.login, limit: JOURNAL_LIMIT }) : null,
    [user],
  );
  const filter = loginKey(userChangeQuery);
  return {
    journal,
    /** The loaded entries that pass the filter. */
    userChangeEntries: (journal.data ?? []).filter(({ details }) => loginKey(asText(details.login)).includes(filter)),
    userChangeQuery,
    setUserChangeQuery,
  };
}
