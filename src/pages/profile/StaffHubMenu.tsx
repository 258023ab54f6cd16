/*
 * Draws the menu of staff sections and decides whether an account gets to see that menu at all.
 * Most of its rows come from STAFF_VIEWS and open as profile views; the expenses row stands apart
 * because it leaves the profile for another tab of the app shell.
 */
import { IconReceipt } from '@tabler/icons-react';
import { mayOpenExpenses, rightsOfUser } from '@/lib/accounts/permissionRules';
import type { Account } from '@/lib/accounts/types';
import { useAppShell } from '@/lib/shell/useAppShell';
import styles from './profile.module.css';
import { LinkRow, ViewRows } from './rows';
import { STAFF_VIEWS } from './staffViews';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

/** As soon as one of its buttons is there for this account. */
export function isStaffHubOpenTo(account: Account): boolean {
  // Has to follow the conditions of the rows below, or the menu could open empty. The right to
  // expenses alone is enough, and then the views are not asked.
  return mayOpenExpenses(rightsOfUser(account)) || Object.values(STAFF_VIEWS).some(({ isOpenTo }) => isOpenTo(account));
}

type StaffHubMenuProps = Pick<ProfileViewProps, 'title' | 'account' | 'onBack' | 'onOpenView'>;

/** What QUARN's own people work with, each as far as the own rights go. */
export function StaffHubMenu({ title, account, onBack, onOpenView }: StaffHubMenuProps) {
  const { setActiveTab } = useAppShell();
  return (
    <ViewFrame title={title} onBack={onBack}>
      <div className={styles.narrow}>
        <div className={`q-card ${styles.rows}`}>
          <ViewRows views={STAFF_VIEWS} group="Для сотрудников" account={account} onOpenView={onOpenView} />
          {mayOpenExpenses(rightsOfUser(account)) && (
            <LinkRow
              icon={IconReceipt}
              title="Заявки на расходы"
              state="Черновики и согласование"
              onPress={() => setActiveTab('expense_requests')}
            />
          )}
        </div>
      </div>
    </ViewFrame>
  );
}
