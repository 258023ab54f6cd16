/*
 * Shows the footnote in a paragraph, or nothing when it is missing or empty.
 */
import styles from './TariffBasisFootnote.module.css';

export function TariffBasisFootnote({ footnote }: { footnote?: string }) {
  return footnote ? <p className={styles.footnote}>{footnote}</p> : null;
}
