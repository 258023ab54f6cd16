import styles from './StatusLine.module.css';

/** How the last thing that was started here ended. */
export function StatusLine({ children }: { children: string | null }) {
  return (
    <p role="status" className={styles.line}>
      {children}
    </p>
  );
}
