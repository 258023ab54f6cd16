import styles from './SwitchRow.module.css';
import { TapSwitch } from './TapSwitch';

interface SwitchRowProps {
  label: string;
  /** A second line in small type. */
  note?: string;
  checked: boolean;
  disabled?: boolean;
  onToggle: () => void;
}

/** A switch at the end of its text; the whole row takes the press. */
export function SwitchRow({ label, note, ...control }: SwitchRowProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch is a button, which a label can hold
    <label className={styles.row}>
      <span>
        {label}
        {note && <small>{note}</small>}
      </span>
      <TapSwitch label={label} {...control} />
    </label>
  );
}
