import type { ReactNode } from 'react';
import styles from './integrations.module.css';

/** What is known of one subject, a line for each fact. */
export function FactTile({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className={`q-card ${styles.tile}`} aria-label={title}>
      <h3>{title}</h3>
      {children}
    </section>
  );
}

interface FactProps {
  tone?: 'success' | 'warning' | 'danger' | false;
  children: ReactNode;
}

export function Fact({ tone, children }: FactProps) {
  return <p data-tone={tone || undefined}>{children}</p>;
}
