import type { ReactNode } from 'react';
import styles from './EmptyNote.module.css';

interface EmptyNoteProps {
  title: string;
  hint: string;
  /** The buttons that help. */
  children?: ReactNode;
}

/** Stands where a list or a section would be: what is the case, and what helps. */
export function EmptyNote({ title, hint, children }: EmptyNoteProps) {
  return (
    <div className={styles.note}>
      <h2>{title}</h2>
      <p>{hint}</p>
      {children}
    </div>
  );
}
