import type { ReactNode } from 'react';
import styles from './RowActions.module.css';
import { useRowFocus } from './useRowFocus';

interface RowActionsProps {
  /** The row is being changed. */
  busy: boolean;
  /** Buttons; `data-tone` tells what a press brings. */
  children: ReactNode;
  /** A button that leaves the row as it is, in a line of its own. */
  below?: ReactNode;
}

/** What can be done with a row of a table. */
export function RowActions({ busy, children, below }: RowActionsProps) {
  return (
    <div className={styles.actions} aria-busy={busy} data-one-press>
      <div ref={useRowFocus(busy)}>{children}</div>
      {below}
    </div>
  );
}

/** Around a table with such a column at its end: it stays in sight while the rows move sideways. */
export function ActionsInSight({ children }: { children: ReactNode }) {
  return <div className={styles.inSight}>{children}</div>;
}
