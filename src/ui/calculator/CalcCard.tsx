import type { ReactNode, Ref } from 'react';
import styles from './CalcCard.module.css';

interface CalcCardProps {
  title: string;
  /** Stands at the end of the title's row. */
  aside?: ReactNode;
  cardRef?: Ref<HTMLElement>;
  children: ReactNode;
}

/** One step of a calculation or an order. */
export function CalcCard({ title, aside, cardRef, children }: CalcCardProps) {
  return (
    <section ref={cardRef} className={styles.card} aria-label={title}>
      <div className={styles.head}>
        <h2 className={styles.title}>{title}</h2>
        {aside}
      </div>
      {children}
    </section>
  );
}
