import styles from './CustomerLine.module.css';

interface CustomerLineProps {
  inn: string;
  /** May be unknown. */
  name: string;
}

/** For whom something is ordered; in service mode the header doesn't say. */
export function CustomerLine({ inn, name }: CustomerLineProps) {
  return (
    <p className={styles.customer}>
      Заказчик: <b>{name || `ИНН ${inn}`}</b>
    </p>
  );
}
