import { IconChevronRight } from '@tabler/icons-react';
import type { ComponentPropsWithRef, ReactNode } from 'react';
import { IconButton } from '../IconButton';
import styles from './FilterMenu.module.css';

/** The items of a dropdown; the arrow keys are handled by the `FilterDropdownPortal` around it. */
export function FilterMenu({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div role="menu" aria-label={label} className={styles.menu}>
      {children}
    </div>
  );
}

interface FilterMenuItemProps extends ComponentPropsWithRef<'button'> {
  /** Left out for an item that is an action, not a choice. */
  chosen?: boolean;
  /** Several items may be chosen at once. */
  multi?: boolean;
}

export function FilterMenuItem({ chosen, multi = false, ...button }: FilterMenuItemProps) {
  const choiceRole = multi ? 'menuitemcheckbox' : 'menuitemradio';
  const semantics = chosen === undefined ? { role: 'menuitem' } : { role: choiceRole, 'aria-checked': chosen };
  return <button type="button" {...semantics} tabIndex={-1} className={styles.item} {...button} />;
}

interface FilterMenuPairProps {
  children: ReactNode;
  /** Name of what the arrow opens. */
  more: string;
  onMore: () => void;
}

/** An item with an arrow beside it that opens further choices; by key the item itself does so. */
export function FilterMenuPair({ children, more, onMore }: FilterMenuPairProps) {
  return (
    <div role="none" className={styles.pair}>
      {children}
      <IconButton
        title={more}
        role="menuitem"
        tabIndex={-1}
        className={styles.more}
        aria-haspopup="menu"
        data-beside
        onClick={onMore}
      >
        <IconChevronRight size={16} stroke={2} aria-hidden="true" />
      </IconButton>
    </div>
  );
}
