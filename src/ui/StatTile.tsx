/*
 * Shows a label and then its value on a card; `accent` reaches only the value, as `data-accent`,
 * and without it that attribute is absent.
 */
import type { ReactNode } from 'react';
import styles from './StatTile.module.css';

interface StatTileProps {
  label: string;
  value: ReactNode;
  accent?: 'success' | 'danger' | 'warning' | 'info';
}

/** One figure and what it counts. */
export function StatTile({ label, value, accent }: StatTileProps) {
  return (
    <div className={`q-card ${styles.tile}`}>
      <span>{label}</span>
      <b data-accent={accent}>{value}</b>
    </div>
  );
}
