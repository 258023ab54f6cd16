import { type SetStateAction, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { isExpired } from '../adminRequest';
import { searchCustomerDirectory } from '../customerDirectory';
import type { EndSession, ReportError } from '../sectionTypes';
import { type AdminUser, fetchAdminUsers } from './usersApi';

export interface AdminUsersOptions {
  adminToken: string;
  /** The users are on the screen. Each time they come there they are loaded anew. */
  enabled?: boolean;
  onLogout: EndSession;
  onError: ReportError;
}

/** Names of the accounting system's customers by their tax numbers. */
export async function loadCustomerNames(token: string): Promise<Map<string, string>> {
  const entries = await searchCustomerDirectory(token, { limit: 2000 });
  return new Map(entries.filter((entry) => entry.inn && entry.customer_name).map((c) => [c.inn, c.customer_name]));
}

/** The portal's users. Of loads that overlap the latest counts: an older answer would bring back what has been changed. */
export function useAdminUsersData({ adminToken, enabled = true, onLogout, onError }: AdminUsersOptions) {
  const [users, setUsers] = useState<readonly AdminUser[]>([]);
  const [usersKnown, setUsersKnown] = useState(false);
  const [loading, setLoading] = useState(false);
  const [loadError, setLoadError] = useState<string | null>(null);
  const [lastLoginAvailable, setLastLoginAvailable] = useState(true);
  const [customerDirectoryMap, setCustomerDirectoryMap] = useState<ReadonlyMap<string, string>>(new Map());
  const isLoading = useRef(false);
  const hasFailed = useRef(false);
  const begin = useLatest();
  const beginNames = useLatest();
  // What holds when an answer comes: the session may have been renewed meanwhile.
  const shell = useRef({ adminToken, onLogout, onError });
  useLayoutEffect(() => {
    shell.current = { adminToken, onLogout, onError };
  });

  const fetchUsers = useCallback(async () => {
    const isCurrent = begin();
    const report = (text: string | null) => {
      hasFailed.current = text !== null;
      setLoadError(text);
      shell.current.onError(text);
    };
    isLoading.current = true;
    setLoading(true);
    // Any other text in the shell's line is about something else and stays.
    if (hasFailed.current) report(null);
    try {
      const answer = await fetchAdminUsers(adminToken);
      if (!isCurrent()) return;
      setUsers(answer.users);
      setUsersKnown(true);
      setLastLoginAvailable(answer.last_login_available);
    } catch (failure) {
      if (!isCurrent()) return;
      if (!isExpired(failure)) report(failureText(failure, 'Ошибка загрузки'));
      else if (shell.current.adminToken === adminToken) shell.current.onLogout('expired');
    }
    isLoading.current = false;
    setLoading(false);
  }, [adminToken, begin]);

  const changeUsers = useCallback(
    (change: SetStateAction<readonly AdminUser[]>) => {
      setUsers(change);
      // The list that is on its way may know nothing of the change.
      if (isLoading.current) void fetchUsers();
    },
    [fetchUsers],
  );

  const fetchCustomerNames = useCallback(async () => {
    const isCurrent = beginNames();
    try {
      const names = await loadCustomerNames(adminToken);
      if (isCurrent()) setCustomerDirectoryMap(names);
    } catch {
      // The groups keep the names that the users brought along.
    }
  }, [adminToken, beginNames]);

  useEffect(() => {
    if (!enabled) return;
    shell.current.onError(null);
    void fetchUsers();
    void fetchCustomerNames();
  }, [enabled, fetchUsers, fetchCustomerNames]);

  return {
    users,
    /** They have been loaded: whoever is not among them is none. */
    usersKnown,
    setUsers: changeUsers,
    loading,
    /** Why the users could not be loaded; the shell's line shows it too. */
    loadError,
    fetchUsers,
    lastLoginAvailable,
    customerDirectoryMap,
    setCustomerDirectoryMap,
  };
}
