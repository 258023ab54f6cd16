import type { ReactNode } from 'react';
import styles from './legal.module.css';

interface LegalSwitchRowProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  children: ReactNode;
}

/** Text with a switch at its end; a link inside the text does not move the switch. */
export function LegalSwitchRow({ checked, onChange, children }: LegalSwitchRowProps) {
  return (
    <label className={styles.row}>
      <span>{children}</span>
      <input type="checkbox" checked={checked} onChange={(event) => onChange(event.currentTarget.checked)} />
      <span className={styles.switch} aria-hidden="true" />
    </label>
  );
}
