import styles from './TapSwitch.module.css';

interface TapSwitchProps {
  checked: boolean;
  onToggle: () => void;
  /** Accessible name; the switch shows no text of its own. */
  label: string;
  /** `comfortable` is larger, for forms filled in on the road. */
  variant?: 'default' | 'comfortable';
  disabled?: boolean;
}

export function TapSwitch({ checked, onToggle, label, variant = 'default', disabled = false }: TapSwitchProps) {
  return (
    <button
      type="button"
      role="switch"
      className={styles.switch}
      data-variant={variant}
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      onClick={onToggle}
    />
  );
}
