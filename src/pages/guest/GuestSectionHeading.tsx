/*
 * Renders a section's small upper line, its h2 and an optional lead, which is left out when
 * missing or empty.
 */
import styles from './GuestSectionHeading.module.css';
import { tie } from './typography';

interface GuestSectionHeadingProps {
  eyebrow: string;
  title: string;
  lead?: string;
}

export function GuestSectionHeading({ eyebrow, title, lead }: GuestSectionHeadingProps) {
  return (
    <header className={styles.heading}>
      <p className={styles.eyebrow}>{eyebrow}</p>
      <h2>{tie(title)}</h2>
      {lead && <p className={styles.lead}>{tie(lead)}</p>}
    </header>
  );
}
