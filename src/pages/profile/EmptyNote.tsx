import type { ReactNode } from 'react';
import styles from './profile.module.css';

interface EmptyNoteProps {
  title: string;
  hint: string;
  /** The buttons that help. */
  children?: ReactNode;
}

/** Stands where a list would be. */
export function EmptyNote({ title, hint, children }: EmptyNoteProps) {
  return (
    <div className={styles.empty}>
      <h2>{title}</h2>
      <p>{hint}</p>
      {children}
    </div>
  );
}
