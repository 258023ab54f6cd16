import type { ReactNode } from 'react';
import styles from './controls.module.css';

/** Small print: explains what stands beside it. */
export function Hint({ children }: { children: ReactNode }) {
  return <p className={styles.hint}>{children}</p>;
}
