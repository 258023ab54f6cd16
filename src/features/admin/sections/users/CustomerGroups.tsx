import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { memo, type ReactNode, useCallback, useMemo } from 'react';
import { toggled } from '@/lib/lists/toggled';
import { AppBadge } from '@/ui/AppBadge';
import { lastLoginMs, lastLoginTextMs } from '../../users/lastLogin';
import type { AdminUser } from '../../users/usersApi';
import type { UsersSectionState } from '../../users/useUsersSectionState';
import { recencyEdge } from './recencyEdge';
import styles from './users.module.css';
import {
  ALL_CUSTOMERS_LABEL,
  customerLabelWithName,
  groupUsersByCustomer,
  sortCustomerLabels,
} from './usersByCustomer';

interface CustomerGroupsProps {
  list: UsersSectionState;
  users: readonly AdminUser[];
  drawUsers: (users: readonly AdminUser[]) => ReactNode;
}

/** The users under the customers they work for; each customer opens by itself. */
export function CustomerGroups({ list, users, drawUsers }: CustomerGroupsProps) {
  const { usersSearchQuery, customerDirectoryMap, expandedCustomerLabels, setExpandedCustomerLabels } = list;
  const groups = useMemo(() => groupUsersByCustomer(users, usersSearchQuery), [users, usersSearchQuery]);
  const labels = useMemo(() => sortCustomerLabels(groups.keys()), [groups]);
  const toggle = useCallback(
    (label: string) => setExpandedCustomerLabels((old) => toggled(old, label)),
    [setExpandedCustomerLabels],
  );
  return labels.map((label) => {
    const members = groups.get(label) ?? [];
    const isOpen = expandedCustomerLabels.has(label);
    return (
      <section key={label} className={styles.group}>
        <GroupHead
          label={label}
          name={customerLabelWithName(label, customerDirectoryMap)}
          members={members}
          isOpen={isOpen}
          onToggle={toggle}
        />
        {isOpen && drawUsers(members)}
      </section>
    );
  });
}

interface GroupHeadProps {
  label: string;
  name: string;
  members: readonly AdminUser[];
  isOpen: boolean;
  onToggle: (label: string) => void;
}

/** There may be thousands of them, and each tick at a user draws the list anew. */
const GroupHead = memo(function GroupHead({ label, name, members, isOpen, onToggle }: GroupHeadProps) {
  return (
    <h3>
      <button
        type="button"
        aria-expanded={isOpen}
        {...recencyEdge(label === ALL_CUSTOMERS_LABEL ? 0.14 : 0.28)}
        onClick={() => onToggle(label)}
      >
        <span className={styles.groupName}>{name}</span>
        <GroupFacts members={members} />
        {isOpen ? (
          <IconChevronUp size={16} stroke={2} aria-hidden="true" />
        ) : (
          <IconChevronDown size={16} stroke={2} aria-hidden="true" />
        )}
      </button>
    </h3>
  );
});

function GroupFacts({ members }: { members: readonly AdminUser[] }) {
  const active = members.filter((user) => user.active).length;
  const latest = Math.max(0, ...members.map((user) => lastLoginMs(user) ?? 0));
  return (
    <span className={styles.marks}>
      <AppBadge>Логины: {members.length}</AppBadge>
      <AppBadge tone="success">Активные: {active}</AppBadge>
      {active < members.length && <AppBadge tone="neutral">Неактивные: {members.length - active}</AppBadge>}
      <AppBadge>Последний вход: {lastLoginTextMs(latest)}</AppBadge>
    </span>
  );
}
