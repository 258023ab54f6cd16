import type { ReactNode, Ref } from 'react';
import styles from './Card.module.css';

interface CardProps {
  title: string;
  /** Stands at the end of the title's row. */
  aside?: ReactNode;
  cardRef?: Ref<HTMLElement>;
  children: ReactNode;
}

/** A titled card: one step of a form, or one subject of a page. */
export function Card({ title, aside, cardRef, children }: CardProps) {
  return (
    <section ref={cardRef} className={`q-card ${styles.card}`} aria-label={title}>
      <div className={styles.head}>
        <h2 className={styles.title}>{title}</h2>
        {aside}
      </div>
      {children}
    </section>
  );
}
