import type { ReactNode } from 'react';
import styles from './FoldedPart.module.css';

interface FoldedPartProps {
  title: string;
  /** A small word beside the title. */
  tag?: string;
  /** Unfolded from the start. */
  open?: boolean;
  /** A step of the form, and not a part within one. */
  isStep?: boolean;
  children: ReactNode;
}

/** Folds away what is rarely needed. Its fields stay in the page, so that they keep their text and can be checked. */
export function FoldedPart({ title, tag, open, isStep = false, children }: FoldedPartProps) {
  return (
    <details className={styles.part} open={open} data-step={isStep}>
      <summary>
        {title}
        {tag && <small>{tag}</small>}
      </summary>
      <div className={styles.content}>{children}</div>
    </details>
  );
}
