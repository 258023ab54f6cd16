import { type ReactNode, useLayoutEffect, useRef } from 'react';
import styles from './RowActions.module.css';

interface RowActionsProps {
  /** The row is being changed. */
  busy: boolean;
  /** Plain buttons; `data-tone` gives them a colour. */
  children: ReactNode;
}

/**
 * What can be done with a row of a table. An action may take its own button away, or the whole row: the focus then goes
 * to the last button of this row or of the next one, so that whoever works by key stays in the table.
 */
export function RowActions({ busy, children }: RowActionsProps) {
  const box = useRef<HTMLDivElement>(null);
  const hadFocus = useRef(false);

  useLayoutEffect(() => {
    if (busy) hadFocus.current = box.current?.contains(document.activeElement) === true;
    else if (hadFocus.current) focusLast(box.current);
  }, [busy]);
  useLayoutEffect(() => {
    const actions = box.current;
    return () => {
      const row = actions?.closest('tbody');
      if (hadFocus.current) focusLast(row?.nextElementSibling ?? row?.previousElementSibling);
    };
  }, []);

  return (
    <div ref={box} className={styles.actions} aria-busy={busy}>
      {children}
    </div>
  );
}

function focusLast(place: Element | null | undefined): void {
  if (document.activeElement !== document.body) return;
  [...(place?.querySelectorAll('button') ?? [])].at(-1)?.focus();
}
