/*
 * A controlled check box inside its own label, so pressing the text toggles it too; the caller
 * gets the new state.
 */
import styles from './CheckBox.module.css';

interface CheckBoxProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** Its text. */
  children: string;
}

export function CheckBox({ checked, onChange, children }: CheckBoxProps) {
  return (
    <label className={styles.check}>
      <input type="checkbox" checked={checked} onChange={(event) => onChange(event.currentTarget.checked)} />
      {children}
    </label>
  );
}
