import type { ComponentPropsWithRef, ReactNode } from 'react';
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
