import type { CSSProperties } from 'react';
import styles from './users.module.css';

/** The coloured left edge of a row: the fresher the last sign-in, the stronger, up to 0.5. */
export function recencyEdge(strength: number, className = '') {
  return { className: `${styles.edge} ${className}`, style: { '--recency': strength } as CSSProperties };
}
