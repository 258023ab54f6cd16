/*
 * Gathers what the customers section needs into one hook: the searchable directory, the refresh of
 * the cache behind it, the registration of single customers and the export. On mounting it has the
 * parent load the users again, and the test for registered customers is rebuilt from that list.
 * Registering a customer ends with the same reload of users, so the directory entry itself needs
 * no change. Failures of a registration go to the parent through onError.
 */
import { useCallback, useEffect, useMemo } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { failureText } from '@/lib/http/errorTexts';
import { consoleCommand } from '../../cacheRefresh/debugExchange';
import { useCacheRefresh } from '../../cacheRefresh/useCacheRefresh';
import { useCompanyDirectory } from '../../companyDirectory/useCompanyDirectory';
import { type CustomerDirectoryEntry, searchCustomerDirectory } from '../../customerDirectory';
import type { ReportError } from '../../sectionTypes';
import { type AdminUser, registerUser } from '../../users/usersApi';
import { REFRESH_PATH } from './customersApi';
import { exportCustomersCsv } from './exportCustomersCsv';
import { registeredCustomers } from './registeredCustomers';

export interface CustomersSectionProps {
  adminToken: string;
  isSuperAdmin: boolean;
  users: readonly AdminUser[];
  /** Whoever is not among them is none. */
  usersKnown: boolean;
  onUsersRefresh: () => Promise<void>;
  onError: ReportError;
}

/** By the e-mail of a customer that has no user yet. */
const keyOf = ({ email }: CustomerDirectoryEntry) => loginKey(email);

export function useCustomersSection(props: CustomersSectionProps) {
  const { adminToken, users, onUsersRefresh, onError } = props;
  const directory = useCompanyDirectory<CustomerDirectoryEntry>(adminToken, searchCustomerDirectory, 'customer_name');
  const refresh = useCacheRefresh(adminToken, { path: REFRESH_PATH, countField: 'customers_count', keepAnswer: true });
  // The sets behind the test are built once for each list of users, not once for each row that
  // asks.
  const isCustomerRegistered = useMemo(() => registeredCustomers(users), [users]);

  // The users tab may not have been opened yet.
  useEffect(() => {
    // This runs again whenever either callback changes its identity, so the parent has to keep
    // both stable; otherwise the users would be requested after every such render.
    onError(null);
    void onUsersRefresh();
  }, [onUsersRefresh, onError]);

  // Held here and not in the rows, which come and go with every search.
  const { busyKeys, run } = useBusyKeys<string>();
  /** The customer's user gets the password by e-mail. */
  const registerCustomer = useCallback(
    (customer: CustomerDirectoryEntry) =>
      run(keyOf(customer), async () => {
        const { inn, customer_name, email } = customer;
        onError(null);
        try {
          // The address is sent trimmed but otherwise as the directory has it, while the busy key
          // goes through loginKey, as the registered logins do.
          await registerUser(adminToken, { email: email.trim(), inn, company_name: customer_name, send_email: true });
          // Awaited inside the same task, so a rejected reload of the users is also reported by
          // the catch below.
          await onUsersRefresh();
        } catch (failure) {
          onError(failureText(failure, 'Ошибка'));
        }
      }),
    [run, adminToken, onUsersRefresh, onError],
  );
  // Gets a new identity whenever the busy keys change, which lets memoized rows notice that a
  // registration has begun or ended.
  const isRegistering = useCallback((customer: CustomerDirectoryEntry) => busyKeys.has(keyOf(customer)), [busyKeys]);

  /** A dry run only tries whether the accounting system answers. */
  const runCacheRefresh = async (dryRun: boolean) => {
    // The real refresh sends an empty object and not dryRun: false. The same body goes into the
    // fallback command, so both ask for the same thing.
    const body = dryRun ? { dryRun } : {};
    const done = await refresh.run({
      body,
      fallbackRequest: consoleCommand(REFRESH_PATH, body),
      ...(dryRun
        ? {
            failureText: 'Не удалось выполнить Getcustomers',
            doneText: (count) => `Getcustomers (dry-run): ${count} записей, кэш не изменён`,
          }
        : { failureText: 'Не удалось обновить справочник заказчиков' }),
    });
    // A dry run leaves the cache as it was, and a failed refresh gives nothing new to show, so the
    // directory is loaded again only after a real success.
    if (done && !dryRun) directory.reload();
  };

  return {
    directory,
    refreshList: () => {
      refresh.clearMessage();
      directory.reload();
    },
    refresh,
    runCacheRefresh,
    isCustomerRegistered,
    isRegistering,
    registerCustomer,
    handleExport: () => exportCustomersCsv(directory.sorted),
  };
}
