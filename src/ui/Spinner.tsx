import styles from './Spinner.module.css';

interface SpinnerProps {
  /** `part`: 40 % of the window; `full`: the whole window; `small`: as high as itself. */
  height?: 'part' | 'full' | 'small';
  label?: string;
}

export function Spinner({ height = 'part', label = '' }: SpinnerProps) {
  return (
    <div className={styles.place} data-height={height} role="status">
      <span className={styles.wheel} aria-hidden="true" />
      {label ? <span>{label}</span> : <span className={styles.unseen}>Загрузка…</span>}
    </div>
  );
}

/** For a cell of a table, where the rows around it wait for the same answer: screen readers are told once, above the list. */
export function CellSpinner() {
  return <span className={`${styles.wheel} ${styles.inCell}`} aria-hidden="true" />;
}
