import styles from './pnl.module.css';

/** A text that is cut where its cell ends; its tooltip holds all of it. */
export function OneLine({ children }: { children: string }) {
  return (
    <span className={styles.oneLine} title={children}>
      {children}
    </span>
  );
}
