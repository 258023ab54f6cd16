import styles from './pnl.module.css';

/** A long text, cut after its third line; its tooltip holds all of it. */
export function FewLines({ children }: { children: string }) {
  return (
    <span className={styles.fewLines} title={children}>
      {children}
    </span>
  );
}
