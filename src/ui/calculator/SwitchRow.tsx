import { TapSwitch } from '../TapSwitch';
import styles from './SwitchRow.module.css';

interface SwitchRowProps {
  label: string;
  /** A second line in small type. */
  note?: string;
  checked: boolean;
  onToggle: () => void;
}

/** A switch at the end of its text; the whole row takes the press. */
export function SwitchRow({ label, note, checked, onToggle }: SwitchRowProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch is a button, which a label can hold
    <label className={styles.row}>
      <span>
        {label}
        {note && <small>{note}</small>}
      </span>
      <TapSwitch label={label} checked={checked} onToggle={onToggle} />
    </label>
  );
}
