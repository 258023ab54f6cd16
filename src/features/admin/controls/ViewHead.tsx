import styles from './controls.module.css';

interface ViewHeadProps {
  title: string;
  /** What the view is for. */
  note: string;
}

/** Stands above the cards of a view that has several. */
export function ViewHead({ title, note }: ViewHeadProps) {
  return (
    <header className={styles.viewHead}>
      <h2>{title}</h2>
      <p>{note}</p>
    </header>
  );
}
