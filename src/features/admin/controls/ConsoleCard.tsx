import type { ReactNode } from 'react';
import { Card } from '@/ui/Card';
import styles from './controls.module.css';

interface ConsoleCardProps {
  title: string;
  /** Where the data come from, or what the section is for. */
  note?: ReactNode;
  /** What can be searched and pressed; in a row of its own. */
  actions?: ReactNode;
  children: ReactNode;
}

/** A section of the console, or a subject of one. */
export function ConsoleCard({ title, note, actions, children }: ConsoleCardProps) {
  return (
    <Card title={title}>
      {note && <p className={styles.note}>{note}</p>}
      {actions && <div className={styles.actions}>{actions}</div>}
      {children}
    </Card>
  );
}
