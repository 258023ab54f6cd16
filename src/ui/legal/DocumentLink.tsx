import type { ReactNode } from 'react';
import styles from './legal.module.css';

/** Opens the document's text from inside a switch row, without moving the switch. */
export function DocumentLink({ onOpen, children }: { onOpen: () => void; children: ReactNode }) {
  return (
    <button
      type="button"
      className={styles.link}
      onClick={(event) => {
        event.preventDefault();
        onOpen();
      }}
    >
      {children}
    </button>
  );
}
