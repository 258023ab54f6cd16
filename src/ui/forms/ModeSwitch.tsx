import styles from './ModeSwitch.module.css';

interface ModeSwitchProps<Mode extends string> {
  /** Accessible name, where the heading around does not say it. */
  label?: string;
  modes: readonly (readonly [Mode, string])[];
  value: Mode;
  /** Also called for the mode that is on. */
  onChoose: (mode: Mode) => void;
  disabled?: boolean;
}

/** One of a few ways to fill in the fields below, all in sight. */
export function ModeSwitch<Mode extends string>({ label, modes, value, onChoose, disabled }: ModeSwitchProps<Mode>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: buttons side by side, not a group of fields
    <div className={styles.modes} role="group" aria-label={label}>
      {modes.map(([mode, text]) => (
        <button
          key={mode}
          type="button"
          className={styles.mode}
          aria-pressed={mode === value}
          disabled={disabled}
          onClick={() => onChoose(mode)}
        >
          {text}
        </button>
      ))}
    </div>
  );
}
