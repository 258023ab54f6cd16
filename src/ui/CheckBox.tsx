import styles from './CheckBox.module.css';

interface CheckBoxProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** For screen readers, where the text is a whole line of facts. */
  name?: string;
  /** Its text. */
  children: string;
}

export function CheckBox({ checked, onChange, name, children }: CheckBoxProps) {
  return (
    <label className={styles.check}>
      <input
        type="checkbox"
        aria-label={name}
        checked={checked}
        onChange={(event) => onChange(event.currentTarget.checked)}
      />
      {children}
    </label>
  );
}
