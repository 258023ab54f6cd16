/*
 * Draws users grouped by customer as one flat virtual list: each group gives a head row, and an
 * open group also a row for each member. The users and the search text are grouped, the labels
 * sorted, and both flattened into items; useVirtualRows hands back the rows to draw and the space
 * to leave around them. Which groups are open is kept in the section state passed in as list, so a
 * press on a head changes that set and the items are built again.
 */
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { type ReactNode, useMemo } from 'react';
import { toggled } from '@/lib/lists/toggled';
import { AppBadge } from '@/ui/AppBadge';
import { useVirtualRows } from '@/ui/lists/useVirtualRows';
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
  /** `rank`: the place in the group, from 0. */
  drawUser: (user: AdminUser, rank: number) => ReactNode;
}

/** The head of a group, or a user of an open one. */
interface GroupRow {
  label: string;
  members: readonly AdminUser[];
  /**
   * Absent on a head; its absence is what makes the list draw a GroupHead instead of calling
   * drawUser.
   */
  user?: AdminUser;
  rank: number;
}

/**
 * One user can stand in several groups, so the id alone would give two rows the same key. A head
 * has no user and its key ends after the space, which keeps it apart from the rows of its members.
 */
const keyOf = ({ label, user }: GroupRow) => `${label} ${user?.id ?? ''}`;

/** The users under the customers they work for; each customer opens by itself. There may be thousands of both. */
export function CustomerGroups({ list, users, drawUser }: CustomerGroupsProps) {
  const { usersSearchQuery, customerDirectoryMap, expandedCustomerLabels, setExpandedCustomerLabels } = list;
  // Depends on the users and the query alone: opening a group leaves both as they are, so only the
  // items below are rebuilt.
  const groups = useMemo(() => groupUsersByCustomer(users, usersSearchQuery), [users, usersSearchQuery]);
  const labels = useMemo(() => sortCustomerLabels(groups.keys()), [groups]);
  // With A of two users open and B of three closed, the items are A, its two users, then B: four
  // rows.
  const items = useMemo(
    () =>
      labels.flatMap((label): GroupRow[] => {
        const members = groups.get(label) ?? [];
        const shown = expandedCustomerLabels.has(label) ? members : [];
        // The rank starts from 0 in each group, whereas the index of a row counts through the
        // whole list, heads included.
        return [{ label, members, rank: 0 }, ...shown.map((user, rank) => ({ label, members, user, rank }))];
      }),
    [labels, groups, expandedCustomerLabels],
  );
  const { rows, spaceAfter, listRef, rowRef } = useVirtualRows<GroupRow, HTMLLIElement>({
    items,
    keyOf,
    usualHeight: 48,
  });
  // Only some of the rows need be in the DOM, so aria-setsize and aria-posinset state the place
  // among all items.
  return (
    <ul ref={listRef} className={styles.groups} style={{ paddingBottom: spaceAfter }}>
      {rows.map(({ item: { label, members, user, rank }, index, key, spaceBefore }) => (
        <li
          key={key}
          ref={rowRef}
          data-index={index}
          aria-setsize={items.length}
          aria-posinset={index + 1}
          style={{ marginTop: spaceBefore }}
        >
          {user ? (
            drawUser(user, rank)
          ) : (
            <GroupHead
              label={label}
              name={customerLabelWithName(label, customerDirectoryMap)}
              members={members}
              isOpen={expandedCustomerLabels.has(label)}
              onToggle={() => setExpandedCustomerLabels((old) => toggled(old, label))}
            />
          )}
        </li>
      ))}
    </ul>
  );
}

interface GroupHeadProps {
  label: string;
  name: string;
  members: readonly AdminUser[];
  isOpen: boolean;
  onToggle: () => void;
}

/**
 * Needs the label beside the name: the name is the text to show, while the comparison with
 * ALL_CUSTOMERS_LABEL works on the plain label.
 */
function GroupHead({ label, name, members, isOpen, onToggle }: GroupHeadProps) {
  return (
    <h3>
      <button
        type="button"
        aria-expanded={isOpen}
        {...recencyEdge(label === ALL_CUSTOMERS_LABEL ? 0.14 : 0.28, styles.group)}
        onClick={onToggle}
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
}

function GroupFacts({ members }: { members: readonly AdminUser[] }) {
  const active = members.filter((user) => user.active).length;
  // The leading 0 keeps an empty group from giving -Infinity, and a user without a sign-in counts
  // as 0. Times of null, 500 and 300 give 500.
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
