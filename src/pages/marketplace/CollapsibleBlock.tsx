import type { ReactNode } from 'react';
import styles from './marketplace.module.css';

/** A part of the section that people fold away once they are done with it. */
export function CollapsibleBlock({ title, children }: { title: string; children: ReactNode }) {
  return (
    <details className={`q-card ${styles.block}`} open>
      <summary>{title}</summary>
      <div>{children}</div>
    </details>
  );
}
