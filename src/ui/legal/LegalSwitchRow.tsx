import type { ReactNode } from 'react';
import tapSwitch from '../forms/TapSwitch.module.css';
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
      {/* First, or the label would belong to the link in the text: a press anywhere would open the document. */}
      <input type="checkbox" checked={checked} onChange={(event) => onChange(event.currentTarget.checked)} />
      <span>{children}</span>
      <span className={tapSwitch.switch} aria-hidden="true" />
    </label>
  );
}
