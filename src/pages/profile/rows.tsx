/*
 * Draws the building blocks of the profile lists: titled cards, rows that open a view and rows
 * with a switch. ViewRows turns a table of views into link rows for one group and one account, and
 * both kinds of row share the same text block.
 */
import { type Icon, IconChevronRight } from '@tabler/icons-react';
import { type ReactNode, useId } from 'react';
import type { Account } from '@/lib/accounts/types';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import styles from './profile.module.css';
import { PROFILE_VIEW_KEYS, type ProfileView, type ProfileViewKey, type RowGroupName } from './viewTypes';

/** A titled card of rows. */
export function RowGroup({ title, children }: { title: string; children: ReactNode }) {
  // Gives every card on the page an id of its own, so the section is named by its own heading.
  const titleId = useId();
  return (
    <section className={styles.group} aria-labelledby={titleId}>
      <h2 id={titleId}>{title}</h2>
      <div className={`q-card ${styles.rows}`}>{children}</div>
    </section>
  );
}

interface LinkRowProps {
  icon: Icon;
  title: string;
  /** How things stand behind this row. */
  state?: string;
  /** The view that opens: on the way back the focus returns here. */
  opens?: ProfileViewKey;
  onPress: () => void;
}

export function LinkRow({ icon: RowIcon, title, state, opens, onPress }: LinkRowProps) {
  return (
    <button type="button" className={styles.row} data-opens={opens} onClick={onPress}>
      <RowIcon size={20} stroke={1.75} aria-hidden="true" />
      <RowText title={title} state={state} />
      <IconChevronRight size={16} stroke={2} aria-hidden="true" className={styles.chevron} />
    </button>
  );
}

interface ViewRowsProps {
  views: Partial<Record<ProfileViewKey, ProfileView>>;
  group: RowGroupName;
  account: Account;
  onOpenView: (view: ProfileViewKey) => void;
}

/** The rows of one group, each of which opens its view; only of those that the account may see. */
export function ViewRows({ views, group, account, onOpenView }: ViewRowsProps) {
  // The order on the screen comes from this list of keys, not from the order of the table.
  return PROFILE_VIEW_KEYS.map((key) => {
    const view = views[key];
    // A key missing from the table, or a view without a row, has no group and drops out here. The
    // comparison with false matters: a view without isOpenTo gives undefined and stays visible.
    if (view?.row?.group !== group || view.isOpenTo?.(account) === false) return null;
    const { icon, state } = view.row;
    return (
      <LinkRow
        key={key}
        icon={icon}
        title={view.title}
        state={typeof state === 'string' ? state : state(account)}
        opens={key}
        onPress={() => onOpenView(key)}
      />
    );
  });
}

interface ToggleRowProps {
  title: string;
  state?: string;
  checked: boolean;
  disabled?: boolean;
  onToggle: () => void;
}

/**
 * The title also labels the switch, and the remaining props go to it unchanged.
 */
export function ToggleRow({ title, state, ...control }: ToggleRowProps) {
  return (
    <div className={styles.row} data-one-press>
      <RowText title={title} state={state} />
      <TapSwitch label={title} {...control} />
    </div>
  );
}

export function RowText({ title, state }: { title: string; state?: string }) {
  return (
    <span className={styles.text}>
      <span className={styles.title}>{title}</span>
      {state && <span className={styles.state}>{state}</span>}
    </span>
  );
}
