/*
 * Stands in for the shipment list when the cargo section has no credentials to ask with, and
 * offers one way out: pick an account that already exists, or go to the profile tab to add the
 * first.
 */
import { Button } from '@mantine/core';
import { IconPackage } from '@tabler/icons-react';
import type { Account } from '@/lib/accounts/types';
import type { ShellTab } from '@/lib/shell/tabs';
import styles from './EmptyCargoState.module.css';

interface EmptyCargoStateProps {
  accounts: Account[];
  activeAccountId: string | null;
  setSelectedAccountIds: (ids: string[]) => void;
  setActiveAccountId: (id: string) => void;
  setActiveTab: (tab: ShellTab) => void;
}

/** The cargo tab while there is no account to show shipments of. */
export function EmptyCargoState(props: EmptyCargoStateProps) {
  const { accounts, activeAccountId, setSelectedAccountIds, setActiveAccountId, setActiveTab } = props;
  // A null id, or one that matches no account, falls back to the first account, so only an empty
  // list leads to the second branch below.
  const account = accounts.find(({ id }) => id === activeAccountId) ?? accounts[0];
  return (
    <div className={styles.state}>
      <IconPackage size={48} stroke={1.25} aria-hidden="true" />
      {account ? (
        <>
          <p>Выберите компанию для просмотра перевозок</p>
          <Button
            onClick={() => {
              // Both are set because the account offered may be that fallback and not the active
              // one.
              setSelectedAccountIds([account.id]);
              setActiveAccountId(account.id);
            }}
          >
            Показать перевозки
          </Button>
        </>
      ) : (
        <>
          <p>Добавьте аккаунт, чтобы видеть перевозки</p>
          <Button onClick={() => setActiveTab('profile')}>Перейти в Профиль</Button>
        </>
      )}
    </div>
  );
}
