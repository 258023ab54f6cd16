import type { ReactNode } from 'react';
import frame from './frame.module.css';
import styles from './PageHead.module.css';

interface PageHeadProps {
  title: string;
  /** Stands at the end of the title's row. */
  aside?: ReactNode;
  /** Filters and totals. */
  children?: ReactNode;
}

/** The part of a section that stays in place while its list moves. */
export function PageHead({ title, aside, children }: PageHeadProps) {
  return (
    <div className={styles.head}>
      <div className={frame.frame}>
        <div className={styles.title}>
          <h1>{title}</h1>
          {aside}
        </div>
        {children}
      </div>
    </div>
  );
}

export function PageBody({ children }: { children: ReactNode }) {
  return <div className={`${frame.frame} ${styles.body}`}>{children}</div>;
}
