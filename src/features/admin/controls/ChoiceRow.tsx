import styles from './controls.module.css';

interface ChoiceRowProps<T extends string> {
  /** What is chosen, for screen readers. */
  label: string;
  options: readonly { value: T; label: string }[];
  value: T;
  disabled?: boolean;
  onChange: (value: T) => void;
}

/** A few buttons of which one is chosen. */
export function ChoiceRow<T extends string>({ label, options, value, disabled, onChange }: ChoiceRowProps<T>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has layout rules of its own
    <div role="group" aria-label={label} className={styles.choices}>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          disabled={disabled}
          onClick={() => onChange(option.value)}
        >
          {option.label}
        </button>
      ))}
    </div>
  );
}
