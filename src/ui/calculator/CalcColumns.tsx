import type { ReactNode, Ref } from 'react';
import styles from './CalcColumns.module.css';

interface CalcColumnsProps {
  /** For `useQuarnCalcSummaryLayoutSync`, which keeps the price in sight. */
  mainRef: Ref<HTMLDivElement>;
  /** Stands beside the cards, on phones below them. */
  summary: ReactNode;
  summaryRef?: Ref<HTMLDivElement>;
  /** The cards of the form. */
  children: ReactNode;
}

/** A form in cards with its price beside it. */
export function CalcColumns({ mainRef, summary, summaryRef, children }: CalcColumnsProps) {
  return (
    <div className={styles.columns}>
      <div ref={mainRef} className={styles.main}>
        {children}
      </div>
      <div ref={summaryRef} className={styles.side}>
        {summary}
      </div>
    </div>
  );
}
