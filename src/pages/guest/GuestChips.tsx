import styles from './GuestChips.module.css';

interface GuestChipsProps {
  items: readonly string[];
  /** Names the group for assistive technology. */
  label: string;
  accent?: boolean;
}

export function GuestChips({ items, label, accent }: GuestChipsProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for form fields
    <div className={styles.chips} role="group" aria-label={label} data-accent={accent}>
      {items.map((item) => (
        <span key={item}>{item}</span>
      ))}
    </div>
  );
}
