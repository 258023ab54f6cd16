import type { ReactNode } from 'react';
import styles from './controls.module.css';

/** The cards of a section, one below the other. */
export function CardStack({ children }: { children: ReactNode }) {
  return <div className={styles.stack}>{children}</div>;
}
